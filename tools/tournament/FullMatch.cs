using Client.Data;
using Client.Match;
using Client.Player;
using Server;
using Wire;

namespace Tournament;

/// <summary>The result of a match.</summary>
/// <param name="IsFinished">The match ended within the time limit.</param>
/// <param name="Arrivals">How often a runner reached the finish of a level.</param>
public sealed record MatchReport(int Mode, int Seed, float Seconds, bool IsFinished, int Levels, int Deaths, int Arrivals, int Errors);

/// <summary>Bots play a match from its first level to its results.</summary>
public static class FullMatch
{
    private const float FrameLength = 0.02f;

    private static bool IsOver => GameMgr.ins is not { has_run_game_round_over: false };

    public static MatchReport Play(BattleEntryMode mode, int seed, float maxSeconds)
    {
        using var host = new HeadlessHost(seed);
        return Play(host, mode, seed, maxSeconds);
    }

    /// <summary>Plays the match in a game that is already running.</summary>
    public static MatchReport Play(HeadlessHost host, BattleEntryMode mode, int seed, float maxSeconds)
    {
        var (start, errors) = (Time.time, Debug.errorCount);
        MatchSetup.Next = new(OnlyWatch: true) { Mode = GameModes.Find(mode)! };
        host.Load("GameLobby");
        var (levels, deaths, arrivals) = (0, 0, 0);
        var (dead, arrived) = (new HashSet<PlayerRootScript>(), new HashSet<PlayerRootScript>());
        GameMgr.GameHasStartEvent += CountLevel;
        host.RunFrames(2, FrameLength);
        while (!IsOver && Time.time - start < maxSeconds)
        {
            host.RunFrames(1, FrameLength);
            foreach (var fighter in GameMgr.ins!.characterAllList)
            {
                deaths += CountNew(dead, fighter, fighter.info.isNotAlive);
                arrivals += CountNew(arrived, fighter, fighter.info.num_final_point > 0);
            }
        }
        GameMgr.GameHasStartEvent -= CountLevel;
        MatchSetup.Next = new();
        return new MatchReport((int)mode, seed, (float)(Time.time - start), IsOver, levels, deaths, arrivals, Debug.errorCount - errors);

        void CountLevel(bool begins) => levels += begins ? 1 : 0;
    }

    /// <summary>1 if this has become true for the fighter since the last call, otherwise 0.</summary>
    private static int CountNew(HashSet<PlayerRootScript> known, PlayerRootScript fighter, bool isTrue)
    {
        if (isTrue)
        {
            return known.Add(fighter) ? 1 : 0;
        }
        known.Remove(fighter);
        return 0;
    }
}
