namespace Client.Ai;

/// <summary>Steers a falling bot to where it wants to land, else to wherever there is ground.</summary>
public static class FallSteering
{
    /// <summary>Fighters get over edges that are no higher above their feet without another jump.</summary>
    private const float ScrambleHeight = 1.3f;

    /// <summary>Farther than any flight.</summary>
    private const float MaxFlightDistance = 30;

    /// <summary>Columns that should be left for the next jump.</summary>
    private const int RunwayColumns = 2;

    /// <summary>Higher steps stop a fighter who lands in front of them.</summary>
    private const float MaxStepHeight = 0.8f;

    /// <summary>Which way to push, and whether to jump off the wall that the bot touches.</summary>
    public static (int Stick, bool Jumps) Steer(NavigationGrid grid, in Flight flight, float wanted, bool touchesWall)
    {
        var landing = FindBestLanding(grid, flight, wanted, out var aim);
        var goal = (landing ?? grid.FindNearestGround(grid.ColumnAt(flight.Z), flight.Y + 3)) is { } position ? grid.GetColumnCenter(position.Column)
            : flight.Z;
        var ahead = Math.Sign(goal - flight.Z);
        if (landing is { } ground && ground.Height < flight.Y + 0.5f)
        {
            return (flight.GetStickDirection(goal), false);
        }
        // Over an abyss any wall will do.
        var wall = IsBelowEdge(grid, flight, ahead) ? ahead : landing is null && IsBelowEdge(grid, flight, -ahead) ? -ahead : 0;
        var jumps = wall != 0 && touchesWall && flight.SpeedY < 2
            && (landing is null || LandingPredictor.Predict(grid, Flight.WallJump(flight.Z, flight.Y, wall), aim) is not null);
        // A bot that lets go of the stick in front of a wall doesn't drift over its edge, but falls.
        return (jumps || wall == ahead ? wall : flight.GetStickDirection(goal), jumps);
    }

    /// <summary>
    /// Whether a bot that runs on, and so doesn't slow down in the air, lands on ground that continues, no lower than where it wants to land.
    /// </summary>
    public static bool CanRunOn(NavigationGrid grid, in Flight flight, float wanted, int direction)
    {
        if (LandingPredictor.Predict(grid, flight, flight.Z + MaxFlightDistance * direction, climbs: false) is not { } ground
            || LandingPredictor.Predict(grid, flight, wanted) is { } exact && exact.Height > ground.Height + MaxStepHeight)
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

    /// <summary>The wall beside the bot goes on above it.</summary>
    private static bool IsBelowEdge(NavigationGrid grid, in Flight flight, int side)
    {
        foreach (var span in grid[grid.ColumnAt(flight.Z + 0.6f * side)])
        {
            if (span.Top > flight.Y + ScrambleHeight && span.Bottom < flight.Y + 1)
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>Of all places where the bot could land, the one nearest to where it wants to.</summary>
    private static Foothold? FindBestLanding(NavigationGrid grid, in Flight flight, float wanted, out float aim)
    {
        aim = wanted;
        if (LandingPredictor.Predict(grid, flight, wanted) is { } exact)
        {
            return exact;
        }
        Foothold? best = null;
        for (var away = -6f; away <= 6; away += 1)
        {
            var other = flight.Z + away;
            if ((best is null || Math.Abs(other - wanted) < Math.Abs(aim - wanted)) && LandingPredictor.Predict(grid, flight, other) is { } landing)
            {
                (best, aim) = (landing, other);
            }
        }
        return best;
    }
}
