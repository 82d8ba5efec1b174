namespace Server;

/// <summary>Sends players to their destinations: it takes seats for them and starts their matches.</summary>
internal sealed class RoomAssigner(
    AccountStore accounts, OnlinePlayers onlinePlayers, BattleRooms rooms, MatchRequests requests, Matchmaker matchmaker, Bots bots, int battlePort)
{
    /// <summary>How many seconds before the end of a match the black hole becomes active, in modes where players have several lives.</summary>
    private const int BlackHoleSeconds = 10;

    /// <summary>
    /// Returns a seat, or the reason why there is none. A player who has to wait gets the seat later, and now only the request's number as <c>Wish</c>.
    /// </summary>
    public object AssignRoom(GatewayConnection connection, Destination destination)
    {
        requests.SetDestination(connection.Uuid, destination);
        var matchRequest = requests.GetOrAdd(connection.Uuid);
        if (destination.Vid is not { } vid || destination.IsKnock)
        {
            rooms.StopExpecting(connection.Uuid);
            if (destination.Vid is null && matchRequest.PrefersLocalMatch && onlinePlayers.Count == 1)
            {
                Start(new(destination.Mode, [connection.Uuid], destination.Level));
            }
            return new { Wish = matchRequest.Number };
        }
        var result = rooms.RequestSeat(vid, connection.Identity, out var room);
        if (result == SeatResult.Unavailable)
        {
            rooms.Quotas.UnknownRoomNumbers.TryTake(connection.Identity);
        }
        return result == SeatResult.Granted ? DescribeSeat(connection, room!) : ToError(result);
    }

    /// <summary>Cancels the player's latest request, and returns its number.</summary>
    public long? Cancel(long uuid)
    {
        requests.SetDestination(uuid, null);
        rooms.StopExpecting(uuid);
        return requests.GetOrAdd(uuid).Number;
    }

    /// <summary>Null if the room would let the player in.</summary>
    public ErrorResponse? GetJoinError(string vid, long uuid) => rooms.CheckSeat(vid, uuid) is var result and not SeatResult.Granted ? ToError(result) : null;

    public void Start(ArrangedMatch match)
    {
        var connections = match.Players.Select(onlinePlayers.Find).OfType<GatewayConnection>().ToArray();
        var isLocalMatch = match.Players.Length == 1 && requests.GetOrAdd(match.Players[0]).PrefersLocalMatch;
        var room = isLocalMatch ? null : Reserve(match, connections);
        // An empty room number stands for a match on the player's own computer. If there is no room on this server, the request is canceled below.
        matchmaker.StartMatch(match, room?.Vid ?? "");
        foreach (var connection in connections)
        {
            var requestNumber = requests.GetOrAdd(connection.Uuid).Number;
            if (isLocalMatch)
            {
                rooms.AbandonSeats(connection.Uuid);
                connection.Push("alone", new { Mode = (int)match.Mode, match.Level, Wish = requestNumber });
            }
            else if (room is null)
            {
                connection.Push("full", new { Wish = Cancel(connection.Uuid) });
            }
            else
            {
                connection.Push("enter", DescribeSeat(connection, room));
            }
        }
    }

    private static ErrorResponse ToError(SeatResult result) => new(result switch { SeatResult.Full => "full", SeatResult.Banned => "banned", _ => "gone" });

    private ReservedRoom? Reserve(ArrangedMatch match, GatewayConnection[] connections)
    {
        var (mode, level) = (GameModes.Find(match.Mode)!, match.Level);
        var colors = FighterColors.ChooseForBots(match.Players.Select(uuid => accounts.GetCached(uuid)?.Color ?? 0), mode.Seats - match.Players.Length);
        PlannedSeat[] seats = [.. match.Players.Select(uuid => new PlannedSeat(uuid) { Requester = onlinePlayers.Find(uuid)?.Identity }),
            .. bots.CreateUuidsForColors(colors).Select(static uuid => new PlannedSeat(uuid, IsBot: true))];
        if (!mode.HasTeams)
        {
            // Start positions follow from the seats. Players who meet again shouldn't always have the same ones.
            Random.Shared.Shuffle(seats);
        }
        var reservation = new RoomReservation(match.Mode, seats) { Boss = mode.PickBossKind(Random.Shared) };
        if (level > 0)
        {
            reservation = reservation with { Levels = [level], Boss = BossLevelKind.None };
            // A level with a boss decides the whole match.
            reservation = rooms.Levels.Any(known => known.Index == level && known.HasBoss) ? reservation with { MaxLevels = 1, TimeLimit = TimeSpan.Zero }
                : reservation;
        }
        // The room counts towards the quota of the first player who may have another one.
        return connections.Select(connection => rooms.Reserve(reservation with { Opener = connection.Identity }))
            .FirstOrDefault(static room => room is not null);
    }

    private object DescribeSeat(GatewayConnection connection, ReservedRoom room)
    {
        var seat = room.Seats.First(seat => !seat.IsBot && seat.Uuid == connection.Uuid);
        return new
        {
            Mode = (int)room.Mode, Ip = connection.Route.Ip, Port = battlePort, room.Rid, room.Vid, seat.Token, IdInRoom = seat.Id, Hole = BlackHoleSeconds,
            Bots = bots.CreateProfiles(room, accounts.Find(connection.Uuid)!.SeasonScore), Wish = requests.GetOrAdd(connection.Uuid).Number,
        };
    }
}
