namespace Server;

/// <summary>Where a player wants to be: in a match that is yet to be found, or in a room, which they enter or ask to be let into.</summary>
/// <param name="Vid">The room's number; null for a match that is yet to be found, and empty for one on the player's own computer.</param>
/// <param name="With">A code: as far as there are seats, players with the same one get into the same match and the same team.</param>
/// <param name="Level">The chosen level; 0 for any.</param>
/// <param name="IsKnock">The player asks to be let in.</param>
internal readonly record struct Destination(string? Vid, BattleEntryMode Mode = default, string With = "", int Level = 0, bool IsKnock = false)
{
    public bool EntersRoom => Vid is not null && !IsKnock;
}

/// <summary>A player's latest matchmaking request.</summary>
internal sealed class MatchRequest(long uuid)
{
    public long Uuid => uuid;

    /// <summary>Null for nowhere.</summary>
    public Destination? Destination { get; set; }

    /// <summary>Where they were when the matchmaking began.</summary>
    public Destination? PreviousDestination { get; set; }

    /// <summary>When the destination last changed, or the wait for others began again.</summary>
    public long Since { get; set; }

    /// <summary>The request as the game has sent it, but without its number.</summary>
    public object? Body { get; set; }

    /// <summary>The game's number for the request, by which it recognizes the result. Not every client sends one.</summary>
    public long? Number { get; set; }

    /// <summary>The player prefers a match on their own computer to one on this server with nobody but bots.</summary>
    public bool PrefersLocalMatch { get; set; }

    /// <summary>The players that this one is waiting for, as last sent to its client; null before that.</summary>
    public long[]? AwaitedPlayers { get; set; }
}

/// <summary>Each player's latest matchmaking request, and the invitations between friends.</summary>
internal sealed class MatchRequests(TimeProvider clock, Func<long, bool> isOnline, BattleRooms rooms)
{
    /// <summary>Ordered by the last change of their destination.</summary>
    private readonly List<MatchRequest> _requests = [];

    public List<Invitation> Invitations { get; } = [];

    public IEnumerable<MatchRequest> Searches => _requests.Where(static matchRequest => matchRequest.Destination is { Vid: null });

    public MatchRequest GetOrAdd(long uuid)
    {
        var matchRequest = _requests.Find(matchRequest => matchRequest.Uuid == uuid);
        if (matchRequest is null)
        {
            _requests.Add(matchRequest = new(uuid));
        }
        return matchRequest;
    }

    /// <summary>The player's requested destination; without a request, the room that they are in.</summary>
    public Destination? GetDestination(long uuid) =>
        _requests.Find(matchRequest => matchRequest.Uuid == uuid)?.Destination ?? (FindJoinedRoom(uuid) is { } room ? new Destination(room.Vid) : null);

    /// <summary>The destination of an identical request that is still pending, so that repeating a request doesn't change it; null if there is none.</summary>
    public Destination? FindPendingDestination(long uuid, object unnumberedRequest) =>
        GetOrAdd(uuid) is { Destination: { } destination } matchRequest && unnumberedRequest.Equals(matchRequest.Body)
            && (!destination.EntersRoom || rooms.FindRoomOf(uuid)?.Vid == destination.Vid && FindJoinedRoom(uuid) is null) ? destination : null;

    public void SetDestination(long uuid, Destination? destination)
    {
        var (matchRequest, previous) = (GetOrAdd(uuid), GetDestination(uuid));
        (matchRequest.Destination, matchRequest.AwaitedPlayers) = (destination, null);
        if (destination == previous)
        {
            return;
        }
        (matchRequest.PreviousDestination, matchRequest.Since) =
            (previous is { Vid: null } ? matchRequest.PreviousDestination : previous, clock.GetTimestamp());
        _requests.Remove(matchRequest);
        _requests.Add(matchRequest);
        // Entering a room answers every invitation to the player. A player who searches for a match may still be reading one. Older clients never decline:
        // their searches are answers, too.
        foreach (var invitation in Invitations.Where(invitation => invitation.To == uuid && invitation.Reply is null && destination is { } there
            && (there == invitation.Destination || there.EntersRoom || matchRequest.Number is null)))
        {
            invitation.Reply = destination == invitation.Destination ? Invitation.Accepted : Invitation.Busy;
        }
    }

    /// <summary>Drops the requests of players who have left the gateway. A request for a room stays while they are still connected to a room.</summary>
    public void RemoveOffline() => _requests.RemoveAll(
        matchRequest => !isOnline(matchRequest.Uuid) && (matchRequest.Destination is { EntersRoom: false } || FindJoinedRoom(matchRequest.Uuid) is null));

    public Invitation? FindInvitation(long from, long to) => Invitations.Find(invitation => invitation.From == from && invitation.To == to);

    /// <summary>Adds an invitation. It replaces an earlier one to the same player that hasn't been answered yet.</summary>
    public void AddInvitation(Invitation invitation)
    {
        Invitations.RemoveAll(old => old.From == invitation.From && old.To == invitation.To && old.Reply is null);
        Invitations.Add(invitation);
    }

    public InvitationState GetState(Invitation invitation) =>
        GetDestination(invitation.From) != invitation.Destination ? InvitationState.Withdrawn
        : invitation.Reply is null && isOnline(invitation.To) && (!invitation.IsKnock || GetDestination(invitation.To)?.Vid == invitation.Destination.Vid)
            ? InvitationState.Pending
        : invitation.Reply != Invitation.Accepted || GetDestination(invitation.To) != invitation.Destination ? InvitationState.Failed
        : rooms.AreInSameRoom(invitation.From, invitation.To) ? InvitationState.Completed : InvitationState.Accepted;

    /// <summary>Whether another player has the same destination, or may still accept this player's invitation.</summary>
    public bool HasCompany(long uuid) => Invitations.Exists(invitation => invitation.From == uuid && invitation.Reply is null)
        || GetDestination(uuid) is { IsKnock: false } destination && _requests.Exists(other => other.Uuid != uuid && other.Destination == destination);

    private RoomInfo? FindJoinedRoom(long uuid) => rooms.FindRoomOf(uuid) is { } room && room.Players.Contains(uuid) ? room : null;
}
