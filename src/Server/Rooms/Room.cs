using Wire.Battle;

namespace Server;

/// <summary>Who is together, who of them is the host, and what they hear of each other.</summary>
internal sealed class Room : IHolder
{
    private const int MostPreloaded = 8;

    private static readonly TimeSpan TimeToStart = TimeSpan.FromSeconds(7);
    private static readonly TimeSpan TimeToGo = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan TimeWithoutPeople = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan TimeAfterMatch = TimeSpan.FromSeconds(10);

    private readonly BattleRooms _rooms;
    private readonly RoomPlan _plan;
    private readonly List<(PlayerLink Link, Seat Seat)> _waiting = [];
    private readonly List<(PlayerLink Link, TimeSpan When)> _leaving = [];
    private readonly CreatedRoomRules _created = new();
    private TimeSpan _emptySince;
    private TimeSpan _starts;
    private bool _hasGivenWay;

    public Room(BattleRooms rooms, string rid, string vid, RoomPlan plan, MatchPlan match, HashSet<long> banned)
    {
        (_rooms, Rid, Vid, _plan, Banned, _emptySince) = (rooms, rid, vid, plan, banned, rooms.Now);
        Match = new Match(this, match, rooms.Levels);
        if (IsCreated)
        {
            Match.HoldUntil(TimeSpan.MaxValue);
        }
        foreach (var planned in plan.Seats)
        {
            var seat = AddSeat((planned.Guest ?? Opener) with { Uuid = planned.Uuid }, planned.IsBot);
            if (planned.Guest is { } guest)
            {
                seat?.KeepFor(guest);
            }
        }
    }

    public string Rid { get; }

    public string Vid { get; }

    public Asker Opener => _plan.Opener;

    public string Name => _plan.Name;

    public BattleEntryMode Mode => _plan.Mode;

    public bool IsCreated => Mode == BattleEntryMode.CreateRoom;

    public Match Match { get; private set; }

    /// <summary>By their numbers. Some may be empty.</summary>
    public List<Seat> Seats { get; } = [];

    public Seat? Host { get; private set; }

    public HashSet<long> Banned { get; }

    /// <summary>Whoever has begun a level.</summary>
    public HashSet<long> Players { get; } = [];

    /// <summary>The souls that dead team mates steer, by their numbers.</summary>
    public Dictionary<int, long> Souls { get; } = [];

    public TimeSpan Now => _rooms.Now;

    public TimeSpan? FirstJoined { get; private set; }

    public bool HasPeople => Seats.Exists(static seat => seat.IsHere);

    public bool IsComplete => !Seats.Exists(seat => seat.IsExpected && Now < seat.TokenEnd);

    public bool IsOpen { get; set; }

    public bool IsOver => Match.Phase == MatchPhase.Over;

    /// <summary>Among all rooms: that of whoever in it deserves theirs most.</summary>
    public Worth Worth => HasPeople || _waiting.Count > 0 ? Seats.Where(seat => seat.IsHere || IsAtTheDoor(seat)).Select(WorthOf).DefaultIfEmpty().Max()
        : Now - _emptySince < Seat.TimeToCome ? Opener.Worth : Worth.Unused;

    public bool IsFinished =>
        _hasGivenWay || IsOver && Now - Match.PhaseBegan >= TimeAfterMatch
            || !HasPeople && _waiting.Count == 0
                && (FirstJoined is null ? !Seats.Exists(seat => Now < seat.TokenEnd) : Now - _emptySince >= TimeWithoutPeople);

    public RoomInfo Info => new(Rid, Vid, Name, Mode, [.. Seats.Where(static seat => seat.IsHere).Select(static seat => seat.Uuid)],
        RoomPlan.MostSeats, IsCreated && IsOpen && !IsOver, Match.Phase != MatchPhase.Lobby)
    {
        LetsIn = IsCreated && LetsLatecomersIn,
        Taken = Seats.Count(seat => WorthOf(seat) > Worth.Unused),
        Missed = [.. Seats.Where(seat => seat.IsAbandoned && !seat.IsHere && CanEnter(seat)).Select(static seat => seat.Uuid)],
        Lost = Match.Phase is MatchPhase.Lobby or >= MatchPhase.LastMoment || !HasPeople ? []
            : [.. Players.Where(uuid => !Banned.Contains(uuid) && (SeatOf(uuid) is not { } seat ? !Match.Mode.CanJoinLate : !seat.IsHere && !CanEnter(seat)))],
    };

    /// <summary>In a match that runs, or missed there.</summary>
    public bool Plays(Seat seat) => !seat.IsBot && (seat.IsHere || seat.IsAbandoned) && Match.Phase is not (MatchPhase.Lobby or MatchPhase.Over);

    public Seat? SeatOf(long uuid) => Seats.Find(seat => seat.Uuid == uuid && !seat.IsBot);

    public bool IsPlayedByHost(int id)
    {
        foreach (var seat in Seats)
        {
            if (seat.Id == id)
            {
                return seat.IsPlayedByHost;
            }
        }
        return false;
    }

    public bool IsPlayedByHost(long uuid) => Seats.Exists(seat => seat.Uuid == uuid && seat.IsPlayedByHost);

    /// <summary>Null when all are taken.</summary>
    public Seat? AddSeat(Asker player, bool isBot = false)
    {
        for (var id = 1; id <= RoomPlan.MostSeats; id++)
        {
            if (!Seats.Exists(seat => seat.Id == id))
            {
                var seat = new Seat(id, player.Uuid, isBot);
                if (!isBot)
                {
                    seat.NewToken(player.Address, Now);
                }
                Add(seat);
                return seat;
            }
        }
        return null;
    }

    /// <summary>
    /// A seat for somebody who wants to join. When all are taken, it is that of somebody who doesn't come, or whom less speaks for. Null when there is
    /// nobody like that.
    /// </summary>
    public Seat? AddGuest(Asker guest)
    {
        // Whoever has made the room stays, and so does the host.
        var least = Seats.Where(seat => seat.Guest is not null && seat != Host && !IsAtTheDoor(seat)).MinBy(WorthOf);
        if (Seats.Count == RoomPlan.MostSeats && least is not null && WorthOf(least) < guest.Worth)
        {
            if (least.Link is { } link)
            {
                link.Close("others need its seat");
                Leave(link);
            }
            else
            {
                Remove(least);
            }
        }
        var seat = AddSeat(guest);
        seat?.KeepFor(guest, _rooms.Budget.EmptySeats.HasFor(guest) ? Now + Seat.TimeToCome : Now);
        return seat;
    }

    /// <summary>The player wants to be elsewhere, if they haven't come already.</summary>
    public void GiveUp(long uuid, Seat? wanted)
    {
        if (SeatOf(uuid) is { IsExpected: true } seat && seat != wanted)
        {
            Seats.Remove(seat);
            _waiting.FindAll(waiting => waiting.Seat == seat).ForEach(static waiting => waiting.Link.Close("its player wants to be elsewhere"));
        }
    }

    public void GiveWay() => _hasGivenWay = true;

    /// <summary>Who isn't there from the start can't always come later.</summary>
    public bool CanEnter(Seat seat) => !Banned.Contains(seat.Uuid) && (LetsLatecomersIn || seat.IsAbandoned && !IsOver && !Match.HasBoss);

    public void Enter(PlayerLink link, Seat seat)
    {
        foreach (var old in _waiting.FindAll(waiting => waiting.Seat == seat).Select(static waiting => waiting.Link).Append(seat.Link).OfType<PlayerLink>())
        {
            old.Close("its player is back by another way");
            Leave(old);
        }
        if (!Seats.Contains(seat))
        {
            Add(seat);
        }
        link.Room = this;
        if (!Match.CanLetIn || !seat.LetsIn(link.Address, Now))
        {
            seat.Keep(Now);
            _waiting.Add((link, seat));
            return;
        }
        seat.Sit(link, Now);
        FirstJoined ??= Now;
        var level = Match.Level;
        link.Send(new Joined(level.Map, level.King, level.Customs, seat.Id, [.. Seats.Where(other => other != seat && (other.IsHere || other.IsPlayedByHost))
            .Select(static other => new Member(other.Uuid, (byte)other.Id, other.HasFighter, other.Color))], level.Level));
        if (Host is null)
        {
            MakeHost(seat);
        }
        link.Send(_rooms.OpenDatagrams(link));
        SendAll(new PlayerEntered(seat.Id, seat.Uuid, seat.Color), except: link);
        foreach (var gone in Seats)
        {
            // Tells this machine which fighters are bots now, should it become the host. A returning player's own is one until the next level.
            if (gone.IsAbandoned)
            {
                link.Send(new PlayerLeft(gone.Id));
                if (!gone.IsHere && gone.Profile is { } profile)
                {
                    link.Send(profile);
                }
                if (gone.IsHere && gone != seat)
                {
                    link.Send(new PlayerEntered(gone.Id, gone.Uuid, gone.Color));
                }
            }
        }
        Match.Greet(link);
        Match.PlayersChanged();
    }

    /// <summary>The level stands on this machine only now. It learns what has happened as if its player had come in just now.</summary>
    public void Welcome(Seat seat)
    {
        Match.Greet(seat.Link!);
        Host?.Link?.Send(new PlayerEntered(seat.Id, seat.Uuid, seat.Color));
    }

    /// <summary>Whoever still builds the level sees nothing of the fight.</summary>
    public void NeedHostWhoPlays()
    {
        if (Host is { HasLoaded: false } && Seats.Exists(static seat => seat.IsHere && seat.HasLoaded))
        {
            ChangeHost();
        }
    }

    public void Leave(PlayerLink link)
    {
        _waiting.RemoveAll(waiting => waiting.Link == link);
        if (link.Seat is not { } seat || seat.Link != link)
        {
            return;
        }
        var isInLobby = Match.Phase == MatchPhase.Lobby;
        seat.Leave(Now);
        seat.IsAbandoned |= !isInLobby && Match.Mode.LeaversStay && seat.IsInLevel;
        if (!seat.IsAbandoned && (IsCreated || !isInLobby))
        {
            Seats.Remove(seat);
            _created.Forget(seat.Uuid);
        }
        SendAll(new PlayerLeft(seat.Id));
        if (Host == seat)
        {
            ChangeHost();
        }
        if (!HasPeople)
        {
            _emptySince = Now;
            Seats.ForEach(static left => left.IsAbandoned = false);
            Match.BackToLobby();
        }
        Match.PlayersChanged();
    }

    public void Tick()
    {
        while (_waiting.Count > 0 && Match.CanLetIn && _waiting.FindIndex(waiting => waiting.Seat.LetsIn(waiting.Link.Address, Now)) is >= 0 and var next)
        {
            var (link, seat) = _waiting[next];
            _waiting.RemoveAt(next);
            if (CanEnter(seat))
            {
                Enter(link, seat);
            }
            else
            {
                link.Close("nobody may come in any more");
            }
        }
        for (var i = Seats.Count - 1; IsCreated && i >= 0; i--)
        {
            if (Seats[i].IsForfeit(Now) && !IsAtTheDoor(Seats[i]))
            {
                Remove(Seats[i]);
            }
        }
        if (_leaving.Count > 0 && _leaving.Exists(gone => Now >= gone.When))
        {
            _leaving.ForEach(static gone => gone.Link.Close("the host has sent him away"));
            _leaving.Clear();
        }
        // Between levels a machine has nothing to say.
        if (Host?.Link is { } host && Match.Phase == MatchPhase.Playing && host.IsSilent(Now, Match.PhaseBegan))
        {
            ChangeHost();
        }
        Match.Tick();
    }

    public void Close()
    {
        if (!_hasGivenWay)
        {
            NoteAbsent();
        }
        foreach (var link in Seats.Select(static seat => seat.Link).Concat(_waiting.Select(static waiting => waiting.Link)).ToArray())
        {
            link?.Close("the room is closed");
        }
    }

    /// <summary>A level begins.</summary>
    public void NotePlayers()
    {
        NoteAbsent();
        Players.UnionWith(Seats.Where(static seat => seat.IsInLevel).Select(static seat => seat.Uuid));
    }

    /// <summary>The match is over, or nobody is left in it.</summary>
    public void NoteEnd()
    {
        if (Players.Count > 0)
        {
            _rooms.NoteEnd([.. Players]);
        }
    }

    /// <summary>Passes on what a player says.</summary>
    public void Relay(Seat from, ReadOnlySpan<byte> message)
    {
        foreach (var seat in Seats)
        {
            if (seat != from)
            {
                seat.Link?.Pass(from, message);
            }
        }
    }

    public void RelayNews(Seat from, ReadOnlySpan<byte> message)
    {
        Span<byte> frame = stackalloc byte[BattleFrames.OfServer.MostBytes(message.Length)];
        var datagram = frame[..BattleFrames.OfServer.Write(message, frame)];
        foreach (var seat in Seats)
        {
            if (seat != from)
            {
                seat.Link?.PassNews(from, message, datagram);
            }
        }
    }

    /// <summary>The server's own word.</summary>
    public void SendAll<T>(in T message, PlayerLink? except = null)
    {
        var packed = BattleMessage.Pack(message);
        foreach (var seat in Seats)
        {
            if (seat.Link != except)
            {
                seat.Link?.Send(packed.Bytes);
            }
        }
        MsgStreamPool.DeAlloc(packed);
    }

    public void Set(NormalRules rules) => _created.Set(rules);

    public void SetRace() => _created.SetRace();

    public void Bring(Seat from, long[] maps) => _created.Bring(from.Uuid, maps);

    public bool Tell(Seat from, long[] maps) => _created.Tell(from.Uuid, maps, _rooms.Maps);

    /// <summary>The host of a created room wants to begin: from now on the levels are fixed, and after a while the first one may come.</summary>
    public void Start()
    {
        // The choice takes time from all rooms, so it is made once.
        if (Match.Phase != MatchPhase.Lobby || Now < _starts)
        {
            return;
        }
        _starts = Now + TimeToStart;
        if ((_plan.Levels is null ? _created.Plan(Host!.Uuid, _rooms.Levels, _rooms.Maps) : MatchPlan.Of(_plan, _rooms.Levels)) is { } plan)
        {
            Match = new Match(this, plan, _rooms.Levels);
            Match.HoldUntil(_starts);
        }
    }

    public void Preload(PlayerLink link) => link.Send(new PreloadMaps(Match.MapsAhead(MostPreloaded)));

    /// <summary>The player hears of it first, so that their machine can say so.</summary>
    public void Kick(long uuid)
    {
        if (SeatOf(uuid) is { } seat && seat != Host)
        {
            Banned.Add(uuid);
            if (seat.Link is { } link)
            {
                _leaving.Add((link, Now + TimeToGo));
            }
        }
    }

    /// <summary>What speaks for whoever has it. In a match, and when one is about to begin, it is nobody else's; to sit in a lobby makes nobody better.</summary>
    private Worth WorthOf(Seat seat) => seat.IsLate(Now) && !IsAtTheDoor(seat) ? Worth.Unused
        : seat.IsExpected || Match.Phase == MatchPhase.Lobby && Now >= _starts ? (seat.Guest ?? Opener).Worth : Worth.Playing;

    private bool LetsLatecomersIn => !IsOver && !Match.HasBoss && (Match.Phase == MatchPhase.Lobby || Match.Mode.CanJoinLate);

    /// <summary>Its player is here, and only waits until the others can let them in.</summary>
    private bool IsAtTheDoor(Seat seat) => _waiting.Exists(waiting => waiting.Seat == seat);

    /// <summary>Before the first level: who has let the others wait in vain.</summary>
    private void NoteAbsent()
    {
        foreach (var seat in Seats)
        {
            if (Players.Count == 0 && seat is { IsExpected: true, Guest: { } absent } && !IsAtTheDoor(seat))
            {
                _rooms.Budget.Absences.TryTake(absent);
            }
        }
    }

    /// <summary>Its player hasn't come.</summary>
    private void Remove(Seat seat)
    {
        Seats.Remove(seat);
        if (seat.IsLate(Now) && seat.Guest is { } guest)
        {
            _rooms.Budget.EmptySeats.TryTake(guest);
        }
    }

    private void Add(Seat seat) => Seats.Insert(Seats.FindIndex(other => other.Id > seat.Id) is var at and >= 0 ? at : Seats.Count, seat);

    private void ChangeHost()
    {
        var next = Seats.Where(seat => seat != Host && seat.Link is { } link && !link.IsSilent(Now))
            .OrderByDescending(static seat => seat.IsInLevel).ThenByDescending(static seat => seat.HasLoaded).FirstOrDefault();
        if (next is null && Host is { IsHere: true })
        {
            return;
        }
        // Otherwise there would be two hosts when this one wakes up.
        Host?.Link?.Send(new HostNoMore());
        Host = null;
        if ((next ?? Seats.Find(static seat => seat.IsHere)) is { } host)
        {
            MakeHost(host);
        }
    }

    private void MakeHost(Seat seat)
    {
        Host = seat;
        seat.Link!.Send(new YouAreHost());
    }
}
