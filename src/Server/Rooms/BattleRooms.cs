using System.Net;
using System.Security.Cryptography;
using Wire.Battle;

namespace Server;

/// <summary>All rooms. Its members may be called from any thread and never wait for the network.</summary>
public sealed class BattleRooms
{
    private static readonly TimeSpan LongestSilence = TimeSpan.FromSeconds(12);
    private static readonly TimeSpan TimeToFindSeat = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan TimeToRemember = TimeSpan.FromMinutes(10);

    private readonly Lock _gate = new();
    private readonly ServerOptions _options;
    private readonly long _start;
    private readonly List<Room> _rooms = [];
    private readonly List<(Room Room, TimeSpan When)> _past = [];
    private readonly Dictionary<PlayerLink, TimeSpan> _links = [];

    /// <summary>Matches that nobody has heard of yet.</summary>
    private List<long[]> _ended = [];

    /// <summary>Whoever is in the middle of a match, or may come back into it. Never changed, only replaced.</summary>
    private volatile HashSet<long> _playing = [];

    /// <summary>The same, counted anew with each beat. As long as nobody comes or goes that leaves no garbage.</summary>
    private readonly HashSet<long> _playingNow = [];

    public BattleRooms(ServerOptions options) => (_options, _start) = (options, options.Clock.GetTimestamp());

    /// <summary>A match of whatever kind has ended. Those have played in it. Raised on a thread of the server.</summary>
    public event Action<long[]>? Ended;

    /// <summary>Where created rooms find players' maps.</summary>
    public IMapPool Maps { get; set; } = new NoMaps();

    /// <summary>Looks through what players call themselves.</summary>
    internal PlayerTexts Texts { get; set; } = PlayerTexts.Any;

    public IReadOnlyList<RoomInfo> All
    {
        get
        {
            lock (_gate)
            {
                return [.. _rooms.Select(static room => room.Info)];
            }
        }
    }

    internal Budget Budget { get; init; } = new(TimeProvider.System);

    internal IReadOnlyList<ServerLevel> Levels => _options.Levels;

    internal bool HasOpenRooms => _options.HasOpenRooms;

    /// <summary>Also those whose match has just ended.</summary>
    private IEnumerable<Room> WithPast => _rooms.Concat(_past.Select(static past => past.Room));

    internal TimeSpan Now => _options.Clock.GetElapsedTime(_start);

    /// <summary>Who somebody is who hasn't come; null when nobody knows.</summary>
    internal Func<Seat, PlayerProfile?> ProfileOf { get; set; } = static _ => null;

    /// <summary>Null when there are too many rooms, or no level for what is to be played.</summary>
    public ReservedRoom? Reserve(RoomPlan plan)
    {
        lock (_gate)
        {
            foreach (var seat in plan.Seats)
            {
                Leave(seat.Uuid);
            }
            return Open(plan, NewRid())?.Describe(static _ => true);
        }
    }

    /// <summary>
    /// A seat in a room that a player has made, or one's own again after the line was lost. For some minutes after its match, the
    /// number of a created room opens a fresh one.
    /// </summary>
    public SeatAnswer TakeSeat(string vid, long uuid, out ReservedRoom? reserved) => TakeSeat(vid, new Asker(IPAddress.Loopback, uuid), out reserved);

    internal SeatAnswer TakeSeat(string vid, Asker guest, out ReservedRoom? reserved)
    {
        lock (_gate)
        {
            var room = _rooms.Find(room => room.Vid == vid && !room.IsOver) ?? PlayAgain(vid, guest.Uuid);
            var answer = room?.Answer(guest.Uuid) ?? SeatAnswer.Gone;
            reserved = null;
            if (answer == SeatAnswer.Given)
            {
                // A seat that waits for the player there still does.
                _rooms.FindAll(other => other != room).ForEach(other => other.GiveUp(guest.Uuid));
                room!.Invite(guest);
                reserved = room.Describe(uuid => uuid == guest.Uuid);
            }
            return answer;
        }
    }

    /// <summary>Whether the player would get a seat there now.</summary>
    internal SeatAnswer AnswerTo(string vid, long uuid)
    {
        lock (_gate)
        {
            return _rooms.Find(room => room.Vid == vid && !room.IsOver)?.Answer(uuid) ?? SeatAnswer.Gone;
        }
    }

    /// <summary>The player wants to be elsewhere: nobody waits for them any more. Where they sit already, they stay.</summary>
    public void Leave(long uuid)
    {
        lock (_gate)
        {
            _rooms.ForEach(room => room.GiveUp(uuid));
        }
    }

    /// <summary>The player plays on their own machine: nobody waits for them here, also where they have only lost their line.</summary>
    internal void GiveUp(long uuid)
    {
        lock (_gate)
        {
            _rooms.ForEach(room => room.Seats.GiveUp(uuid));
        }
    }

    /// <summary>The server itself is about to send the player home: nobody is to blame them for not coming to where they are on the way.</summary>
    internal void Excuse(long uuid)
    {
        lock (_gate)
        {
            _rooms.Find(room => room.Entrance.Expects(uuid, Now))?.Excuse(uuid);
        }
    }

    /// <summary>The room that somebody is on the way to, or in.</summary>
    public RoomInfo? RoomOf(long uuid)
    {
        lock (_gate)
        {
            return (_rooms.Find(room => !room.IsOver && room.Entrance.Expects(uuid, Now)) ?? _rooms.FindLast(room => !room.IsOver && room.HasHere(uuid)))?.Info;
        }
    }

    /// <summary>Whether two have come to one room. Before a match that the server has put together, each of them can still leave the other behind.</summary>
    internal bool AreTogether(long one, long other)
    {
        lock (_gate)
        {
            return _rooms.Exists(room => (room.IsCreated || room.HasBegun) && room.HasHere(one) && room.HasHere(other));
        }
    }

    /// <summary>The player is at home, and so sits nowhere, though a dead line may not know it yet.</summary>
    internal void CloseDeadLines(long uuid) => CloseLines(uuid, "its player is at home", (_, link) => link.IsSilent(Now));

    /// <summary>The player's game knows that its line to this room is dead, however alive it looks here.</summary>
    /// <param name="rid">Null for none.</param>
    internal void CloseFallenLine(long uuid, string? rid) => CloseLines(uuid, "its player has lost it", (room, _) => room.Rid == rid);

    /// <summary>Whether somebody sits in a match that runs.</summary>
    internal bool HasBegun(long uuid)
    {
        lock (_gate)
        {
            return _rooms.Exists(room => room.HasBegun && room.HasHere(uuid));
        }
    }

    /// <summary>Whether somebody has left their last match before its end, or their machine says nothing there.</summary>
    internal bool HasDroppedOut(long uuid)
    {
        lock (_gate)
        {
            return WithPast.Any(room => room.Leavers.Contains(uuid) || room.Seats.Of(uuid) is { Link: { } link } && link.IsSilent(Now));
        }
    }

    /// <summary>Whether somebody is in the middle of a match, or may come back into it. Known without waiting for the rooms.</summary>
    internal bool IsPlaying(long uuid) => _playing.Contains(uuid);

    /// <summary>
    /// Whether somebody who has played in that room may hear what it has brought: whoever is out of a match has to wait until nobody can come back into it.
    /// Known for some minutes after it; null for a match that isn't known, or not as theirs.
    /// </summary>
    public bool? MayHearResult(string rid, long uuid)
    {
        lock (_gate)
        {
            return WithPast.FirstOrDefault(room => room.Rid == rid && room.Players.Contains(uuid)) is { } room
                ? room.IsOver || room.HasHere(uuid) || !_rooms.Contains(room)
                : null;
        }
    }

    /// <summary>All that has arrived, and what is due. Called by the one thread that the rooms work on.</summary>
    internal void Work(List<Arrival> arrivals, bool isTick)
    {
        List<long[]>? ended = null;
        lock (_gate)
        {
            foreach (ref readonly var arrival in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(arrivals))
            {
                Handle(arrival);
            }
            if (isTick)
            {
                Tick();
            }
            if (_ended.Count > 0)
            {
                (ended, _ended) = (_ended, []);
            }
        }
        ended?.ForEach(players => WireLog.Guard("end of a match", () => Ended?.Invoke(players)));
    }

    /// <summary>Whoever sits down somewhere has left all other rooms.</summary>
    internal void LeaveOthers(Room room, long uuid)
    {
        foreach (var other in WithPast.Where(other => other != room))
        {
            other.Seats.GiveUp(uuid);
            if (other.Seats.Of(uuid)?.Link is { } link)
            {
                link.Close("its player sits elsewhere");
                other.Leave(link);
            }
            other.Leavers.Remove(uuid);
        }
    }

    /// <summary>What each of them has had in the last minutes, the newest last: those who meet may come from different matches.</summary>
    internal IEnumerable<LevelPick> LevelsOf(IEnumerable<long> players)
    {
        // The last match of each knows what came before it.
        Room[] rooms = [.. _past.Select(static past => past.Room), .. _rooms];
        return players.Select(player => Array.FindLast(rooms, room => room.Players.Contains(player))).OfType<Room>().Distinct()
            .SelectMany(static room => room.Match.LevelsLately.Reverse().Index()).OrderByDescending(static level => level.Index).Select(static level => level.Item);
    }

    /// <summary>Told when the rooms have worked.</summary>
    internal void NoteEnd(long[] players) => _ended.Add(players);

    /// <summary>Somebody asks to be let in.</summary>
    internal void Enter(PlayerLink link, JoinRequest request)
    {
        if (link.Room is not null)
        {
            return;
        }
        var room = _rooms.Find(room => room.Rid == request.Room) ?? OpenFor(link, request);
        if (room is null || (int)room.Mode != request.EntryMode || !IsOpenFor(link) && !room.Entrance.Admits(request, link.Address, Now))
        {
            link.Close("it has no ticket");
            return;
        }
        room.Enter(link, request);
    }

    private void CloseLines(long uuid, string why, Func<Room, PlayerLink, bool> isDead)
    {
        lock (_gate)
        {
            foreach (var room in _rooms)
            {
                if (room.Seats.Of(uuid)?.Link is { } link && isDead(room, link))
                {
                    link.Close(why);
                    room.Leave(link);
                }
            }
        }
    }

    private void Handle(in Arrival arrival)
    {
        var link = arrival.Link;
        try
        {
            if (arrival.Message is not { } payload)
            {
                link.HasEnded = true;
                _links.Remove(link);
                link.Room?.Leave(link);
                return;
            }
            if (link.HasEnded)
            {
                return;
            }
            link.LastHeard = arrival.MayBeForged ? link.LastHeard : Now;
            _links.TryAdd(link, Now);
            var message = MsgStream.Create(payload.Bytes, payload.Length, ownsBuffer: true);
            if (BattleProtocol.Route(this, link, message, arrival.MayBeForged) == RouteResult.Broken && !arrival.MayBeForged)
            {
                link.CountBroken();
            }
            MsgStreamPool.DeAlloc(message);
        }
        catch (Exception e)
        {
            // One player's trouble must not become everybody's.
            WireLog.Fault(e, "battle message");
            link.Close("its message was too much");
        }
    }

    private void Tick()
    {
        foreach (var (link, since) in _links)
        {
            if (link.Room is { IsOver: true })
            {
                // The end of the match may still be on its way there. The room closes soon.
                continue;
            }
            if (Now - link.LastHeard > LongestSilence || link.Room is null && Now - since > TimeToFindSeat)
            {
                link.Close("it says nothing any more");
            }
            else if (link.IsStuck(Now))
            {
                link.Close("it takes nothing any more");
            }
        }
        while (_past is [var oldest, ..] && Now - oldest.When > TimeToRemember)
        {
            _past.RemoveAt(0);
        }
        for (var i = _rooms.Count - 1; i >= 0; i--)
        {
            var room = _rooms[i];
            try
            {
                room.Tick();
            }
            catch (Exception e)
            {
                // One room's trouble must not become everybody's.
                WireLog.Fault(e, "room");
            }
            if (room.IsFinished)
            {
                _rooms.RemoveAt(i);
                Budget.Rooms.GiveBack(room);
                _past.Add((room, Now));
                room.Close();
            }
        }
        NotePlaying();
    }

    private void NotePlaying()
    {
        _playingNow.Clear();
        foreach (var room in _rooms)
        {
            foreach (var seat in room.Seats)
            {
                if (room.IsInMatch(seat))
                {
                    _playingNow.Add(seat.Uuid);
                }
            }
        }
        if (!_playingNow.SetEquals(_playing))
        {
            _playing = [.. _playingNow];
        }
    }

    private Room? Open(RoomPlan plan, string rid, Room? before = null)
    {
        if (plan.Seats.Count > RoomPlan.MostSeats || MatchPlan.Of(plan, Levels, LevelsOf(plan.Seats.Select(static seat => seat.Uuid))) is not { } match)
        {
            return null;
        }
        var room = new Room(this, rid, plan.Vid ?? NewVid(), plan, match, before);
        if (!Budget.Rooms.TryTake(plan.Opener, room))
        {
            return null;
        }
        _rooms.Add(room);
        return room;
    }

    private static string NewRid() => Convert.ToHexString(RandomNumberGenerator.GetBytes(8));

    private string NewVid()
    {
        string vid;
        do
        {
            vid = RandomNumberGenerator.GetInt32(100000, 1000000).ToString();
        }
        while (_rooms.Exists(room => room.Vid == vid) || _past.Exists(past => past.Room.Vid == vid));
        return vid;
    }

    private Room? PlayAgain(string vid, long uuid)
    {
        var old = _rooms.FindLast(room => room.Vid == vid) ?? _past.FindLast(past => past.Room.Vid == vid).Room;
        return old is { IsCreated: true } && old.Owners.Contains(uuid)
            ? Open(new RoomPlan(old.Mode, []) { Vid = vid, Name = old.Name, Opener = old.Opener }, NewRid(), old)
            : null;
    }

    private bool IsOpenFor(PlayerLink link) => HasOpenRooms && IPAddress.IsLoopback(link.Address);

    private Room? OpenFor(PlayerLink link, JoinRequest request) =>
        IsOpenFor(link) ? Open(new RoomPlan((BattleEntryMode)request.EntryMode, [new PlannedSeat(request.Uuid)]), request.Room) : null;
}

/// <param name="Message">Null when the link has ended.</param>
/// <param name="MayBeForged">A stranger can write the machine's address on a datagram: it has to bear nothing for this.</param>
internal readonly record struct Arrival(PlayerLink Link, Payload? Message, bool MayBeForged = false);
