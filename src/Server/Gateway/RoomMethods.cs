using System.Text.Json;

namespace Server;

/// <summary>Finding a match, rooms of one's own, invitations, and what a match brings.</summary>
internal sealed class RoomMethods
{
    private const int LongestCode = 24;
    private const int BlackHoleSeconds = 10;
    private const int MostResults = 2000;

    private readonly Players _players;
    private readonly People _people;
    private readonly PlayerTexts _texts;
    private readonly BattleRooms _rooms;
    private readonly Bots _bots;
    private readonly int _battlePort;
    private readonly HashSet<(string Room, long Uuid)> _rewarded = [];
    private readonly Queue<(string Room, long Uuid)> _oldestRewards = [];

    public RoomMethods(Players players, People people, PlayerTexts texts, BattleRooms rooms, Bots bots, int battlePort, TimeProvider clock)
    {
        (_players, _people, _texts, _rooms, _bots, _battlePort) = (players, people, texts, rooms, bots, battlePort);
        Matchmaker = new(clock, () => people.Count, Start);
    }

    public Matchmaker Matchmaker { get; }

    public void AddTo(Methods methods)
    {
        methods.Json<MatchBody>("room.match", Match);
        methods.Json<Nothing>("room.cancel", (link, _) =>
        {
            Matchmaker.Remove(link.Uuid);
            return new Nothing();
        });
        methods.Json<CreateBody>("room.create", Create);
        methods.Json<Nothing>("room.list", (link, _) => List(link.Uuid));
        methods.Json<JoinBody>("room.join", Join);
        methods.Json<InviteBody>("room.invite", Invite);
        methods.Json<KnockBody>("room.knock", Knock);
        methods.Json<ResultBody>("room.result", Reward);
    }

    private static bool IsQueue(int mode) => GameModes.Of((BattleEntryMode)mode) is { IsOffered: true };

    private object List(long uuid)
    {
        var rooms = _rooms.All;
        return new
        {
            // First of all the match that the player has dropped out of.
            Rooms = rooms.Select(room => (Room: room, IsMissed: room.Missed.Contains(uuid))).Where(static entry => entry.Room.IsOpen || entry.IsMissed)
                .OrderByDescending(static entry => entry.IsMissed).Select(static entry => new
                {
                    entry.Room.Vid, entry.Room.Name, Players = entry.IsMissed ? entry.Room.Players.Count : entry.Room.Taken, entry.Room.Seats,
                    Playing = entry.Room.IsPlaying, Missed = entry.IsMissed,
                }).ToArray(),
            Lost = rooms.FirstOrDefault(room => room.Lost.Contains(uuid))?.Vid,
        };
    }

    private object Match(GatewayLink link, MatchBody body)
    {
        if (!IsQueue(body.Mode))
        {
            return new Refusal("mode");
        }
        link.HasMatchOfItsOwn = body.Alone;
        Matchmaker.Add(link.Uuid, (BattleEntryMode)body.Mode, Code(body.With), _rooms.Budget.Absences.HasFor(link.Asker));
        return new Nothing();
    }

    private string Code(string? with) => _texts.Clean(with, LongestCode);

    private void Start(BattleEntryMode entry, IReadOnlyList<long> players)
    {
        var links = players.Select(_people.Find).OfType<GatewayLink>().ToArray();
        if (players.Count == 1 && links is [{ HasMatchOfItsOwn: true } alone])
        {
            alone.Push("alone", new { Mode = (int)entry });
            return;
        }
        var mode = GameModes.Of(entry)!;
        var seats = players.Select(uuid => new PlannedSeat(uuid) { Guest = _people.Find(uuid)?.Asker })
            .Concat(_bots.NewUuids(mode.Seats - players.Count).Select(static uuid => new PlannedSeat(uuid, IsBot: true)));
        var plan = new RoomPlan(entry, [.. seats]) { Boss = mode.DrawBoss(Random.Shared) };
        // It is anyone's who may have one more.
        var room = links.Select(link => _rooms.Reserve(plan with { Opener = link.Asker })).FirstOrDefault(static room => room is not null);
        foreach (var link in links)
        {
            if (room is null)
            {
                link.Push("full", new Nothing());
            }
            else
            {
                link.Push("enter", Entry(link, room));
            }
        }
    }

    private object Entry(GatewayLink link, ReservedRoom room)
    {
        var seat = room.Seats.First(seat => !seat.IsBot && seat.Uuid == link.Uuid);
        return new
        {
            Mode = (int)room.Mode, Ip = link.Route.Ip, Port = _battlePort, room.Rid, room.Vid, seat.Token, IdInRoom = seat.Id, Hole = BlackHoleSeconds,
            Bots = _bots.Profiles(room, _players.Find(link.Uuid)!.Score),
        };
    }

    private object Create(GatewayLink link, CreateBody body)
    {
        Matchmaker.Remove(link.Uuid);
        var name = _texts.Clean(body.Name, PlayerTexts.LongestName);
        return _rooms.Reserve(new RoomPlan(BattleEntryMode.CreateRoom, [new(link.Uuid)]) { Name = name, Opener = link.Asker }) is { } room ? Entry(link, room) : new Refusal("full");
    }

    private object Join(GatewayLink link, JoinBody body)
    {
        Matchmaker.Remove(link.Uuid);
        var wrongNumbers = _rooms.Budget.WrongNumbers;
        if (!wrongNumbers.HasFor(link.Asker))
        {
            return new Refusal("soon");
        }
        switch (_rooms.TakeSeat(body.Vid ?? "", link.Asker, out var room))
        {
            case SeatAnswer.Given:
                return Return(link, room!);
            case SeatAnswer.Full:
                return new Refusal("full");
            case SeatAnswer.Banned:
                return new Refusal("banned");
            default:
                wrongNumbers.TryTake(link.Asker);
                return new Refusal("gone");
        }
    }

    private object Return(GatewayLink link, ReservedRoom room)
    {
        Matchmaker.Rejoin(link.Uuid, [.. room.Seats.Select(static seat => seat.Uuid)]);
        return Entry(link, room);
    }

    private object Invite(GatewayLink link, InviteBody body)
    {
        if (_people.Find(body.Uuid) is not { } guest)
        {
            return new Refusal("gone");
        }
        // Nobody is called into a room that the caller doesn't stand in.
        if (body.Vid is null ? !IsQueue(body.Mode) : _rooms.RoomOf(link.Uuid)?.Vid != body.Vid)
        {
            return new Refusal("room");
        }
        if (!guest.Attention.TryTake(link.Asker))
        {
            return new Refusal("soon");
        }
        guest.Push("invite", new { From = link.Uuid, _players.Find(link.Uuid)!.Profile.Name, body.Vid, body.Mode, With = Code(body.With) });
        return new Nothing();
    }

    /// <summary>A room that isn't open to everybody lets in whom somebody inside calls.</summary>
    private object Knock(GatewayLink link, KnockBody body)
    {
        if (_people.Find(body.Uuid) is not { } member || _rooms.RoomOf(body.Uuid) is not { Mode: BattleEntryMode.CreateRoom, IsPlaying: false } room)
        {
            return new Refusal("gone");
        }
        if (!member.Attention.TryTake(link.Asker))
        {
            return new Refusal("soon");
        }
        member.Push("knock", new { link.Uuid, _players.Find(link.Uuid)!.Profile.Name, room.Vid });
        return new Nothing();
    }

    /// <summary>What the report says is only taken as far as an honest match could go.</summary>
    private object Reward(GatewayLink link, ResultBody body)
    {
        if (body.Rid is null || !_rooms.HasPlayed(body.Rid, link.Uuid) || !_rewarded.Add((body.Rid, link.Uuid)))
        {
            return new Refusal("room");
        }
        _oldestRewards.Enqueue((body.Rid, link.Uuid));
        if (_oldestRewards.Count > MostResults)
        {
            _rewarded.Remove(_oldestRewards.Dequeue());
        }
        var kills = Math.Clamp(Number("kill"), 0, 50);
        var total = Math.Clamp(Number("total"), 1, RoomPlan.MostSeats);
        // Equals share a place, but not a rank. Not every program tells both.
        var place = Math.Clamp(Number("place") is > 0 and var shared ? shared : Number("rank"), 0, total);
        var coins = 10 + 2 * kills;
        // The best of four wins 15, the last loses 15; alone there is nothing to win.
        var score = total < 2 || place == 0 ? 0 : (int)MathF.Round(15 - 30f * (place - 1) / (total - 1));
        var before = _players.Find(link.Uuid)!.Score;
        var player = _players.Reward(link.Uuid, coins, 10, score);
        return new
        {
            GenCoin = coins, GenExp = 10, ExpMulti = 1, CoinExtra = 0, T1Score = player.Score, T1ScoreGen = player.Score - before,
            PassScoreGenNow = 0, BattleBoxCoinGen = 0, Multi = 1, player.Coins, player.Experience,
        };

        int Number(string key) =>
            body.Report.ValueKind == JsonValueKind.Object && body.Report.TryGetProperty(key, out var value)
            && int.TryParse(value.ToString(), out var number)
            ? number : 0;
    }

    /// <param name="Alone">Rather a match on the player's own machine than one here with nobody but bots.</param>
    private sealed record MatchBody(int Mode, string? With, bool Alone);

    private sealed record CreateBody(string? Name);

    private sealed record JoinBody(string? Vid);

    private sealed record InviteBody(long Uuid, string? Vid, int Mode, string? With);

    /// <param name="Uuid">Who is in the room.</param>
    private sealed record KnockBody(long Uuid);

    private sealed record ResultBody(string? Rid, JsonElement Report);
}
