namespace Server;

/// <summary>Gathers those who want to play the same. A match begins when it is full or its first player has waited long enough; bots take what is free.</summary>
internal sealed class Matchmaker(TimeProvider clock, Func<int> people, Action<BattleEntryMode, IReadOnlyList<long>> start)
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan PatienceAlone = TimeSpan.FromSeconds(1);

    /// <summary>A friend who is called has to find the button first.</summary>
    private static readonly TimeSpan PatienceForFriend = TimeSpan.FromSeconds(20);

    private readonly List<Ticket> _waiting = [];

    private sealed record Ticket(long Uuid, BattleEntryMode Mode, string With, long Since);

    /// <param name="with">Who has the same text plays in one team or at least in one match.</param>
    public void Add(long uuid, BattleEntryMode mode, string with)
    {
        Remove(uuid);
        _waiting.Add(new(uuid, mode, with, clock.GetTimestamp()));
        Check();
    }

    public bool Remove(long uuid) => _waiting.RemoveAll(ticket => ticket.Uuid == uuid) > 0;

    /// <summary>Starts what is due.</summary>
    public void Check()
    {
        foreach (var mode in _waiting.Select(static ticket => ticket.Mode).Distinct().ToArray())
        {
            while (Next(mode) is { } players)
            {
                _waiting.RemoveAll(ticket => players.Contains(ticket.Uuid));
                start(mode, players);
            }
        }
    }

    private IReadOnlyList<long>? Next(BattleEntryMode mode)
    {
        var seats = RoomPlan.SeatsOf(mode);
        var party = new List<Ticket[]>();
        // Whoever came first is sure of a place; later ones fill the room up as they fit.
        foreach (var group in _waiting.Where(ticket => ticket.Mode == mode).GroupBy(static ticket => ticket.With.Length > 0 ? ticket.With : ticket.Uuid.ToString()))
        {
            var friends = group.Take(seats).ToArray();
            if (!IsExpecting(friends) && party.Sum(static others => others.Length) + friends.Length <= seats)
            {
                party.Add(friends);
            }
        }
        var all = party.SelectMany(static group => group).ToArray();
        if (all.Length == 0)
        {
            return null;
        }
        var waited = clock.GetElapsedTime(party.Min(static group => group.Max(static ticket => ticket.Since)));
        if (all.Length < seats && waited < (people() <= all.Length ? PatienceAlone : Patience))
        {
            return null;
        }
        // Teams are the first seats and the last: a pair that comes first isn't torn apart.
        return [.. party.OrderByDescending(static group => group.Length).SelectMany(static group => group).Select(static ticket => ticket.Uuid)];
    }

    private bool IsExpecting(Ticket[] friends) => friends is [{ With.Length: > 0 } first] && clock.GetElapsedTime(first.Since) < PatienceForFriend;
}
