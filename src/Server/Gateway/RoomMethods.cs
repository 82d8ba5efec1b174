using System.Security.Cryptography;

namespace Server;

/// <summary>Matchmaking, creating and joining rooms, and invitations.</summary>
internal sealed class RoomMethods(People people, PlayerTexts texts, BattleRooms rooms, MatchRequests requests, RoomAssigner assigner, PlayerNotifier notifier)
{
    private const int LongestCode = 24;

    public void AddTo(MethodTable methodTable)
    {
        methodTable.Json<FallenBody>("room.list", (connection, body) => List(connection.Uuid, body.FallenFrom));
        Add<MatchBody>("match", Match);
        Add<CreateBody>("create", Create);
        Add<JoinBody>("join", Join);
        Add<KnockBody>("knock", (connection, body) => Want(connection, body, () => Door(connection, body.Uuid)));
        Add<InviteBody>("invite", Invite);
        Add<AnswerBody>("answer", Answer);
        Add<FallenBody>("cancel", (connection, body) =>
        {
            // Otherwise the seat would count as given up, and the player couldn't come back to it.
            rooms.CloseLostConnection(connection.Uuid, body.FallenFrom);
            assigner.Dismiss(connection.Uuid);
            return new Nothing();
        });

        void Add<T>(string name, Func<GatewayConnection, T, object> answer) where T : class => methodTable.Json<T>($"room.{name}", (connection, body) =>
        {
            var response = answer(connection, body);
            notifier.SendChanges();
            return response;
        });
    }

    private static bool IsQueue(int mode) => GameModes.Of((BattleEntryMode)mode) is { IsOffered: true };

    private object List(long uuid, string? fallenFrom)
    {
        rooms.CloseLostConnection(uuid, fallenFrom);
        rooms.CloseDeadConnections(uuid);
        // The newest first: that is where the friends are who have invited the player last.
        var all = rooms.All.Reverse().ToArray();
        return new
        {
            // First of all the match that the player has dropped out of.
            Rooms = all.Select(room => (Room: room, IsMissed: room.Missed.Contains(uuid))).Where(static entry => entry.Room.IsOpen || entry.IsMissed)
                .OrderByDescending(static entry => entry.IsMissed).Select(static entry => new
                {
                    entry.Room.Vid, entry.Room.Name, Players = entry.IsMissed ? entry.Room.Players.Count : entry.Room.Taken,
                    Seats = RoomSettings.MostSeats, Playing = entry.Room.IsPlaying, Missed = entry.IsMissed,
                }).ToArray(),
            Lost = all.FirstOrDefault(room => room.Lost.Contains(uuid))?.Vid,
            Over = fallenFrom is not null && rooms.MayHearResult(fallenFrom, uuid) == true,
        };
    }

    /// <summary>Sends the player to another destination. That ends their earlier request, even if the new one is refused.</summary>
    /// <param name="find">Returns the destination, or an error.</param>
    /// <param name="friend">Invited to come along; 0 for nobody.</param>
    private object Want(GatewayConnection connection, WishBody body, Func<object> find, long friend = 0)
    {
        var said = body with { Wish = null };
        // If two players invite each other, both have accepted: the second joins the first.
        var answer = requests.GoalOf(connection.Uuid, said) ?? (
            requests.Find(friend, connection.Uuid) is { IsKnock: false } invitation ? invitation.Destination : find());
        if (answer is Destination destination)
        {
            var wish = requests.Of(connection.Uuid);
            (wish.Said, wish.Number, wish.MayBeAlone) = (said, body.Wish, body is MatchBody { Alone: true });
            var error = friend != 0 && !destination.IsDoor ? Ask(connection, friend, destination) : null;
            if (error is not null && requests.DestinationOf(connection.Uuid) == destination && requests.HasCompany(connection.Uuid))
            {
                // The friend can't come, but others are still on their way there.
                connection.Push("no", new { Name = notifier.NameOf(friend), Why = error.Error == "soon" ? error.Error : null });
                error = null;
            }
            answer = error ?? assigner.AssignRoom(connection, destination);
        }
        if (answer is ErrorResponse)
        {
            assigner.Dismiss(connection.Uuid);
        }
        return answer;
    }

    /// <summary>A player who plays again in a created room also lets in everybody who was promised a place there.</summary>
    private object Join(GatewayConnection connection, JoinBody body)
    {
        var answer = Want(
            connection, body, () => rooms.Quotas.WrongNumbers.HasFor(connection.Requester) ? new Destination(body.Vid ?? "") : new ErrorResponse("soon"));
        foreach (var knock in requests.Invitations.FindAll(invitation => invitation.IsPromised && invitation.Destination.Vid == body.Vid))
        {
            // Several players may have promised it to the same one.
            if (requests.StateOf(knock) == InvitationState.Asked)
            {
                LetIn(connection, knock);
            }
        }
        return answer;
    }

    /// <summary>Null if the friend is asked now, is being asked already, or is there. Nobody gets the same question twice.</summary>
    private ErrorResponse? Ask(GatewayConnection connection, long friend, Destination destination)
    {
        if (requests.DestinationOf(friend) == destination || requests.Find(connection.Uuid, friend) is { Answer: null } invitation
            && invitation.Destination == destination)
        {
            return null;
        }
        if (people.Find(friend) is not { } asked || asked == connection)
        {
            return new("gone");
        }
        if (!asked.InvitationQuota.TryTake(connection.Requester))
        {
            return new("soon");
        }
        requests.Add(new(connection.Uuid, friend, destination));
        return null;
    }

    private object Match(GatewayConnection connection, MatchBody body) => WhyNotFrom(connection, body.Wish)
        ?? Want(connection, body, () => !IsQueue(body.Mode) ? new ErrorResponse("mode")
            : SearchFor(body.Mode, body.Call == 0 ? body.With : CodeOf(connection.Uuid), body.Level), body.Call);

    /// <summary>Nobody is taken out of a running match. Without a number the game couldn't tell whether a match that is found later is still wanted.</summary>
    private ErrorResponse? WhyNotFrom(GatewayConnection connection, long? wish = null) =>
        wish is null && rooms.HasBegun(connection.Uuid) ? new("playing") : null;

    private object Create(GatewayConnection connection, CreateBody body) => Want(connection, body, () =>
    {
        if (rooms.RoomOf(body.Call) is { LetsIn: true })
        {
            // Inviting a friend who is already in a room means asking to be let in there.
            return Door(connection, body.Call);
        }
        var settings = new RoomSettings(
            BattleEntryMode.CreateRoom, [new(connection.Uuid)]) { Name = texts.Clean(body.Name, PlayerTexts.LongestName), Opener = connection.Requester };
        return rooms.Reserve(settings) is { } room ? new Destination(room.Vid) : new ErrorResponse("rooms");
    }, body.Call);

    /// <summary>A random code that only invited friends get: with one that others can guess, another player could take a friend's seat.</summary>
    private string CodeOf(long caller) =>
        requests.DestinationOf(caller) is { With.Length: > 0 } destination ? destination.With
            : Convert.ToHexString(RandomNumberGenerator.GetBytes(LongestCode / 2));

    private Destination SearchFor(int mode, string? with, int level = 0) => new(null, (BattleEntryMode)mode, texts.Clean(with, LongestCode),
        rooms.Levels.Any(known => known.Index == level && GameModes.Of((BattleEntryMode)mode)!.IsPlayedIn(known)) ? level : 0);

    private object Invite(GatewayConnection connection, InviteBody body)
    {
        if (requests.Find(body.Uuid, connection.Uuid) is { IsKnock: true } knock)
        {
            return LetIn(connection, knock);
        }
        // Players can only invite others into a room that they are in themselves.
        if (body.Vid is null ? !IsQueue(body.Mode) : rooms.RoomOf(connection.Uuid)?.Vid != body.Vid)
        {
            return new ErrorResponse("room");
        }
        if ((body.Vid is null ? WhyNotFrom(connection) : assigner.WhyNotJoin(body.Vid, body.Uuid)) is { } error)
        {
            return error;
        }
        var destination = body.Vid is null ? SearchFor(body.Mode, body.With) : new(body.Vid);
        // Some clients invite first and start the matchmaking later.
        requests.Go(connection.Uuid, destination);
        return Ask(connection, body.Uuid, destination) ?? (object)new Nothing();
    }

    /// <summary>Joins a friend's room. If it isn't open to everybody, somebody inside has to agree.</summary>
    private object Door(GatewayConnection connection, long friend)
    {
        if (rooms.RoomOf(friend) is not { LetsIn: true } room)
        {
            return new ErrorResponse("gone");
        }
        var inside = new Destination(room.Vid);
        if (room.IsOpen || requests.DestinationOf(connection.Uuid) == inside || requests.Find(friend, connection.Uuid) is not null)
        {
            return inside;
        }
        var door = new Destination(room.Vid, IsDoor: true);
        // The friend is asked too, since a player who has just created the room hasn't arrived there yet.
        return assigner.WhyNotJoin(room.Vid, connection.Uuid) as object
            ?? (room.Players.Append(friend).Distinct().Count(member => Ask(connection, member, door) is null) > 0 ? door : new ErrorResponse("soon"));
    }

    private object Answer(GatewayConnection connection, AnswerBody body)
    {
        var invitation = requests.Find(body.Uuid, connection.Uuid);
        if (!body.Yes)
        {
            if (invitation is { Answer: null })
            {
                invitation.Answer = body.Busy ? Invitation.Elsewhere : Invitation.No;
            }
            return new Nothing();
        }
        if (invitation is { IsKnock: true })
        {
            return LetIn(connection, invitation);
        }
        if (invitation is null && body.Wish is null)
        {
            // Only invited players may come. One who was let in a moment ago is there already.
            return requests.DestinationOf(body.Uuid) is { } destination && destination == requests.DestinationOf(connection.Uuid) ? new Nothing()
                : new ErrorResponse("left");
        }
        // Somebody else may have accepted the player's own invitation at the same moment. Then that one counts.
        invitation ??= requests.Invitations.Find(other => other.Answer == Invitation.Yes && (other.From == connection.Uuid || other.To == connection.Uuid));
        return Want(connection, body, () => invitation is null ? new ErrorResponse("left") : invitation.Destination);
    }

    private Nothing LetIn(GatewayConnection connection, Invitation knock)
    {
        if (people.Find(knock.From) is { } guest)
        {
            var destination = new Destination(knock.Destination.Vid);
            if (assigner.WhyNotJoin(destination.Vid!, guest.Uuid) is { Error: "gone" })
            {
                // The first of them who plays again keeps the promise.
                requests.Invitations.FindAll(invitation => invitation.From == knock.From && invitation.Destination == knock.Destination).
                    ForEach(static invitation => invitation.IsPromised = true);
                return new Nothing();
            }
            var answer = assigner.AssignRoom(guest, destination);
            if (answer is ErrorResponse error)
            {
                guest.Push("no", new { Name = notifier.NameOf(connection.Uuid), Wish = assigner.Dismiss(guest.Uuid), Why = error.Error });
            }
            else
            {
                requests.Add(new(connection.Uuid, guest.Uuid, destination) { Answer = Invitation.Yes, Told = InvitationState.Coming });
                guest.Push("enter", answer);
            }
        }
        return new Nothing();
    }

    /// <param name="FallenFrom">The room to which the player has lost the connection. Not every client sends it.</param>
    private sealed record FallenBody(string? FallenFrom);

    private abstract record WishBody(long? Wish);

    /// <param name="Alone">The player prefers a match on their own machine to one here with nobody but bots.</param>
    /// <param name="Call">A friend to invite.</param>
    private sealed record MatchBody(int Mode, string? With, bool Alone, long Call, int Level, long? Wish) : WishBody(Wish);

    private sealed record CreateBody(string? Name, long Call, long? Wish) : WishBody(Wish);

    private sealed record JoinBody(string? Vid, long? Wish) : WishBody(Wish);

    private sealed record InviteBody(long Uuid, string? Vid, int Mode, string? With);

    /// <param name="Uuid">Who is in the room.</param>
    private sealed record KnockBody(long Uuid, long? Wish) : WishBody(Wish);

    /// <param name="Uuid">Who has asked.</param>
    /// <param name="Busy">The game says no by itself: its player is elsewhere.</param>
    private sealed record AnswerBody(long Uuid, bool Yes, bool Busy, long? Wish) : WishBody(Wish);
}
