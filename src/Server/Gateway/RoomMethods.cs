using System.Security.Cryptography;

namespace Server;

/// <summary>Matchmaking, creating and joining rooms, and invitations.</summary>
internal sealed class RoomMethods(
    OnlinePlayers onlinePlayers, TextFilter textFilter, BattleRooms rooms, MatchRequests requests, RoomAssigner assigner, MatchmakingCoordinator coordinator)
{
    private const int MaxCodeLength = 24;

    public void AddTo(MethodTable methodTable)
    {
        methodTable.AddJson<RequestAfterDisconnect>("room.list", (connection, request) => List(connection.Uuid, request.FallenFrom));
        Add<FindMatchRequest>("match", FindMatch);
        Add<CreateRoomRequest>("create", Create);
        Add<JoinRoomRequest>("join", Join);
        Add<KnockRequest>("knock", (connection, request) => RequestDestination(connection, request, () => Knock(connection, request.Uuid)));
        Add<InviteRequest>("invite", Invite);
        Add<AnswerInvitationRequest>("answer", AnswerInvitation);
        Add<RequestAfterDisconnect>("cancel", (connection, request) =>
        {
            // A player who still seems to be connected would give up the seat by canceling, and might not get it back.
            rooms.CloseLostConnection(connection.Uuid, request.FallenFrom);
            assigner.Cancel(connection.Uuid);
            return new Nothing();
        });

        void Add<T>(string name, Func<GatewayConnection, T, object> handler) where T : class => methodTable.AddJson<T>($"room.{name}", (connection, body) =>
        {
            var response = handler(connection, body);
            if (response is ErrorResponse { Error: var reason })
            {
                rooms.Log?.AddRefusal(connection.Identity, $"{name} ({reason})");
            }
            coordinator.StartMatchesAndNotify();
            return response;
        });
    }

    private static bool HasMatchmaking(int mode) => GameModes.Find((BattleEntryMode)mode) is { IsOffered: true };

    private object List(long uuid, string? fallenFrom)
    {
        rooms.CloseLostConnection(uuid, fallenFrom);
        rooms.CloseDeadConnections(uuid);
        // The newest first, since friends who have just invited the player are there.
        var all = rooms.All.Reverse().ToArray();
        return new
        {
            // First of all a missed match: one that the player has left, or never came to, and can still join.
            Rooms = all.Select(room => (Room: room, IsMissed: room.RejoinablePlayers.Contains(uuid))).Where(static entry => entry.Room.IsOpen || entry.IsMissed)
                .OrderByDescending(static entry => entry.IsMissed).Select(static entry => new
                {
                    entry.Room.Vid, entry.Room.Name, Players = entry.IsMissed ? entry.Room.Players.Count : entry.Room.TakenSeats,
                    Seats = RoomReservation.MaxSeats, Playing = entry.Room.IsPlaying, Missed = entry.IsMissed,
                }).ToArray(),
            // A running match that the player has left and can't rejoin.
            Lost = all.FirstOrDefault(room => room.NonRejoinablePlayers.Contains(uuid))?.Vid,
            // The match has ended since the player was disconnected.
            Over = fallenFrom is not null && rooms.CanGetResult(fallenFrom, uuid) == true,
        };
    }

    /// <summary>Sends the player to another destination. That ends their earlier request, even if the new one is refused.</summary>
    /// <param name="find">Returns the destination, or an error.</param>
    /// <param name="friend">Invited to come along; 0 for nobody.</param>
    private object RequestDestination(GatewayConnection connection, NumberedRequest request, Func<object> find, long friend = 0)
    {
        var unnumberedRequest = request with { Wish = null };
        // If two players invite each other, both have accepted: the second joins the first.
        var response = requests.FindPendingDestination(connection.Uuid, unnumberedRequest) ?? (
            requests.FindInvitation(friend, connection.Uuid) is { IsKnock: false } invitation ? invitation.Destination : find());
        if (response is Destination destination)
        {
            var matchRequest = requests.GetOrAdd(connection.Uuid);
            (matchRequest.Body, matchRequest.Number, matchRequest.PrefersLocalMatch) =
                (unnumberedRequest, request.Wish, request is FindMatchRequest { Alone: true });
            var error = friend != 0 && !destination.IsKnock ? SendInvitation(connection, friend, destination) : null;
            if (error is not null && requests.GetDestination(connection.Uuid) == destination && requests.HasCompany(connection.Uuid))
            {
                // The friend can't come, but others are still on their way there.
                connection.Push("no", new { Name = coordinator.GetName(friend), Why = error.Error == "soon" ? error.Error : null });
                error = null;
            }
            response = error ?? assigner.AssignRoom(connection, destination);
        }
        if (response is ErrorResponse)
        {
            assigner.Cancel(connection.Uuid);
        }
        return response;
    }

    /// <summary>Joins a room. The first player who returns to a custom room after its match also admits those who were promised admission.</summary>
    private object Join(GatewayConnection connection, JoinRoomRequest request)
    {
        var response = RequestDestination(
            connection, request, () =>
                rooms.Quotas.UnknownRoomNumbers.CanTake(connection.Identity) ? new Destination(request.Vid ?? "") : new ErrorResponse("soon"));
        foreach (var knock in requests.Invitations.FindAll(invitation => invitation.IsPromised && invitation.Destination.Vid == request.Vid))
        {
            // The same player may have asked several players in the room, but is admitted once.
            if (requests.GetState(knock) == InvitationState.Pending)
            {
                Admit(connection, knock);
            }
        }
        return response;
    }

    /// <summary>
    /// Null if the friend is invited now, has the same open invitation already, or is there already. The error "soon" means that the player should try again
    /// soon.
    /// </summary>
    private ErrorResponse? SendInvitation(GatewayConnection connection, long friend, Destination destination)
    {
        if (requests.GetDestination(friend) == destination || requests.FindInvitation(connection.Uuid, friend) is { Reply: null } invitation
            && invitation.Destination == destination)
        {
            return null;
        }
        if (onlinePlayers.Find(friend) is not { } invited || invited == connection)
        {
            return new("gone");
        }
        if (!invited.InvitationQuota.TryTake(connection.Identity))
        {
            return new("soon");
        }
        requests.AddInvitation(new(connection.Uuid, friend, destination));
        return null;
    }

    private object FindMatch(GatewayConnection connection, FindMatchRequest request) => GetSearchError(connection, request.Wish)
        ?? RequestDestination(connection, request, () => !HasMatchmaking(request.Mode) ? new ErrorResponse("mode")
            : GetMatchDestination(request.Mode, request.Call == 0 ? request.With : GetPartyCode(connection.Uuid), request.Level), request.Call);

    /// <summary>Refuses requests without a number during a running match: the client couldn't tell whether a match found later is still wanted.</summary>
    private ErrorResponse? GetSearchError(GatewayConnection connection, long? number = null) =>
        number is null && rooms.IsInRunningMatch(connection.Uuid) ? new("playing") : null;

    private object Create(GatewayConnection connection, CreateRoomRequest request) => RequestDestination(connection, request, () =>
    {
        if (rooms.FindRoomOf(request.Call) is { IsJoinable: true })
        {
            // Inviting a friend who is already in a room means asking to be let in there.
            return Knock(connection, request.Call);
        }
        var reservation = new RoomReservation(BattleEntryMode.CreateRoom, [new(connection.Uuid)])
        {
            Name = textFilter.Clean(request.Name, TextFilter.MaxNameLength), Opener = connection.Identity,
        };
        if (rooms.Reserve(reservation) is not { } room)
        {
            return new ErrorResponse("rooms");
        }
        rooms.Log?.Add(connection.Identity, $"new room {room.Vid}");
        return new Destination(room.Vid);
    }, request.Call);

    /// <summary>The code of the sender's party. A new one is random: with one that others can guess, another player could take a friend's seat.</summary>
    private string GetPartyCode(long sender) =>
        requests.GetDestination(sender) is { With.Length: > 0 } destination ? destination.With
            : Convert.ToHexString(RandomNumberGenerator.GetBytes(MaxCodeLength / 2));

    private Destination GetMatchDestination(int mode, string? with, int level = 0) => new(null, (BattleEntryMode)mode, textFilter.Clean(with, MaxCodeLength),
        rooms.Levels.Any(known => known.Index == level && GameModes.Find((BattleEntryMode)mode)!.IsPlayedIn(known)) ? level : 0);

    private object Invite(GatewayConnection connection, InviteRequest request)
    {
        if (requests.FindInvitation(request.Uuid, connection.Uuid) is { IsKnock: true } knock)
        {
            return Admit(connection, knock);
        }
        // Players can only invite others into a room that they are in themselves.
        if (request.Vid is null ? !HasMatchmaking(request.Mode) : rooms.FindRoomOf(connection.Uuid)?.Vid != request.Vid)
        {
            return new ErrorResponse("room");
        }
        if ((request.Vid is null ? GetSearchError(connection) : assigner.GetJoinError(request.Vid, request.Uuid)) is { } error)
        {
            return error;
        }
        var destination = request.Vid is null ? GetMatchDestination(request.Mode, request.With) : new(request.Vid);
        // Some clients invite first and start the matchmaking later.
        requests.SetDestination(connection.Uuid, destination);
        return SendInvitation(connection, request.Uuid, destination) ?? (object)new Nothing();
    }

    /// <summary>Joins a friend's room. Unless it is open to everybody or the friend has invited the player, a player inside has to agree.</summary>
    private object Knock(GatewayConnection connection, long friend)
    {
        if (rooms.FindRoomOf(friend) is not { IsJoinable: true } room)
        {
            return new ErrorResponse("gone");
        }
        var roomDestination = new Destination(room.Vid);
        if (room.IsOpen || requests.GetDestination(connection.Uuid) == roomDestination || requests.FindInvitation(friend, connection.Uuid) is not null)
        {
            return roomDestination;
        }
        var knockDestination = new Destination(room.Vid, IsKnock: true);
        // The friend is asked too, since a player who has just created the room hasn't arrived there yet.
        return assigner.GetJoinError(room.Vid, connection.Uuid) as object
            ?? (room.Players.Append(friend).Distinct().Count(member => SendInvitation(connection, member, knockDestination) is null) > 0 ? knockDestination
                : new ErrorResponse("soon"));
    }

    private object AnswerInvitation(GatewayConnection connection, AnswerInvitationRequest request)
    {
        var invitation = requests.FindInvitation(request.Uuid, connection.Uuid);
        if (!request.Yes)
        {
            if (invitation is { Reply: null })
            {
                invitation.Reply = request.Busy ? Invitation.Busy : Invitation.Declined;
            }
            return new Nothing();
        }
        if (invitation is { IsKnock: true })
        {
            return Admit(connection, invitation);
        }
        if (invitation is null && request.Wish is null)
        {
            // Only invited players may come. A player who was let in a moment ago is there already.
            return requests.GetDestination(request.Uuid) is { } destination && destination == requests.GetDestination(connection.Uuid) ? new Nothing()
                : new ErrorResponse("left");
        }
        // The friend may have accepted the player's own invitation at the same moment, which then counts.
        invitation ??= requests.Invitations.Find(other => other.Reply == Invitation.Accepted && (other.From == connection.Uuid || other.To == connection.Uuid));
        return RequestDestination(connection, request, () => invitation is null ? new ErrorResponse("left") : invitation.Destination);
    }

    private Nothing Admit(GatewayConnection connection, Invitation knock)
    {
        if (onlinePlayers.Find(knock.From) is { } guest)
        {
            var destination = new Destination(knock.Destination.Vid);
            if (assigner.GetJoinError(destination.Vid!, guest.Uuid) is { Error: "gone" })
            {
                // The first player who returns to this room admits the guest.
                requests.Invitations.FindAll(invitation => invitation.From == knock.From && invitation.Destination == knock.Destination)
                    .ForEach(static invitation => invitation.IsPromised = true);
                return new Nothing();
            }
            var response = assigner.AssignRoom(guest, destination);
            if (response is ErrorResponse error)
            {
                guest.Push("no", new { Name = coordinator.GetName(connection.Uuid), Wish = assigner.Cancel(guest.Uuid), Why = error.Error });
            }
            else
            {
                requests.AddInvitation(
                    new(connection.Uuid, guest.Uuid, destination) { Reply = Invitation.Accepted, LastHandledState = InvitationState.Accepted });
                guest.Push("enter", response);
            }
        }
        return new Nothing();
    }

    /// <param name="FallenFrom">The room to which the player has lost the connection; null for none. Not every client sends it.</param>
    private sealed record RequestAfterDisconnect(string? FallenFrom);

    /// <param name="Wish">The client's number for the request; null from clients that don't count them.</param>
    private abstract record NumberedRequest(long? Wish);

    /// <param name="With">The code that the players of a party share.</param>
    /// <param name="Alone">The player prefers a match on their own computer to one on the server with nobody but bots.</param>
    /// <param name="Call">A friend to invite.</param>
    private sealed record FindMatchRequest(int Mode, string? With, bool Alone, long Call, int Level, long? Wish) : NumberedRequest(Wish);

    /// <param name="Call">A friend to invite, or to follow into the room that they are in.</param>
    private sealed record CreateRoomRequest(string? Name, long Call, long? Wish) : NumberedRequest(Wish);

    private sealed record JoinRoomRequest(string? Vid, long? Wish) : NumberedRequest(Wish);

    private sealed record InviteRequest(long Uuid, string? Vid, int Mode, string? With);

    /// <param name="Uuid">A player in the room.</param>
    private sealed record KnockRequest(long Uuid, long? Wish) : NumberedRequest(Wish);

    /// <param name="Uuid">The sender of the invitation.</param>
    /// <param name="Busy">The game declines by itself: its player hasn't answered.</param>
    private sealed record AnswerInvitationRequest(long Uuid, bool Yes, bool Busy, long? Wish) : NumberedRequest(Wish);
}
