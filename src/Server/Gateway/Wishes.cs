namespace Server;

/// <summary>Where a player wants to be: in a match that is yet to be found, in a room, or at its door.</summary>
/// <param name="Vid">Null for a match.</param>
/// <param name="With">Whoever has the same code gets into one match, and into one team where there are some.</param>
/// <param name="Level">The one that they have chosen there; 0 for any.</param>
/// <param name="IsDoor">They ask to be let in.</param>
internal readonly record struct Side(string? Vid, BattleEntryMode Mode = default, string With = "", int Level = 0, bool IsDoor = false)
{
    public bool IsSeat => Vid is not null && !IsDoor;
}

/// <summary>What a player has said last.</summary>
internal sealed class Wish(long uuid)
{
    public long Uuid => uuid;

    /// <summary>Null for nowhere.</summary>
    public Side? Side { get; set; }

    /// <summary>Where they were when they began to look for a match.</summary>
    public Side? Before { get; set; }

    public long Since { get; set; }

    /// <summary>As the game has said it.</summary>
    public object? Said { get; set; }

    /// <summary>The game's own; all that comes of the wish bears it. Not every program has one.</summary>
    public long? Number { get; set; }

    /// <summary>Rather a match on the player's own machine than one here with nobody but bots.</summary>
    public bool MayBeAlone { get; set; }

    /// <summary>For whom the player waits, as they have heard it; null before that.</summary>
    public long[]? Awaited { get; set; }
}

/// <summary>Each player's latest matchmaking request, and what friends have answered each other. Everything else is derived from it.</summary>
internal sealed class Wishes(TimeProvider clock, Func<long, bool> isOnline, BattleRooms rooms)
{
    /// <summary>Whoever has said something new is the last.</summary>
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

    /// <summary>Whoever wants to be nowhere else is where they sit.</summary>
    public Side? SideOf(long uuid) => _all.Find(wish => wish.Uuid == uuid)?.Side ?? (SeatOf(uuid) is { } room ? new Side(room.Vid) : null);

    /// <summary>Where these words lead the player, who isn't there yet. Saying them again changes nothing.</summary>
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
        // A seat is an answer to all who call its player. A search waits until they have read the question, but earlier games never say no.
        foreach (var call in Calls.Where(call => call.To == uuid && call.Answer is null && side is { } there
            && (there == call.Side || there.IsSeat || wish.Number is null)))
        {
            call.Answer = side == call.Side ? FriendCall.Yes : FriendCall.Elsewhere;
        }
    }

    /// <summary>Whoever can't be reached any more wants nothing, unless they sit in a room and stay there: for that they have another line.</summary>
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

    /// <summary>Whether somebody else is where the player wants to be, or may still come.</summary>
    public bool HasCompany(long uuid) => Calls.Exists(call => call.From == uuid && call.Answer is null)
        || SideOf(uuid) is { IsDoor: false } side && _all.Exists(other => other.Uuid != uuid && other.Side == side);

    private RoomInfo? SeatOf(long uuid) => rooms.RoomOf(uuid) is { } room && room.Players.Contains(uuid) ? room : null;
}
