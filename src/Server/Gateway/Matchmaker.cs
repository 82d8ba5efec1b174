namespace Server;

/// <summary>Gathers those who want to play the same. A match begins when it is full or its first player has waited long enough; bots take what is free.</summary>
/// <param name="isReading">Has a friend's question on the screen: behind it no match begins.</param>
internal sealed class Matchmaker(TimeProvider clock, Func<int> people, Func<long, bool> isReading, Action<BattleEntryMode, IReadOnlyList<long>> start)
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan PatienceAlone = TimeSpan.FromSeconds(1);

    /// <summary>A friend who is called has to find the button first.</summary>
    private static readonly TimeSpan PatienceForFriend = TimeSpan.FromSeconds(20);

    /// <summary>Some look at the results for longer before they press "again".</summary>
    private static readonly TimeSpan PatienceForMates = TimeSpan.FromSeconds(30);

    private readonly List<Searcher> _waiting = [];

    /// <summary>Those who had a match together, by each who hasn't gone home since: they may want to go on.</summary>
    private readonly Dictionary<long, long[]> _mates = [];

    private sealed record Searcher(long Uuid, BattleEntryMode Mode, string With, bool Comes, long Since);

    /// <param name="with">Who has the same text plays in one team or at least in one match.</param>
    /// <param name="comes">Whoever has let others wait in vain again and again only meets their like.</param>
    public void Add(long uuid, BattleEntryMode mode, string with, bool comes = true)
    {
        _waiting.RemoveAll(searcher => searcher.Uuid == uuid);
        _waiting.Add(new(uuid, mode, with, comes, clock.GetTimestamp()));
        Check();
    }

    /// <summary>The player wants something else, or nothing more.</summary>
    public void Remove(long uuid)
    {
        _waiting.RemoveAll(searcher => searcher.Uuid == uuid);
        _mates.Remove(uuid);
    }

    /// <summary>Where others find the player; null for whoever looks for nobody.</summary>
    public Side? SideOf(long uuid) => _waiting.Find(searcher => searcher.Uuid == uuid) is { } own ? new(null, own.Mode, own.With) : null;

    /// <summary>The player waits for friends, and none is there.</summary>
    public bool IsLeftAlone(long uuid) => SideOf(uuid) is { With.Length: > 0 } own && !_waiting.Exists(searcher => searcher.Uuid != uuid && searcher.With == own.With);

    /// <summary>The player has left a match and is back in it: those who are there are mates again.</summary>
    public void Rejoin(long uuid, long[] seats)
    {
        if (_mates.Values.FirstOrDefault(mates => mates.Contains(uuid) && mates.All(seats.Contains)) is { } mates)
        {
            _mates[uuid] = mates;
        }
    }

    /// <summary>Starts what is due.</summary>
    public void Check()
    {
        foreach (var (mode, comes) in _waiting.Select(static searcher => (searcher.Mode, searcher.Comes)).Distinct().ToArray())
        {
            while (Next(mode, comes) is { } players)
            {
                _waiting.RemoveAll(searcher => players.Contains(searcher.Uuid));
                foreach (var player in players)
                {
                    _mates[player] = players;
                }
                start(mode, players);
            }
        }
    }

    private long[]? Next(BattleEntryMode mode, bool comes)
    {
        var seats = GameModes.Of(mode)!.Seats;
        var party = new List<Searcher[]>();
        // Whoever came first is sure of a place; later ones fill the room up as they fit.
        foreach (var group in _waiting.Where(searcher => searcher.Mode == mode && searcher.Comes == comes).GroupBy(GroupOf))
        {
            var friends = group.Take(seats).ToArray();
            if (!friends.Any(friend => isReading(friend.Uuid)) && !IsExpecting(friends) && party.Sum(static others => others.Length) + friends.Length <= seats)
            {
                party.Add(friends);
            }
        }
        var all = party.SelectMany(static group => group).ToArray();
        if (all.Length == 0)
        {
            return null;
        }
        var waited = clock.GetElapsedTime(party.Min(static group => group.Max(static searcher => searcher.Since)));
        if (all.Length < seats && waited < (people() <= all.Length ? PatienceAlone : Patience))
        {
            return null;
        }
        // Teams are the first seats and the last: a pair that comes first isn't torn apart.
        return [.. party.OrderByDescending(static group => group.Length).SelectMany(group => group.OrderBy(OldPlaceOf)).Select(static searcher => searcher.Uuid)];
    }

    /// <summary>Mates stay together, and find their old teams.</summary>
    private object GroupOf(Searcher searcher) => MatesOf(searcher) is { } mates ? mates : searcher.With.Length > 0 ? searcher.With : searcher.Uuid;

    private long[]? MatesOf(Searcher searcher) => _mates.GetValueOrDefault(searcher.Uuid) is { Length: > 1 } mates ? mates : null;

    private int OldPlaceOf(Searcher searcher) => MatesOf(searcher) is { } mates ? Array.IndexOf(mates, searcher.Uuid) : 0;

    private bool IsExpecting(Searcher[] friends)
    {
        var waited = clock.GetElapsedTime(friends[0].Since);
        return MatesOf(friends[0]) is { } mates
            ? waited < PatienceForMates && mates.Any(mate => _mates.GetValueOrDefault(mate) == mates && !_waiting.Exists(searcher => searcher.Uuid == mate))
            : friends is [{ With.Length: > 0 }] && waited < PatienceForFriend;
    }
}
