using System.Security.Cryptography;

namespace Server;

/// <summary>Matchmaking, creating and joining rooms, and invitations.</summary>
internal sealed class RoomMethods(People people, PlayerTexts texts, BattleRooms rooms, Wishes wishes, Usher usher, Messenger messenger)
{
    private const int LongestCode = 24;

    public void AddTo(Methods methods)
    {
        methods.Json<FallenBody>("room.list", (link, body) => List(link.Uuid, body.FallenFrom));
        Add<MatchBody>("match", Match);
        Add<CreateBody>("create", Create);
        Add<JoinBody>("join", Join);
        Add<KnockBody>("knock", (link, body) => Want(link, body, () => Door(link, body.Uuid)));
        Add<InviteBody>("invite", Invite);
        Add<AnswerBody>("answer", Answer);
        Add<FallenBody>("cancel", (link, body) =>
        {
            // Otherwise the seat would count as given up, and the player couldn't come back to it.
            rooms.CloseFallenLine(link.Uuid, body.FallenFrom);
            usher.Dismiss(link.Uuid);
            return new Nothing();
        });

        void Add<T>(string name, Func<GatewayLink, T, object> answer) where T : class => methods.Json<T>($"room.{name}", (link, body) =>
        {
            var said = answer(link, body);
            messenger.Settle();
            return said;
        });
    }

    private static bool IsQueue(int mode) => GameModes.Of((BattleEntryMode)mode) is { IsOffered: true };

    private object List(long uuid, string? fallenFrom)
    {
        rooms.CloseFallenLine(uuid, fallenFrom);
        rooms.CloseDeadLines(uuid);
        // The newest first: that is where the friends are who have invited the player last.
        var all = rooms.All.Reverse().ToArray();
        return new
        {
            // First of all the match that the player has dropped out of.
            Rooms = all.Select(room => (Room: room, IsMissed: room.Missed.Contains(uuid))).Where(static entry => entry.Room.IsOpen || entry.IsMissed)
                .OrderByDescending(static entry => entry.IsMissed).Select(static entry => new
                {
                    entry.Room.Vid, entry.Room.Name, Players = entry.IsMissed ? entry.Room.Players.Count : entry.Room.Taken,
                    Seats = RoomPlan.MostSeats, Playing = entry.Room.IsPlaying, Missed = entry.IsMissed,
                }).ToArray(),
            Lost = all.FirstOrDefault(room => room.Lost.Contains(uuid))?.Vid,
            Over = fallenFrom is not null && rooms.MayHearResult(fallenFrom, uuid) == true,
        };
    }

    /// <summary>Sends the player to another place. That ends their earlier request, even if the new one is refused.</summary>
    /// <param name="find">Returns the place, or why there is none.</param>
    /// <param name="friend">Invited to come along; 0 for nobody.</param>
    private object Want(GatewayLink link, WishBody body, Func<object> find, long friend = 0)
    {
        var said = body with { Wish = null };
        // If two players invite each other, both have accepted: the second joins the first.
        var answer = wishes.GoalOf(link.Uuid, said) ?? (wishes.Find(friend, link.Uuid) is { IsKnock: false } call ? call.Side : find());
        if (answer is Side side)
        {
            var wish = wishes.Of(link.Uuid);
            (wish.Said, wish.Number, wish.MayBeAlone) = (said, body.Wish, body is MatchBody { Alone: true });
            var refusal = friend != 0 && !side.IsDoor ? Ask(link, friend, side) : null;
            if (refusal is not null && wishes.SideOf(link.Uuid) == side && wishes.HasCompany(link.Uuid))
            {
                // The friend can't come, but others are still on their way there.
                link.Push("no", new { Name = messenger.NameOf(friend), Why = refusal.Error == "soon" ? refusal.Error : null });
                refusal = null;
            }
            answer = refusal ?? usher.Bring(link, side);
        }
        if (answer is Refusal)
        {
            usher.Dismiss(link.Uuid);
        }
        return answer;
    }

    /// <summary>A player who plays again in a created room also lets in everybody who was promised a place there.</summary>
    private object Join(GatewayLink link, JoinBody body)
    {
        var answer = Want(link, body, () => rooms.Budget.WrongNumbers.HasFor(link.Asker) ? new Side(body.Vid ?? "") : new Refusal("soon"));
        foreach (var knock in wishes.Calls.FindAll(call => call.IsPromised && call.Side.Vid == body.Vid))
        {
            // Several players may have promised it to the same one.
            if (wishes.StateOf(knock) == CallState.Asked)
            {
                LetIn(link, knock);
            }
        }
        return answer;
    }

    /// <summary>Null if the friend is asked now, is being asked already, or is there. Nobody gets the same question twice.</summary>
    private Refusal? Ask(GatewayLink link, long friend, Side side)
    {
        if (wishes.SideOf(friend) == side || wishes.Find(link.Uuid, friend) is { Answer: null } call && call.Side == side)
        {
            return null;
        }
        if (people.Find(friend) is not { } asked || asked == link)
        {
            return new("gone");
        }
        if (!asked.Attention.TryTake(link.Asker))
        {
            return new("soon");
        }
        wishes.Add(new(link.Uuid, friend, side));
        return null;
    }

    private object Match(GatewayLink link, MatchBody body) => WhyNotFrom(link, body.Wish)
        ?? Want(link, body, () => !IsQueue(body.Mode) ? new Refusal("mode") : SearchFor(body.Mode, body.Call == 0 ? body.With : CodeOf(link.Uuid), body.Level), body.Call);

    /// <summary>Nobody is taken out of a running match. Without a number the game couldn't tell whether a match that is found later is still wanted.</summary>
    private Refusal? WhyNotFrom(GatewayLink link, long? wish = null) => wish is null && rooms.HasBegun(link.Uuid) ? new("playing") : null;

    private object Create(GatewayLink link, CreateBody body) => Want(link, body, () =>
    {
        if (rooms.RoomOf(body.Call) is { LetsIn: true })
        {
            // Inviting a friend who is already in a room means asking to be let in there.
            return Door(link, body.Call);
        }
        var plan = new RoomPlan(BattleEntryMode.CreateRoom, [new(link.Uuid)]) { Name = texts.Clean(body.Name, PlayerTexts.LongestName), Opener = link.Asker };
        return rooms.Reserve(plan) is { } room ? new Side(room.Vid) : new Refusal("rooms");
    }, body.Call);

    /// <summary>A random code that only invited friends get: with one that others can guess, a stranger could take a friend's place.</summary>
    private string CodeOf(long caller) =>
        wishes.SideOf(caller) is { With.Length: > 0 } side ? side.With : Convert.ToHexString(RandomNumberGenerator.GetBytes(LongestCode / 2));

    private Side SearchFor(int mode, string? with, int level = 0) => new(null, (BattleEntryMode)mode, texts.Clean(with, LongestCode),
        rooms.Levels.Any(known => known.Index == level && GameModes.Of((BattleEntryMode)mode)!.IsPlayedIn(known)) ? level : 0);

    private object Invite(GatewayLink link, InviteBody body)
    {
        if (wishes.Find(body.Uuid, link.Uuid) is { IsKnock: true } knock)
        {
            return LetIn(link, knock);
        }
        // Players can only invite others into a room that they are in themselves.
        if (body.Vid is null ? !IsQueue(body.Mode) : rooms.RoomOf(link.Uuid)?.Vid != body.Vid)
        {
            return new Refusal("room");
        }
        if ((body.Vid is null ? WhyNotFrom(link) : usher.WhyNotInto(body.Vid, body.Uuid)) is { } refusal)
        {
            return refusal;
        }
        var side = body.Vid is null ? SearchFor(body.Mode, body.With) : new(body.Vid);
        // Some clients invite first and start the matchmaking later.
        wishes.Go(link.Uuid, side);
        return Ask(link, body.Uuid, side) ?? (object)new Nothing();
    }

    /// <summary>Joins a friend's room. If it isn't open to everybody, somebody inside has to agree.</summary>
    private object Door(GatewayLink link, long friend)
    {
        if (rooms.RoomOf(friend) is not { LetsIn: true } room)
        {
            return new Refusal("gone");
        }
        var inside = new Side(room.Vid);
        if (room.IsOpen || wishes.SideOf(link.Uuid) == inside || wishes.Find(friend, link.Uuid) is not null)
        {
            return inside;
        }
        var door = new Side(room.Vid, IsDoor: true);
        // The friend is asked too, since a player who has just created the room hasn't arrived there yet.
        return usher.WhyNotInto(room.Vid, link.Uuid) as object
            ?? (room.Players.Append(friend).Distinct().Count(member => Ask(link, member, door) is null) > 0 ? door : new Refusal("soon"));
    }

    private object Answer(GatewayLink link, AnswerBody body)
    {
        var call = wishes.Find(body.Uuid, link.Uuid);
        if (!body.Yes)
        {
            if (call is { Answer: null })
            {
                call.Answer = body.Busy ? FriendCall.Elsewhere : FriendCall.No;
            }
            return new Nothing();
        }
        if (call is { IsKnock: true })
        {
            return LetIn(link, call);
        }
        if (call is null && body.Wish is null)
        {
            // Only invited players may come. One who was let in a moment ago is there already.
            return wishes.SideOf(body.Uuid) is { } side && side == wishes.SideOf(link.Uuid) ? new Nothing() : new Refusal("left");
        }
        // Somebody else may have accepted the player's own invitation at the same moment. Then that one counts.
        call ??= wishes.Calls.Find(other => other.Answer == FriendCall.Yes && (other.From == link.Uuid || other.To == link.Uuid));
        return Want(link, body, () => call is null ? new Refusal("left") : call.Side);
    }

    private Nothing LetIn(GatewayLink link, FriendCall knock)
    {
        if (people.Find(knock.From) is { } guest)
        {
            var side = new Side(knock.Side.Vid);
            if (usher.WhyNotInto(side.Vid!, guest.Uuid) is { Error: "gone" })
            {
                // The first of them who plays again keeps the promise.
                wishes.Calls.FindAll(call => call.From == knock.From && call.Side == knock.Side).ForEach(static call => call.IsPromised = true);
                return new Nothing();
            }
            var answer = usher.Bring(guest, side);
            if (answer is Refusal refusal)
            {
                guest.Push("no", new { Name = messenger.NameOf(link.Uuid), Wish = usher.Dismiss(guest.Uuid), Why = refusal.Error });
            }
            else
            {
                wishes.Add(new(link.Uuid, guest.Uuid, side) { Answer = FriendCall.Yes, Told = CallState.Coming });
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
