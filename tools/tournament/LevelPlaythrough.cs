using Client.Data;
using Client.MapObjects;
using Client.Match;
using Client.Player;

namespace Tournament;

/// <summary>One level that bots play, without a window, and a record of what happened in it.</summary>
public sealed class LevelPlaythrough : IDisposable
{
    /// <summary>The length of a physics step.</summary>
    private const float FrameLength = 0.02f;

    /// <summary>In fights without an idle player, all bots are of the same kind, so that only the level decides who has an advantage.</summary>
    private const int FightingBotKind = 1;

    private const int RacingBotKinds = 3;

    private const int LethalDamage = 500;

    /// <summary>A death within so many seconds after a hit is blamed on that hit.</summary>
    private const float HitCreditSeconds = 4;

    private readonly HeadlessHost _host;
    private readonly List<TrackedFighter> _fighters = [];
    private readonly List<Death> _deaths = [];
    private readonly List<Arrival> _arrivals = [];
    private readonly List<StuckReport> _stuckReports = [];
    private readonly int _level;
    private readonly int _seed;
    private readonly float _eliminateAfter;

    /// <summary>Whether the level has ended, by itself or with the match.</summary>
    private static bool IsOver => GameMgr.ins is not { GameHasStartForMap: true, has_run_game_round_over: false };

    /// <summary>Loads the level and waits until it begins.</summary>
    /// <param name="eliminateAfter">An idle player takes the place of one bot, and is killed after this many seconds. If infinite, only bots play.</param>
    /// <param name="days">For how many days the game has already been running.</param>
    public LevelPlaythrough(int level, int seed, int bots = 2, float eliminateAfter = float.PositiveInfinity, float days = 0)
    {
        (_level, _seed, _eliminateAfter) = (level, seed, eliminateAfter);
        _host = new HeadlessHost(seed);
        _host.AdvanceClock(days);
        var start = Time.realtimeSinceStartup;
        var mode = GameLevels.GetMode(level);
        var hasOnlyBots = float.IsPositiveInfinity(eliminateAfter);
        MatchSetup.Next = new(level, hasOnlyBots ? bots : bots - 1, OnlyWatch: hasOnlyBots) { Mode = mode };
        // In races the rivals' kind changes with the seed, since each kind has to be able to finish.
        StaticData.ai_entry_mode = !hasOnlyBots ? 0 : mode.IsRace ? 1 + seed % RacingBotKinds : FightingBotKind;
        _host.Load("GameLobby");
        while (GameMgr.ins is not { GameHasStartForMap: true } && Time.realtimeSinceStartup - start < 20)
        {
            _host.RunFrames(1, FrameLength);
        }
        _fighters.AddRange(GameMgr.ins!.characterAllList.Select(static fighter => new TrackedFighter(fighter)));
    }

    public void Dispose()
    {
        _host.Dispose();
        MatchSetup.Next = new();
    }

    public LevelResult Play(float maxSeconds)
    {
        var start = Time.realtimeSinceStartup;
        while (!IsOver && Time.realtimeSinceStartup - start < maxSeconds)
        {
            foreach (var fighter in _fighters)
            {
                fighter.Update(_stuckReports);
            }
            if (Time.realtimeSinceStartup - start > _eliminateAfter && PlayerRootScript.self is { info.isNotAlive: false } self)
            {
                self.health.TakeDamage(null, LethalDamage);
            }
            _host.RunFrames(1, FrameLength);
            var now = (float)(Time.realtimeSinceStartup - start);
            _deaths.AddRange(_fighters.Select(fighter => fighter.FindNewDeath(now)).OfType<Death>());
            _arrivals.AddRange(_fighters.Select(fighter => fighter.FindNewArrival(now)).OfType<Arrival>());
        }
        var length = (float)(Time.realtimeSinceStartup - start);
        _fighters.ForEach(fighter => fighter.ReportIfStuck(_stuckReports));
        return new LevelResult(_level, _seed, length, IsOver, _deaths, _arrivals, _stuckReports, Debug.errorCount, FindWinner());
    }

    private int FindWinner()
    {
        var mode = GameLevels.GetMode(_level);
        if (mode.IsRace)
        {
            return _arrivals.FirstOrDefault()?.StartPosition ?? 0;
        }
        // Fighters with hearts are revived, so their points count instead of their survival.
        var best = _fighters.Max(static fighter => fighter.Score);
        return _fighters.Where(fighter => mode.Hearts > 0 ? fighter.Score == best : !fighter.IsDead).ToArray() is [var winner] ? winner.StartPosition : 0;
    }

    private sealed class TrackedFighter(PlayerRootScript fighter)
    {
        private const float StuckRadius = 1.5f;

        private Vector3 _stuckPosition = fighter.hipRig.position;
        private double _stuckSince = Time.time;
        private bool _isDead;
        private double _lastHitTime = double.NegativeInfinity;
        private bool _hasArrived;
        private Vector3 _lastPosition;

        /// <summary>The number of the fighter's start position.</summary>
        public int StartPosition { get; } = Enumerable.Range(1, StartPositions.SeatCount)
            .MinBy(position => Vector3.Distance(GameMgr.ins!.topSceneLevelInfo!.FindStartPoint(position)!.Value, fighter.hipRig.position));

        public bool IsDead => _isDead;

        public int Score => fighter.info.score;

        public void Update(List<StuckReport> stuckReports)
        {
            if (fighter.info.isNotAlive)
            {
                return;
            }
            _lastPosition = fighter.hipRig.position;
            _lastHitTime = fighter.lastTakeDamager != null ? fighter.LastDamagerTimeStamp : double.NegativeInfinity;
            if ((_lastPosition - _stuckPosition).magnitude > StuckRadius)
            {
                ReportIfStuck(stuckReports);
                (_stuckPosition, _stuckSince) = (_lastPosition, Time.time);
            }
        }

        /// <summary>Adds a report if the fighter has been in one place for too long.</summary>
        public void ReportIfStuck(List<StuckReport> stuckReports)
        {
            if (!_isDead && Time.time - _stuckSince > StuckReport.MinSeconds)
            {
                stuckReports.Add(new StuckReport(_stuckPosition.z, _stuckPosition.y, (float)(Time.time - _stuckSince)));
            }
        }

        public Arrival? FindNewArrival(float now)
        {
            if (_hasArrived || fighter.info.num_final_point == 0)
            {
                return null;
            }
            _hasArrived = true;
            return new Arrival(StartPosition, now);
        }

        public Death? FindNewDeath(float now)
        {
            if (_isDead || !fighter.info.isNotAlive)
            {
                return null;
            }
            _isDead = true;
            var wasHit = Time.realtimeSinceStartup - _lastHitTime < HitCreditSeconds;
            var isOutsideLevel = _lastPosition.y < -9 || Math.Abs(_lastPosition.z) > 19;
            return new Death((isOutsideLevel, wasHit) switch
            {
                (true, false) => DeathCause.Fall,
                (true, true) => DeathCause.KnockedOff,
                (false, true) => DeathCause.Fight,
                _ => DeathCause.Hazard,
            }, _lastPosition.z, _lastPosition.y, now);
        }
    }
}
