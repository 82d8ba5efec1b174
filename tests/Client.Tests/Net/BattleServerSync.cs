using Client.Net;

namespace Client.Tests.Net;

/// <summary>Synchronizes tests with the game's connection to its room.</summary>
internal static class BattleServerSync
{
    /// <summary>
    /// Waits until the server has handled what the game has sent over TCP, and its replies have arrived. Otherwise, on a busy computer, the game's clock would
    /// run ahead of the network.
    /// </summary>
    public static void WaitForServer()
    {
        if (BattleServer.ins?.Connection is { IsConnected: true } connection)
        {
            connection.SendPingMsg();
            Assert.True(SpinWait.SpinUntil(() => connection.UnansweredPings == 0 || !connection.IsConnected, 60_000));
        }
    }
}
