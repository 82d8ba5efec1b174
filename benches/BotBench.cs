/*
 * Times one fixed simulation step in a running match of four bots, as the mean of 400 steps.
 */
using Client.Data;
using Client.Match;

internal static class BotBench
{
    [Bench("game step: match of 4 bots", 1.2, "ms")]
    private static double Fight()
    {
        using var host = new HeadlessHost();
        MatchSetup.Next = new(Level: 9, Bots: 4, OnlyWatch: true);
        host.Load("GameLobby");
        // Keeps loading and the wait for the start out of the figure.
        while (GameMgr.ins is not { GameHasStartForMap: true })
        {
            host.RunFrames();
        }
        return Measure.Milliseconds(400, () => host.RunFrames(1, Time.fixedDeltaTime));
    }
}
