using Client.Data;
using Client.Links;
using Client.Match;
using Client.Player;

namespace Client.Modes;

/// <summary>Which round of a race runs, for how long, and who has arrived. It knows neither the other machines nor the screen.</summary>
internal sealed class RaceRounds
{
    /// <summary>Real seconds in which nobody can have run the whole way of a level that all share. Whoever runs alone may have built a short one.</summary>
    public const float Shortest = 15;

    /// <summary>After the first has arrived, or when a round gets too long, the others have so much time left.</summary>
    private const float LastSeconds = 10;

    /// <summary>Units that whoever often falls still gets on in a second.</summary>
    private const float SlowRunner = 5;

    /// <summary>Of the last seconds; null until they run.</summary>
    private float? _left;

    public RaceBook Book { get; } = new();

    public RaceClock Clock { get; } = new();

    /// <summary>From 1 on; above <see cref="DevConfig.ParkourRoundNum"/> after the last.</summary>
    public int Number { get; set; } = 1;

    /// <summary>How many were there when the first round ended with another to follow; 0 before.</summary>
    public int PlayerNum { get; private set; }

    /// <summary>Everybody's time is up. A round begins and ends with its level, if not earlier.</summary>
    public bool IsClosed { get; private set; } = true;

    /// <summary>The time that the host has chosen; on a longer way than that nobody would ever arrive.</summary>
    public static float Longest => Math.Max(DevConfig.ParkourMaxRoundTime,
        GameMgr.ins?.topSceneLevelInfo?.CurrentSerializeMap?.map_parkour?.Edges is { } way ? (way.Left - way.Right) / SlowRunner : 0);

    public bool IsTooLong => _left is null && Clock.Seconds > Longest - LastSeconds;

    public void Begin(List<PlayerRootScript> players)
    {
        Clock.Begin();
        Book.BeginRound(players);
        (IsClosed, _left) = (false, null);
    }

    /// <summary>These run already.</summary>
    public void Watch(List<PlayerRootScript> players)
    {
        Book.Watch(players);
        IsClosed = false;
    }

    /// <summary>False when the last seconds run already.</summary>
    public bool BeginLastSeconds()
    {
        var begins = _left is null;
        _left ??= LastSeconds;
        return begins;
    }

    /// <summary>Nobody is left to wait for.</summary>
    public void Finish() => _left = 0;

    /// <summary>A frame has passed. True when the round's time is over, and the patience too.</summary>
    public bool GoOn(float patience)
    {
        _left -= SharedTime.DeltaTime;
        return !IsClosed && _left <= -patience;
    }

    /// <summary>Whoever hasn't arrived gets nothing.</summary>
    public void Close(int players, bool areSomeWaiting)
    {
        IsClosed = true;
        Book.CloseRound(Longest);
        Number++;
        PlayerNum = PlayerNum == 0 && IsAnother(players, areSomeWaiting) ? players : PlayerNum;
    }

    /// <summary>A round follows the one that is closed.</summary>
    public bool IsAnother(int players, bool areSomeWaiting) => Number <= DevConfig.ParkourRoundNum && (players > 1 || areSomeWaiting);
}
