using Client.Data;
using Client.Match;
using Client.Player;

namespace Client.Ai;

/// <summary>
/// Operates a bot's stick and jump button: it follows routes through the level, stops at edges, and steers to a place to land while in the air.
/// </summary>
public sealed class BotMovement
{
    /// <summary>The distance at which the bot jumps over a teammate who comes the other way.</summary>
    private const float LeapAt = 1.8f;

    private readonly PlayerRootScript _self;
    private readonly BotPerception _perception;
    private readonly ConfigAI.ConfigAIMainfest _config;
    private readonly Stance _stance;
    private readonly Guide _guide;
    private readonly LedgeAvoidance _ledgeAvoidance;
    private readonly StuckDetector _stuckDetector = new();
    private readonly AirPathfinder _airPathfinder = new();
    private int _stick;
    private bool _jumps;
    private Vector2? _flight;
    private bool _knowsWay;

    /// <summary>The bot is leaving the ground on purpose.</summary>
    private bool _leaves;
    private float? _landing;

    /// <summary>The side to which the bot left the ground to get there.</summary>
    private int _heading;
    private bool _hurries;

    public BotMovement(PlayerRootScript self, BotPerception perception, ConfigAI.ConfigAIMainfest config)
    {
        (_self, _perception, _config, _stance) = (self, perception, config, new Stance(self));
        (_guide, _ledgeAvoidance) = (new Guide(_stance), new LedgeAvoidance(_stance, config.skill.care));
    }

    /// <summary>How far from its goal the last route ends.</summary>
    public float Left => _guide.Left;

    public bool IsInAir => _stance.IsInAir;

    private static NavigationGrid Grid => NavigationGridBuilder.Present.Grid;

    /// <summary>Begins a frame, in which the stick stays released until a behaviour uses it.</summary>
    public void Begin() => (_stick, _jumps, _knowsWay, _leaves, _flight, _hurries) = (0, false, false, false, null, false);

    /// <summary>Ends a frame, and passes what was wanted in it to the bot's input.</summary>
    public void End()
    {
        if (_flight is { } way)
        {
            _self.playerOpt.input = new MoveInput(way.x, way.y, false);
            return;
        }
        if (_stance.IsInAir)
        {
            var flight = _stance.Flight;
            var (aim, heading) = _landing is { } place ? (place, _heading) : (flight.Z + 2 * _stick, _stick);
            (_stick, _jumps) = _hurries && heading != 0 && FallSteering.CarriesOn(Grid, flight, aim, heading) ? (heading, false)
                : FallSteering.Steer(Grid, flight, aim, _stance.TouchesWall);
            _knowsWay = false;
        }
        else if (!_leaves && NavigationGridBuilder.Present.Routes.Leave(_stance.Z, _stance.Feet) is { } move)
        {
            Take(move);
        }
        else if (!_leaves && _ledgeAvoidance.Escape() is var escape and not 0)
        {
            (_stick, _jumps, _knowsWay, _landing, _heading) = (escape, false, true, _stance.Z + escape, 0);
        }
        else if (!_leaves && (!_knowsWay || _stance.IsOnIce))
        {
            _landing = null;
            _stick = _ledgeAvoidance.KeepOffEdge(_stick, _knowsWay);
        }
        // Before they touch, since their arms would get caught in each other. Not under the machine's beams, which are closer together higher up.
        if (!_jumps && _knowsWay && _stance.IsUpright && BotPerception.Machine is not { IsUsingBeams: true } && IsMet())
        {
            Jump();
        }
        // A bot that has a route is only held up by a step or another fighter, and can jump over both.
        _jumps |= _stuckDetector.Holds(_stance.Z, _knowsWay ? _stick : 0);
        _self.playerOpt.input = new MoveInput(-_stick, 0, _jumps);
    }

    /// <summary>Goes on towards a place; false if the bot is there, or can't get any nearer.</summary>
    public bool GoTo(Vector3 place)
    {
        if (_stance.IsInAir)
        {
            return true;
        }
        if (_guide.Next(place) is not { } move)
        {
            return false;
        }
        _knowsWay = true;
        if (_guide.TakesRunUp(move, _ledgeAvoidance))
        {
            _stick = -move.Direction;
            return true;
        }
        Take(move);
        return true;
    }

    /// <summary>Lets the bot run on where it lands, instead of slowing down in the air to land right behind an edge.</summary>
    public void Hurry() => _hurries = true;

    /// <summary>For flying bots: steers as far as possible towards a place, around the ground, but only where there is some below.</summary>
    public void Fly(Vector3 place)
    {
        if (Grid.NearestGround(Grid.ColumnAt(place.z), Math.Max(place.y, _stance.Feet)) is { } ground)
        {
            place = new Vector3(0, Math.Max(place.y, ground.Height + Stance.HipHeight), Grid.PlaceOf(ground.Column));
        }
        var way = Vector3.ClampMagnitude(_airPathfinder.Toward(Grid, _stance.Hip, place) - _stance.Hip, 1);
        _flight = new Vector2(-way.z, way.y);
    }

    /// <summary>One step to a side, but not into an abyss.</summary>
    public void Walk(int direction)
    {
        if (_stance.IsInAir || _ledgeAvoidance.MayGo(direction))
        {
            _stick = direction;
        }
    }

    /// <summary>Whether the bot can go to a side without falling.</summary>
    public bool IsSafe(int direction) => _ledgeAvoidance.IsSafe(direction);

    /// <summary>The same for a punch, which carries the bot along.</summary>
    public bool IsSafeToLunge(int direction) => !_stance.IsInAir && _ledgeAvoidance.IsSafe(direction, Lunge.PunchSpeed);

    /// <summary>Runs to a side without a route, over walls and gaps; false when that goes no further.</summary>
    /// <param name="goal">Walls behind it don't matter.</param>
    public bool Run(int direction, float? goal)
    {
        var scan = RunScan.Look(Grid, _stance.Hip, direction, _config.runStateConfig, goal);
        if (scan.CanWalk)
        {
            _stick = direction;
            if (scan.CanJump)
            {
                Jump();
            }
            if (!_jumps)
            {
                _stick = 0;
                Walk(direction);
            }
        }
        return _stick != 0;
    }

    /// <summary>A jump on the spot, whatever is above.</summary>
    public void Hop()
    {
        (_landing, _heading) = (_stance.Z, 0);
        _jumps = _leaves = _stance.IsUpright;
    }

    /// <summary>Jumps straight ahead, if there is somewhere to land.</summary>
    public void Jump()
    {
        var (z, feet) = (_stance.Z, _stance.Feet);
        if (!_stance.IsInAir && LandingPredictor.Of(Grid, Flight.Jump(z, feet, _stance.Speed), z + 3 * _stick) is { } landing)
        {
            (_landing, _heading) = (Grid.PlaceOf(landing.Column), _stick);
            _jumps = _leaves = true;
        }
    }

    /// <summary>
    /// True if a teammate right ahead wants to get past the bot, too. Of two bots only one gives way: if both jumped, they would meet in the air.
    /// </summary>
    private bool IsMet()
    {
        foreach (var other in GameMgr.ins?.characterAllList ?? [])
        {
            if (other != null && !other.info.isNotAlive && other.hipRig.position - _stance.Hip is var way && Math.Abs(way.y) < 1
                && way.z * _stick is > 0 and < LeapAt && other.playerOpt.StickX * _stick > 0 && (_stick > 0 || !other.IsAI)
                && !_perception.IsEnemy(other))
            {
                return true;
            }
        }
        return false;
    }

    private void Take(in Move move)
    {
        _stick = _heading = move.Direction;
        _landing = Grid.PlaceOf(move.To.Column);
        _jumps = move.Gait == Gait.Jump;
        _leaves = _jumps || Math.Abs(move.To.Column - move.From.Column) > 1;
    }
}
