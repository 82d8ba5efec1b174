namespace Client.Ai;

/// <summary>Finds routes through a level.</summary>
public sealed class RoutePlanner(NavigationGrid grid, MoveTable moves)
{
    /// <summary>How far the ground may have moved since the moves to it were computed.</summary>
    private const float Tolerance = 0.6f;

    /// <summary>How far above or below the feet the ground may be on which a fighter stands: the fighter may also hang on its edge.</summary>
    private const float FeetTolerance = 1;

    private readonly PriorityQueue<Foothold, float> _open = new();
    private readonly Dictionary<Foothold, (float Cost, Move Last)> _reached = [];

    /// <summary>The foothold of a fighter with the feet at this point, or the one on which they would land; null over an abyss or a deadly object.</summary>
    /// <param name="isStandingThere">Whether the fighter stands there now: then ground that is about to vanish counts, too.</param>
    public Foothold? FindFoothold(float z, float feet, bool isStandingThere = false)
    {
        var column = grid.ColumnAt(z);
        var below = grid.FindGroundBelow(column, feet + FeetTolerance, isStandingThere);
        return below is { } ground && ground.Height >= feet - FeetTolerance ? below
            // The hip may be beyond the edge of the ground on which the fighter stands.
            : grid.FindGroundAt(column - 1, feet, FeetTolerance) ?? grid.FindGroundAt(column + 1, feet, FeetTolerance) ?? below;
    }

    /// <summary>The quickest move away from ground that is about to vanish; null on firm ground, and if no other ground can be reached.</summary>
    public Move? FindMoveOffVanishingGround(float z, float feet)
    {
        var column = grid.ColumnAt(z);
        if (grid.FindGroundBelow(column, feet + FeetTolerance, isStandingThere: true) is not { } here
            || here == grid.FindGroundBelow(column, feet + FeetTolerance))
        {
            return null;
        }
        Move? best = null;
        foreach (var move in moves[column])
        {
            if (Math.Abs(move.From.Height - here.Height) < Tolerance && (best is not { } other || move.Time < other.Time)
                && grid.FindGroundAt(move.To.Column, move.To.Height, Tolerance) is not null)
            {
                best = move;
            }
        }
        return best;
    }

    /// <summary>Lists the moves to a goal, or as near to it as possible, and returns how far the goal is from there.</summary>
    public float FindRoute(Foothold start, Foothold goal, List<Move> route)
    {
        route.Clear();
        _open.Clear();
        _reached.Clear();
        _reached[start] = default;
        _open.Enqueue(start, 0);
        var (best, remaining) = (start, Distance(start, goal));
        while (remaining > 0 && _open.TryDequeue(out var here, out var cost))
        {
            if (cost > _reached[here].Cost)
            {
                continue;
            }
            if (Distance(here, goal) is var distance && distance < remaining - 0.01f)
            {
                (best, remaining) = (here, distance);
            }
            foreach (var move in moves[here.Column])
            {
                if (Math.Abs(move.From.Height - here.Height) < Tolerance)
                {
                    UpdateCost(move, cost + move.Time);
                }
            }
        }
        for (var foothold = best; foothold != start; foothold = _reached[foothold].Last.From)
        {
            route.Add(_reached[foothold].Last);
        }
        route.Reverse();
        return remaining;
    }

    private void UpdateCost(Move move, float cost)
    {
        // The table may be older than the grid.
        if (grid.FindGroundAt(move.To.Column, move.To.Height, Tolerance) is { } foothold
            && (!_reached.TryGetValue(foothold, out var known) || cost < known.Cost))
        {
            _reached[foothold] = (cost, move with { To = foothold });
            _open.Enqueue(foothold, cost);
        }
    }

    private static float Distance(Foothold a, Foothold b) =>
        Math.Abs(a.Column - b.Column) * NavigationGrid.ColumnWidth + Math.Abs(a.Height - b.Height);
}
