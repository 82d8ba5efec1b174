using Wire.Battle;

namespace Server;

internal enum MatchPhase
{
    Lobby,
    Loading,

    /// <summary>All clients load the level once more, with a boss in it.</summary>
    BossComes,
    CountDown,
    Playing,

    /// <summary>The last level is decided; the host may still have to see the death that decided it.</summary>
    LastMoment,
    Over,
}

/// <summary>The course of a match, which all clients follow: its levels, whom they wait for, and when it is over.</summary>
/// <param name="notBefore">The lobby lasts at least until then: in a created room, for ever while its host hasn't started the match.</param>
internal sealed class Match(Room room, MatchSettings settings, IReadOnlyList<ServerLevel> levels, TimeSpan notBefore)
{
    private static readonly TimeSpan LongestWaitForPlayers = TimeSpan.FromSeconds(15);

    /// <summary>Longer, since these players are first asked whether they want to come back.</summary>
    public static readonly TimeSpan LongestWaitForLostPlayers = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan CountDown = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan LongestBossWait = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan Moment = TimeSpan.FromSeconds(0.5);
    private static readonly TimeSpan ShortestLevel = TimeSpan.FromSeconds(3);
    private static readonly TimeSpan LongestLevel = TimeSpan.FromMinutes(5);

    /// <summary>With less time left, a new level would end at once.</summary>
    private static readonly TimeSpan LeastForALevel = TimeSpan.FromSeconds(8);
    private static readonly TimeSpan LeastForBoss = TimeSpan.FromSeconds(90);

    /// <summary>In matches that are limited only by time, the last level begins when this much is left.</summary>
    private static readonly TimeSpan TimeForBoss = TimeSpan.FromSeconds(60);

    private readonly MatchClock _clock = new(settings.Time);
    private readonly LevelProgression _progression = new(settings, levels);
    private readonly LevelLoading _loading = new(room);
    private readonly MajorityVote<LoadLevelRequest> _nextLevel = new(room, settings.Mode.OnlyHostEndsLevels);
    private readonly MajorityVote<RoundOverRequest> _end = new(room, settings.Mode.OnlyHostEndsMatch || !settings.Mode.HasClock);
    private bool _isWanted;
    private TimeSpan? _hostHasBoss;

    /// <summary>The host of a race that is over for everybody else.</summary>
    private Seat? _lastRunner;

    public MatchPhase Phase { get; private set; } = MatchPhase.Lobby;

    public GameMode Mode => settings.Mode;

    public WeaponRegistry Weapons { get; } = new();

    public LevelChangeLog LevelChanges { get; } = new();

    /// <summary>The level that runs or is being loaded; 0 in the lobby.</summary>
    public LoadLevel Level => _progression.Level;

    /// <summary>Whether players can join now. While a level is being loaded, they wait a moment.</summary>
    public bool CanLetIn => Phase is MatchPhase.Lobby or MatchPhase.Playing or MatchPhase.Over;

    /// <summary>A level has begun, and the next one hasn't been announced yet.</summary>
    public bool IsRunning => Phase >= MatchPhase.Playing;

    /// <summary>The level has a boss: the last of a match, or a single one that players have chosen. Latecomers couldn't load it any more.</summary>
    public bool HasBoss => _progression.Present is { HasBoss: true };

    public TimeSpan PhaseBegan { get; private set; }

    /// <summary>The levels that the players have had, the newest last.</summary>
    public IEnumerable<ChosenLevel> RecentLevels => settings.Levels.Recent;

    /// <summary>The players' maps among the next levels.</summary>
    public long[] MapsAhead(int most) => settings.Levels.Ahead(most);

    /// <summary>The host of a created room hasn't started the match yet, so players can still come and go.</summary>
    public bool IsHeld => Phase == MatchPhase.Lobby && notBefore == TimeSpan.MaxValue;

    public void Wish(Seat from, LoadLevelRequest wish)
    {
        if (!IsAbout(wish.PreviousLevel))
        {
            return;
        }
        if (Phase == MatchPhase.Lobby && wish.Map != SpecialLevelIds.AfterBoss)
        {
            _isWanted = true;
            TryBegin();
        }
        else if (Phase == MatchPhase.Loading && wish.Map == SpecialLevelIds.ReplaceBroken && room.Host == from)
        {
            if (!_progression.TrySkip())
            {
                End();
                return;
            }
            LoadNext(wish.King);
        }
        else if (Phase == MatchPhase.Playing && !HasBoss && !Mode.HasOneLevel && wish.Map != SpecialLevelIds.AfterBoss)
        {
            _nextLevel.Ask(from, wish);
            HearPlayers();
        }
    }

    /// <summary>The race's host has seen the last runner arrive, and has told all others.</summary>
    public void EndRace()
    {
        if (Phase is not (MatchPhase.Lobby or MatchPhase.Over) && !Mode.HasClock)
        {
            Enter(MatchPhase.Over);
        }
    }

    /// <summary>A client reports that the whole match is decided.</summary>
    public void RequestEnd(Seat from)
    {
        var isTime = Phase == MatchPhase.Playing && HasLasted(ShortestLevel) || Phase == MatchPhase.Lobby && Mode.HasTeams;
        // If the last one standing wins a level, the match can only be ended by time, or by a boss.
        if (isTime && (Mode.Rules.Length > 0 || HasBoss))
        {
            _end.Ask(from, default);
            HearPlayers();
        }
    }

    public void Loaded(Seat seat, int level)
    {
        if (!IsAbout(level))
        {
            return;
        }
        if (Phase == MatchPhase.BossComes)
        {
            seat.Play();
            _hostHasBoss ??= seat == room.Host ? room.Now : null;
            return;
        }
        // This client has gone on alone as the former host, so its level differs from the others' and is reloaded.
        var hasErred = seat is { HasErred: true, State: SeatState.Plays } && Phase == MatchPhase.Playing && !HasBoss;
        if (seat.State != SeatState.Builds && !hasErred)
        {
            return;
        }
        seat.Play();
        if (Phase == MatchPhase.Loading)
        {
            _loading.Note();
            CheckLoaded();
            return;
        }
        // The others have begun without this client.
        if (Phase is MatchPhase.CountDown or MatchPhase.Playing && !hasErred)
        {
            seat.Connection?.Send(new BeginCountDown(Level.Map, Level.CustomMapId, Level.King));
        }
        if (Phase == MatchPhase.Playing)
        {
            seat.Connection?.Send(new BeginLevel(Level.Map, Level.CustomMapId, Level.King, IsAlreadyRunning: true));
            room.Welcome(seat);
        }
    }

    /// <summary>Sends a player who joins during a level what they have missed. The host sends the rest.</summary>
    public void SendMissedState(PlayerConnection connection)
    {
        if (Phase == MatchPhase.Lobby)
        {
            return;
        }
        if (_progression.Count is { } count)
        {
            connection.Send(count);
        }
        foreach (var held in Weapons.Held)
        {
            connection.Send(held);
        }
        foreach (var some in Weapons.Lying)
        {
            connection.Send(some);
        }
        LevelChanges.SendTo(connection);
    }

    /// <summary>Called when a player has joined or left.</summary>
    public void PlayersChanged()
    {
        if (Phase == MatchPhase.Lobby)
        {
            TryBegin();
        }
        else if (Phase == MatchPhase.Loading)
        {
            CheckLoaded();
        }
    }

    public void Tick()
    {
        HearPlayers();
        switch (Phase)
        {
            case MatchPhase.Lobby:
                TryBegin();
                break;
            case MatchPhase.Loading:
                _loading.Notice();
                CheckLoaded();
                break;
            case MatchPhase.BossComes when HasPassed(_hostHasBoss, Moment) || HasLasted(LongestBossWait):
            case MatchPhase.CountDown when HasLasted(CountDown):
                BeginLevel();
                break;
            case MatchPhase.Playing when HasLasted(LongestLevel) && !HasBoss && !Mode.HasOneLevel && Mode.HasClock:
                LoadNext(king: 0);
                break;
            case MatchPhase.Playing when HasLasted(LongestLevel) && HasBoss:
            case MatchPhase.LastMoment when HasLasted(Moment):
                End();
                break;
            case MatchPhase.Playing when _lastRunner is not null && _lastRunner != room.Host:
                EndRace();
                break;
        }
        TellTime();
    }

    /// <summary>Players are still expected.</summary>
    private bool IsGathering => Phase == MatchPhase.Lobby && !room.Seats.IsComplete
        && !HasPassed(room.InUseSince, room.Seats.Any(static seat => seat.IsMissed) ? LongestWaitForLostPlayers : LongestWaitForPlayers);

    /// <summary>False for messages about an earlier level.</summary>
    private bool IsAbout(int level) => level == Level.Level || level == SpecialLevelIds.Current;

    private void HearPlayers()
    {
        if (IsGathering)
        {
            return;
        }
        if (_end.TryTake(out _))
        {
            if (Mode.HasClock)
            {
                End();
                return;
            }
            // Only the host can end a race, and hasn't done so. It may be running there itself, so it can finish while the others see the result.
            _lastRunner = room.Host;
            room.Seats.SendAll(new RaceResult(), except: room.Host?.Connection);
        }
        else if (_nextLevel.TryTake(out var wish))
        {
            if (Mode.HasClock && _clock.HasLess(LeastForALevel, room.Now))
            {
                Enter(MatchPhase.LastMoment);
                return;
            }
            LoadNext(KingOf(wish));
        }
    }

    /// <summary>0 if the player isn't here. A method of its own: inline, the lambda would allocate for each tick of each room.</summary>
    private int KingOf(LoadLevelRequest wish) => room.Seats.Any(seat => seat.Id == wish.King) ? wish.King : 0;

    private void TryBegin()
    {
        if (_isWanted && room.Now >= notBefore && room.Seats.HasPeople && !IsGathering)
        {
            LoadNext(king: 0);
        }
    }

    private void LoadNext(int king)
    {
        if (!_progression.TryAdvance(king, _clock.HasLess(TimeForBoss, room.Now)))
        {
            Enter(MatchPhase.LastMoment);
            return;
        }
        if (HasBoss)
        {
            _clock.LeaveAtLeast(LeastForBoss, room.Now);
        }
        Weapons.BeginLevel(_progression.Present?.PlacedWeapons?.Select(static weapon => (weapon.ObjectId, weapon.Weapon)) ?? []);
        var isFirst = Phase == MatchPhase.Lobby;
        _loading.Begin();
        Enter(MatchPhase.Loading);
        if (isFirst)
        {
            room.Begin(Level);
        }
        else
        {
            room.Seats.SendAll(Level);
        }
        if (_progression.Count is { } count)
        {
            room.Seats.SendAll(count);
        }
    }

    private void CheckLoaded()
    {
        if (_loading.IsOver)
        {
            BeginCountDown();
        }
    }

    private void BeginCountDown()
    {
        if (_progression.HasBoss)
        {
            _hostHasBoss = null;
            Enter(MatchPhase.BossComes);
            room.Seats.SendAll(new BossLevel((short)settings.Boss!.Value.Kind));
            return;
        }
        Enter(MatchPhase.CountDown);
        SendPlayers(new BeginCountDown(Level.Map, Level.CustomMapId, Level.King));
    }

    private void BeginLevel()
    {
        _clock.Start(room.Now);
        // Clients time some things by what is left of the match, so they need to know it first.
        TellTime();
        if (Phase == MatchPhase.Over)
        {
            return;
        }
        Enter(MatchPhase.Playing);
        room.LevelBegins(_loading.Builders);
        // Earlier changes belong to the last level.
        LevelChanges.Clear();
        SendPlayers(new BeginLevel(Level.Map, Level.CustomMapId, Level.King));
    }

    /// <summary>Clients that are still loading the level can't begin it. They get the message when they are ready.</summary>
    private void SendPlayers<T>(in T message)
    {
        foreach (var seat in room.Seats)
        {
            if (seat.State == SeatState.Plays)
            {
                seat.Connection?.Send(message);
            }
        }
    }

    private void TellTime()
    {
        if (!Mode.HasClock || Phase is MatchPhase.Lobby or >= MatchPhase.LastMoment)
        {
            return;
        }
        if (_clock.IsUp(room.Now))
        {
            End();
        }
        else if (_clock.HasNews(room.Now, out var time))
        {
            room.Seats.SendAll(time);
        }
    }

    private void End()
    {
        Enter(MatchPhase.Over);
        room.Seats.SendAll(new RoundOver());
    }

    private void Enter(MatchPhase phase)
    {
        (Phase, PhaseBegan, _lastRunner) = (phase, room.Now, null);
        // The requests were about the phase that ends here.
        _nextLevel.Forget();
        _end.Forget();
        if (phase == MatchPhase.Over)
        {
            room.NoteEnd();
        }
    }

    private bool HasLasted(TimeSpan time) => room.Now - PhaseBegan >= time;

    private bool HasPassed(TimeSpan? since, TimeSpan time) => room.Now - since >= time;
}
