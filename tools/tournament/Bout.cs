using Client.Data;
using Client.MapObjects;
using Client.Match;
using Client.Player;

namespace Tournament;

/// <summary>One level that only bots play, without a window, and a record of what happened in it.</summary>
public sealed class Bout : IDisposable
{
    /// <summary>One physics step in each frame is the fastest way to play.</summary>
    private const float FrameLength = 0.02f;

    /// <summary>All are as good as the one who sits in the player's seat, so that only the level decides who has an advantage.</summary>
    private const int Decent = 1;

    private const int RunnerKinds = 3;

    private const int Deadly = 500;

    /// <summary>A fall within so many seconds after a hit is blamed on that hit.</summary>
    private const float Blame = 4;

    private readonly HeadlessHost _host;
    private readonly List<Watched> _fighters = [];
    private readonly List<Death> _deaths = [];
    private readonly List<Arrival> _arrivals = [];
    private readonly List<Halt> _halts = [];
    private readonly int _level;
    private readonly int _seed;
    private readonly float _outAfter;

    /// <summary>Some levels end with the whole match.</summary>
    private static bool IsOver => GameMgr.ins is not { GameHasStartForMap: true, has_run_game_round_over: false };

    /// <summary>Loads the level and waits until it begins.</summary>
    /// <param name="outAfter">Instead of a bot, a newcomer sits in the player's seat, does nothing, and is out after so many seconds.</param>
    /// <param name="days">How long the game has been running before.</param>
    public Bout(int level, int seed, int bots = 2, float outAfter = float.PositiveInfinity, float days = 0)
    {
        (_level, _seed, _outAfter) = (level, seed, outAfter);
        _host = new HeadlessHost(seed);
        _host.AdvanceClock(days);
        var start = Time.realtimeSinceStartup;
        var mode = GameLevels.GetMode(level);
        var isWatched = float.IsPositiveInfinity(outAfter);
        MatchSetup.Next = new(level, isWatched ? bots : bots - 1, OnlyWatch: isWatched) { Mode = mode };
        // Each kind of runner has to find its own way, but against its equals.
        StaticData.ai_entry_mode = !isWatched ? 0 : mode.IsRace ? 1 + seed % RunnerKinds : Decent;
        _host.Load("GameLobby");
        while (GameMgr.ins is not { GameHasStartForMap: true } && Time.realtimeSinceStartup - start < 20)
        {
            _host.Step(1, FrameLength);
        }
        _fighters.AddRange(GameMgr.ins!.characterAllList.Select(static fighter => new Watched(fighter)));
    }

    public void Dispose()
    {
        _host.Dispose();
        MatchSetup.Next = new();
    }

    public Report Play(float longest)
    {
        var start = Time.realtimeSinceStartup;
        while (!IsOver && Time.realtimeSinceStartup - start < longest)
        {
            foreach (var fighter in _fighters)
            {
                fighter.Look(_halts);
            }
            if (Time.realtimeSinceStartup - start > _outAfter && PlayerRootScript.self is { info.isNotAlive: false } self)
            {
                self.health.TakeDamage(null, Deadly);
            }
            _host.Step(1, FrameLength);
            var now = (float)(Time.realtimeSinceStartup - start);
            _deaths.AddRange(_fighters.Select(fighter => fighter.NewDeath(now)).OfType<Death>());
            _arrivals.AddRange(_fighters.Select(fighter => fighter.NewArrival(now)).OfType<Arrival>());
        }
        var length = (float)(Time.realtimeSinceStartup - start);
        _fighters.ForEach(fighter => fighter.Rest(_halts));
        return new Report(_level, _seed, length, IsOver, _deaths, _arrivals, _halts, Debug.errorCount, FindWinner());
    }

    private int FindWinner()
    {
        var mode = GameLevels.GetMode(_level);
        if (mode.IsRace)
        {
            return _arrivals.FirstOrDefault()?.Place ?? 0;
        }
        // In modes in which fighters are revived, points decide.
        var best = _fighters.Max(static one => one.Score);
        return _fighters.Where(one => mode.Hearts > 0 ? one.Score == best : !one.IsDead).ToArray() is [var winner] ? winner.StartPlace : 0;
    }

    private sealed class Watched(PlayerRootScript fighter)
    {
        private const float Near = 1.5f;

        private Vector3 _place = fighter.hipRig.position;
        private double _since = Time.time;
        private bool _isDead;
        private double _damaged = double.NegativeInfinity;
        private bool _hasArrived;
        private Vector3 _last;

        /// <summary>The number of the fighter's start position.</summary>
        public int StartPlace { get; } = Enumerable.Range(1, StartPositions.SeatCount)
            .MinBy(place => Vector3.Distance(GameMgr.ins!.topSceneLevelInfo!.FindStartPoint(place)!.Value, fighter.hipRig.position));

        public bool IsDead => _isDead;

        public int Score => fighter.info.score;

        public void Look(List<Halt> halts)
        {
            if (fighter.info.isNotAlive)
            {
                return;
            }
            _last = fighter.hipRig.position;
            _damaged = fighter.lastTakeDamager != null ? fighter.LastDamagerTimeStamp : double.NegativeInfinity;
            if ((_last - _place).magnitude > Near)
            {
                Rest(halts);
                (_place, _since) = (_last, Time.time);
            }
        }

        /// <summary>Adds a report if the fighter has been in one place for too long.</summary>
        public void Rest(List<Halt> halts)
        {
            if (!_isDead && Time.time - _since > Halt.Shortest)
            {
                halts.Add(new Halt(_place.z, _place.y, (float)(Time.time - _since)));
            }
        }

        public Arrival? NewArrival(float now)
        {
            if (_hasArrived || fighter.info.num_final_point == 0)
            {
                return null;
            }
            _hasArrived = true;
            return new Arrival(StartPlace, now);
        }

        public Death? NewDeath(float now)
        {
            if (_isDead || !fighter.info.isNotAlive)
            {
                return null;
            }
            _isDead = true;
            var wasHit = Time.realtimeSinceStartup - _damaged < Blame;
            var left = _last.y < -9 || Math.Abs(_last.z) > 19;
            return new Death((left, wasHit) switch
            {
                (true, false) => Cause.Fall,
                (true, true) => Cause.KnockedOut,
                (false, true) => Cause.Fight,
                _ => Cause.Hazard,
            }, _last.z, _last.y, now);
        }
    }
}
