namespace Client.Ai;

/// <summary>Leads a bot along a route, move by move, and looks for a new one when the level or its goal has moved.</summary>
public sealed class Guide(Stance stance)
{
    private const float LookAgain = 0.25f;

    /// <summary>Seconds for which a bot goes back for a run-up, and until it would do so again.</summary>
    private const float RunUp = 0.3f;
    private const float Haste = 1.5f;

    private readonly List<Move> _way = [];
    private Vector3 _goal;
    private double _lookedAt = double.NegativeInfinity;
    private double _runUpEnds;

    /// <summary>How far the end of the route is from the goal.</summary>
    public float Left { get; private set; }

    private static NavigationGridBuilder Survey => NavigationGridBuilder.Present;

    /// <summary>The next move on the route to a position; null if the bot is there, or can't get any nearer.</summary>
    public Move? Next(Vector3 place)
    {
        if (Time.time - _lookedAt > LookAgain || (place - _goal).sqrMagnitude > 1 || Here() is null)
        {
            (_lookedAt, _goal) = (Time.time, place);
            Look(place);
        }
        return Here();
    }

    /// <summary>True while the bot goes back a little because it is too slow for a wide jump. It doesn't do so twice.</summary>
    public bool TakesRunUp(in Move move, LedgeAvoidance ledgeAvoidance)
    {
        if (move.Gait == Gait.Jump && Time.time > _runUpEnds + Haste && ledgeAvoidance.IsSafe(-move.Direction))
        {
            var reached = LandingPredictor.Of(Survey.Grid, Flight.Jump(stance.Z, stance.Feet, stance.Speed), Survey.Grid.PlaceOf(move.To.Column));
            if (reached is not { } place || place.Height < move.To.Height - 1)
            {
                _runUpEnds = Time.time + RunUp;
            }
        }
        return Time.time < _runUpEnds;
    }

    private void Look(Vector3 place)
    {
        if (Survey.Routes.FootholdAt(stance.Z, stance.Feet, isThere: true) is not { } here)
        {
            return;
        }
        _way.Clear();
        if (Survey.Routes.FootholdAt(place.z, place.y - Stance.HipHeight) is not { } goal)
        {
            return;
        }
        Left = Survey.Routes.Find(here, goal, _way);
        // Where no route leads on, the bot doesn't go out to the very edge.
        for (var i = 0; i < 2 && Left > 0 && _way.Count > 0 && _way[^1].Gait == Gait.Walk; i++)
        {
            _way.RemoveAt(_way.Count - 1);
        }
    }

    private Move? Here()
    {
        var here = Survey.Routes.FootholdAt(stance.Z, stance.Feet, isThere: true);
        foreach (var move in _way)
        {
            if (here is { } ground ? move.From.Column == ground.Column && Math.Abs(move.From.Height - stance.Feet) < 1.1f : move.Crosses(stance.Column))
            {
                // A bot that has just stepped over the edge goes on.
                return here is null ? move with { Gait = Gait.Walk } : move;
            }
        }
        return null;
    }
}
