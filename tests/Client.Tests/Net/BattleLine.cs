using Client.Net;

namespace Client.Tests.Net;

/// <summary>The game's way to its battle room, as tests look at it.</summary>
internal static class BattleLine
{
    /// <summary>
    /// The server has dealt with all that the game said, and its answers are here. Without that the game's clock would run ahead of the network as
    /// far as the machine is busy.
    /// </summary>
    public static void CatchUp()
    {
        if (BattleServer.ins?.Line is { IsConnected: true } line)
        {
            line.SendPingMsg();
            Assert.True(SpinWait.SpinUntil(() => line.Unanswered == 0 || !line.IsConnected, 60_000));
        }
    }
}
