using Wire.Battle;

namespace Server;

/// <summary>A group of players, their seats, and the match that they play.</summary>
internal sealed class Room : IQuotaHolder
{
    private const int MostPreloaded = 8;

    private static readonly TimeSpan TimeToStart = TimeSpan.FromSeconds(7);
    private static readonly TimeSpan TimeWithoutPeople = TimeSpan.FromSeconds(10);

    /// <summary>Enough for a connection to be restored, for games to find a restarted server, and for people to read a question.</summary>
    private static readonly TimeSpan TimeToComeBack = TimeSpan.FromMinutes(2);

    /// <summary>Clients disconnect when they know the result. After an interruption of the connection that takes twice as long as the interruption.</summary>
    private static readonly TimeSpan TimeToHearEnd = TimeSpan.FromSeconds(30);

    private readonly BattleRooms _rooms;
    private readonly RoomSettings _settings;
    private readonly HostElection _host;

    /// <summary>Expected players who haven't come yet.</summary>
    private readonly List<Requester> _awaited;

    private TimeSpan _emptySince;
    private TimeSpan _starts;
    private bool _hasGivenWay;

    /// <summary>Whether anybody has ever sat here.</summary>
    private bool _wasUsed;

    /// <param name="before">The created room that has had the same number: those who were there want to play again.</param>
    public Room(BattleRooms rooms, string rid, string vid, RoomSettings settings, MatchSettings match, Room? before)
    {
        (_rooms, Rid, Vid, _settings, _emptySince) = (rooms, rid, vid, settings, rooms.Now);
        (Banned, Owners) = before is null ? ([], [.. settings.Seats.Select(static seat => seat.Uuid)]) : (before.Banned, before.Owners);
        _awaited = [.. settings.Seats.Select(static seat => seat.Guest).OfType<Requester>()];
        _host = new HostElection(Seats);
        Match = Prepare(match);
        foreach (var planned in settings.Seats)
        {
            if (!planned.IsBot)
            {
                Invite((planned.Guest ?? Opener) with { Uuid = planned.Uuid });
            }
            if (!IsCreated)
            {
                Seats.Add(Seats.New(planned.Uuid, planned.IsBot));
            }
        }
    }

    public string Rid { get; }

    public string Vid { get; }

    public Requester Opener => _settings.Opener;

    public string Name => _settings.Name;

    public BattleEntryMode Mode => _settings.Mode;

    public bool IsCreated => Mode == BattleEntryMode.CreateRoom;

    public Match Match { get; private set; }

    public Entrance Entrance { get; } = new();

    public SeatList Seats { get; } = new();

    /// <summary>The settings of a created room.</summary>
    public CreatedRoomRules Created { get; } = new();

    public Seat? Host => _host.Host;

    public HashSet<long> Banned { get; }

    /// <summary>
    /// The owners of a created room: those it was made for, and all who have been in it since. Nobody else gets in before one of them, even when they have
    /// lost their connections. The first one to come is the host, and can send others away.
    /// </summary>
    public HashSet<long> Owners { get; }

    /// <summary>Players who have begun a level.</summary>
    public HashSet<long> Players { get; } = [];

    /// <summary>Players who have left the running match, and haven't taken a seat since.</summary>
    public HashSet<long> Leavers { get; } = [];

    /// <summary>The souls that dead teammates steer, by id.</summary>
    public Dictionary<int, long> Souls { get; } = [];

    public TimeSpan Now => _rooms.Now;

    /// <summary>Since when the room has had players without a break; null if it is empty.</summary>
    public TimeSpan? InUseSince { get; private set; }

    public bool IsOpen { get; set; }

    public bool HasBegun => Match.Phase is not (MatchPhase.Lobby or MatchPhase.Over);

    public bool IsOver => Match.Phase == MatchPhase.Over;

    /// <summary>Rooms in which people play or have met are never closed for others. A lobby with one player has the priority of whoever created it.</summary>
    public Priority Priority => IsEmpty && Now - _emptySince >= Ticket.TimeToCome ? Priority.Unused
        : Match.Phase != MatchPhase.Lobby || Seats.Count(static seat => seat.IsHere) > 1 ? Priority.Playing : Opener.Priority;

    public bool IsFinished => _hasGivenWay || IsOver && (IsEmpty || Now - Match.PhaseBegan >= TimeToHearEnd)
        || IsEmpty && (_wasUsed ? Now - _emptySince >= Patience : !Entrance.IsAnybodyOnTheWay(Now));

    public RoomInfo Info => new(Rid, Vid, Name, Mode, [.. Seats.Where(static seat => seat.IsHere).Select(static seat => seat.Uuid)],
        IsCreated && IsOpen && !IsOver && Seats.HasPeople, Match.Phase != MatchPhase.Lobby)
    {
        LetsIn = IsCreated && IsInTime(null),
        Taken = Seats.Count,
        Missed = [.. Seats.Where(static seat => seat.IsMissed).Concat(Seats.HasPeople ? Seats.Lost : [])
            .Select(static seat => seat.Uuid).Where(uuid => Answer(uuid) == SeatResult.Given)],
        Lost = Match.Phase is MatchPhase.Lobby or >= MatchPhase.LastMoment || !Seats.HasPeople ? []
            : [.. Players.Where(uuid => Seats.Of(uuid) is not { IsHere: true } && Answer(uuid) == SeatResult.Gone)],
    };

    private TimeSpan Patience => Seats.Any(static seat => seat.IsMissed) ? TimeToComeBack : TimeWithoutPeople;

    private IEnumerable<ChosenLevel> LevelsBefore => _rooms.LevelsOf(Seats.Select(static seat => seat.Uuid));

    private bool IsEmpty => !Seats.HasPeople && !Entrance.HasPeople;

    /// <summary>Whether the player is in the running match, or missed there.</summary>
    public bool IsInMatch(Seat seat) => !seat.IsBot && (seat.IsHere || seat.IsPlayedByHost) && HasBegun;

    public bool HasHere(long uuid) => Seats.Of(uuid) is { IsHere: true };

    /// <summary>
    /// Whether a player gets a seat. In a match made by the server everybody has their own. In a created room free seats go to whoever comes
    /// first, and those who sit stay: the host can send people away.
    /// </summary>
    public SeatResult Answer(long uuid)
    {
        var own = Seats.Of(uuid);
        return Banned.Contains(uuid) ? SeatResult.Banned
            : !IsInTime(own) || own is null && !IsCreated && !_rooms.HasOpenRooms ? SeatResult.Gone
            : own is null && Seats.Count == RoomSettings.MostSeats ? SeatResult.Full
            : IsCreated && !Owners.Contains(uuid) && !Owners.Any(owner => HasHere(owner) || Entrance.Expects(owner, Now)) ? SeatResult.Gone
            : SeatResult.Given;
    }

    /// <summary>What players need to come in.</summary>
    /// <param name="isTold">Whose tokens are included.</param>
    public ReservedRoom Describe(Func<long, bool> isTold)
    {
        var tokens = Entrance.Tokens(isTold);
        return new(Rid, Vid, Mode, [.. Seats.Select(seat => new ReservedSeat(seat.Id, seat.Uuid, tokens.GetValueOrDefault(seat.Uuid), seat.IsBot)),
            .. tokens.Where(token => Seats.Of(token.Key) is null).Select(static token => new ReservedSeat(0, token.Key, token.Value, false))]);
    }

    /// <summary>The player wants to come, and the others wait for them, even if they had given up their seat before.</summary>
    public void Invite(Requester player)
    {
        Seats.Of(player.Uuid)?.IsGivenUp = false;
        Entrance.Invite(player, Now);
    }

    /// <summary>
    /// The player wants to be elsewhere. If they sit here, they stay; if they were only disconnected, they may still come back.
    /// </summary>
    public void GiveUp(long uuid)
    {
        if (Seats.Of(uuid) is { } seat && (seat.IsHere || !seat.HasCome))
        {
            Seats.GiveUp(uuid);
        }
        Entrance.GiveUp(uuid);
    }

    /// <summary>The player has joined, or the server itself has cancelled their way here: this match doesn't count as missed.</summary>
    public void Excuse(long uuid) => _awaited.RemoveAll(player => player.Uuid == uuid);

    public void Evict() => _hasGivenWay = true;

    public void Enter(PlayerConnection connection, JoinRequest request)
    {
        connection.Room = this;
        Entrance.Wait(connection, request);
        LetIn();
    }

    /// <summary>This client has loaded the level late. It gets what has happened since, like a player who has just joined.</summary>
    public void Welcome(Seat seat)
    {
        Match.SendMissedState(seat.Connection!);
        Host?.Connection?.Send(new PlayerEntered(seat.Id, seat.Uuid, seat.Color));
    }

    public void Leave(PlayerConnection connection)
    {
        Entrance.Forget(connection);
        if (connection.Seat is not { } seat || seat.Connection != connection)
        {
            return;
        }
        if (HasBegun)
        {
            Leavers.Add(seat.Uuid);
        }
        seat.Leave(Match.Mode.LeaversStay);
        if (seat.State == SeatState.Left && (Match.IsHeld || HasBegun))
        {
            Seats.Free(seat, Now);
            Created.Forget(seat.Uuid);
        }
        Seats.SendAll(new PlayerLeft(seat.Id));
        _host.Leave(seat, Now);
        if (!Seats.HasPeople)
        {
            (_emptySince, InUseSince) = (Now, null);
            BeginAnew(wasCutOff: !seat.IsGivenUp);
        }
        Match.PlayersChanged();
    }

    public void Tick()
    {
        if (IsCreated && Now - _emptySince >= TimeToComeBack && Now - InUseSince >= Match.LongestWaitForLostPlayers)
        {
            Seats.GiveUpExpected();
        }
        LetIn();
        Entrance.CloseExpired(Now);
        // Between levels clients have nothing to send.
        if (Match.Phase == MatchPhase.Playing)
        {
            _host.ReplaceSilentHost(Now, Match.PhaseBegan);
        }
        Match.Tick();
    }

    public void Close()
    {
        NoteAbsent();
        Entrance.Close();
        foreach (var seat in Seats)
        {
            seat.Connection?.Close("room closed");
        }
    }

    /// <summary>
    /// A match begins. Players who haven't come, or have left again, get a fighter all the same, which the host plays, as it does for those who leave later.
    /// Otherwise the last player would be alone in the level.
    /// </summary>
    public void Begin(in LoadLevel level)
    {
        List<Seat> absent = Match.Mode.LeaversStay ? [.. Seats.Where(static seat => !seat.IsBot && !seat.IsHere)] : [];
        // In the lobby fighters are added and removed. From the first level on, those of players who leave stay.
        foreach (var seat in absent)
        {
            seat.LeaveToHost(_rooms.ProfileOf(seat));
            if (seat.Profile is { } profile)
            {
                Seats.SendAll(profile);
            }
            Seats.SendAll(new PlayerEntered(seat.Id, seat.Uuid, seat.Color));
        }
        Seats.SendAll(level);
        absent.ForEach(seat => Seats.SendAll(new PlayerLeft(seat.Id)));
    }

    /// <param name="builders">The players who have loaded it; some may have left already.</param>
    public void LevelBegins(List<Seat> builders)
    {
        _host.ReplaceLoadingHost(Now);
        NoteAbsent();
        Players.UnionWith(builders.Where(static seat => seat.State != SeatState.Left).Select(static seat => seat.Uuid));
    }

    /// <summary>The match is over, or nobody is left in it.</summary>
    public void NoteEnd()
    {
        if (Players.Count > 0)
        {
            _rooms.NoteEnd([.. Players]);
        }
    }

    /// <summary>The host of a created room starts the match: its levels are fixed now, and the first one can begin after a while.</summary>
    public void Start()
    {
        // Choosing the levels holds up all rooms, so it is done only once.
        if (Match.Phase != MatchPhase.Lobby || Now < _starts)
        {
            return;
        }
        _starts = Now + TimeToStart;
        var settings = _settings.Levels is null ? Created.Plan(Host!.Uuid, _rooms.Levels, _rooms.Maps, LevelsBefore)
            : MatchSettings.Of(_settings, _rooms.Levels, LevelsBefore);
        if (settings is not null)
        {
            Match = new(this, settings, _rooms.Levels, notBefore: _starts);
        }
    }

    public void Preload(PlayerConnection connection) => connection.Send(new PreloadMaps(Match.MapsAhead(MostPreloaded)));

    /// <summary>The client is told first, so that it can tell the player.</summary>
    public void Kick(long uuid)
    {
        if (Seats.Of(uuid) is { } seat && seat != Host)
        {
            Banned.Add(uuid);
            Seats.GiveUp(uuid);
            if (seat.Connection is { } connection)
            {
                Entrance.Reject(connection, Now);
            }
        }
    }

    /// <summary>Whether a player who comes now can still play or watch.</summary>
    /// <param name="own">Their seat, if there is one: where the host plays for them they can always come back.</param>
    private bool IsInTime(Seat? own) =>
        !IsOver && !Match.HasBoss && (Match.Phase == MatchPhase.Lobby || Match.Mode.CanJoinLate || own is { IsPlayedByHost: true });

    private Match Prepare(MatchSettings settings) => new(this, settings, _rooms.Levels, notBefore: IsCreated ? TimeSpan.MaxValue : default);

    /// <summary>Nobody is left who could go on with the match, so a new one is prepared.</summary>
    /// <param name="wasCutOff">Not even the last player has left on purpose. So the server's own connection broke, and all who were lost may come back.</param>
    private void BeginAnew(bool wasCutOff)
    {
        Seats.BeginAnew(wasCutOff, Now - TimeToComeBack, IsCreated);
        if (Match.Phase < MatchPhase.LastMoment && MatchSettings.Of(_settings, _rooms.Levels, LevelsBefore) is { } settings)
        {
            NoteEnd();
            Match = Prepare(settings);
        }
    }

    private void LetIn()
    {
        while (Entrance.HasPeople && Match.CanLetIn && Entrance.TryTake(Now, IsTimeFor, out var connection, out var request))
        {
            var result = Answer(request.Uuid);
            if (result == SeatResult.Given)
            {
                SitDown(connection, request);
            }
            else
            {
                connection.Send(new EnterRoomError(result == SeatResult.Gone));
                Entrance.Reject(connection, Now);
            }
        }
    }

    /// <summary>Owners join first, or learn that they have no seat. Others wait until one of them is connected.</summary>
    private bool IsTimeFor(long uuid) => !IsCreated || Owners.Contains(uuid) || Answer(uuid) != SeatResult.Given
        || Seats.Any(seat => seat.Connection is { } connection && !connection.IsSilent(Now));

    private void SitDown(PlayerConnection connection, JoinRequest request)
    {
        var seat = Seats.Of(request.Uuid) ?? Seats.New(request.Uuid);
        if (seat.Connection is { } old)
        {
            old.Close("replaced by a newer connection");
            Leave(old);
        }
        Seats.Add(seat);
        seat.Sit(connection, request.Color);
        Leavers.Remove(seat.Uuid);
        Owners.Add(seat.Uuid);
        Excuse(seat.Uuid);
        _rooms.LeaveOthers(this, seat.Uuid);
        _wasUsed = true;
        InUseSince ??= Now;
        var level = Match.Level;
        connection.Send(
            new JoinReply(level.Map, level.King, level.CustomMapId, seat.Id, [.. Seats.Where(other => other != seat && (other.IsHere || other.IsPlayedByHost))
            .Select(static other => new Member(other.Uuid, (byte)other.Id, other.HasFighter, other.Color))], level.Level));
        _host.Welcome(seat);
        connection.Send(connection.OpenDatagrams());
        Seats.SendAll(new PlayerEntered(seat.Id, seat.Uuid, seat.Color), except: connection);
        foreach (var gone in Seats)
        {
            // Informs this client which fighters are bots now, in case it becomes the host. A returning player's own fighter is one until the next level.
            if (gone is { IsPlayedByHost: true, IsBot: false })
            {
                connection.Send(new PlayerLeft(gone.Id));
                if (!gone.IsHere && gone.Profile is { } profile)
                {
                    connection.Send(profile);
                }
                if (gone.IsHere && gone != seat)
                {
                    connection.Send(new PlayerEntered(gone.Id, gone.Uuid, gone.Color));
                }
            }
        }
        Match.SendMissedState(connection);
        Match.PlayersChanged();
    }

    /// <summary>Counts an absence for players who made the others wait in vain for the first level. Giving up one's seat each time counts, too.</summary>
    private void NoteAbsent()
    {
        if (!_wasUsed || _hasGivenWay)
        {
            return;
        }
        foreach (var absent in _awaited.Where(player => !Entrance.IsWaiting(player.Uuid)))
        {
            _rooms.Quotas.Absences.TryTake(absent);
        }
        _awaited.Clear();
    }
}
