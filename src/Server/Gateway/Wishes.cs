namespace Server;

/// <param name="Number">The game's own; all that comes of the wish bears it. Not every program has one.</param>
/// <param name="MayBeAlone">Rather a match on the player's own machine than one here with nobody but bots.</param>
internal readonly record struct Wish(long? Number, bool MayBeAlone = false);

/// <summary>
/// What players want of the rooms, one thing at a time. Whoever wants something new gives back what they had: a search, a seat on which they don't sit
/// yet, a friend's company.
/// </summary>
internal sealed class Wishes
{
    private const int BlackHoleSeconds = 10;

    private readonly Players _players;
    private readonly People _people;
    private readonly BattleRooms _rooms;
    private readonly Calls _calls;
    private readonly Bots _bots;
    private readonly Matchmaker _matchmaker;
    private readonly int _battlePort;

    public Wishes(Players players, People people, BattleRooms rooms, Calls calls, Bots bots, int battlePort, TimeProvider clock)
    {
        (_players, _people, _rooms, _calls, _bots, _battlePort) = (players, people, rooms, calls, bots, battlePort);
        _matchmaker = new(clock, calls, () => people.Count, uuid => people.Find(uuid) is not null && !rooms.HasDroppedOut(uuid), Start);
        people.Left += Lose;
    }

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

    public string NameOf(long uuid) => _players.Find(uuid)?.Profile.Name ?? "";

    /// <summary>Where a friend finds the player; null for nowhere.</summary>
    public Side? SideOf(long uuid) => _matchmaker.SideOf(uuid) ?? (_rooms.RoomOf(uuid) is { } room ? new Side(room.Vid) : null);

    /// <summary>Null when the room would let the player in. Before anybody is asked.</summary>
    public Refusal? WhyNotInto(string vid, long uuid) => _rooms.AnswerTo(vid, uuid) is var answer and not SeatAnswer.Given ? RefusalOf(answer) : null;

    /// <summary>One of the two says no, wants something else or can't be reached any more. The other one hears it, and needn't wait or come.</summary>
    /// <param name="why">One word for whoever has asked, if it isn't just so.</param>
    public void End(FriendCall call, long leaver, string? why = null)
    {
        if (!_calls.Remove(call) || _people.Find(call.OtherThan(leaver)) is not { } other)
        {
            return;
        }
        var isAsked = other.Uuid == call.To;
        var wish = (isAsked ? call.HasYes : HasAskedInVain(call)) && !_rooms.HasBegun(other.Uuid) ? other.Wish.Number : null;
        if (wish is not null)
        {
            Leave(other.Uuid);
        }
        if (isAsked)
        {
            other.Push("gone", new { Uuid = leaver, Name = call.IsKnock ? null : NameOf(leaver), Wish = wish });
        }
        else if (wish is not null || !call.IsKnock)
        {
            other.Push("no", new { Name = NameOf(leaver), Wish = wish, Why = why ?? (call.IsKnock ? "left" : null) });
        }
    }

    /// <summary>What has become due, and what has become of those who are on the way to each other.</summary>
    public void Check()
    {
        foreach (var call in _calls.Answered)
        {
            long[] missing = [.. new[] { call.From, call.To }.Where(uuid => SideOf(uuid) != call.Side)];
            if (missing.Length == 2 || _rooms.AreTogether(call.From, call.To))
            {
                _calls.Remove(call);
            }
            else if (missing.Length == 1)
            {
                End(call, missing[0]);
            }
        }
        _matchmaker.Check();
        foreach (var (uuid, awaited) in _matchmaker.News())
        {
            var link = _people.Find(uuid);
            link?.Push("waits", new { Names = awaited.Select(NameOf), Wish = link.Wish.Number });
        }
    }

    private static Refusal RefusalOf(SeatAnswer answer) => new(answer switch { SeatAnswer.Full => "full", SeatAnswer.Banned => "banned", _ => "gone" });

    private static void SendAlone(GatewayLink link, BattleEntryMode mode, int level) =>
        link.Push("alone", new { Mode = (int)mode, Level = level, Wish = link.Wish.Number });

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
            _matchmaker.Rejoin(link.Uuid, [.. room!.Seats.Select(static seat => seat.Uuid)]);
            return Enter(link, room);
        }
        if (answer == SeatAnswer.Gone)
        {
            wrongNumbers.TryTake(link.Asker);
        }
        return RefusalOf(answer);
    }

    private object Search(GatewayLink link, Side side)
    {
        EndCalls(link.Uuid, side);
        _rooms.Leave(link.Uuid);
        if (link.Wish.MayBeAlone && _people.Count == 1)
        {
            SendAlone(link, side.Mode, side.Level);
        }
        else
        {
            _matchmaker.Add(link.Uuid, side, _rooms.Budget.Absences.HasFor(link.Asker));
        }
        return new { Wish = link.Wish.Number };
    }

    private void Start(BattleEntryMode entry, IReadOnlyList<long> players, int level)
    {
        var links = players.Select(_people.Find).OfType<GatewayLink>().ToArray();
        var isAlone = players.Count == 1 && links is [{ Wish.MayBeAlone: true }];
        var room = isAlone ? null : Reserve(entry, players, links, level);
        foreach (var call in players.SelectMany(_calls.Of).Distinct())
        {
            if (players.Contains(call.From) && players.Contains(call.To))
            {
                call.Side = new(room?.Vid);
            }
            else
            {
                End(call, players.First(player => player == call.From || player == call.To));
            }
        }
        foreach (var link in links)
        {
            if (isAlone)
            {
                SendAlone(link, entry, level);
            }
            else if (room is null)
            {
                link.Push("full", new { Wish = link.Wish.Number });
            }
            else
            {
                link.Push("enter", Enter(link, room));
            }
        }
    }

    private ReservedRoom? Reserve(BattleEntryMode entry, IReadOnlyList<long> players, GatewayLink[] links, int level)
    {
        var mode = GameModes.Of(entry)!;
        var seats = players.Select(uuid => new PlannedSeat(uuid) { Guest = _people.Find(uuid)?.Asker })
            .Concat(_bots.NewUuids(mode.Seats - players.Count).Select(static uuid => new PlannedSeat(uuid, IsBot: true)));
        var plan = new RoomPlan(entry, [.. seats]) { Boss = mode.DrawBoss(Random.Shared) };
        if (level > 0)
        {
            // Whoever wins one with a boss has won the match.
            plan = plan with { Levels = [level], Boss = BossLevelKind.None };
            plan = _rooms.Levels.Any(known => known.Index == level && known.HasBoss) ? plan with { MostLevels = 1, MatchTime = TimeSpan.Zero } : plan;
        }
        // It is anyone's who may have one more.
        return links.Select(link => _rooms.Reserve(plan with { Opener = link.Asker })).FirstOrDefault(static room => room is not null);
    }

    private object Enter(GatewayLink link, ReservedRoom room)
    {
        var seat = room.Seats.First(seat => !seat.IsBot && seat.Uuid == link.Uuid);
        return new
        {
            Mode = (int)room.Mode, Ip = link.Route.Ip, Port = _battlePort, room.Rid, room.Vid, seat.Token, IdInRoom = seat.Id, Hole = BlackHoleSeconds,
            Bots = _bots.Profiles(room, _players.Find(link.Uuid)!.Score), Wish = link.Wish.Number,
        };
    }

    /// <summary>Whoever has made a room can ask others there. Elsewhere there is nothing left to wait for.</summary>
    private bool HasAskedInVain(FriendCall call) =>
        !_calls.Of(call.From).Any(other => other.From == call.From) && (call.IsKnock || _rooms.RoomOf(call.From) is not { IsCreated: true });

    /// <summary>Their line is gone, and mostly so is their game. Whoever sits in a room already has another line there.</summary>
    private void Lose(long uuid)
    {
        _matchmaker.Stop(uuid);
        var isThere = _rooms.RoomOf(uuid)?.Players.Contains(uuid) == true;
        foreach (var call in _calls.Of(uuid).Where(call => !call.HasYes || !isThere))
        {
            End(call, uuid);
        }
    }

    private void Leave(long uuid, Side? next = null)
    {
        _matchmaker.Remove(uuid);
        EndCalls(uuid, next);
    }

    /// <param name="next">Whoever has called the player there has their yes, and whom the player has called there is still welcome.</param>
    private void EndCalls(long uuid, Side? next = null)
    {
        foreach (var call in _calls.Of(uuid))
        {
            if (call.IsKnock || call.Side != next)
            {
                End(call, uuid);
            }
            else if (call.To == uuid)
            {
                if (!call.HasYes)
                {
                    call.HasYes = true;
                    _people.Find(call.From)?.Push("yes", new { Name = NameOf(uuid) });
                }
                if (SideOf(call.From) != next)
                {
                    // Some programs call first and come later.
                    _calls.Remove(call);
                }
                // It may still be on the screen of whoever comes by another way.
                _people.Find(uuid)?.Push("gone", new { Uuid = call.From });
            }
        }
    }
}
