using System.Security.Cryptography;

namespace Server;

/// <summary>Finding a match, rooms of one's own, and how friends come together there.</summary>
internal sealed class RoomMethods(People people, PlayerTexts texts, BattleRooms rooms, Calls calls, Wishes wishes)
{
    private const int LongestCode = 24;

    public void AddTo(Methods methods)
    {
        methods.Json<MatchBody>("room.match", Match);
        methods.Json<CreateBody>("room.create", Create);
        methods.Json<JoinBody>("room.join", (link, body) => Want(link, new(body.Wish), () => wishes.Go(link, new(body.Vid ?? ""))));
        methods.Json<Nothing>("room.cancel", (link, _) =>
        {
            wishes.Cancel(link);
            return new Nothing();
        });
        methods.Json<Nothing>("room.list", (link, _) => List(link.Uuid));
        methods.Json<InviteBody>("room.invite", Invite);
        methods.Json<KnockBody>("room.knock", (link, body) => Want(link, new(body.Wish), () => Knock(link, body.Uuid)));
        methods.Json<AnswerBody>("room.answer", Answer);
    }

    private static bool IsQueue(int mode) => GameModes.Of((BattleEntryMode)mode) is { IsOffered: true };

    private object List(long uuid)
    {
        rooms.CloseDeadLines(uuid);
        var all = rooms.All;
        return new
        {
            // First of all the match that the player has dropped out of.
            Rooms = all.Select(room => (Room: room, IsMissed: room.Missed.Contains(uuid))).Where(static entry => entry.Room.IsOpen || entry.IsMissed)
                .OrderByDescending(static entry => entry.IsMissed).Select(static entry => new
                {
                    entry.Room.Vid, entry.Room.Name, Players = entry.IsMissed ? entry.Room.Players.Count : entry.Room.Taken, entry.Room.Seats,
                    Playing = entry.Room.IsPlaying, Missed = entry.IsMissed,
                }).ToArray(),
            Lost = all.FirstOrDefault(room => room.Lost.Contains(uuid))?.Vid,
        };
    }

    /// <summary>A new wish ends the one before, even if it can't be met.</summary>
    private object Want(GatewayLink link, Wish wish, Func<object> go)
    {
        link.Wish = wish;
        var answer = go();
        if (answer is Refusal)
        {
            wishes.Cancel(link);
        }
        return answer;
    }

    private object Match(GatewayLink link, MatchBody body) => Want(link, new(body.Wish, body.Alone), () =>
    {
        if (!IsQueue(body.Mode))
        {
            return new Refusal("mode");
        }
        var side = SearchFor(body.Mode, body.Call == 0 ? body.With : CodeOf(link.Uuid), body.Level);
        // Who presses twice calls once.
        return calls.Find(link.Uuid, body.Call)?.Side == side ? wishes.Go(link, side) : GoWith(body.Call, link, () => wishes.Go(link, side));
    });

    /// <summary>Whoever calls a friend that stands in a room already wants to come in there.</summary>
    private object Create(GatewayLink link, CreateBody body) => Want(link, new(body.Wish), () => rooms.RoomOf(body.Call) is { LetsIn: true }
        ? Knock(link, body.Call)
        : GoWith(body.Call, link, () => wishes.Create(link, texts.Clean(body.Name, PlayerTexts.LongestName))));

    /// <summary>Only those who are called hear it: by what others can know, a stranger would take a friend's place.</summary>
    private string CodeOf(long caller) =>
        wishes.SideOf(caller) is { With.Length: > 0 } side ? side.With : Convert.ToHexString(RandomNumberGenerator.GetBytes(LongestCode / 2));

    private Side SearchFor(int mode, string? with, int level = 0) => new(null, (BattleEntryMode)mode, texts.Clean(with, LongestCode),
        rooms.Levels.Any(known => known.Index == level && GameModes.Of((BattleEntryMode)mode)!.IsPlayedIn(known)) ? level : 0);

    /// <summary>Two who call each other have both said yes: the second one comes to the first.</summary>
    /// <param name="friend">Called along; 0 for nobody.</param>
    private object GoWith(long friend, GatewayLink link, Func<object> go)
    {
        if (calls.Find(friend, link.Uuid) is { IsKnock: false } call)
        {
            return wishes.Go(link, call.Side);
        }
        if (friend != 0 && WhyNotAsk(friend, link) is { } refusal)
        {
            return refusal;
        }
        var answer = go();
        if (friend != 0 && answer is not Refusal && wishes.SideOf(link.Uuid) is { } side)
        {
            Call(link, friend, side);
        }
        return answer;
    }

    private Refusal? WhyNotAsk(long uuid, GatewayLink asker) =>
        people.Find(uuid) is not { } asked ? new("gone") : !asked.Attention.TryTake(asker.Asker) ? new("soon") : null;

    private void Call(GatewayLink link, long guest, Side side)
    {
        calls.Add(new(link.Uuid, guest, side));
        people.Find(guest)?.Push("invite", new { From = link.Uuid, Name = wishes.NameOf(link.Uuid), side.Vid, Mode = (int)side.Mode, side.With, side.Level });
        link.Push("called", new { Name = wishes.NameOf(guest) });
    }

    private object Invite(GatewayLink link, InviteBody body)
    {
        if (calls.Find(body.Uuid, link.Uuid) is { IsKnock: true } knock)
        {
            return LetIn(link, knock);
        }
        // Nobody is called into a room that the caller doesn't stand in.
        if (body.Vid is null ? !IsQueue(body.Mode) : rooms.RoomOf(link.Uuid)?.Vid != body.Vid)
        {
            return new Refusal("room");
        }
        if (((body.Vid is { } vid ? wishes.WhyNotInto(vid, body.Uuid) : null) ?? WhyNotAsk(body.Uuid, link)) is { } refusal)
        {
            return refusal;
        }
        Call(link, body.Uuid, body.Vid is null ? SearchFor(body.Mode, body.With) : new(body.Vid));
        return new Nothing();
    }

    /// <summary>A room that isn't open to everybody lets in whom somebody inside wants to have there.</summary>
    private object Knock(GatewayLink link, long friend)
    {
        if (rooms.RoomOf(friend) is not { LetsIn: true } room)
        {
            return new Refusal("gone");
        }
        if (room.IsOpen || calls.Find(friend, link.Uuid) is not null)
        {
            return wishes.Go(link, new(room.Vid));
        }
        if (wishes.WhyNotInto(room.Vid, link.Uuid) is { } refusal)
        {
            return refusal;
        }
        wishes.Cancel(link);
        // Whoever has just made the room isn't there yet.
        var members = room.Players.Append(friend).Distinct().Where(member => WhyNotAsk(member, link) is null).ToArray();
        foreach (var member in members)
        {
            calls.Add(new(link.Uuid, member, new(room.Vid), isKnock: true));
            people.Find(member)?.Push("knock", new { link.Uuid, Name = wishes.NameOf(link.Uuid), room.Vid });
        }
        return members.Length > 0 ? new { Wish = link.Wish.Number } : new Refusal("soon");
    }

    private object Answer(GatewayLink link, AnswerBody body)
    {
        var call = calls.Find(body.Uuid, link.Uuid);
        if (!body.Yes)
        {
            if (call is { HasYes: false })
            {
                wishes.End(call, link.Uuid, body.Busy ? null : "said");
            }
            return new Nothing();
        }
        if (call is { IsKnock: true })
        {
            return LetIn(link, call);
        }
        // Somebody else may have said yes to the player in the same moment. Then that counts.
        call ??= calls.Of(link.Uuid).FirstOrDefault(static other => other.HasYes);
        // Only whoever has been called goes anywhere.
        return call is null && body.Wish is null ? new Refusal("left")
            : Want(link, new(body.Wish), () => call is null ? new Refusal("left") : wishes.Go(link, call.Side));
    }

    private Nothing LetIn(GatewayLink link, FriendCall knock)
    {
        if (people.Find(knock.From) is { } guest)
        {
            var answer = wishes.Go(guest, knock.Side);
            if (answer is Refusal refusal)
            {
                guest.Push("no", new { Name = wishes.NameOf(link.Uuid), Wish = guest.Wish.Number, Why = refusal.Error });
            }
            else
            {
                calls.Add(new(link.Uuid, guest.Uuid, knock.Side) { HasYes = true });
                guest.Push("enter", answer);
            }
        }
        return new Nothing();
    }

    /// <param name="Alone">Rather a match on the player's own machine than one here with nobody but bots.</param>
    /// <param name="Call">A friend who is to come along.</param>
    private sealed record MatchBody(int Mode, string? With, bool Alone, long Call, int Level, long? Wish);

    private sealed record CreateBody(string? Name, long Call, long? Wish);

    private sealed record JoinBody(string? Vid, long? Wish);

    private sealed record InviteBody(long Uuid, string? Vid, int Mode, string? With);

    /// <param name="Uuid">Who is in the room.</param>
    private sealed record KnockBody(long Uuid, long? Wish);

    /// <param name="Uuid">Who has asked.</param>
    /// <param name="Busy">The game says no by itself: its player is elsewhere.</param>
    private sealed record AnswerBody(long Uuid, bool Yes, bool Busy, long? Wish);
}
