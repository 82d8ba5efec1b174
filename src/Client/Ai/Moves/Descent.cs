namespace Client.Ai;

/// <summary>Brings a falling bot down where it wants to land, else wherever there is ground.</summary>
public static class Descent
{
    /// <summary>Fighters get over edges that are no higher above their feet without another jump.</summary>
    private const float Scramble = 1.3f;

    /// <summary>Which way to push, and whether to jump off the wall that the bot touches.</summary>
    public static (int Stick, bool Jumps) Steer(LevelChart chart, in Flight flight, float wanted, bool touchesWall)
    {
        var landing = BestLanding(chart, flight, wanted, out var aim);
        // Right on the edge the bot would slip off again.
        var stick = flight.StickTo(landing is { } place ? chart.PlaceOf(place.Column) : NearestGround(chart, flight));
        var wantsUp = landing is not { } below || below.Height > flight.Y + 0.5f;
        var jumps = touchesWall && wantsUp && flight.SpeedY < 2 && IsBelowEdge(chart, flight, stick)
            && (landing is null || Landing.Of(chart, Flight.WallJump(flight.Z, flight.Y, stick), aim) is not null);
        return (stick, jumps);
    }

    /// <summary>The wall beside the bot goes on above it.</summary>
    private static bool IsBelowEdge(LevelChart chart, in Flight flight, int side)
    {
        foreach (var span in chart[chart.ColumnAt(flight.Z + 0.6f * side)])
        {
            if (span.Top > flight.Y + Scramble && span.Bottom < flight.Y + 1)
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>Of all places where the bot could come down the one nearest to where it wants to.</summary>
    private static Foothold? BestLanding(LevelChart chart, in Flight flight, float wanted, out float aim)
    {
        aim = wanted;
        if (Landing.Of(chart, flight, wanted) is { } exact)
        {
            return exact;
        }
        Foothold? best = null;
        for (var away = -6f; away <= 6; away += 1)
        {
            var other = flight.Z + away;
            if ((best is null || Math.Abs(other - wanted) < Math.Abs(aim - wanted)) && Landing.Of(chart, flight, other) is { } landing)
            {
                (best, aim) = (landing, other);
            }
        }
        return best;
    }

    private static float NearestGround(LevelChart chart, in Flight flight)
    {
        var here = chart.ColumnAt(flight.Z);
        for (var away = 1; away < chart.Columns; away++)
        {
            foreach (var column in (ReadOnlySpan<int>)[here - away, here + away])
            {
                if (chart.GroundBelow(column, flight.Y + 3) is not null)
                {
                    return chart.PlaceOf(column);
                }
            }
        }
        return flight.Z;
    }
}
