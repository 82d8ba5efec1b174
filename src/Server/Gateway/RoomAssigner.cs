namespace Server;

/// <summary>Brings players to where they want to be.</summary>
internal sealed class RoomAssigner(Players players, People people, BattleRooms rooms, MatchRequests requests, Matchmaker matchmaker, Bots bots, int battlePort)
{
    private const int BlackHoleSeconds = 10;

    /// <summary>Returns a seat. If the player has to wait for one, it is sent later.</summary>
    public object AssignRoom(GatewayConnection connection, Destination destination)
    {
        requests.Go(connection.Uuid, destination);
        var wish = requests.Of(connection.Uuid);
        if (destination.Vid is not { } vid || destination.IsDoor)
        {
            rooms.Leave(connection.Uuid);
            if (destination.Vid is null && wish.MayBeAlone && people.Count == 1)
            {
                Start(new(destination.Mode, [connection.Uuid], destination.Level));
            }
            return new { Wish = wish.Number };
        }
        var result = rooms.TakeSeat(vid, connection.Requester, out var room);
        if (result == SeatResult.Gone)
        {
            rooms.Quotas.WrongNumbers.TryTake(connection.Requester);
        }
        return result == SeatResult.Given ? Enter(connection, room!) : RefusalOf(result);
    }

    /// <summary>Cancels all that the player has asked for. Returns the number of the cancelled request.</summary>
    public long? Dismiss(long uuid)
    {
        requests.Go(uuid, null);
        rooms.Leave(uuid);
        return requests.Of(uuid).Number;
    }

    /// <summary>Null if the room would let the player in. Checked before anybody is asked.</summary>
    public ErrorResponse? WhyNotJoin(string vid, long uuid) => rooms.CheckSeat(vid, uuid) is var result and not SeatResult.Given ? RefusalOf(result) : null;

    public void Start(Party match)
    {
        var connections = match.Players.Select(people.Find).OfType<GatewayConnection>().ToArray();
        var isAlone = match.Players.Length == 1 && requests.Of(match.Players[0]).MayBeAlone;
        var room = isAlone ? null : Reserve(match, connections);
        // Without a room they play on the player's own machine, which is a destination, too.
        matchmaker.Begin(match, room?.Vid ?? "");
        foreach (var connection in connections)
        {
            var number = requests.Of(connection.Uuid).Number;
            if (isAlone)
            {
                rooms.GiveUp(connection.Uuid);
                connection.Push("alone", new { Mode = (int)match.Mode, match.Level, Wish = number });
            }
            else if (room is null)
            {
                connection.Push("full", new { Wish = Dismiss(connection.Uuid) });
            }
            else
            {
                connection.Push("enter", Enter(connection, room));
            }
        }
    }

    private static ErrorResponse RefusalOf(SeatResult result) => new(result switch { SeatResult.Full => "full", SeatResult.Banned => "banned", _ => "gone" });

    private ReservedRoom? Reserve(Party match, GatewayConnection[] connections)
    {
        var (mode, level) = (GameModes.Of(match.Mode)!, match.Level);
        var colors = BotColors.Beside(match.Players.Select(uuid => players.GetCached(uuid)?.Color ?? 0), mode.Seats - match.Players.Length);
        PlannedSeat[] seats = [.. match.Players.Select(uuid => new PlannedSeat(uuid) { Guest = people.Find(uuid)?.Requester }),
            .. bots.NewUuids(colors).Select(static uuid => new PlannedSeat(uuid, IsBot: true))];
        if (!mode.HasTeams)
        {
            // Who begins beside whom follows from the seats, and some play together all evening.
            Random.Shared.Shuffle(seats);
        }
        var settings = new RoomSettings(match.Mode, seats) { Boss = mode.DrawBoss(Random.Shared) };
        if (level > 0)
        {
            // A level with a boss decides the whole match.
            settings = settings with { Levels = [level], Boss = BossLevelKind.None };
            settings = rooms.Levels.Any(known => known.Index == level && known.HasBoss) ? settings with { MostLevels = 1, MatchTime = TimeSpan.Zero }
                : settings;
        }
        // The room counts towards the quota of the first player who may have another one.
        return connections.Select(connection => rooms.Reserve(settings with { Opener = connection.Requester })).FirstOrDefault(static room => room is not null);
    }

    private object Enter(GatewayConnection connection, ReservedRoom room)
    {
        var seat = room.Seats.First(seat => !seat.IsBot && seat.Uuid == connection.Uuid);
        return new
        {
            Mode = (int)room.Mode, Ip = connection.Route.Ip, Port = battlePort, room.Rid, room.Vid, seat.Token, IdInRoom = seat.Id, Hole = BlackHoleSeconds,
            Bots = bots.Profiles(room, players.Find(connection.Uuid)!.Score), Wish = requests.Of(connection.Uuid).Number,
        };
    }
}
