using Wire.Battle;

namespace Server;

/// <summary>A group of players, their seats, and the match that they play.</summary>
internal sealed class Room : IQuotaHolder
{
    private const int MaxPreloadedMaps = 8;

    private static readonly TimeSpan s_startDelay = TimeSpan.FromSeconds(7);
    private static readonly TimeSpan s_emptyTimeout = TimeSpan.FromSeconds(10);

    /// <summary>
    /// How long disconnected players can come back after the room has become empty: enough for a connection to be restored, for games to find the server
    /// again, and for people to answer whether they want to rejoin.
    /// </summary>
    private static readonly TimeSpan s_reconnectTimeout = TimeSpan.FromMinutes(2);

    /// <summary>Clients disconnect when they know the result. After an interruption, they need twice as long as it lasted to catch up.</summary>
    private static readonly TimeSpan s_resultTimeout = TimeSpan.FromSeconds(30);

    private readonly BattleRooms _rooms;
    private readonly RoomReservation _reservation;
    private readonly HostElection _host;

    /// <summary>Expected players who haven't come yet.</summary>
    private readonly List<Requester> _missingPlayers;

    private TimeSpan _becameEmptyAt;
    private TimeSpan _earliestStart;
    private bool _isEvicted;

    /// <summary>Whether a player has ever joined.</summary>
    private bool _wasJoined;

    /// <param name="previousRoom">The last custom room with the same number: those who were there want to play again.</param>
    public Room(BattleRooms rooms, string rid, string vid, RoomReservation reservation, LevelPlan plan, Room? previousRoom)
    {
        _rooms = rooms;
        Rid = rid;
        Vid = vid;
        _reservation = reservation;
        _becameEmptyAt = rooms.Now;
        (Banned, Owners) = previousRoom is null ? ([], [.. reservation.Seats.Select(static seat => seat.Uuid)]) : (previousRoom.Banned, previousRoom.Owners);
        _missingPlayers = [.. reservation.Seats.Select(static seat => seat.Requester).OfType<Requester>()];
        _host = new HostElection(Seats);
        Match = CreateMatch(plan);
        foreach (var planned in reservation.Seats)
        {
            if (!planned.IsBot)
            {
                ExpectPlayer((planned.Requester ?? Opener) with { Uuid = planned.Uuid });
            }
            if (!IsCustom)
            {
                Seats.Add(Seats.Create(planned.Uuid, planned.IsBot));
            }
        }
    }

    /// <summary>The id by which clients join the room. Only players who may join get it.</summary>
    public string Rid { get; }

    /// <summary>The number by which players find the room.</summary>
    public string Vid { get; }

    public Requester Opener => _reservation.Opener;

    public string Name => _reservation.Name;

    public BattleEntryMode Mode => _reservation.Mode;

    public bool IsCustom => Mode == BattleEntryMode.CreateRoom;

    public Match Match { get; private set; }

    public AdmissionQueue Admissions { get; } = new();

    public SeatList Seats { get; } = new();

    /// <summary>The settings of a custom room.</summary>
    public CustomRoomRules CustomRules { get; } = new();

    public Seat? Host => _host.Host;

    public HashSet<long> Banned { get; }

    /// <summary>
    /// A custom room belongs to everybody it was made for, and to everybody who has been in it since. Others only get in while an owner is there or expected.
    /// The first owner to come is the host, and can send others away.
    /// </summary>
    public HashSet<long> Owners { get; }

    /// <summary>Players who were there when a level began, even if they have left since.</summary>
    public HashSet<long> Participants { get; } = [];

    /// <summary>Players who have left the running match, and haven't taken a seat since.</summary>
    public HashSet<long> Leavers { get; } = [];

    /// <summary>The dead players who steer souls, by the soul's id.</summary>
    public Dictionary<int, long> Souls { get; } = [];

    public TimeSpan Now => _rooms.Now;

    /// <summary>Since when the room has had players without a break; null if it is empty.</summary>
    public TimeSpan? OccupiedSince { get; private set; }

    /// <summary>Whether everybody sees the custom room in the list, and can enter without asking a player inside.</summary>
    public bool IsOpen { get; set; }

    public bool IsMatchInProgress => Match.Phase is not (MatchPhase.Lobby or MatchPhase.Over);

    public bool IsOver => Match.Phase == MatchPhase.Over;

    /// <summary>
    /// While people play or meet in a room, it is never closed to make space for others. A lobby with one player has the priority of whoever created it.
    /// </summary>
    public Priority Priority => IsEmpty && Now - _becameEmptyAt >= Ticket.UsualArrivalTime ? Priority.Idle
        : Match.Phase != MatchPhase.Lobby || Seats.Count(static seat => seat.IsConnected) > 1 ? Priority.Playing : Opener.Priority;

    public bool CanClose => _isEvicted || IsOver && (IsEmpty || Now - Match.PhaseStartedAt >= s_resultTimeout)
        || IsEmpty && (_wasJoined ? Now - _becameEmptyAt >= CloseTimeout : !Admissions.HasOpenTickets(Now));

    public RoomInfo Info => new(Rid, Vid, Name, Mode, [.. Seats.Where(static seat => seat.IsConnected).Select(static seat => seat.Uuid)],
        IsCustom && IsOpen && !IsOver && Seats.HasPlayers, Match.Phase != MatchPhase.Lobby)
    {
        IsJoinable = IsCustom && CanStillJoin(null),
        TakenSeats = Seats.Count,
        RejoinablePlayers = [.. Seats.Where(static seat => seat.CanRejoin).Concat(Seats.HasPlayers ? Seats.DisconnectedSeats : [])
            .Select(static seat => seat.Uuid).Where(uuid => CheckSeat(uuid) == SeatResult.Granted)],
        NonRejoinablePlayers = Match.Phase is MatchPhase.Lobby or >= MatchPhase.Finishing || !Seats.HasPlayers ? []
            : [.. Participants.Where(uuid => Seats.Find(uuid) is not { IsConnected: true } && CheckSeat(uuid) == SeatResult.Unavailable)],
    };

    private TimeSpan CloseTimeout => Seats.HasRejoinableSeat ? s_reconnectTimeout : s_emptyTimeout;

    private IEnumerable<ChosenLevel> RecentLevels => _rooms.GetRecentLevels(Seats.Select(static seat => seat.Uuid));

    private bool IsEmpty => !Seats.HasPlayers && !Admissions.HasWaiting;

    /// <summary>Whether the player is in the running match, or the host plays for them there.</summary>
    public bool IsInMatch(Seat seat) => !seat.IsBot && (seat.IsConnected || seat.IsControlledByHost) && IsMatchInProgress;

    public bool HasPlayer(long uuid) => Seats.Find(uuid) is { IsConnected: true };

    /// <summary>
    /// Whether a player gets a seat. In a match made by the server everybody has their own. In a custom room free seats go to those who come
    /// first, and nobody who is there loses a seat to others: only the host can remove players.
    /// </summary>
    public SeatResult CheckSeat(long uuid)
    {
        var own = Seats.Find(uuid);
        return Banned.Contains(uuid) ? SeatResult.Banned
            : !CanStillJoin(own) || own is null && !IsCustom && !_rooms.AllowsJoiningWithoutReservation ? SeatResult.Unavailable
            : own is null && Seats.Count == RoomReservation.MaxSeats ? SeatResult.Full
            : IsCustom && !Owners.Contains(uuid) && !Owners.Any(owner => HasPlayer(owner) || Admissions.Expects(owner, Now)) ? SeatResult.Unavailable
            : SeatResult.Granted;
    }

    /// <summary>The data that players need to join.</summary>
    /// <param name="includesToken">Whose tokens are included.</param>
    public ReservedRoom GetReservedRoom(Func<long, bool> includesToken)
    {
        var tokens = Admissions.GetTokens(includesToken);
        return new(Rid, Vid, Mode, [.. Seats.Select(seat => new ReservedSeat(seat.Id, seat.Uuid, tokens.GetValueOrDefault(seat.Uuid), seat.IsBot)),
            .. tokens.Where(token => Seats.Find(token.Key) is null).Select(static token => new ReservedSeat(0, token.Key, token.Value, IsBot: false))]);
    }

    /// <summary>The player wants to come: the others wait, even if the player had given up the seat before.</summary>
    public void ExpectPlayer(Requester player)
    {
        Seats.Find(player.Uuid)?.IsAbandoned = false;
        Admissions.IssueTicket(player, Now);
    }

    /// <summary>
    /// The player has another destination. A connected player stays in the room all the same, and a disconnected one may still come back.
    /// </summary>
    public void StopExpecting(long uuid)
    {
        if (Seats.Find(uuid) is { } seat && (seat.IsConnected || !seat.HasJoined))
        {
            // Only marks the seat: a connected player keeps it.
            Seats.Abandon(uuid);
        }
        Admissions.Cancel(uuid);
    }

    /// <summary>The player has joined, or the server itself has cancelled their way here: this match doesn't count as missed.</summary>
    public void ExcuseAbsence(long uuid) => _missingPlayers.RemoveAll(player => player.Uuid == uuid);

    /// <summary>Closes the room soon, to make space for another one.</summary>
    public void Evict() => _isEvicted = true;

    public void Enter(PlayerConnection connection, JoinRequest request)
    {
        connection.Room = this;
        Admissions.Enqueue(connection, request);
        AdmitWaiting();
    }

    /// <summary>Called when a client has loaded the level late. It gets what has happened since, like a player who has just joined.</summary>
    public void OnLoadedLate(Seat seat)
    {
        Match.SendMissedState(seat.Connection!);
        Host?.Connection?.Send(new PlayerEntered(seat.Id, seat.Uuid, seat.Color));
    }

    public void Leave(PlayerConnection connection)
    {
        Admissions.Remove(connection);
        if (connection.Seat is not { } seat || seat.Connection != connection)
        {
            return;
        }
        if (IsMatchInProgress)
        {
            Leavers.Add(seat.Uuid);
        }
        seat.Leave(Match.Mode.BotsReplaceLeavers);
        if (seat.State == SeatState.Left && (Match.IsWaitingForStart || IsMatchInProgress))
        {
            Seats.Free(seat, Now);
            CustomRules.RemovePlayer(seat.Uuid);
        }
        Seats.SendAll(new PlayerLeft(seat.Id));
        _host.OnLeft(seat, Now);
        if (!Seats.HasPlayers)
        {
            (_becameEmptyAt, OccupiedSince) = (Now, null);
            ResetMatch(wasInterrupted: !seat.IsAbandoned);
        }
        Match.OnPlayersChanged();
    }

    public void Tick()
    {
        if (IsCustom && Now - _becameEmptyAt >= s_reconnectTimeout && Now - OccupiedSince >= Match.RejoinTimeout)
        {
            Seats.RemoveUnclaimed();
        }
        AdmitWaiting();
        Admissions.CloseRejected(Now);
        // Between levels clients have nothing to send.
        if (Match.Phase == MatchPhase.Playing)
        {
            _host.ReplaceSilentHost(Now, Match.PhaseStartedAt);
        }
        Match.Tick();
    }

    public void Close()
    {
        CountAbsences();
        Admissions.Close();
        foreach (var seat in Seats)
        {
            seat.Connection?.Close("room closed");
        }
    }

    /// <summary>
    /// Starts a match. If the mode keeps the fighters of leavers, players who are absent now also get one, which the host plays: otherwise the last player
    /// would be alone in the level.
    /// </summary>
    public void StartMatch(in LoadLevel level)
    {
        List<Seat> absent = Match.Mode.BotsReplaceLeavers ? [.. Seats.Where(static seat => !seat.IsBot && !seat.IsConnected)] : [];
        // PlayerLeft is only sent after the level: in the lobby, clients would remove the fighter instead of handing it over to the host.
        foreach (var seat in absent)
        {
            seat.HandOverToHost(_rooms.GetProfile(seat));
            if (seat.Profile is { } profile)
            {
                Seats.SendAll(profile);
            }
            Seats.SendAll(new PlayerEntered(seat.Id, seat.Uuid, seat.Color));
        }
        Seats.SendAll(level);
        absent.ForEach(seat => Seats.SendAll(new PlayerLeft(seat.Id)));
        _rooms.Log?.Add(Opener, $"match in room {Vid}", Info.Players);
    }

    /// <param name="expectedSeats">The players who were there when the level was announced. Some may have left already, or may still be loading it.</param>
    public void OnLevelStarted(List<Seat> expectedSeats)
    {
        _host.ReplaceLoadingHost(Now);
        CountAbsences();
        Participants.UnionWith(expectedSeats.Where(static seat => seat.State != SeatState.Left).Select(static seat => seat.Uuid));
    }

    /// <summary>The match is over, or nobody is left in it.</summary>
    public void ReportMatchEnd()
    {
        if (Participants.Count > 0)
        {
            _rooms.QueueMatchEnded([.. Participants]);
        }
    }

    /// <summary>The host of a custom room asks for the match: its levels are fixed now, and the first one can begin after a while.</summary>
    public void ScheduleMatch()
    {
        // Choosing the levels holds up all rooms, so repeated requests are ignored.
        if (Match.Phase != MatchPhase.Lobby || Now < _earliestStart)
        {
            return;
        }
        _earliestStart = Now + s_startDelay;
        var plan = _reservation.Levels is null ? CustomRules.CreatePlan(Host!.Uuid, _rooms.Levels, _rooms.Maps, RecentLevels)
            : LevelPlan.Create(_reservation, _rooms.Levels, RecentLevels);
        if (plan is not null)
        {
            Match = new(this, plan, _rooms.Levels, notBefore: _earliestStart);
        }
    }

    public void SendUpcomingMaps(PlayerConnection connection) => connection.Send(new PreloadMaps(Match.GetUpcomingMaps(MaxPreloadedMaps)));

    /// <summary>The connection closes a little later, so that the client can inform the player first.</summary>
    public void Kick(long uuid)
    {
        if (Seats.Find(uuid) is { } seat && seat != Host)
        {
            Banned.Add(uuid);
            Seats.Abandon(uuid);
            if (seat.Connection is { } connection)
            {
                Admissions.Reject(connection, Now);
            }
        }
    }

    /// <summary>Whether a player who comes now can still play or watch.</summary>
    /// <param name="own">Their seat, if there is one: while the host plays for them, they can also come back to a running match.</param>
    private bool CanStillJoin(Seat? own) =>
        !IsOver && !Match.HasBoss && (Match.Phase == MatchPhase.Lobby || Match.Mode.CanJoinLate || own is { IsControlledByHost: true });

    private Match CreateMatch(LevelPlan plan) => new(this, plan, _rooms.Levels, notBefore: IsCustom ? TimeSpan.MaxValue : default);

    /// <summary>Nobody is left who could go on with the match, so a new one is prepared.</summary>
    /// <param name="wasInterrupted">Not even the last player has left on purpose. The server's own connection may have broken, so all who were lost may come
    /// back.</param>
    private void ResetMatch(bool wasInterrupted)
    {
        Seats.Reset(wasInterrupted, Now - s_reconnectTimeout, IsCustom);
        if (Match.Phase < MatchPhase.Finishing && LevelPlan.Create(_reservation, _rooms.Levels, RecentLevels) is { } plan)
        {
            ReportMatchEnd();
            Match = CreateMatch(plan);
        }
    }

    private void AdmitWaiting()
    {
        while (Admissions.HasWaiting && Match.CanAnswerJoinRequests && Admissions.TryDequeue(Now, CanDecideAbout, out var connection, out var request))
        {
            var result = CheckSeat(request.Uuid);
            if (result == SeatResult.Granted)
            {
                TakeSeat(connection, request);
            }
            else
            {
                connection.Send(new EnterRoomError(IsTooLate: result == SeatResult.Unavailable));
                Admissions.Reject(connection, Now);
            }
        }
    }

    /// <summary>Owners join at once, and players who will be refused learn that at once. Others wait until somebody in the room is connected.</summary>
    private bool CanDecideAbout(long uuid) => !IsCustom || Owners.Contains(uuid) || CheckSeat(uuid) != SeatResult.Granted
        || Seats.Any(seat => seat.Connection is { } connection && !connection.IsSilent(Now));

    private void TakeSeat(PlayerConnection connection, JoinRequest request)
    {
        var seat = Seats.Find(request.Uuid) ?? Seats.Create(request.Uuid);
        if (seat.Connection is { } old)
        {
            old.Close("replaced by a newer connection");
            Leave(old);
        }
        Seats.Add(seat);
        seat.Occupy(connection, request.Color);
        Leavers.Remove(seat.Uuid);
        Owners.Add(seat.Uuid);
        ExcuseAbsence(seat.Uuid);
        _rooms.LeaveOtherRooms(this, seat.Uuid);
        _wasJoined = true;
        OccupiedSince ??= Now;
        var level = Match.Level;
        var others = Seats.Where(other => other != seat && (other.IsConnected || other.IsControlledByHost))
            .Select(static other => new Member(other.Uuid, (byte)other.Id, other.HasFighter, other.Color));
        connection.Send(new JoinReply(level.LevelIndex, level.KingId, level.CustomMapId, seat.Id, [.. others], level.LevelNumber));
        _host.OnJoined(seat);
        connection.Send(connection.OpenDatagrams());
        Seats.SendAll(new PlayerEntered(seat.Id, seat.Uuid, seat.Color), except: connection);
        foreach (var roomSeat in Seats)
        {
            // Informs this client which fighters are bots now, in case it becomes the host. A returning player's own fighter stays a bot until the next level.
            if (roomSeat is { IsControlledByHost: true, IsBot: false })
            {
                connection.Send(new PlayerLeft(roomSeat.Id));
                if (!roomSeat.IsConnected && roomSeat.Profile is { } profile)
                {
                    connection.Send(profile);
                }
                if (roomSeat.IsConnected && roomSeat != seat)
                {
                    connection.Send(new PlayerEntered(roomSeat.Id, roomSeat.Uuid, roomSeat.Color));
                }
            }
        }
        Match.SendMissedState(connection);
        Match.OnPlayersChanged();
    }

    /// <summary>Counts an absence for players who made the others wait in vain for the first level, even if they gave up their seats.</summary>
    private void CountAbsences()
    {
        if (!_wasJoined || _isEvicted)
        {
            return;
        }
        foreach (var absent in _missingPlayers.Where(player => !Admissions.IsWaiting(player.Uuid)))
        {
            _rooms.Quotas.MissedMatches.TryTake(absent);
        }
        _missingPlayers.Clear();
    }
}
