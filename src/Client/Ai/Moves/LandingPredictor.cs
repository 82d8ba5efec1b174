namespace Client.Ai;

/// <summary>Predicts where a flight ends.</summary>
public static class LandingPredictor
{
    private const float TimeStep = 0.05f;
    private const int MaxSteps = 40;

    /// <summary>Half the width of a fighter.</summary>
    private const float HalfWidth = 0.3f;
    private const float BodyHeight = 1.6f;

    /// <summary>The height above their feet up to which fighters pull themselves up to an edge.</summary>
    private const float PullUpHeight = 1;

    /// <summary>Returns the landing point; null if there is none, or if the fighter touches a deadly object on the way.</summary>
    /// <param name="target">The position at which the fighter tries to land.</param>
    /// <param name="climbs">Whether a wall counts as a landing: the fighter jumps up along it.</param>
    public static Foothold? Predict(NavigationGrid grid, Flight flight, float target, bool climbs = true)
    {
        for (var i = 0; i < MaxSteps; i++)
        {
            var next = flight.Predict(TimeStep, flight.GetSteeringDirection(target));
            var side = next.Z + HalfWidth * Math.Sign(next.Z - flight.Z);
            if (Collides(grid, grid.ColumnAt(side), next, out var top, out var isWall))
            {
                if (top is not { } edge)
                {
                    return null;
                }
                if (edge <= next.Y + PullUpHeight || isWall && climbs)
                {
                    return FindFoothold(grid, grid.ColumnAt(side), edge);
                }
                // Along a wall fighters move only up or down.
                next = next with { Z = flight.Z, SpeedZ = 0 };
            }
            var below = grid.ColumnAt(next.Z);
            if (Collides(grid, below, next, out top, out _))
            {
                if (top is null)
                {
                    return null;
                }
                if (next.SpeedY <= 0)
                {
                    return top <= flight.Y + PullUpHeight ? FindFoothold(grid, below, top.Value) : null;
                }
                next = next with { Y = flight.Y, SpeedY = 0 };
            }
            flight = next;
        }
        return null;
    }

    /// <summary>Whether the body collides with an object in a column. Solid objects have a top, deadly ones have none.</summary>
    /// <param name="isWall">Whether the object reaches down to the feet, so that a fighter can climb it with repeated wall jumps.</param>
    private static bool Collides(NavigationGrid grid, int column, in Flight flight, out float? top, out bool isWall)
    {
        (top, isWall) = (null, false);
        foreach (var span in grid[column])
        {
            if (span.Bottom < flight.Y + BodyHeight && span.Top > flight.Y)
            {
                top = span.IsDeadly ? null : span.Top;
                isWall = span.Bottom < flight.Y + 0.2f && span.Top > flight.Y + PullUpHeight;
                return true;
            }
        }
        return false;
    }

    private static Foothold? FindFoothold(NavigationGrid grid, int column, float top) => grid.FindGroundAt(column, top, 0.01f);
}
