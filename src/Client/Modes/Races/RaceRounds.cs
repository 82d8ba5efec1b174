using Client.Data;
using Client.Match;
using Client.Multiplayer;
using Client.Player;

namespace Client.Modes;

/// <summary>The current round of a race, its time, and who has arrived. It knows nothing about other clients and the screen.</summary>
internal sealed class RaceRounds
{
    /// <summary>
    /// Real seconds before which nobody can finish a level in a race with others. Players' maps, played alone, have no such limit, since they may be short.
    /// </summary>
    public const float MinRoundSeconds = 15;

    /// <summary>Seconds that the others have left after the first has arrived, or when a round gets too long.</summary>
    private const float FinalCountdownSeconds = 10;

    /// <summary>The average speed, in units per second, of a runner who often falls.</summary>
    private const float SlowRunnerSpeed = 5;

    /// <summary>The remaining seconds of the final countdown; null until it begins.</summary>
    private float? _finalSecondsLeft;

    public RaceStandings Standings { get; } = new();

    public RaceClock Clock { get; } = new();

    /// <summary>The current or next round, from 1 on; above <see cref="DevConfig.ParkourRoundNum"/> after the last.</summary>
    public int RoundNumber { get; set; } = 1;

    /// <summary>The number of players at the end of the first round; 0 unless another round follows it.</summary>
    public int FirstRoundPlayerCount { get; private set; }

    /// <summary>
    /// Whether no round is running. A round begins with its level. In a room it ends when all runners have arrived or the time is up, at the latest with the
    /// level.
    /// </summary>
    public bool IsClosed { get; private set; } = true;

    /// <summary>The usual time, or the one that a custom room's host has chosen; more if the track is too long for that.</summary>
    public static float MaxRoundSeconds => Math.Max(DevConfig.ParkourMaxRoundTime,
        GameMgr.ins?.topSceneLevelInfo?.CurrentSerializeMap?.map_parkour?.Edges is { } edges ? (edges.Left - edges.Right) / SlowRunnerSpeed : 0);

    public bool IsFinalCountdownDue => _finalSecondsLeft is null && Clock.Seconds > MaxRoundSeconds - FinalCountdownSeconds;

    public void Start(List<PlayerRootScript> players)
    {
        Clock.Start();
        Standings.StartRound(players);
        (IsClosed, _finalSecondsLeft) = (false, null);
    }

    /// <summary>Joins a round that is already running.</summary>
    public void JoinRunningRound(List<PlayerRootScript> players)
    {
        Standings.SetRunners(players);
        IsClosed = false;
    }

    /// <summary>False if the final countdown has already begun.</summary>
    public bool StartFinalCountdown()
    {
        var begins = _finalSecondsLeft is null;
        _finalSecondsLeft ??= FinalCountdownSeconds;
        return begins;
    }

    /// <summary>Called when all remaining runners have arrived.</summary>
    public void EndFinalCountdown() => _finalSecondsLeft = 0;

    /// <summary>Called once per frame. Returns whether the round's time has been up for this many seconds.</summary>
    public bool Update(float graceSeconds)
    {
        _finalSecondsLeft -= SharedTime.DeltaTime;
        return !IsClosed && _finalSecondsLeft <= -graceSeconds;
    }

    /// <summary>Closes the round. Runners who haven't arrived get no points.</summary>
    public void Close(int playerCount, bool hasWaitingLatecomers)
    {
        IsClosed = true;
        Standings.CloseRound(MaxRoundSeconds);
        RoundNumber++;
        FirstRoundPlayerCount = FirstRoundPlayerCount == 0 && HasNextRound(playerCount, hasWaitingLatecomers) ? playerCount : FirstRoundPlayerCount;
    }

    /// <summary>True if another round follows the closed one.</summary>
    public bool HasNextRound(int playerCount, bool hasWaitingLatecomers) =>
        RoundNumber <= DevConfig.ParkourRoundNum && (playerCount > 1 || hasWaitingLatecomers);
}
