using Client.Player;

namespace Client.Modes;

/// <summary>A player's result in one round.</summary>
public sealed class ParkourFinalData
{
    public required PlayerRootScript who { get; init; }

    /// <summary>Seconds from the start to the finish; 0 for those who haven't arrived.</summary>
    public float time { get; init; }

    public float score { get; init; }
}

/// <summary>A player's result in all rounds together.</summary>
public sealed class ParkourTotalFinalData
{
    public required PlayerRootScript who { get; init; }

    /// <summary>Includes the penalty for rounds in which the player hasn't arrived.</summary>
    public float time { get; internal set; }

    public int totalScore { get; internal set; }

    internal float TimeBeforeRound { get; set; }

    internal int ScoreBeforeRound { get; set; }
}

/// <summary>
/// The arrivals of this round, and everybody's results so far. Clients learn about an arrival at different moments, so it still counts after the round is
/// closed here.
/// </summary>
internal sealed class RaceStandings
{
    /// <summary>Seconds behind the first that count for runners who don't arrive.</summary>
    private const float MissedFinishPenalty = 10;

    private readonly List<(PlayerRootScript Fighter, float Time)> _arrived = [];
    private readonly List<PlayerRootScript> _missing = [];
    private readonly List<PlayerRootScript> _runners = [];
    private float _roundLimit;

    /// <summary>The total time of a player who has missed all rounds before this one. It includes penalties, so that missing rounds is no advantage.</summary>
    private float _missedRoundsTime;

    private float MissedFinishTime => _arrived.Count > 0 ? _arrived[0].Time + MissedFinishPenalty : _roundLimit;

    public List<ParkourTotalFinalData> Totals { get; } = [];

    /// <summary>Null while nobody has arrived in this round.</summary>
    public PlayerRootScript? FirstArrived => _arrived.Count > 0 ? _arrived[0].Fighter : null;

    /// <summary>The finishers in their order, then those who are missing.</summary>
    public List<ParkourFinalData> RoundResults =>
    [
        .. _arrived.Select(static (arrival, i) => new ParkourFinalData { who = arrival.Fighter, time = arrival.Time, score = RankToScore(i + 1) }),
        .. _missing.Select(static fighter => new ParkourFinalData { who = fighter }),
    ];

    /// <summary>The time of the last arrival.</summary>
    public float LastArrivalTime => _arrived.Count > 0 ? _arrived[^1].Time : 0;

    public static int RankToScore(int rank) => rank == 1 ? 5 : Math.Max(5 - rank, 0);

    public void StartRound(IEnumerable<PlayerRootScript> players)
    {
        _missedRoundsTime += MissedFinishTime;
        _arrived.Clear();
        _missing.Clear();
        foreach (var total in Totals)
        {
            (total.TimeBeforeRound, total.ScoreBeforeRound) = (total.time, total.totalScore);
        }
        SetRunners(players);
    }

    /// <summary>Sets the round's runners. Arrivals are kept, since a latecomer may hear of some before this.</summary>
    public void SetRunners(IEnumerable<PlayerRootScript> players)
    {
        _runners.Clear();
        _runners.AddRange(players.Where(static fighter => fighter != null));
        _runners.ForEach(fighter => GetOrAddTotal(fighter));
    }

    public bool IsRunner(PlayerRootScript? fighter) => fighter != null && _runners.Contains(fighter);

    /// <summary>Returns the runner's rank; 0 if the arrival was already recorded.</summary>
    public int RecordArrival(PlayerRootScript fighter, float time)
    {
        if (_arrived.Exists(arrival => arrival.Fighter == fighter))
        {
            return 0;
        }
        _missing.Remove(fighter);
        // An earlier arrival may be reported later.
        var index = _arrived.FindIndex(arrival => arrival.Time > time) is var later and >= 0 ? later : _arrived.Count;
        _arrived.Insert(index, (fighter, time));
        UpdateTotals();
        return index + 1;
    }

    /// <summary>Called when the round is over: runners who haven't arrived count as missing.</summary>
    /// <param name="maxSeconds">The duration of a round in which nobody arrives.</param>
    public void CloseRound(float maxSeconds)
    {
        _roundLimit = maxSeconds;
        _missing.AddRange(_runners.Where(fighter => fighter != null && !_arrived.Exists(arrival => arrival.Fighter == fighter)));
        UpdateTotals();
    }

    /// <summary>Sets the score before this round, as received from the host.</summary>
    public void SetScoreBeforeRound(PlayerRootScript fighter, int score)
    {
        GetOrAddTotal(fighter).ScoreBeforeRound = score;
        UpdateTotals();
    }

    /// <summary>The best first; of players with equal points the faster one.</summary>
    public List<ParkourTotalFinalData> Ranking() =>
        [.. Totals.OrderByDescending(static total => total.totalScore).ThenBy(static total => total.time).ThenBy(static total => total.who.info.id_in_room)];

    public void WriteTo(MMStream to)
    {
        to.WriteFloat(_missedRoundsTime);
        var totals = Totals.FindAll(static total => total.who != null);
        to.WriteByte((byte)totals.Count);
        foreach (var total in totals)
        {
            to.WriteByte((byte)total.who.info.id_in_room);
            to.WriteFloat(total.TimeBeforeRound);
            to.WriteInt32(total.ScoreBeforeRound);
            to.WriteFloat(_arrived.Find(arrival => arrival.Fighter == total.who).Time);
        }
    }

    public void ReadFrom(MMStream from, List<PlayerRootScript> players)
    {
        _missedRoundsTime = ReadTime(from);
        for (var count = from.ReadByte(); count > 0; count--)
        {
            var seat = from.ReadByte();
            var before = ReadTime(from);
            var score = from.ReadInt32();
            var arrived = ReadTime(from);
            if (players.Find(fighter => fighter != null && fighter.info.id_in_room == seat) is { } fighter)
            {
                var total = GetOrAddTotal(fighter);
                (total.TimeBeforeRound, total.ScoreBeforeRound) = (before, score);
                if (arrived > 0)
                {
                    RecordArrival(fighter, arrived);
                }
            }
        }
        UpdateTotals();
    }

    private static float ReadTime(MMStream from) => from.ReadFloat() is var time and >= 0 and < float.PositiveInfinity ? time : 0;

    private void UpdateTotals()
    {
        foreach (var total in Totals)
        {
            (total.time, total.totalScore) = (total.TimeBeforeRound, total.ScoreBeforeRound);
        }
        for (var i = 0; i < _arrived.Count; i++)
        {
            Add(_arrived[i].Fighter, _arrived[i].Time, RankToScore(i + 1));
        }
        foreach (var fighter in _missing)
        {
            Add(fighter, MissedFinishTime, 0);
        }
    }

    private void Add(PlayerRootScript fighter, float time, int score)
    {
        var total = GetOrAddTotal(fighter);
        total.time += time;
        total.totalScore += score;
    }

    private ParkourTotalFinalData GetOrAddTotal(PlayerRootScript fighter)
    {
        var total = Totals.Find(total => total.who == fighter);
        if (total is null)
        {
            Totals.Add(total = new ParkourTotalFinalData { who = fighter, time = _missedRoundsTime, TimeBeforeRound = _missedRoundsTime });
        }
        return total;
    }
}
