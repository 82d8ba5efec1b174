namespace Server;

/// <summary>Brings players to where they want to be.</summary>
internal sealed class Usher(Players players, People people, BattleRooms rooms, Wishes wishes, Matchmaker matchmaker, Bots bots, int battlePort)
{
    private const int BlackHoleSeconds = 10;

    /// <summary>Returns a seat. If the player has to wait for one, it is sent later.</summary>
    public object Bring(GatewayLink link, Side side)
    {
        wishes.Go(link.Uuid, side);
        var wish = wishes.Of(link.Uuid);
        if (side.Vid is not { } vid || side.IsDoor)
        {
            rooms.Leave(link.Uuid);
            if (side.Vid is null && wish.MayBeAlone && people.Count == 1)
            {
                Start(new(side.Mode, [link.Uuid], side.Level));
            }
            return new { Wish = wish.Number };
        }
        var answer = rooms.TakeSeat(vid, link.Asker, out var room);
        if (answer == SeatAnswer.Gone)
        {
            rooms.Budget.WrongNumbers.TryTake(link.Asker);
        }
        return answer == SeatAnswer.Given ? Enter(link, room!) : RefusalOf(answer);
    }

    /// <summary>Cancels all that the player has asked for. Returns the number of the cancelled request.</summary>
    public long? Dismiss(long uuid)
    {
        wishes.Go(uuid, null);
        rooms.Leave(uuid);
        return wishes.Of(uuid).Number;
    }

    /// <summary>Null if the room would let the player in. Checked before anybody is asked.</summary>
    public Refusal? WhyNotInto(string vid, long uuid) => rooms.AnswerTo(vid, uuid) is var answer and not SeatAnswer.Given ? RefusalOf(answer) : null;

    public void Start(Party match)
    {
        var links = match.Players.Select(people.Find).OfType<GatewayLink>().ToArray();
        var isAlone = match.Players.Length == 1 && wishes.Of(match.Players[0]).MayBeAlone;
        var room = isAlone ? null : Reserve(match, links);
        // Without a room they play on the player's own machine, which counts as a place, too.
        matchmaker.Begin(match, room?.Vid ?? "");
        foreach (var link in links)
        {
            var number = wishes.Of(link.Uuid).Number;
            if (isAlone)
            {
                rooms.GiveUp(link.Uuid);
                link.Push("alone", new { Mode = (int)match.Mode, match.Level, Wish = number });
            }
            else if (room is null)
            {
                link.Push("full", new { Wish = Dismiss(link.Uuid) });
            }
            else
            {
                link.Push("enter", Enter(link, room));
            }
        }
    }

    private static Refusal RefusalOf(SeatAnswer answer) => new(answer switch { SeatAnswer.Full => "full", SeatAnswer.Banned => "banned", _ => "gone" });

    private ReservedRoom? Reserve(Party match, GatewayLink[] links)
    {
        var (mode, level) = (GameModes.Of(match.Mode)!, match.Level);
        var colors = BotColors.Beside(match.Players.Select(uuid => players.Recall(uuid)?.Color ?? 0), mode.Seats - match.Players.Length);
        PlannedSeat[] seats = [.. match.Players.Select(uuid => new PlannedSeat(uuid) { Guest = people.Find(uuid)?.Asker }),
            .. bots.NewUuids(colors).Select(static uuid => new PlannedSeat(uuid, IsBot: true))];
        if (!mode.HasTeams)
        {
            // Who begins beside whom follows from the seats, and some play together all evening.
            Random.Shared.Shuffle(seats);
        }
        var plan = new RoomPlan(match.Mode, seats) { Boss = mode.DrawBoss(Random.Shared) };
        if (level > 0)
        {
            // A level with a boss decides the whole match.
            plan = plan with { Levels = [level], Boss = BossLevelKind.None };
            plan = rooms.Levels.Any(known => known.Index == level && known.HasBoss) ? plan with { MostLevels = 1, MatchTime = TimeSpan.Zero } : plan;
        }
        // The room counts towards the quota of the first player who may have another one.
        return links.Select(link => rooms.Reserve(plan with { Opener = link.Asker })).FirstOrDefault(static room => room is not null);
    }

    private object Enter(GatewayLink link, ReservedRoom room)
    {
        var seat = room.Seats.First(seat => !seat.IsBot && seat.Uuid == link.Uuid);
        return new
        {
            Mode = (int)room.Mode, Ip = link.Route.Ip, Port = battlePort, room.Rid, room.Vid, seat.Token, IdInRoom = seat.Id, Hole = BlackHoleSeconds,
            Bots = bots.Profiles(room, players.Find(link.Uuid)!.Score), Wish = wishes.Of(link.Uuid).Number,
        };
    }
}
