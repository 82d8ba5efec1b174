namespace Client.Ai;

/// <summary>Leads a bot along a route, move by move. The route is updated several times a second, since the level and the goal move.</summary>
public sealed class RouteFollower(MotionState motion)
{
    private const float RouteUpdateInterval = 0.25f;

    /// <summary>Seconds for which a bot goes back for a run-up.</summary>
    private const float RunUpSeconds = 0.3f;
    /// <summary>Seconds after a run-up until the next one is allowed.</summary>
    private const float RunUpCooldown = 1.5f;

    private readonly List<Move> _route = [];
    private Vector3 _goal;
    private double _routeTime = double.NegativeInfinity;
    private double _runUpEnds;

    /// <summary>How far the goal is from the nearest point that the bot can reach.</summary>
    public float DistanceFromRouteToGoal { get; private set; }

    private static LevelNavigation Navigation => LevelNavigation.Current;

    /// <summary>The next move on the way to a goal; null if there is none, for example because the bot has reached it.</summary>
    public Move? GetNextMove(Vector3 goalPosition)
    {
        if (Time.time - _routeTime > RouteUpdateInterval || (goalPosition - _goal).sqrMagnitude > 1 || FindCurrentMove() is null)
        {
            (_routeTime, _goal) = (Time.time, goalPosition);
            UpdateRoute(goalPosition);
        }
        return FindCurrentMove();
    }

    /// <summary>Begins a run-up if the bot is too slow for a wide jump, but not twice in a row. True while the bot goes back for a run-up.</summary>
    public bool TryTakeRunUp(in Move move, LedgeAvoidance ledgeAvoidance)
    {
        if (move.Kind == MoveKind.Jump && Time.time > _runUpEnds + RunUpCooldown && ledgeAvoidance.IsSafe(-move.Direction))
        {
            var reached = LandingPredictor.Predict(
                Navigation.Grid, Flight.Jump(motion.Z, motion.Feet, motion.Speed), Navigation.Grid.GetColumnCenter(move.To.Column));
            if (reached is not { } position || position.Height < move.To.Height - 1)
            {
                _runUpEnds = Time.time + RunUpSeconds;
            }
        }
        return Time.time < _runUpEnds;
    }

    private void UpdateRoute(Vector3 goalPosition)
    {
        if (Navigation.Routes.FindFoothold(motion.Z, motion.Feet, isStandingThere: true) is not { } here)
        {
            return;
        }
        _route.Clear();
        if (Navigation.Routes.FindFoothold(goalPosition.z, goalPosition.y - MotionState.HipHeight) is not { } goal)
        {
            return;
        }
        DistanceFromRouteToGoal = Navigation.Routes.FindRoute(here, goal, _route);
        // If the route doesn't reach the goal, the bot keeps away from the edge where the route ends.
        for (var i = 0; i < 2 && DistanceFromRouteToGoal > 0 && _route.Count > 0 && _route[^1].Kind == MoveKind.Walk; i++)
        {
            _route.RemoveAt(_route.Count - 1);
        }
    }

    private Move? FindCurrentMove()
    {
        var here = Navigation.Routes.FindFoothold(motion.Z, motion.Feet, isStandingThere: true);
        foreach (var move in _route)
        {
            if (here is { } ground ? move.From.Column == ground.Column && Math.Abs(move.From.Height - motion.Feet) < 1.1f : move.Crosses(motion.Column))
            {
                // A bot that has just stepped over the edge continues its move.
                return here is null ? move with { Kind = MoveKind.Walk } : move;
            }
        }
        return null;
    }
}
