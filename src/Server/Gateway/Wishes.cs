namespace Server;

/// <summary>Where a player wants to be: in a match that is yet to be found, in a room, or at its door.</summary>
/// <param name="Vid">The room's number; null for a match.</param>
/// <param name="With">Players with the same code get into the same match, and into the same team if there are teams.</param>
/// <param name="Level">The chosen level; 0 for any.</param>
/// <param name="IsDoor">They ask to be let in.</param>
internal readonly record struct Side(string? Vid, BattleEntryMode Mode = default, string With = "", int Level = 0, bool IsDoor = false)
{
    public bool IsSeat => Vid is not null && !IsDoor;
}

/// <summary>A player's latest request.</summary>
internal sealed class Wish(long uuid)
{
    public long Uuid => uuid;

    /// <summary>Null for nowhere.</summary>
    public Side? Side { get; set; }

    /// <summary>Where they were when the matchmaking began.</summary>
    public Side? Before { get; set; }

    public long Since { get; set; }

    /// <summary>The request as the game has sent it.</summary>
    public object? Said { get; set; }

    /// <summary>The game's number for the request; all messages about it have this number. Not every client sends one.</summary>
    public long? Number { get; set; }

    /// <summary>The player prefers a match on their own machine to one here with nobody but bots.</summary>
    public bool MayBeAlone { get; set; }

    /// <summary>The players that this one was last told to be waiting for; null before that.</summary>
    public long[]? Awaited { get; set; }
}

/// <summary>Each player's latest matchmaking request, and what friends have answered each other. Everything else is derived from it.</summary>
internal sealed class Wishes(TimeProvider clock, Func<long, bool> isOnline, BattleRooms rooms)
{
    /// <summary>Ordered by their latest change.</summary>
    private readonly List<Wish> _all = [];

    public List<FriendCall> Calls { get; } = [];

    public IEnumerable<Wish> Searches => _all.Where(static wish => wish.Side is { Vid: null });

    public Wish Of(long uuid)
    {
        var wish = _all.Find(wish => wish.Uuid == uuid);
        if (wish is null)
        {
            _all.Add(wish = new(uuid));
        }
        return wish;
    }

    /// <summary>Where the player wants to be; without a request, where they sit.</summary>
    public Side? SideOf(long uuid) => _all.Find(wish => wish.Uuid == uuid)?.Side ?? (SeatOf(uuid) is { } room ? new Side(room.Vid) : null);

    /// <summary>The goal of an identical request that is still pending; null if there is none. So repeating a request changes nothing.</summary>
    public Side? GoalOf(long uuid, object said) =>
        Of(uuid) is { Side: { } side } wish && said.Equals(wish.Said) && (!side.IsSeat || rooms.RoomOf(uuid)?.Vid == side.Vid && SeatOf(uuid) is null) ? side : null;

    public void Go(long uuid, Side? side)
    {
        var (wish, before) = (Of(uuid), SideOf(uuid));
        (wish.Side, wish.Awaited) = (side, null);
        if (side == before)
        {
            return;
        }
        (wish.Before, wish.Since) = (before is { Vid: null } ? wish.Before : before, clock.GetTimestamp());
        _all.Remove(wish);
        _all.Add(wish);
        // Taking a seat answers everybody who has invited the player. A search doesn't: they may still be reading the question. But earlier games never refuse.
        foreach (var call in Calls.Where(call => call.To == uuid && call.Answer is null && side is { } there
            && (there == call.Side || there.IsSeat || wish.Number is null)))
        {
            call.Answer = side == call.Side ? FriendCall.Yes : FriendCall.Elsewhere;
        }
    }

    /// <summary>Drops the requests of players who went offline, except of those who sit in a room: they have another connection for that.</summary>
    public void Forget() => _all.RemoveAll(wish => !isOnline(wish.Uuid) && (wish.Side is { IsSeat: false } || SeatOf(wish.Uuid) is null));

    public FriendCall? Find(long from, long to) => Calls.Find(call => call.From == from && call.To == to);

    /// <summary>In place of a question that hasn't been answered yet.</summary>
    public void Add(FriendCall call)
    {
        Calls.RemoveAll(old => old.From == call.From && old.To == call.To && old.Answer is null);
        Calls.Add(call);
    }

    public CallState StateOf(FriendCall call) =>
        SideOf(call.From) != call.Side ? CallState.Left
        : call.Answer is null && isOnline(call.To) && (!call.IsKnock || SideOf(call.To)?.Vid == call.Side.Vid) ? CallState.Asked
        : call.Answer != FriendCall.Yes || SideOf(call.To) != call.Side ? CallState.Refused
        : rooms.AreTogether(call.From, call.To) ? CallState.Met : CallState.Coming;

    /// <summary>Whether another player has the same goal, or may still accept an invitation.</summary>
    public bool HasCompany(long uuid) => Calls.Exists(call => call.From == uuid && call.Answer is null)
        || SideOf(uuid) is { IsDoor: false } side && _all.Exists(other => other.Uuid != uuid && other.Side == side);

    private RoomInfo? SeatOf(long uuid) => rooms.RoomOf(uuid) is { } room && room.Players.Contains(uuid) ? room : null;
}
