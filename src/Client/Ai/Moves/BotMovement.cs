using Client.Data;
using Client.Match;
using Client.Player;

namespace Client.Ai;

/// <summary>
/// Operates a bot's stick and jump button: it follows routes through the level, stops at edges, and steers to a landing point while in the air.
/// </summary>
public sealed class BotMovement
{
    /// <summary>The distance at which the bot jumps over a teammate who comes toward it.</summary>
    private const float LeapDistance = 1.8f;

    private readonly PlayerRootScript _self;
    private readonly BotPerception _perception;
    private readonly ConfigAI.ConfigAIMainfest _config;
    private readonly MotionState _motionState;
    private readonly RouteFollower _routeFollower;
    private readonly LedgeAvoidance _ledgeAvoidance;
    private readonly StuckDetector _stuckDetector = new();
    private readonly AirPathfinder _airPathfinder = new();

    /// <summary>The side to which the bot pushes the stick: 1 for left, -1 for right.</summary>
    private int _stick;
    private bool _isJumpPressed;
    private Vector2? _flightInput;

    /// <summary>Whether the bot follows a route, or moves to safe ground.</summary>
    private bool _hasRoute;

    /// <summary>Whether the bot is leaving the ground on purpose.</summary>
    private bool _isLeavingGround;
    private float? _landingTarget;

    /// <summary>The side to which the bot left the ground to reach the landing target.</summary>
    private int _landingDirection;
    private bool _keepsSpeed;

    public BotMovement(PlayerRootScript self, BotPerception perception, ConfigAI.ConfigAIMainfest config)
    {
        _self = self;
        _perception = perception;
        _config = config;
        _motionState = new MotionState(self);
        _routeFollower = new RouteFollower(_motionState);
        _ledgeAvoidance = new LedgeAvoidance(_motionState, config.skill.care);
    }

    /// <summary>The distance from the end of the last route to its goal.</summary>
    public float DistanceFromRouteToGoal => _routeFollower.DistanceFromRouteToGoal;

    public bool IsInAir => _motionState.IsInAir;

    private static NavigationGrid Grid => LevelNavigation.Current.Grid;

    /// <summary>Starts a frame. The stick stays released until a behavior uses it.</summary>
    public void BeginFrame()
    {
        _stick = 0;
        _isJumpPressed = false;
        _hasRoute = false;
        _isLeavingGround = false;
        _flightInput = null;
        _keepsSpeed = false;
    }

    /// <summary>Ends a frame: applies the requested movement to the bot's input.</summary>
    public void EndFrame()
    {
        if (_flightInput is { } input)
        {
            _self.playerOpt.input = new MoveInput(input.x, input.y, false);
            return;
        }
        if (_motionState.IsInAir)
        {
            var flight = _motionState.Flight;
            var (target, heading) = _landingTarget is { } position ? (position, _landingDirection) : (flight.Z + 2 * _stick, _stick);
            (_stick, _isJumpPressed) = _keepsSpeed && heading != 0 && FallSteering.CanKeepSpeed(Grid, flight, target, heading) ? (heading, false)
                : FallSteering.Steer(Grid, flight, target, _motionState.TouchesWall);
            _hasRoute = false;
        }
        else if (!_isLeavingGround && LevelNavigation.Current.Routes.FindMoveOffVanishingGround(_motionState.Z, _motionState.Feet) is { } move)
        {
            ApplyMove(move);
        }
        else if (!_isLeavingGround && _ledgeAvoidance.GetDirectionToSafety() is var toSafety and not 0)
        {
            _stick = toSafety;
            _isJumpPressed = false;
            _hasRoute = true;
            _landingTarget = _motionState.Z + toSafety;
            _landingDirection = 0;
        }
        else if (!_isLeavingGround && (!_hasRoute || _motionState.IsOnIce))
        {
            _landingTarget = null;
            _stick = _ledgeAvoidance.KeepOffEdge(_stick, _hasRoute);
        }
        // Jumps over the teammate before their arms get caught in each other. Not under the machine's beams, which are closer together higher up.
        if (!_isJumpPressed && _hasRoute && _motionState.IsUpright && BotPerception.MachineBoss is not { IsUsingBeams: true } && IsBlockedByTeammate())
        {
            Jump();
        }
        // Only a step or another fighter can stop a bot that has a route, and it can jump over both.
        _isJumpPressed |= _stuckDetector.IsStuck(_motionState.Z, _hasRoute ? _stick : 0);
        _self.playerOpt.input = new MoveInput(-_stick, 0, _isJumpPressed);
    }

    /// <summary>Moves on toward a position; false if the bot is there, or can't get any nearer.</summary>
    public bool GoTo(Vector3 position)
    {
        if (_motionState.IsInAir)
        {
            return true;
        }
        if (_routeFollower.GetNextMove(position) is not { } move)
        {
            return false;
        }
        _hasRoute = true;
        if (_routeFollower.TryTakeRunUp(move, _ledgeAvoidance))
        {
            _stick = -move.Direction;
            return true;
        }
        ApplyMove(move);
        return true;
    }

    /// <summary>Lets the bot land at full speed where the ground continues. Without this, it slows down in the air to land right behind an edge.</summary>
    public void KeepSpeedOnLanding() => _keepsSpeed = true;

    /// <summary>For flying bots: steers toward a position, around the ground, but only to where there is ground below.</summary>
    public void Fly(Vector3 position)
    {
        if (Grid.FindNearestGround(Grid.ColumnAt(position.z), Math.Max(position.y, _motionState.Feet)) is { } ground)
        {
            position = new Vector3(0, Math.Max(position.y, ground.Height + MotionState.HipHeight), Grid.GetColumnCenter(ground.Column));
        }
        var offset = Vector3.ClampMagnitude(_airPathfinder.GetWaypoint(Grid, _motionState.Hip, position) - _motionState.Hip, 1);
        _flightInput = new Vector2(-offset.z, offset.y);
    }

    /// <summary>Walks to a side, unless the bot notices that it would fall off the ground.</summary>
    public void Walk(int direction)
    {
        if (_motionState.IsInAir || _ledgeAvoidance.CanGo(direction))
        {
            _stick = direction;
        }
    }

    /// <summary>Whether the bot can walk to a side without falling.</summary>
    public bool IsSafe(int direction) => _ledgeAvoidance.IsSafe(direction);

    /// <summary>Whether the bot can punch to a side without falling: a punch carries it along.</summary>
    public bool IsSafeToLunge(int direction) => !_motionState.IsInAir && _ledgeAvoidance.IsSafe(direction, Lunge.PunchSpeed);

    /// <summary>Runs to a side without a route, over walls and gaps; false if the bot can't get any farther.</summary>
    /// <param name="goal">Walls beyond it are ignored.</param>
    public bool Run(int direction, float? goal)
    {
        var scan = RunScan.Scan(Grid, _motionState.Hip, direction, _config.runStateConfig, goal);
        if (scan.CanWalk)
        {
            _stick = direction;
            if (scan.NeedsJump)
            {
                Jump();
            }
            if (!_isJumpPressed)
            {
                _stick = 0;
                Walk(direction);
            }
        }
        return _stick != 0;
    }

    /// <summary>Jumps on the spot, regardless of obstacles above.</summary>
    public void Hop()
    {
        (_landingTarget, _landingDirection) = (_motionState.Z, 0);
        _isJumpPressed = _isLeavingGround = _motionState.IsUpright;
    }

    /// <summary>Jumps to where the stick points, or on the spot, if there is ground to land on.</summary>
    public void Jump()
    {
        var (z, feet) = (_motionState.Z, _motionState.Feet);
        if (!_motionState.IsInAir && LandingPredictor.Predict(Grid, Flight.Jump(z, feet, _motionState.Speed), z + 3 * _stick) is { } landing)
        {
            (_landingTarget, _landingDirection) = (Grid.GetColumnCenter(landing.Column), _stick);
            _isJumpPressed = _isLeavingGround = true;
        }
    }

    /// <summary>
    /// Whether a teammate right ahead wants to get past the bot. Of two bots only one jumps: if both did, they would meet in the air.
    /// </summary>
    private bool IsBlockedByTeammate()
    {
        foreach (var other in GameMgr.ins?.characterAllList ?? [])
        {
            if (other != null && !other.info.isNotAlive && other.hipRig.position - _motionState.Hip is var offset && Math.Abs(offset.y) < 1
                && offset.z * _stick is > 0 and < LeapDistance && other.playerOpt.StickX * _stick > 0 && (_stick > 0 || !other.IsAI)
                && !_perception.IsEnemy(other))
            {
                return true;
            }
        }
        return false;
    }

    private void ApplyMove(in Move move)
    {
        _stick = _landingDirection = move.Direction;
        _landingTarget = Grid.GetColumnCenter(move.To.Column);
        _isJumpPressed = move.Kind == MoveKind.Jump;
        _isLeavingGround = _isJumpPressed || Math.Abs(move.To.Column - move.From.Column) > 1;
    }
}
