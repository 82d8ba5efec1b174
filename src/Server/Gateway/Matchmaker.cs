namespace Server;

/// <summary>Gathers those who want to play the same. A match begins when it is full or its first player has waited long enough; bots take what is free.</summary>
/// <param name="isThere">Whether somebody can still say that they want to go on.</param>
/// <param name="start">Gets the players and the level that some of them have chosen, or 0.</param>
internal sealed class Matchmaker(
    TimeProvider clock, Calls calls, Func<int> people, Func<long, bool> isThere, Action<BattleEntryMode, IReadOnlyList<long>, int> start)
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan PatienceAlone = TimeSpan.FromSeconds(1);

    /// <summary>So long friends wait for another one. Who would be alone waits as long as it takes to read a question.</summary>
    private static readonly TimeSpan PatienceForFriend = TimeSpan.FromSeconds(20);

    /// <summary>Some look at the results for longer before they press "again".</summary>
    private static readonly TimeSpan PatienceForMates = TimeSpan.FromSeconds(30);

    private readonly List<Searcher> _waiting = [];

    /// <summary>The last match of each player: those who had it together may want to go on.</summary>
    private readonly Dictionary<long, Party> _parties = [];

    private sealed record Searcher(long Uuid, Side Side, bool Comes, long Since)
    {
        /// <summary>Whom the player waits for, as they have heard it; null before that.</summary>
        public long[]? Awaited { get; set; }
    }

    /// <summary>Players of one match.</summary>
    private sealed class Party(BattleEntryMode mode, long[] players, int level)
    {
        public BattleEntryMode Mode => mode;

        public long[] Players => players;

        public int Level => level;

        /// <summary>Who hasn't gone home since. The others are welcome when they look for the same, but nobody waits for them.</summary>
        public HashSet<long> Expected { get; } = [.. players];
    }

    /// <summary>Who has the same code plays in one team or at least in one match.</summary>
    /// <param name="comes">Whoever has let others wait in vain again and again only meets their like.</param>
    public void Add(long uuid, Side side, bool comes = true)
    {
        if (side.With.Length > 0)
        {
            Remove(uuid);
            _parties.Remove(uuid);
        }
        Stop(uuid);
        _waiting.Add(new(uuid, side, comes, clock.GetTimestamp()));
        Check();
    }

    /// <summary>The player wants something else, or nothing more.</summary>
    public void Remove(long uuid)
    {
        Stop(uuid);
        _parties.GetValueOrDefault(uuid)?.Expected.Remove(uuid);
    }

    /// <summary>The player can't hear of a match any more.</summary>
    public void Stop(long uuid) => _waiting.RemoveAll(searcher => searcher.Uuid == uuid);

    /// <summary>Where others find the player; null for whoever looks for nobody.</summary>
    public Side? SideOf(long uuid) => _waiting.Find(searcher => searcher.Uuid == uuid)?.Side;

    /// <summary>The player has left a match and is back in it: those who are there are mates again.</summary>
    public void Rejoin(long uuid, long[] seats)
    {
        if (_parties.GetValueOrDefault(uuid) is { } party && party.Players.All(seats.Contains))
        {
            party.Expected.Add(uuid);
        }
    }

    /// <summary>Starts what is due.</summary>
    public void Check()
    {
        foreach (var (mode, comes) in _waiting.Select(static searcher => (searcher.Side.Mode, searcher.Comes)).Distinct().ToArray())
        {
            while (Next(mode, comes) is { } party)
            {
                Begin(party);
                start(mode, party.Players, party.Level);
            }
        }
    }

    /// <summary>Those who wait for others than they know of, with whom they wait for: friends, or nobody in particular.</summary>
    public IEnumerable<(long Uuid, long[] Awaited)> News()
    {
        foreach (var group in _waiting.GroupBy(GroupOf))
        {
            long[] awaited = [.. AwaitedBy([.. group])];
            foreach (var searcher in group.Where(searcher => searcher.Awaited?.SequenceEqual(awaited) != true))
            {
                searcher.Awaited = awaited;
                yield return (searcher.Uuid, awaited);
            }
        }
    }

    private void Begin(Party party)
    {
        _waiting.RemoveAll(searcher => party.Players.Contains(searcher.Uuid));
        // Those who never come back would be remembered for ever.
        foreach (var uuid in _parties.Where(last => !last.Value.Players.Any(isThere)).Select(static last => last.Key).ToArray())
        {
            _parties.Remove(uuid);
        }
        foreach (var player in party.Players)
        {
            Remove(player);
            _parties[player] = party;
        }
    }

    private Party? Next(BattleEntryMode mode, bool comes)
    {
        var seats = GameModes.Of(mode)!.Seats;
        var (all, level) = (new List<Searcher[]>(), 0);
        // Whoever came first is sure of a place; later ones fill the room up as they fit.
        foreach (var group in _waiting.Where(searcher => searcher.Side.Mode == mode && searcher.Comes == comes).GroupBy(GroupOf))
        {
            var friends = group.Take(seats).ToArray();
            var chosen = friends.Max(LevelOf);
            if (!IsExpecting(friends) && all.Sum(static others => others.Length) + friends.Length <= seats && (level == 0 || chosen == 0 || chosen == level))
            {
                all.Add(friends);
                level = Math.Max(level, chosen);
            }
        }
        var count = all.Sum(static group => group.Length);
        if (count == 0)
        {
            return null;
        }
        var waited = clock.GetElapsedTime(all.Min(static group => group.Max(static searcher => searcher.Since)));
        if (count < seats && waited < (people() <= count ? PatienceAlone : Patience))
        {
            return null;
        }
        // Teams are the first seats and the last: a pair that comes first isn't torn apart.
        return new(mode, [.. all.OrderByDescending(static group => group.Length).SelectMany(group => group.OrderBy(OldPlaceOf)).Select(static searcher => searcher.Uuid)], level);
    }

    /// <summary>Mates stay together, and find their old teams.</summary>
    private object GroupOf(Searcher searcher) => MatesOf(searcher) is { } mates ? mates : searcher.Side.With.Length > 0 ? searcher.Side.With : searcher.Uuid;

    private int LevelOf(Searcher searcher) =>
        searcher.Side.Level == 0 && MatesOf(searcher) is { } mates && mates.Expected.Contains(searcher.Uuid) ? mates.Level : searcher.Side.Level;

    private Party? MatesOf(Searcher searcher) =>
        _parties.GetValueOrDefault(searcher.Uuid) is { Players.Length: > 1 } party && party.Mode == searcher.Side.Mode ? party : null;

    private int OldPlaceOf(Searcher searcher) => MatesOf(searcher) is { } mates ? Array.IndexOf(mates.Players, searcher.Uuid) : 0;

    private bool IsExpecting(Searcher[] friends)
    {
        if (friends.Any(friend => calls.IsReading(friend.Uuid)))
        {
            return true;
        }
        var isSomebodyAwaited = AwaitedBy(friends).Any();
        if (MatesOf(friends[0]) is not null)
        {
            return isSomebodyAwaited && clock.GetElapsedTime(friends[0].Since) < PatienceForMates;
        }
        var isAlone = friends.Length == 1;
        return isAlone && isSomebodyAwaited
            || (isAlone && friends[0].Side.With.Length > 0 || isSomebodyAwaited) && clock.GetElapsedTime(friends[^1].Since) < PatienceForFriend;
    }

    /// <summary>Mates who may want to go on, or friends who may still say yes; nobody when there is no place left.</summary>
    private IEnumerable<long> AwaitedBy(Searcher[] friends) =>
        friends.Length >= GameModes.Of(friends[0].Side.Mode)!.Seats ? []
        : MatesOf(friends[0]) is not { } mates ? friends.SelectMany(friend => calls.AskedBy(friend.Uuid))
        : friends.Any(friend => mates.Expected.Contains(friend.Uuid)) ? mates.Expected.Where(mate => isThere(mate) && !_waiting.Exists(searcher => searcher.Uuid == mate))
        : [];
}
