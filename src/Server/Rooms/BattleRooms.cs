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
    private readonly Dictionary<PlayerConnection, TimeSpan> _connections = [];

    /// <summary>The players of ended matches for which <see cref="Ended"/> hasn't been raised yet.</summary>
    private List<long[]> _ended = [];

    /// <summary>Players in the middle of a match, or who may come back into it. Never changed, only replaced.</summary>
    private volatile HashSet<long> _playing = [];

    /// <summary>The same, rebuilt with each tick. If nothing has changed, this allocates nothing.</summary>
    private readonly HashSet<long> _playingNow = [];

    public BattleRooms(ServerOptions options) => (_options, _start) = (options, options.Clock.GetTimestamp());

    /// <summary>A match has ended, with these players. Raised on a thread of the server.</summary>
    public event Action<long[]>? Ended;

    /// <summary>The players' maps for created rooms.</summary>
    public IMapPool Maps { get; set; } = new NoMaps();

    /// <summary>Filters players' names.</summary>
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

    internal ServerQuotas Quotas { get; init; } = new(TimeProvider.System);

    internal IReadOnlyList<ServerLevel> Levels => _options.Levels;

    internal bool HasOpenRooms => _options.HasOpenRooms;

    /// <summary>Also those whose match has just ended.</summary>
    private IEnumerable<Room> WithPast => _rooms.Concat(_past.Select(static past => past.Room));

    internal TimeSpan Now => _options.Clock.GetElapsedTime(_start);

    /// <summary>The profile of a player who hasn't joined; null if there is none.</summary>
    internal Func<Seat, PlayerProfile?> ProfileOf { get; set; } = static _ => null;

    /// <summary>Null when there are too many rooms, or no level for what is to be played.</summary>
    public ReservedRoom? Reserve(RoomSettings settings)
    {
        lock (_gate)
        {
            foreach (var seat in settings.Seats)
            {
                Leave(seat.Uuid);
            }
            return Open(settings, NewRid())?.Describe(static _ => true);
        }
    }

    /// <summary>
    /// Reserves a seat in a room that a player has created, or the player's former seat after the connection was lost. For some minutes after its match, the
    /// number of a created room opens a new one.
    /// </summary>
    public SeatResult TakeSeat(string vid, long uuid, out ReservedRoom? reserved) => TakeSeat(vid, new Requester(IPAddress.Loopback, uuid), out reserved);

    internal SeatResult TakeSeat(string vid, Requester guest, out ReservedRoom? reserved)
    {
        lock (_gate)
        {
            var room = _rooms.Find(room => room.Vid == vid && !room.IsOver) ?? PlayAgain(vid, guest.Uuid);
            var result = room?.Answer(guest.Uuid) ?? SeatResult.Gone;
            reserved = null;
            if (result == SeatResult.Given)
            {
                // The player's seats in other rooms are given up, but not in this one.
                _rooms.FindAll(other => other != room).ForEach(other => other.GiveUp(guest.Uuid));
                room!.Invite(guest);
                reserved = room.Describe(uuid => uuid == guest.Uuid);
            }
            return result;
        }
    }

    /// <summary>Whether the player would get a seat there now.</summary>
    internal SeatResult CheckSeat(string vid, long uuid)
    {
        lock (_gate)
        {
            return _rooms.Find(room => room.Vid == vid && !room.IsOver)?.Answer(uuid) ?? SeatResult.Gone;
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

    /// <summary>The player plays on their own machine, so no room here waits for them, not even one that they were disconnected from.</summary>
    internal void GiveUp(long uuid)
    {
        lock (_gate)
        {
            _rooms.ForEach(room => room.Seats.GiveUp(uuid));
        }
    }

    /// <summary>The server itself cancels the player's way into a room, so not joining it doesn't count as an absence.</summary>
    internal void Excuse(long uuid)
    {
        lock (_gate)
        {
            _rooms.Find(room => room.Entrance.Expects(uuid, Now))?.Excuse(uuid);
        }
    }

    /// <summary>The room that a player is in, or on the way to.</summary>
    public RoomInfo? RoomOf(long uuid)
    {
        lock (_gate)
        {
            return (_rooms.Find(room => !room.IsOver && room.Entrance.Expects(uuid, Now)) ?? _rooms.FindLast(room => !room.IsOver && room.HasHere(uuid)))?.Info;
        }
    }

    /// <summary>Whether both are in the same room. If the server has put the match together, each can still leave the other behind until it begins.</summary>
    internal bool AreTogether(long one, long other)
    {
        lock (_gate)
        {
            return _rooms.Exists(room => (room.IsCreated || room.HasBegun) && room.HasHere(one) && room.HasHere(other));
        }
    }

    /// <summary>The player is in the menus, so connections of theirs that are silent must be dead.</summary>
    internal void CloseDeadConnections(long uuid) => CloseLines(uuid, "player returned to the hub", (_, connection) => connection.IsSilent(Now));

    /// <summary>The player's game has lost its connection to this room, even if it still seems to be open here.</summary>
    /// <param name="rid">Null for none.</param>
    internal void CloseLostConnection(long uuid, string? rid) => CloseLines(uuid, "client reported a lost connection", (room, _) => room.Rid == rid);

    /// <summary>Whether the player sits in a running match.</summary>
    internal bool HasBegun(long uuid)
    {
        lock (_gate)
        {
            return _rooms.Exists(room => room.HasBegun && room.HasHere(uuid));
        }
    }

    /// <summary>Whether the player has left their last match before its end, or their client is silent there.</summary>
    internal bool HasDroppedOut(long uuid)
    {
        lock (_gate)
        {
            return WithPast.Any(room => room.Leavers.Contains(uuid) || room.Seats.Of(uuid) is { Connection: { } connection } && connection.IsSilent(Now));
        }
    }

    /// <summary>Whether the player is in the middle of a match, or may come back into it. Doesn't wait for the rooms' lock.</summary>
    internal bool IsPlaying(long uuid) => _playing.Contains(uuid);

    /// <summary>
    /// Whether a player may get the results of their match in that room: those who have left it have to wait until nobody can come back into it. Known for
    /// some minutes after the match; null if the match isn't known, or the player wasn't in it.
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

    /// <summary>Handles all received messages, and what is due. Called by the one thread on which the rooms work.</summary>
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

    /// <summary>A player who takes a seat leaves all other rooms.</summary>
    internal void LeaveOthers(Room room, long uuid)
    {
        foreach (var other in WithPast.Where(other => other != room))
        {
            other.Seats.GiveUp(uuid);
            if (other.Seats.Of(uuid)?.Connection is { } connection)
            {
                connection.Close("player joined another room");
                other.Leave(connection);
            }
            other.Leavers.Remove(uuid);
        }
    }

    /// <summary>The levels that these players have played in the last minutes, the newest last. They may come from different matches.</summary>
    internal IEnumerable<ChosenLevel> LevelsOf(IEnumerable<long> players)
    {
        // Each player's last match also knows the levels before it.
        Room[] rooms = [.. _past.Select(static past => past.Room), .. _rooms];
        return players.Select(player => Array.FindLast(rooms, room => room.Players.Contains(player))).OfType<Room>().Distinct()
            .SelectMany(static room => room.Match.RecentLevels.Reverse().Index()).OrderByDescending(static level => level.Index).
                Select(static level => level.Item);
    }

    /// <summary><see cref="Ended"/> is raised when the rooms have done their work.</summary>
    internal void NoteEnd(long[] players) => _ended.Add(players);

    /// <summary>A client requests to join a room.</summary>
    internal void Enter(PlayerConnection connection, JoinRequest request)
    {
        if (connection.Room is not null)
        {
            return;
        }
        var room = _rooms.Find(room => room.Rid == request.Room) ?? OpenFor(connection, request);
        if (room is null || (int)room.Mode != request.EntryMode || !IsOpenFor(connection) && !room.Entrance.Admits(request, connection.Address, Now))
        {
            connection.Close("no valid token for a room");
            return;
        }
        room.Enter(connection, request);
    }

    private void CloseLines(long uuid, string why, Func<Room, PlayerConnection, bool> isDead)
    {
        lock (_gate)
        {
            foreach (var room in _rooms)
            {
                if (room.Seats.Of(uuid)?.Connection is { } connection && isDead(room, connection))
                {
                    connection.Close(why);
                    room.Leave(connection);
                }
            }
        }
    }

    private void Handle(in Arrival arrival)
    {
        var connection = arrival.Connection;
        try
        {
            if (arrival.Message is not { } payload)
            {
                connection.HasEnded = true;
                _connections.Remove(connection);
                connection.Room?.Leave(connection);
                return;
            }
            if (connection.HasEnded)
            {
                return;
            }
            connection.LastHeard = arrival.MayBeForged ? connection.LastHeard : Now;
            _connections.TryAdd(connection, Now);
            var message = MsgStream.Create(payload.Bytes, payload.Length, ownsBuffer: true);
            if (BattleProtocol.Route(this, connection, message, arrival.MayBeForged) == RouteResult.Broken && !arrival.MayBeForged)
            {
                connection.CountInvalid();
            }
            MsgStreamPool.DeAlloc(message);
        }
        catch (Exception e)
        {
            // An exception with one player's message must not affect the others.
            WireLog.LogException(e, "battle message");
            connection.Close("error while handling a message");
        }
    }

    private void Tick()
    {
        foreach (var (connection, since) in _connections)
        {
            if (connection.Room is { IsOver: true })
            {
                // The end of the match may still be on its way there. The room closes soon.
                continue;
            }
            if (Now - connection.LastHeard > LongestSilence || connection.Room is null && Now - since > TimeToFindSeat)
            {
                connection.Close("receive timeout, or no room joined in time");
            }
            else if (connection.IsStuck(Now))
            {
                connection.Close("send timeout");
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
                // An exception in one room must not affect the others.
                WireLog.LogException(e, "room");
            }
            if (room.IsFinished)
            {
                _rooms.RemoveAt(i);
                Quotas.Rooms.GiveBack(room);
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

    private Room? Open(RoomSettings settings, string rid, Room? before = null)
    {
        if (settings.Seats.Count > RoomSettings.MostSeats
            || MatchSettings.Of(settings, Levels, LevelsOf(settings.Seats.Select(static seat => seat.Uuid))) is not { } match)
        {
            return null;
        }
        var room = new Room(this, rid, settings.Vid ?? NewVid(), settings, match, before);
        if (!Quotas.Rooms.TryTake(settings.Opener, room))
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
            ? Open(new RoomSettings(old.Mode, []) { Vid = vid, Name = old.Name, Opener = old.Opener }, NewRid(), old)
            : null;
    }

    private bool IsOpenFor(PlayerConnection connection) => HasOpenRooms && IPAddress.IsLoopback(connection.Address);

    private Room? OpenFor(PlayerConnection connection, JoinRequest request) =>
        IsOpenFor(connection) ? Open(new RoomSettings((BattleEntryMode)request.EntryMode, [new PlannedSeat(request.Uuid)]), request.Room) : null;
}

/// <param name="Message">Null when the connection has closed.</param>
/// <param name="MayBeForged">The sender address of a datagram can be forged, so the client isn't held responsible for this one.</param>
internal readonly record struct Arrival(PlayerConnection Connection, Payload? Message, bool MayBeForged = false);
