namespace Server;

/// <param name="Number">The game's own; all that comes of the wish bears it. Not every program has one.</param>
/// <param name="MayBeAlone">Rather a match on the player's own machine than one here with nobody but bots.</param>
internal readonly record struct Wish(long? Number, bool MayBeAlone = false);

/// <summary>
/// What players want of the rooms, one thing at a time. Whoever wants something new gives back what they had: a search, a seat on which they don't sit
/// yet, a question to a friend.
/// </summary>
internal sealed class Wishes
{
    private const int BlackHoleSeconds = 10;

    private readonly Players _players;
    private readonly People _people;
    private readonly BattleRooms _rooms;
    private readonly Calls _calls;
    private readonly Bots _bots;
    private readonly int _battlePort;

    public Wishes(Players players, People people, BattleRooms rooms, Calls calls, Bots bots, int battlePort, TimeProvider clock)
    {
        (_players, _people, _rooms, _calls, _bots, _battlePort) = (players, people, rooms, calls, bots, battlePort);
        Matchmaker = new(clock, () => people.Count, calls.IsReading, Start);
        people.Left += uuid => Leave(uuid);
    }

    public Matchmaker Matchmaker { get; }

    /// <summary>Answers with a seat. Where one has to wait for it, it comes later.</summary>
    public object Go(GatewayLink link, Side side) => side.Vid is { } vid ? Join(link, vid) : Search(link, side);

    public object Create(GatewayLink link, string name)
    {
        Leave(link.Uuid);
        return _rooms.Reserve(new RoomPlan(BattleEntryMode.CreateRoom, [new(link.Uuid)]) { Name = name, Opener = link.Asker }) is { } room
            ? Enter(link, room) : new Refusal("full");
    }

    /// <summary>The player wants nothing more.</summary>
    public void Cancel(GatewayLink link)
    {
        Leave(link.Uuid);
        _rooms.Leave(link.Uuid);
    }

    /// <summary>Whoever has asked hears it. When nobody else can say yes, there is nothing to wait for any more.</summary>
    public void Refuse(FriendCall call)
    {
        _calls.Remove(call);
        if (_people.Find(call.From) is not { } caller)
        {
            return;
        }
        var isLast = !_calls.HasAsked(call.From) && (call.IsKnock || Matchmaker.IsLeftAlone(call.From)) && caller.Wish.Number is not null;
        if (isLast)
        {
            Matchmaker.Remove(call.From);
        }
        if (isLast || !call.IsKnock)
        {
            caller.Push("no", new { Name = NameOf(call.To), Wish = isLast ? caller.Wish.Number : null });
        }
    }

    public string NameOf(long uuid) => _players.Find(uuid)?.Profile.Name ?? "";

    /// <summary>Where a friend finds the player; null for nowhere.</summary>
    public Side? SideOf(long uuid) => _rooms.RoomOf(uuid) is { } room ? new Side(room.Vid) : Matchmaker.SideOf(uuid);

    /// <summary>Null when the room would let the player in. Before anybody is asked.</summary>
    public Refusal? WhyNotInto(string vid, long uuid) => _rooms.AnswerTo(vid, uuid) is var answer and not SeatAnswer.Given ? RefusalOf(answer) : null;

    private object Join(GatewayLink link, string vid)
    {
        Leave(link.Uuid, new(vid));
        var wrongNumbers = _rooms.Budget.WrongNumbers;
        if (!wrongNumbers.HasFor(link.Asker))
        {
            return new Refusal("soon");
        }
        var answer = _rooms.TakeSeat(vid, link.Asker, out var room);
        if (answer == SeatAnswer.Given)
        {
            Matchmaker.Rejoin(link.Uuid, [.. room!.Seats.Select(static seat => seat.Uuid)]);
            return Enter(link, room);
        }
        if (answer == SeatAnswer.Gone)
        {
            wrongNumbers.TryTake(link.Asker);
        }
        return RefusalOf(answer);
    }

    private static Refusal RefusalOf(SeatAnswer answer) => new(answer switch { SeatAnswer.Full => "full", SeatAnswer.Banned => "banned", _ => "gone" });

    private object Search(GatewayLink link, Side side)
    {
        if (_rooms.Fights(link.Uuid))
        {
            return new Refusal("playing");
        }
        EndCalls(link.Uuid, side);
        _rooms.Leave(link.Uuid);
        if (link.Wish.MayBeAlone && _people.Count == 1)
        {
            SendAlone(link, side.Mode);
        }
        else
        {
            Matchmaker.Add(link.Uuid, side.Mode, side.With, _rooms.Budget.Absences.HasFor(link.Asker));
        }
        return new { Wish = link.Wish.Number };
    }

    private void Start(BattleEntryMode entry, IReadOnlyList<long> players)
    {
        foreach (var player in players)
        {
            EndCalls(player);
        }
        var links = players.Select(_people.Find).OfType<GatewayLink>().ToArray();
        if (players.Count == 1 && links is [{ Wish.MayBeAlone: true } alone])
        {
            SendAlone(alone, entry);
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
                link.Push("full", new { Wish = link.Wish.Number });
            }
            else
            {
                link.Push("enter", Enter(link, room));
            }
        }
    }

    private static void SendAlone(GatewayLink link, BattleEntryMode mode) => link.Push("alone", new { Mode = (int)mode, Wish = link.Wish.Number });

    private object Enter(GatewayLink link, ReservedRoom room)
    {
        var seat = room.Seats.First(seat => !seat.IsBot && seat.Uuid == link.Uuid);
        return new
        {
            Mode = (int)room.Mode, Ip = link.Route.Ip, Port = _battlePort, room.Rid, room.Vid, seat.Token, IdInRoom = seat.Id, Hole = BlackHoleSeconds,
            Bots = _bots.Profiles(room, _players.Find(link.Uuid)!.Score), Wish = link.Wish.Number,
        };
    }

    private void Leave(long uuid, Side? next = null)
    {
        Matchmaker.Remove(uuid);
        EndCalls(uuid, next);
    }

    /// <param name="next">Whoever has called the player there has their yes, and whom the player has called there is still welcome.</param>
    private void EndCalls(long uuid, Side? next = null)
    {
        foreach (var call in _calls.Of(uuid))
        {
            var leadsThere = call.Side == next && !call.IsKnock;
            if (call.To == uuid && !leadsThere)
            {
                Refuse(call);
            }
            else if (call.To == uuid)
            {
                _calls.Remove(call);
            }
            else if (!leadsThere)
            {
                _calls.Remove(call);
                _people.Find(call.To)?.Push("gone", new { uuid });
            }
        }
    }
}
