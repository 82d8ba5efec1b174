using System.Net;
using System.Security.Cryptography;
using Wire.Battle;

namespace Server;

/// <summary>All rooms. Its public methods may be called from any thread and never wait for the network.</summary>
public sealed class BattleRooms
{
    private static readonly TimeSpan s_receiveTimeout = TimeSpan.FromSeconds(12);
    private static readonly TimeSpan s_joinTimeout = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan s_closedRoomLifetime = TimeSpan.FromMinutes(10);

    private readonly Lock _gate = new();
    private readonly ServerOptions _options;
    private readonly long _start;
    private readonly List<Room> _rooms = [];
    private readonly List<(Room Room, TimeSpan When)> _closedRooms = [];
    private readonly Dictionary<PlayerConnection, TimeSpan> _connections = [];

    /// <summary>The players of ended matches for which <see cref="MatchEnded"/> hasn't been raised yet.</summary>
    private List<long[]> _endedMatches = [];

    /// <summary>Players in the middle of a match, or who may come back into it. Never changed, only replaced.</summary>
    private volatile HashSet<long> _playing = [];

    /// <summary>The next value of <see cref="_playing"/>. Reused, so that a tick without changes allocates nothing.</summary>
    private readonly HashSet<long> _nextPlaying = [];

    public BattleRooms(ServerOptions options) => (_options, _start) = (options, options.Clock.GetTimestamp());

    /// <summary>A match has ended, with these players. Raised on a thread of the server.</summary>
    public event Action<long[]>? MatchEnded;

    /// <summary>The server's maps, for custom rooms.</summary>
    public IMapPool Maps { get; set; } = new EmptyMapPool();

    /// <summary>Filters players' names.</summary>
    internal TextFilter TextFilter { get; set; } = TextFilter.WithoutWordList;

    /// <summary>Null if there is no operator who wants to know.</summary>
    internal ActivityLog? Log { get; set; }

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

    internal bool HasRooms
    {
        get
        {
            lock (_gate)
            {
                return _rooms.Count > 0;
            }
        }
    }

    internal ServerQuotas Quotas { get; init; } = new(TimeProvider.System);

    internal IReadOnlyList<ServerLevel> Levels => _options.Levels;

    internal bool AllowsJoiningWithoutReservation => _options.AllowsJoiningWithoutReservation;

    /// <summary>All rooms, including those that were closed in the last minutes.</summary>
    private IEnumerable<Room> OpenAndClosedRooms => _rooms.Concat(_closedRooms.Select(static past => past.Room));

    internal TimeSpan Now => _options.Clock.GetElapsedTime(_start);

    /// <summary>The profile of a player who hasn't joined; null if there is none.</summary>
    internal Func<Seat, PlayerProfile?> GetProfile { get; set; } = static _ => null;

    /// <summary>Null if there are too many rooms or seats, or no level for the mode.</summary>
    public ReservedRoom? Reserve(RoomReservation reservation)
    {
        lock (_gate)
        {
            foreach (var seat in reservation.Seats)
            {
                StopExpecting(seat.Uuid);
            }
            return OpenRoom(reservation, CreateRid())?.GetReservedRoom(includesToken: static _ => true);
        }
    }

    /// <summary>
    /// Gives a player a ticket for a custom room, or for their own seat in a match that the server has made. For some minutes after the match in a
    /// custom room, an owner who uses its number opens a new room.
    /// </summary>
    public SeatResult RequestSeat(string vid, long uuid, out ReservedRoom? reserved) => RequestSeat(vid, new Requester(IPAddress.Loopback, uuid), out reserved);

    internal SeatResult RequestSeat(string vid, Requester requester, out ReservedRoom? reserved)
    {
        lock (_gate)
        {
            var room = _rooms.Find(room => room.Vid == vid && !room.IsOver) ?? ReopenRoom(vid, requester.Uuid);
            var result = room?.CheckSeat(requester.Uuid) ?? SeatResult.Unavailable;
            reserved = null;
            if (result == SeatResult.Granted)
            {
                // The other rooms no longer wait for the player.
                _rooms.FindAll(other => other != room).ForEach(other => other.StopExpecting(requester.Uuid));
                room!.ExpectPlayer(requester);
                reserved = room.GetReservedRoom(includesToken: uuid => uuid == requester.Uuid);
            }
            return result;
        }
    }

    /// <summary>Whether the player would get a seat there now.</summary>
    internal SeatResult CheckSeat(string vid, long uuid)
    {
        lock (_gate)
        {
            return _rooms.Find(room => room.Vid == vid && !room.IsOver)?.CheckSeat(uuid) ?? SeatResult.Unavailable;
        }
    }

    /// <summary>Rooms no longer wait for the player, who has another destination. A player who is connected to a room stays there.</summary>
    public void StopExpecting(long uuid)
    {
        lock (_gate)
        {
            _rooms.ForEach(room => room.StopExpecting(uuid));
        }
    }

    /// <summary>The player plays on their own computer, so no room here waits for them, not even one that they were disconnected from.</summary>
    internal void AbandonSeats(long uuid)
    {
        lock (_gate)
        {
            _rooms.ForEach(room => room.Seats.Abandon(uuid));
        }
    }

    /// <summary>The server itself cancels the player's way into a room, so not joining it doesn't count as an absence.</summary>
    internal void ExcuseAbsence(long uuid)
    {
        lock (_gate)
        {
            _rooms.Find(room => room.Admissions.Expects(uuid, Now))?.ExcuseAbsence(uuid);
        }
    }

    /// <summary>The room that a player is in, or on the way to.</summary>
    public RoomInfo? FindRoomOf(long uuid)
    {
        lock (_gate)
        {
            return (_rooms.Find(room => !room.IsOver && room.Admissions.Expects(uuid, Now)) ?? _rooms.FindLast(
                room => !room.IsOver && room.HasPlayer(uuid)))?.Info;
        }
    }

    /// <summary>Whether both players are in the same room. A match made by the server counts only from its start on: before, both can still leave.</summary>
    internal bool AreInSameRoom(long one, long other)
    {
        lock (_gate)
        {
            return _rooms.Exists(room => (room.IsCustom || room.IsMatchInProgress) && room.HasPlayer(one) && room.HasPlayer(other));
        }
    }

    /// <summary>The player is in the menus, so connections of theirs that are silent must be dead.</summary>
    internal void CloseDeadConnections(long uuid) => CloseConnections(uuid, "player returned to the hub", (_, connection) => connection.IsSilent(Now));

    /// <summary>Closes a connection that the player's game has reported as lost, even if it still seems to be open here.</summary>
    /// <param name="rid">The id of the room; null if the client hasn't lost a connection.</param>
    internal void CloseLostConnection(long uuid, string? rid) => CloseConnections(uuid, "client reported a lost connection", (room, _) => room.Rid == rid);

    /// <summary>Whether the player sits in a running match.</summary>
    internal bool IsInRunningMatch(long uuid)
    {
        lock (_gate)
        {
            return _rooms.Exists(room => room.IsMatchInProgress && room.HasPlayer(uuid));
        }
    }

    /// <summary>Whether the player has left their last match before its end, or their client is silent there.</summary>
    internal bool HasDroppedOut(long uuid)
    {
        lock (_gate)
        {
            return OpenAndClosedRooms.Any(
                room => room.Leavers.Contains(uuid) || room.Seats.Find(uuid) is { Connection: { } connection } && connection.IsSilent(Now));
        }
    }

    /// <summary>Whether the player is in the middle of a match, or may come back into it. Doesn't wait for the rooms' lock.</summary>
    internal bool IsPlaying(long uuid) => _playing.Contains(uuid);

    /// <summary>
    /// Whether a player may get the results of their match in that room: those who have left it have to wait until nobody can come back into it. Known for
    /// some minutes after the match; null if the match isn't known, or the player wasn't in it.
    /// </summary>
    public bool? CanGetResult(string rid, long uuid)
    {
        lock (_gate)
        {
            return OpenAndClosedRooms.FirstOrDefault(room => room.Rid == rid && room.Participants.Contains(uuid)) is { } room
                ? room.IsOver || room.HasPlayer(uuid) || !_rooms.Contains(room)
                : null;
        }
    }

    /// <summary>Handles all received messages, and at a tick also everything that depends on time. Called by the one thread on which the rooms work.</summary>
    internal void Update(List<ConnectionEvent> connectionEvents, bool isTick)
    {
        List<long[]>? ended = null;
        lock (_gate)
        {
            foreach (ref readonly var connectionEvent in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(connectionEvents))
            {
                Handle(connectionEvent);
            }
            if (isTick)
            {
                Tick();
            }
            if (_endedMatches.Count > 0)
            {
                (ended, _endedMatches) = (_endedMatches, []);
            }
        }
        ended?.ForEach(players => WireLog.SafeInvoke("end of a match", () => MatchEnded?.Invoke(players)));
    }

    /// <summary>A player who takes a seat leaves all other rooms.</summary>
    internal void LeaveOtherRooms(Room room, long uuid)
    {
        foreach (var other in OpenAndClosedRooms.Where(other => other != room))
        {
            other.Seats.Abandon(uuid);
            if (other.Seats.Find(uuid)?.Connection is { } connection)
            {
                connection.Close("player joined another room");
                other.Leave(connection);
            }
            other.Leavers.Remove(uuid);
        }
    }

    /// <summary>The levels that these players have played recently, the newest last. They may come from different matches.</summary>
    internal IEnumerable<ChosenLevel> GetRecentLevels(IEnumerable<long> players)
    {
        // Each player's last match also knows the levels before it.
        Room[] rooms = [.. _closedRooms.Select(static past => past.Room), .. _rooms];
        return players.Select(player => Array.FindLast(rooms, room => room.Participants.Contains(player))).OfType<Room>().Distinct()
            .SelectMany(static room => room.Match.RecentLevels.Reverse().Index()).OrderByDescending(static level => level.Index)
            .Select(static level => level.Item);
    }

    /// <summary><see cref="MatchEnded"/> is raised when the rooms have done their work.</summary>
    internal void QueueMatchEnded(long[] players) => _endedMatches.Add(players);

    /// <summary>A client requests to join a room.</summary>
    internal void Enter(PlayerConnection connection, JoinRequest request)
    {
        if (connection.Room is not null)
        {
            return;
        }
        var room = _rooms.Find(room => room.Rid == request.Room) ?? OpenUnreserved(connection, request);
        if (room is null || (int)room.Mode != request.Mode || !MayOpenUnreserved(connection)
            && !room.Admissions.TryUseTicket(request, connection.Address, Now))
        {
            connection.Close("unknown room, another mode or no valid ticket");
            return;
        }
        room.Enter(connection, request);
    }

    private void CloseConnections(long uuid, string reason, Func<Room, PlayerConnection, bool> isDead)
    {
        lock (_gate)
        {
            foreach (var room in _rooms)
            {
                if (room.Seats.Find(uuid)?.Connection is { } connection && isDead(room, connection))
                {
                    connection.Close(reason);
                    room.Leave(connection);
                }
            }
        }
    }

    private void Handle(in ConnectionEvent connectionEvent)
    {
        var connection = connectionEvent.Connection;
        try
        {
            if (connectionEvent.Message is not { } payload)
            {
                connection.IsClosed = true;
                _connections.Remove(connection);
                connection.Room?.Leave(connection);
                return;
            }
            if (connection.IsClosed)
            {
                return;
            }
            connection.LastReceivedAt = connectionEvent.MayBeForged ? connection.LastReceivedAt : Now;
            _connections.TryAdd(connection, Now);
            var message = MsgStream.Create(payload.Bytes, payload.Length, ownsBuffer: true);
            if (BattleProtocol.Route(this, connection, message, connectionEvent.MayBeForged) == RouteResult.Broken && !connectionEvent.MayBeForged)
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
                // The message that the match is over may still be on its way to the client. The room closes soon.
                continue;
            }
            if (Now - connection.LastReceivedAt > s_receiveTimeout || connection.Room is null && Now - since > s_joinTimeout)
            {
                connection.Close("receive timeout, or no room joined in time");
            }
            else if (connection.IsStuck(Now))
            {
                connection.Close("send timeout");
            }
        }
        while (_closedRooms is [var oldest, ..] && Now - oldest.When > s_closedRoomLifetime)
        {
            _closedRooms.RemoveAt(0);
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
            if (room.CanClose)
            {
                _rooms.RemoveAt(i);
                Quotas.Rooms.Release(room);
                _closedRooms.Add((room, Now));
                room.Close();
            }
        }
        UpdatePlaying();
    }

    private void UpdatePlaying()
    {
        _nextPlaying.Clear();
        foreach (var room in _rooms)
        {
            foreach (var seat in room.Seats)
            {
                if (room.IsInMatch(seat))
                {
                    _nextPlaying.Add(seat.Uuid);
                }
            }
        }
        if (!_nextPlaying.SetEquals(_playing))
        {
            _playing = [.. _nextPlaying];
        }
    }

    private Room? OpenRoom(RoomReservation reservation, string rid, Room? previousRoom = null)
    {
        if (reservation.Seats.Count > RoomReservation.MaxSeats
            || LevelPlan.Create(reservation, Levels, GetRecentLevels(reservation.Seats.Select(static seat => seat.Uuid))) is not { } plan)
        {
            return null;
        }
        var room = new Room(this, rid, reservation.Vid ?? CreateVid(), reservation, plan, previousRoom);
        if (!Quotas.Rooms.TryTake(reservation.Opener, room))
        {
            return null;
        }
        _rooms.Add(room);
        return room;
    }

    private static string CreateRid() => Convert.ToHexString(RandomNumberGenerator.GetBytes(8));

    private string CreateVid()
    {
        string vid;
        do
        {
            vid = RandomNumberGenerator.GetInt32(100000, 1000000).ToString();
        }
        while (_rooms.Exists(room => room.Vid == vid) || _closedRooms.Exists(past => past.Room.Vid == vid));
        return vid;
    }

    private Room? ReopenRoom(string vid, long uuid)
    {
        var old = _rooms.FindLast(room => room.Vid == vid) ?? _closedRooms.FindLast(past => past.Room.Vid == vid).Room;
        return old is { IsCustom: true } && old.Owners.Contains(uuid)
            ? OpenRoom(new RoomReservation(old.Mode, []) { Vid = vid, Name = old.Name, Opener = old.Opener }, CreateRid(), old)
            : null;
    }

    private bool MayOpenUnreserved(PlayerConnection connection) => AllowsJoiningWithoutReservation && IPAddress.IsLoopback(connection.Address);

    private Room? OpenUnreserved(PlayerConnection connection, JoinRequest request) =>
        MayOpenUnreserved(connection) ? OpenRoom(new RoomReservation((BattleEntryMode)request.Mode, [new PlannedSeat(request.Uuid)]), request.Room) : null;
}

/// <param name="Message">Null when the connection has closed.</param>
/// <param name="MayBeForged">True for a datagram that isn't authenticated: anybody may have sent it, so the client isn't held responsible.</param>
internal readonly record struct ConnectionEvent(PlayerConnection Connection, Payload? Message, bool MayBeForged = false);
