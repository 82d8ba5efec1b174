using Wire.Battle;

namespace Server;

internal enum MatchPhase
{
    Lobby,
    Loading,

    /// <summary>All machines build the level once more, with a boss in it.</summary>
    BossComes,
    CountDown,
    Playing,

    /// <summary>The last level is decided; the host may still have to see the death that decided it.</summary>
    LastMoment,
    Over,
}

/// <summary>Level after level: who waits for whom, and when it is over. All machines follow it.</summary>
/// <param name="notBefore">Until then nobody is hurried out of the lobby. In a created room that has no end as long as its host hasn't started.</param>
internal sealed class Match(Room room, MatchPlan plan, IReadOnlyList<ServerLevel> levels, TimeSpan notBefore)
{
    private static readonly TimeSpan LongestWaitForPlayers = TimeSpan.FromSeconds(15);

    /// <summary>They are asked at home whether they want to come back.</summary>
    public static readonly TimeSpan LongestWaitForLostPlayers = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan CountDown = TimeSpan.FromSeconds(1);
    private static readonly TimeSpan LongestBossWait = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan Moment = TimeSpan.FromSeconds(0.5);
    private static readonly TimeSpan ShortestLevel = TimeSpan.FromSeconds(3);
    private static readonly TimeSpan LongestLevel = TimeSpan.FromMinutes(5);

    /// <summary>With less time left, a new level would be over before it has begun.</summary>
    private static readonly TimeSpan LeastForALevel = TimeSpan.FromSeconds(8);
    private static readonly TimeSpan LeastForBoss = TimeSpan.FromSeconds(90);

    /// <summary>Where only time counts, the last level comes when so much of it is left.</summary>
    private static readonly TimeSpan TimeForBoss = TimeSpan.FromSeconds(60);

    private readonly MatchClock _clock = new(plan.Time);
    private readonly LevelCourse _course = new(plan, levels);
    private readonly LevelLoading _loading = new(room);
    private readonly Consent<LoadLevelRequest> _nextLevel = new(room, plan.Mode.OnlyHostEndsLevels);
    private readonly Consent<RoundOverRequest> _end = new(room, plan.Mode.OnlyHostEndsMatch || !plan.Mode.HasClock);
    private bool _isWanted;
    private TimeSpan? _hostHasBoss;

    /// <summary>The host of a race that is over for everybody else.</summary>
    private Seat? _lastRunner;

    public MatchPhase Phase { get; private set; } = MatchPhase.Lobby;

    public GameMode Mode => plan.Mode;

    public WeaponLedger Weapons { get; } = new();

    public LevelLedger Changes { get; } = new();

    /// <summary>What runs or is being built; 0 in the lobby.</summary>
    public LoadLevel Level => _course.Level;

    /// <summary>Somebody who comes in now can be told what goes on, or that all is over. Otherwise they wait a moment.</summary>
    public bool CanLetIn => Phase is MatchPhase.Lobby or MatchPhase.Playing or MatchPhase.Over;

    /// <summary>A level has begun, and no other one has come yet.</summary>
    public bool IsRunning => Phase >= MatchPhase.Playing;

    /// <summary>At the end of the match, or in a level that somebody has chosen to play by itself. Machines that come late couldn't build it any more.</summary>
    public bool HasBoss => _course.Present is { HasBoss: true };

    public TimeSpan PhaseBegan { get; private set; }

    /// <summary>What the players have had, the newest last.</summary>
    public IEnumerable<LevelPick> LevelsLately => plan.Levels.Lately;

    /// <summary>The players' maps that come first.</summary>
    public long[] MapsAhead(int most) => plan.Levels.Ahead(most);

    /// <summary>Those who have made the room haven't started it yet, and come and go.</summary>
    public bool IsHeld => Phase == MatchPhase.Lobby && notBefore == TimeSpan.MaxValue;

    public void Wish(Seat from, LoadLevelRequest wish)
    {
        if (!IsAbout(wish.Ends))
        {
            return;
        }
        if (Phase == MatchPhase.Lobby && wish.Map != LevelWish.AfterBoss)
        {
            _isWanted = true;
            TryBegin();
        }
        else if (Phase == MatchPhase.Loading && wish.Map == LevelWish.InsteadOfDamaged && room.Host == from)
        {
            if (!_course.TrySkip())
            {
                End();
                return;
            }
            LoadNext(wish.King);
        }
        else if (Phase == MatchPhase.Playing && !HasBoss && !Mode.HasOneLevel && wish.Map != LevelWish.AfterBoss)
        {
            _nextLevel.Ask(from, wish);
            HearPlayers();
        }
    }

    /// <summary>Its host has seen the last one arrive, and all have heard it.</summary>
    public void EndRace()
    {
        if (Phase is not (MatchPhase.Lobby or MatchPhase.Over) && !Mode.HasClock)
        {
            Enter(MatchPhase.Over);
        }
    }

    /// <summary>A machine sees that the whole match is decided.</summary>
    public void WishEnd(Seat from)
    {
        var isTime = Phase == MatchPhase.Playing && HasLasted(ShortestLevel) || Phase == MatchPhase.Lobby && Mode.HasTeams;
        // Where the last one standing wins a level, only time ends the match, or a boss.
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
        // It has seen what is so nowhere else, and builds the level anew.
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
        // The others could not wait any longer.
        if (Phase is MatchPhase.CountDown or MatchPhase.Playing && !hasErred)
        {
            seat.Link?.Send(new BeginCountDown(Level.Map, Level.Customs, Level.King));
        }
        if (Phase == MatchPhase.Playing)
        {
            seat.Link?.Send(new BeginLevel(Level.Map, Level.Customs, Level.King, HasBegun: true));
            room.Welcome(seat);
        }
    }

    /// <summary>What somebody has missed who comes into a level while the others play. The host tells the rest.</summary>
    public void Greet(PlayerLink link)
    {
        if (Phase == MatchPhase.Lobby)
        {
            return;
        }
        if (_course.Count is { } count)
        {
            link.Send(count);
        }
        foreach (var held in Weapons.Held)
        {
            link.Send(held);
        }
        foreach (var some in Weapons.Lying)
        {
            link.Send(some);
        }
        Changes.Tell(link);
    }

    /// <summary>After somebody has come or gone.</summary>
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

    /// <summary>Somebody is still to come.</summary>
    private bool IsGathering => Phase == MatchPhase.Lobby && !room.Seats.IsComplete
        && !HasPassed(room.InUseSince, room.Seats.Any(static seat => seat.IsMissed) ? LongestWaitForLostPlayers : LongestWaitForPlayers);

    /// <summary>Not about a level that was here before.</summary>
    private bool IsAbout(int level) => level == Level.Level || level == LevelWish.WhateverRuns;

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
            // Only the host's word ends a race. It hasn't come. Whoever still runs there shall see it out.
            _lastRunner = room.Host;
            room.Seats.SendAll(new RaceResult(), except: room.Host?.Link);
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

    /// <summary>0 for nobody who is here. In a method of its own: where it is asked for, each beat of each room would allocate for it.</summary>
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
        if (!_course.TryGoOn(king, _clock.HasLess(TimeForBoss, room.Now)))
        {
            Enter(MatchPhase.LastMoment);
            return;
        }
        if (HasBoss)
        {
            _clock.LeaveAtLeast(LeastForBoss, room.Now);
        }
        Weapons.BeginLevel(_course.Present?.PlacedWeapons?.Select(static weapon => (weapon.ObjectId, weapon.Weapon)) ?? []);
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
        if (_course.Count is { } count)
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
        if (_course.HasBoss)
        {
            _hostHasBoss = null;
            Enter(MatchPhase.BossComes);
            room.Seats.SendAll(new BossLevel((short)plan.Boss!.Value.Kind));
            return;
        }
        Enter(MatchPhase.CountDown);
        SendPlayers(new BeginCountDown(Level.Map, Level.Customs, Level.King));
    }

    private void BeginLevel()
    {
        _clock.Start(room.Now);
        // Some things are timed by what is left, so it must be known first.
        TellTime();
        if (Phase == MatchPhase.Over)
        {
            return;
        }
        Enter(MatchPhase.Playing);
        room.LevelBegins(_loading.Builders);
        // What came before was still about the last level.
        Changes.Clear();
        SendPlayers(new BeginLevel(Level.Map, Level.Customs, Level.King));
    }

    /// <summary>Machines that still build the level can't begin it; they hear of it when they are ready.</summary>
    private void SendPlayers<T>(in T message)
    {
        foreach (var seat in room.Seats)
        {
            if (seat.State == SeatState.Plays)
            {
                seat.Link?.Send(message);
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
        // It was about what ends here.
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
