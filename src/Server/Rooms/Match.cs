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
internal sealed class Match(Room room, MatchPlan plan, IReadOnlyList<ServerLevel> levels)
{
    /// <summary>After so many levels that can't be built, there is no use in trying others.</summary>
    private const int MostDamaged = 5;

    private static readonly TimeSpan LongestWaitForPlayers = TimeSpan.FromSeconds(15);
    private static readonly TimeSpan LongestWaitForLevel = TimeSpan.FromSeconds(15);
    private static readonly TimeSpan LongestSilence = TimeSpan.FromSeconds(60);
    private static readonly TimeSpan TimeToNotice = TimeSpan.FromSeconds(3);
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
    private readonly Consent<LoadLevelRequest> _nextLevel = new(plan.Mode.OnlyHostEndsLevels);
    private readonly Consent<RoundOverRequest> _end = new(plan.Mode.OnlyHostEndsMatch || !plan.Mode.HasClock);
    private TimeSpan _phaseBegan;
    private TimeSpan? _wished;
    private TimeSpan? _firstLoaded;
    private TimeSpan _notBefore;
    private bool _hasNoticed;
    private int _levels;
    private int _damaged;
    private int _userMaps;

    public MatchPhase Phase { get; private set; } = MatchPhase.Lobby;

    public GameMode Mode => plan.Mode;

    public WeaponLedger Weapons { get; } = new();

    public LevelLedger Changes { get; } = new();

    /// <summary>What runs or is being built; 0 in the lobby.</summary>
    public LoadLevel Level { get; private set; }

    /// <summary>Somebody who comes in now can be told what goes on. Otherwise they wait a moment.</summary>
    public bool CanLetIn => Phase is MatchPhase.Lobby or MatchPhase.Playing;

    /// <summary>A level has begun, and no other one has come yet.</summary>
    public bool IsRunning => Phase >= MatchPhase.Playing;

    /// <summary>Machines that come late to a boss couldn't build it any more.</summary>
    public bool HasBoss { get; private set; }

    public TimeSpan PhaseBegan => _phaseBegan;

    /// <summary>Also one that somebody has chosen to play by itself.</summary>
    private bool IsBossLevel => Present?.Kind is LevelKind.PlayerBoss or LevelKind.MachineBoss;

    /// <summary>What is known of <see cref="Level"/>.</summary>
    private ServerLevel? Present => levels.FirstOrDefault(level => level.Index == Level.Map);

    private int LevelsPlayed => _levels - _damaged;

    /// <summary>Null where levels aren't counted.</summary>
    private RoundCount? Count => Mode.HasClock && plan.MostLevels > 0 ? new(LevelsPlayed, plan.MostLevels + (plan.Boss is null ? 0 : 1)) : null;

    /// <summary>The players' maps that come first.</summary>
    public long[] MapsAhead(int most) => plan.Levels.Ahead(most);

    /// <summary>Nobody is to be hurried out of the lobby.</summary>
    public void HoldUntil(TimeSpan time) => _notBefore = time;

    public void Wish(Seat from, LoadLevelRequest wish)
    {
        if (!IsAbout(wish.Ends))
        {
            return;
        }
        if (Phase == MatchPhase.Lobby && wish.Map != LevelWish.AfterBoss)
        {
            _wished ??= room.Now;
            TryBegin();
        }
        else if (Phase == MatchPhase.Loading && wish.Map == LevelWish.InsteadOfDamaged && room.Host == from)
        {
            if (_damaged == MostDamaged)
            {
                End();
                return;
            }
            _damaged++;
            LoadNext(wish.King);
        }
        else if (Phase == MatchPhase.Playing && Decides(from) && !HasBoss && !Mode.HasOneLevel && wish.Map != LevelWish.AfterBoss)
        {
            _nextLevel.Ask(from, wish, room.Now);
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
        if (isTime && (IsBossLevel || Mode.Rules.Length > 0) && Decides(from))
        {
            _end.Ask(from, default, room.Now);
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
            seat.HasLoaded = true;
            _firstLoaded ??= seat == room.Host ? room.Now : null;
            return;
        }
        if (!seat.IsInLevel || seat.HasLoaded)
        {
            return;
        }
        seat.HasLoaded = true;
        if (Phase == MatchPhase.Loading)
        {
            _firstLoaded ??= room.Now;
            CheckLoaded();
            return;
        }
        // The others could not wait any longer.
        if (Phase is MatchPhase.CountDown or MatchPhase.Playing)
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
        if (Count is { } count)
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

    /// <summary>Nobody is left who could go on with the level. Whoever comes back begins with a new one.</summary>
    public void BackToLobby()
    {
        if (Phase < MatchPhase.LastMoment)
        {
            (Level, _wished) = (default, null);
            Enter(MatchPhase.Lobby);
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
                Notice();
                if (HasPassed(_firstLoaded, LongestWaitForLevel) || HasLasted(LongestSilence))
                {
                    BeginCountDown();
                }
                break;
            case MatchPhase.BossComes when HasPassed(_firstLoaded, Moment) || HasLasted(LongestBossWait):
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
        }
        TellTime();
    }

    /// <summary>Not about a level that was here before.</summary>
    private bool IsAbout(int level) => level == Level.Level || level == LevelWish.WhateverRuns;

    /// <summary>Onlookers have seen only a part of the level.</summary>
    private bool Decides(Seat who) => Phase == MatchPhase.Lobby || who.Plays || room.Host == who;

    /// <summary>Again after each change among them: somebody else may be host now, or the one who hadn't asked yet is gone.</summary>
    private void HearPlayers()
    {
        if (!_end.IsAsked && !_nextLevel.IsAsked)
        {
            return;
        }
        var players = room.Seats.Where(seat => seat.IsHere && (Phase == MatchPhase.Lobby || seat.Plays));
        if (_end.Given(room.Host, players, room.Now) is not null)
        {
            if (Mode.HasClock)
            {
                End();
                return;
            }
            // Only the host's word ends a race. It hasn't come. Whoever still runs there shall see it out.
            _end.Forget();
            room.SendAll(new RaceResult(), except: room.Host?.Link);
        }
        else if (_nextLevel.Given(room.Host, players, room.Now) is { } wish)
        {
            if (Mode.HasClock && _clock.HasLess(LeastForALevel, room.Now))
            {
                Enter(MatchPhase.LastMoment);
                return;
            }
            LoadNext(room.Seats.Any(seat => seat.Id == wish.King) ? wish.King : 0);
        }
    }

    private void TryBegin()
    {
        if (_wished is not null && room.Now >= _notBefore && room.HasPeople && (room.IsComplete || HasPassed(room.FirstJoined, LongestWaitForPlayers)))
        {
            LoadNext(king: 0);
        }
    }

    private void LoadNext(int king)
    {
        var isLast = Mode.HasClock && (plan.MostLevels > 0 ? LevelsPlayed >= plan.MostLevels : plan.Boss is not null && _clock.HasLess(TimeForBoss, room.Now));
        if (isLast && (plan.Boss is null || HasBoss))
        {
            Enter(MatchPhase.LastMoment);
            return;
        }
        HasBoss = isLast;
        if (isLast)
        {
            _clock.LeaveAtLeast(LeastForBoss, room.Now);
        }
        var level = isLast ? plan.Boss!.Value.Level : plan.Levels.Next();
        var next = isLast || Mode.HasOneLevel ? default : plan.Levels.Peek();
        Level = new LoadLevel(IndexOf(level), king, level.Customs, next.Customs, ++_levels);
        (_firstLoaded, _hasNoticed) = (null, false);
        Weapons.BeginLevel(Present?.PlacedWeapons?.Select(static weapon => (weapon.ObjectId, weapon.Weapon)) ?? []);
        foreach (var seat in room.Seats)
        {
            (seat.IsInLevel, seat.HasLoaded, seat.IsAbandoned) = (seat.IsHere, false, seat.IsAbandoned && !seat.IsHere);
        }
        Enter(MatchPhase.Loading);
        room.SendAll(Level);
        if (Count is { } count)
        {
            room.SendAll(count);
        }
    }

    /// <summary>Players' maps take turns in the scenes that are there for them, so that one can go while the next comes.</summary>
    private int IndexOf(LevelPick level)
    {
        if (level.Customs == 0)
        {
            return level.Index;
        }
        var scenes = levels.Where(static scene => scene.Kind == LevelKind.ForUserMaps).ToArray();
        return scenes[_userMaps++ % scenes.Length].Index;
    }

    private void CheckLoaded()
    {
        if (_firstLoaded is not null && room.Seats.All(static seat => !seat.IsHere || !seat.IsInLevel || seat.HasLoaded))
        {
            BeginCountDown();
        }
    }

    private void Notice()
    {
        if (_hasNoticed || !HasPassed(_firstLoaded, TimeToNotice))
        {
            return;
        }
        _hasNoticed = true;
        foreach (var seat in room.Seats)
        {
            seat.Link?.Send(new WaitingForLoad(IsForYou: !seat.HasLoaded));
        }
    }

    private void BeginCountDown()
    {
        _firstLoaded = null;
        if (HasBoss)
        {
            Enter(MatchPhase.BossComes);
            room.SendAll(new BossLevel((short)plan.Boss!.Value.Kind));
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
        room.NeedHostWhoPlays();
        // What came before was still about the last level.
        Changes.Clear();
        SendPlayers(new BeginLevel(Level.Map, Level.Customs, Level.King));
        room.NotePlayers();
    }

    /// <summary>Machines that still build the level can't begin it; they hear of it when they are ready.</summary>
    private void SendPlayers<T>(in T message)
    {
        foreach (var seat in room.Seats)
        {
            if (seat.HasLoaded)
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
            room.SendAll(time);
        }
    }

    private void End()
    {
        Enter(MatchPhase.Over);
        room.SendAll(new RoundOver());
    }

    private void Enter(MatchPhase phase)
    {
        (Phase, _phaseBegan) = (phase, room.Now);
        // It was about what ends here.
        _nextLevel.Forget();
        _end.Forget();
        if (phase is MatchPhase.Over or MatchPhase.Lobby)
        {
            room.NoteEnd();
        }
    }

    private bool HasLasted(TimeSpan time) => room.Now - _phaseBegan >= time;

    private bool HasPassed(TimeSpan? since, TimeSpan time) => room.Now - since >= time;
}
