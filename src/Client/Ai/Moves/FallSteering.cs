namespace Client.Ai;

/// <summary>Steers a falling bot to its landing target, or else to the nearest ground.</summary>
public static class FallSteering
{
    /// <summary>The height above their feet up to which fighters get over an edge without another jump.</summary>
    private const float MaxEdgeHeight = 1.3f;

    /// <summary>Longer than any flight.</summary>
    private const float MaxFlightDistance = 30;

    /// <summary>The number of columns that must remain as a run-up for the next jump.</summary>
    private const int RunwayColumns = 2;

    /// <summary>The highest step that doesn't stop a fighter who lands in front of it.</summary>
    private const float MaxStepHeight = 0.8f;

    /// <summary>Returns the stick direction, and whether to jump off the wall that the bot touches.</summary>
    public static (int Stick, bool Jumps) Steer(NavigationGrid grid, in Flight flight, float target, bool touchesWall)
    {
        var landing = FindBestLanding(grid, flight, target, out var aim);
        var goal = (landing ?? grid.FindNearestGround(grid.ColumnAt(flight.Z), flight.Y + 3)) is { } foothold ? grid.GetColumnCenter(foothold.Column)
            : flight.Z;
        var ahead = Math.Sign(goal - flight.Z);
        if (landing is { } ground && ground.Height < flight.Y + 0.5f)
        {
            return (flight.GetSteeringDirection(goal), false);
        }
        // Over an abyss, a wall on either side will do.
        var wallSide = IsBelowEdge(grid, flight, ahead) ? ahead
            : landing is null && IsBelowEdge(grid, flight, -ahead) ? -ahead
            : 0;
        var jumps = wallSide != 0 && touchesWall && flight.SpeedY < 2
            && (landing is null || LandingPredictor.Predict(grid, Flight.WallJump(flight.Z, flight.Y, wallSide), aim) is not null);
        // Keeps the stick towards a wall: otherwise the bot could fall in front of it instead of drifting over its edge.
        return (jumps || wallSide == ahead ? wallSide : flight.GetSteeringDirection(goal), jumps);
    }

    /// <summary>
    /// Whether a bot that doesn't slow down in the air lands on ground that continues, at most a step below its landing target.
    /// </summary>
    public static bool CanKeepSpeed(NavigationGrid grid, in Flight flight, float target, int direction)
    {
        if (LandingPredictor.Predict(grid, flight, flight.Z + MaxFlightDistance * direction, climbs: false) is not { } ground
            || LandingPredictor.Predict(grid, flight, target) is { } steeredLanding && steeredLanding.Height > ground.Height + MaxStepHeight)
        {
            return false;
        }
        for (var i = 0; i < RunwayColumns; i++)
        {
            if (grid.FindGroundAt(ground.Column + direction, ground.Height, MaxStepHeight) is not { } next)
            {
                return false;
            }
            ground = next;
        }
        return true;
    }

    /// <summary>Whether there is a wall on this side whose edge the bot reaches only with another jump.</summary>
    private static bool IsBelowEdge(NavigationGrid grid, in Flight flight, int side)
    {
        foreach (var span in grid[grid.ColumnAt(flight.Z + 0.6f * side)])
        {
            if (span.Top > flight.Y + MaxEdgeHeight && span.Bottom < flight.Y + 1)
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>Predicts the landing for the target or, if there is none, for the nearest position that leads to one.</summary>
    /// <param name="aim">The position for which the landing is predicted.</param>
    private static Foothold? FindBestLanding(NavigationGrid grid, in Flight flight, float target, out float aim)
    {
        aim = target;
        if (LandingPredictor.Predict(grid, flight, target) is { } exact)
        {
            return exact;
        }
        Foothold? best = null;
        for (var offset = -6f; offset <= 6; offset += 1)
        {
            var other = flight.Z + offset;
            if ((best is null || Math.Abs(other - target) < Math.Abs(aim - target)) && LandingPredictor.Predict(grid, flight, other) is { } landing)
            {
                (best, aim) = (landing, other);
            }
        }
        return best;
    }
}
