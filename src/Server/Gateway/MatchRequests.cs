namespace Server;

/// <summary>Where a player wants to be: in a match that is yet to be found, in a room, or at its door.</summary>
/// <param name="Vid">The room's number; null for a match.</param>
/// <param name="With">Players with the same code get into the same match, and into the same team if there are teams.</param>
/// <param name="Level">The chosen level; 0 for any.</param>
/// <param name="IsDoor">They ask to be let in.</param>
internal readonly record struct Destination(string? Vid, BattleEntryMode Mode = default, string With = "", int Level = 0, bool IsDoor = false)
{
    public bool IsSeat => Vid is not null && !IsDoor;
}

/// <summary>A player's latest request.</summary>
internal sealed class Wish(long uuid)
{
    public long Uuid => uuid;

    /// <summary>Null for nowhere.</summary>
    public Destination? Destination { get; set; }

    /// <summary>Where they were when the matchmaking began.</summary>
    public Destination? Before { get; set; }

    public long Since { get; set; }

    /// <summary>The request as the game has sent it.</summary>
    public object? Said { get; set; }

    /// <summary>The game's number for the request; all messages about it have this number. Not every client sends one.</summary>
    public long? Number { get; set; }

    /// <summary>The player prefers a match on their own machine to one here with nobody but bots.</summary>
    public bool MayBeAlone { get; set; }

    /// <summary>The players that this one is waiting for, as last sent to its client; null before that.</summary>
    public long[]? Awaited { get; set; }
}

/// <summary>Each player's latest matchmaking request, and what friends have answered each other. Everything else is derived from it.</summary>
internal sealed class MatchRequests(TimeProvider clock, Func<long, bool> isOnline, BattleRooms rooms)
{
    /// <summary>Ordered by their latest change.</summary>
    private readonly List<Wish> _all = [];

    public List<Invitation> Invitations { get; } = [];

    public IEnumerable<Wish> Searches => _all.Where(static wish => wish.Destination is { Vid: null });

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
    public Destination? DestinationOf(long uuid) =>
        _all.Find(wish => wish.Uuid == uuid)?.Destination ?? (SeatOf(uuid) is { } room ? new Destination(room.Vid) : null);

    /// <summary>The goal of an identical request that is still pending; null if there is none. So repeating a request changes nothing.</summary>
    public Destination? GoalOf(long uuid, object said) =>
        Of(uuid) is { Destination: { } destination } wish && said.Equals(wish.Said)
            && (!destination.IsSeat || rooms.RoomOf(uuid)?.Vid == destination.Vid && SeatOf(uuid) is null) ? destination : null;

    public void Go(long uuid, Destination? destination)
    {
        var (wish, before) = (Of(uuid), DestinationOf(uuid));
        (wish.Destination, wish.Awaited) = (destination, null);
        if (destination == before)
        {
            return;
        }
        (wish.Before, wish.Since) = (before is { Vid: null } ? wish.Before : before, clock.GetTimestamp());
        _all.Remove(wish);
        _all.Add(wish);
        // Taking a seat answers everybody who has invited the player. A search doesn't: they may still be reading the question. But earlier games never refuse.
        foreach (var invitation in Invitations.Where(invitation => invitation.To == uuid && invitation.Answer is null && destination is { } there
            && (there == invitation.Destination || there.IsSeat || wish.Number is null)))
        {
            invitation.Answer = destination == invitation.Destination ? Invitation.Yes : Invitation.Elsewhere;
        }
    }

    /// <summary>Drops the requests of players who went offline, except of those who sit in a room: they have another connection for that.</summary>
    public void Forget() => _all.RemoveAll(wish => !isOnline(wish.Uuid) && (wish.Destination is { IsSeat: false } || SeatOf(wish.Uuid) is null));

    public Invitation? Find(long from, long to) => Invitations.Find(invitation => invitation.From == from && invitation.To == to);

    /// <summary>Replaces an invitation that hasn't been answered yet.</summary>
    public void Add(Invitation invitation)
    {
        Invitations.RemoveAll(old => old.From == invitation.From && old.To == invitation.To && old.Answer is null);
        Invitations.Add(invitation);
    }

    public InvitationState StateOf(Invitation invitation) =>
        DestinationOf(invitation.From) != invitation.Destination ? InvitationState.Left
        : invitation.Answer is null && isOnline(invitation.To) && (!invitation.IsKnock || DestinationOf(invitation.To)?.Vid == invitation.Destination.Vid)
            ? InvitationState.Asked
        : invitation.Answer != Invitation.Yes || DestinationOf(invitation.To) != invitation.Destination ? InvitationState.Refused
        : rooms.AreTogether(invitation.From, invitation.To) ? InvitationState.Met : InvitationState.Coming;

    /// <summary>Whether another player has the same goal, or may still accept an invitation.</summary>
    public bool HasCompany(long uuid) => Invitations.Exists(invitation => invitation.From == uuid && invitation.Answer is null)
        || DestinationOf(uuid) is { IsDoor: false } destination && _all.Exists(other => other.Uuid != uuid && other.Destination == destination);

    private RoomInfo? SeatOf(long uuid) => rooms.RoomOf(uuid) is { } room && room.Players.Contains(uuid) ? room : null;
}
