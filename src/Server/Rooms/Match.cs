using Wire.Battle;

namespace Server;

internal enum MatchPhase
{
    Lobby,
    Loading,

    /// <summary>In the boss level at the end of a match, this takes the place of the countdown: all clients announce the boss.</summary>
    AnnouncingBoss,
    CountDown,
    Playing,

    /// <summary>The last level is decided; the host may still have to see the death that decided it.</summary>
    Finishing,
    Over,
}

/// <summary>The course of a match, which all clients follow: its levels, whom they wait for, and when it is over.</summary>
/// <param name="notBefore">The lobby lasts at least until then: in a custom room, for ever while its host hasn't started the match.</param>
internal sealed class Match(Room room, LevelPlan plan, IReadOnlyList<ServerLevel> levels, TimeSpan notBefore)
{
    private static readonly TimeSpan s_joinTimeout = TimeSpan.FromSeconds(15);

    /// <summary>Longer than <see cref="s_joinTimeout"/>, since players who can rejoin are first asked whether they want to.</summary>
    public static readonly TimeSpan RejoinTimeout = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan s_countDownDuration = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan s_bossAnnouncementTimeout = TimeSpan.FromSeconds(5);
    /// <summary>Lets all clients catch up before a boss level begins, and before the match ends.</summary>
    private static readonly TimeSpan s_settleTime = TimeSpan.FromSeconds(0.5);
    private static readonly TimeSpan s_minLevelDuration = TimeSpan.FromSeconds(3);
    private static readonly TimeSpan s_maxLevelDuration = TimeSpan.FromMinutes(5);

    /// <summary>With less time left, a new level would end soon after its beginning.</summary>
    private static readonly TimeSpan s_minTimeForLevel = TimeSpan.FromSeconds(8);
    private static readonly TimeSpan s_minTimeForBoss = TimeSpan.FromSeconds(90);

    /// <summary>In matches that are limited only by time, the boss level comes next once less than this is left.</summary>
    private static readonly TimeSpan s_timeLeftAtBoss = TimeSpan.FromSeconds(60);

    private readonly MatchTimer _timer = new(plan.TimeLimit);
    private readonly LevelProgression _progression = new(plan, levels);
    private readonly LevelLoadBarrier _barrier = new(room);
    private readonly MatchVote<LoadLevelRequest> _nextLevel = new(room, plan.Mode.WaitsForHostToEndLevels);
    private readonly MatchVote<MatchOverRequest> _matchEnd = new(room, plan.Mode.WaitsForHostToEndMatch || !plan.Mode.IsTimedByServer);
    private bool _isStartRequested;
    private TimeSpan? _hostReadyForBossAt;

    /// <summary>The host of a race that is over for everybody else.</summary>
    private Seat? _lastRunner;

    public MatchPhase Phase { get; private set; } = MatchPhase.Lobby;

    public GameMode Mode => plan.Mode;

    public WeaponRegistry Weapons { get; } = new();

    public ObjectChangeLog ObjectChanges { get; } = new();

    /// <summary>The level that runs or is being loaded; empty in the lobby.</summary>
    public LoadLevel Level => _progression.Level;

    /// <summary>Whether requests to join are answered now, be it with a refusal. While a level is being loaded, they wait a moment.</summary>
    public bool CanAnswerJoinRequests => Phase is MatchPhase.Lobby or MatchPhase.Playing or MatchPhase.Over;

    /// <summary>A level has begun, and the next one hasn't been announced yet. Also true after the end of the match.</summary>
    public bool IsLevelRunning => Phase >= MatchPhase.Playing;

    /// <summary>The level has a boss: the last of a match, or a single one that players have chosen. Nobody can join the match any more.</summary>
    public bool HasBoss => _progression.LevelDescription is { HasBoss: true };

    public TimeSpan PhaseStartedAt { get; private set; }

    /// <summary>The levels that the players have had, the newest last.</summary>
    public IEnumerable<ChosenLevel> RecentLevels => plan.Levels.Recent;

    /// <summary>The players' maps among the next levels.</summary>
    public long[] GetUpcomingMaps(int maxMaps) => plan.Levels.GetUpcomingMaps(maxMaps);

    /// <summary>The host of a custom room hasn't started the match yet, so players can still come and go.</summary>
    public bool IsWaitingForStart => Phase == MatchPhase.Lobby && notBefore == TimeSpan.MaxValue;

    public void RequestLevel(Seat from, LoadLevelRequest request)
    {
        if (!IsCurrentLevel(request.PreviousLevelNumber))
        {
            return;
        }
        if (Phase == MatchPhase.Lobby && request.LevelIndex != SpecialLevelIds.AfterBoss)
        {
            _isStartRequested = true;
            TryStart();
        }
        else if (Phase == MatchPhase.Loading && request.LevelIndex == SpecialLevelIds.ReplaceBroken && room.Host == from)
        {
            if (!_progression.TryRecordBrokenLevel())
            {
                End();
                return;
            }
            LoadNext(request.KingId);
        }
        else if (Phase == MatchPhase.Playing && !HasBoss && !Mode.HasOneLevel && request.LevelIndex != SpecialLevelIds.AfterBoss)
        {
            _nextLevel.Vote(from, request);
            ApplyVotes();
        }
    }

    /// <summary>Ends a race when its host has announced the end, or has left after the others have seen it.</summary>
    public void EndRace()
    {
        if (Phase is not (MatchPhase.Lobby or MatchPhase.Over) && !Mode.IsTimedByServer)
        {
            Enter(MatchPhase.Over);
        }
    }

    /// <summary>A client reports that the whole match is decided.</summary>
    public void RequestEnd(Seat from)
    {
        var canEnd = Phase == MatchPhase.Playing && HasPhaseLasted(s_minLevelDuration) || Phase == MatchPhase.Lobby && Mode.HasTeams;
        // Without a rules component, the last one standing wins a level, and players can only decide the match in a boss level.
        if (canEnd && (Mode.RulesComponent.Length > 0 || HasBoss))
        {
            _matchEnd.Vote(from, default);
            ApplyVotes();
        }
    }

    public void OnLevelLoaded(Seat seat, int level)
    {
        if (!IsCurrentLevel(level))
        {
            return;
        }
        if (Phase == MatchPhase.AnnouncingBoss)
        {
            seat.StartPlaying();
            _hostReadyForBossAt ??= seat == room.Host ? room.Now : null;
            return;
        }
        // A former host that has gone on alone has another state of the level than the others, and loads it again.
        var hasDiverged = seat is { HasDiverged: true, State: SeatState.Playing } && Phase == MatchPhase.Playing && !HasBoss;
        if (seat.State != SeatState.Loading && !hasDiverged)
        {
            return;
        }
        seat.StartPlaying();
        if (Phase == MatchPhase.Loading)
        {
            _barrier.OnLoaded();
            CheckLoaded();
            return;
        }
        // The others have begun without this client.
        if (Phase is MatchPhase.CountDown or MatchPhase.Playing && !hasDiverged)
        {
            seat.Connection?.Send(new BeginCountDown(Level.LevelIndex, Level.CustomMapId, Level.KingId));
        }
        if (Phase == MatchPhase.Playing)
        {
            seat.Connection?.Send(new BeginLevel(Level.LevelIndex, Level.CustomMapId, Level.KingId, IsAlreadyRunning: true));
            room.OnLoadedLate(seat);
        }
    }

    /// <summary>Sends a player who joins during a level what they have missed. The host sends the rest.</summary>
    public void SendMissedState(PlayerConnection connection)
    {
        if (Phase == MatchPhase.Lobby)
        {
            return;
        }
        if (_progression.LevelCountMessage is { } levelCount)
        {
            connection.Send(levelCount);
        }
        foreach (var held in Weapons.HeldWeapons)
        {
            connection.Send(held);
        }
        foreach (var weapons in Weapons.LyingWeapons)
        {
            connection.Send(weapons);
        }
        ObjectChanges.SendTo(connection);
    }

    /// <summary>Called when a player has joined or left.</summary>
    public void OnPlayersChanged()
    {
        if (Phase == MatchPhase.Lobby)
        {
            TryStart();
        }
        else if (Phase == MatchPhase.Loading)
        {
            CheckLoaded();
        }
    }

    public void Tick()
    {
        ApplyVotes();
        switch (Phase)
        {
            case MatchPhase.Lobby:
                TryStart();
                break;
            case MatchPhase.Loading:
                _barrier.NotifyWaiting();
                CheckLoaded();
                break;
            case MatchPhase.AnnouncingBoss when HasPassed(_hostReadyForBossAt, s_settleTime) || HasPhaseLasted(s_bossAnnouncementTimeout):
            case MatchPhase.CountDown when HasPhaseLasted(s_countDownDuration):
                StartLevel();
                break;
            case MatchPhase.Playing when HasPhaseLasted(s_maxLevelDuration) && !HasBoss && !Mode.HasOneLevel && Mode.IsTimedByServer:
                LoadNext(king: 0);
                break;
            case MatchPhase.Playing when HasPhaseLasted(s_maxLevelDuration) && HasBoss:
            case MatchPhase.Finishing when HasPhaseLasted(s_settleTime):
                End();
                break;
            case MatchPhase.Playing when _lastRunner is not null && _lastRunner != room.Host:
                EndRace();
                break;
        }
        UpdateTime();
    }

    /// <summary>Players are still expected.</summary>
    private bool IsWaitingForPlayers => Phase == MatchPhase.Lobby && !room.Seats.IsComplete
        && !HasPassed(room.OccupiedSince, room.Seats.HasRejoinableSeat ? RejoinTimeout : s_joinTimeout);

    /// <summary>False for messages about an earlier level.</summary>
    private bool IsCurrentLevel(int level) => level == Level.LevelNumber || level == SpecialLevelIds.UnspecifiedLevelNumber;

    private void ApplyVotes()
    {
        if (IsWaitingForPlayers)
        {
            return;
        }
        if (_matchEnd.TryDecide(out _))
        {
            if (Mode.IsTimedByServer)
            {
                End();
                return;
            }
            // Only the host can end a race, and hasn't done so. Its player may still be running, and can finish while the others see the result.
            _lastRunner = room.Host;
            room.Seats.SendAll(new RaceEnded(), except: room.Host?.Connection);
        }
        else if (_nextLevel.TryDecide(out var request))
        {
            if (Mode.IsTimedByServer && _timer.HasLessThan(s_minTimeForLevel, room.Now))
            {
                Enter(MatchPhase.Finishing);
                return;
            }
            LoadNext(FindKing(request));
        }
    }

    /// <summary>0 if the player isn't here. A method of its own: inline, the lambda would allocate for each tick of each room.</summary>
    private int FindKing(LoadLevelRequest request) => room.Seats.Any(seat => seat.Id == request.KingId) ? request.KingId : 0;

    private void TryStart()
    {
        if (_isStartRequested && room.Now >= notBefore && room.Seats.HasPlayers && !IsWaitingForPlayers)
        {
            LoadNext(king: 0);
        }
    }

    private void LoadNext(int king)
    {
        if (!_progression.TryAdvance(king, _timer.HasLessThan(s_timeLeftAtBoss, room.Now)))
        {
            Enter(MatchPhase.Finishing);
            return;
        }
        if (HasBoss)
        {
            _timer.ExtendTo(s_minTimeForBoss, room.Now);
        }
        Weapons.BeginLevel(_progression.LevelDescription?.PlacedWeapons?.Select(static weapon => (weapon.ObjectId, weapon.Weapon)) ?? []);
        var isFirst = Phase == MatchPhase.Lobby;
        _barrier.Start();
        Enter(MatchPhase.Loading);
        if (isFirst)
        {
            room.StartMatch(Level);
        }
        else
        {
            room.Seats.SendAll(Level);
        }
        if (_progression.LevelCountMessage is { } levelCount)
        {
            room.Seats.SendAll(levelCount);
        }
    }

    private void CheckLoaded()
    {
        if (_barrier.IsOver)
        {
            StartCountDown();
        }
    }

    private void StartCountDown()
    {
        if (_progression.IsFinalBossLevel)
        {
            _hostReadyForBossAt = null;
            Enter(MatchPhase.AnnouncingBoss);
            room.Seats.SendAll(new BossLevel((short)plan.Boss!.Value.Kind));
            return;
        }
        Enter(MatchPhase.CountDown);
        SendToPlaying(new BeginCountDown(Level.LevelIndex, Level.CustomMapId, Level.KingId));
    }

    private void StartLevel()
    {
        _timer.Start(room.Now);
        // Clients time some events by what is left of the match, so they need the time first.
        UpdateTime();
        if (Phase == MatchPhase.Over)
        {
            return;
        }
        Enter(MatchPhase.Playing);
        room.OnLevelStarted(_barrier.ExpectedSeats);
        // Earlier changes belong to the previous level.
        ObjectChanges.Clear();
        SendToPlaying(new BeginLevel(Level.LevelIndex, Level.CustomMapId, Level.KingId));
    }

    /// <summary>Clients that are still loading the level can't begin it. They get the message when they are ready.</summary>
    private void SendToPlaying<T>(in T message)
    {
        foreach (var seat in room.Seats)
        {
            if (seat.State == SeatState.Playing)
            {
                seat.Connection?.Send(message);
            }
        }
    }

    private void UpdateTime()
    {
        if (!Mode.IsTimedByServer || Phase is MatchPhase.Lobby or >= MatchPhase.Finishing)
        {
            return;
        }
        if (_timer.IsExpired(room.Now))
        {
            End();
        }
        else if (_timer.TryGetUpdate(room.Now, out var time))
        {
            room.Seats.SendAll(time);
        }
    }

    private void End()
    {
        Enter(MatchPhase.Over);
        room.Seats.SendAll(new MatchOver());
    }

    private void Enter(MatchPhase phase)
    {
        (Phase, PhaseStartedAt, _lastRunner) = (phase, room.Now, null);
        // The votes were about the phase that ends here.
        _nextLevel.Clear();
        _matchEnd.Clear();
        if (phase == MatchPhase.Over)
        {
            room.ReportMatchEnd();
        }
    }

    private bool HasPhaseLasted(TimeSpan time) => room.Now - PhaseStartedAt >= time;

    private bool HasPassed(TimeSpan? since, TimeSpan time) => room.Now - since >= time;
}
