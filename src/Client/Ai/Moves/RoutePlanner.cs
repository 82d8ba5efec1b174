namespace Client.Ai;

/// <summary>Finds routes through a level.</summary>
public sealed class RoutePlanner(NavigationGrid grid, MoveTable moves)
{
    /// <summary>How far moving ground may have moved since it was last looked at.</summary>
    private const float Tolerance = 0.6f;

    /// <summary>A fighter who hangs on an edge that is no higher counts as standing there.</summary>
    private const float HipHeight = 1;

    private readonly PriorityQueue<Foothold, float> _open = new();
    private readonly Dictionary<Foothold, (float Cost, Move Last)> _reached = [];

    /// <summary>The place on which a fighter stands whose feet are here, or where they would land; null over an abyss.</summary>
    public Foothold? FootholdAt(float z, float feet, bool isThere = false)
    {
        var column = grid.ColumnAt(z);
        var below = grid.GroundBelow(column, feet + HipHeight, isThere);
        return below is { } ground && ground.Height >= feet - HipHeight ? below
            // The hip may be over the edge of what the fighter stands on.
            : grid.GroundAt(column - 1, feet, HipHeight) ?? grid.GroundAt(column + 1, feet, HipHeight) ?? below;
    }

    /// <summary>The quickest move away from ground that won't last; null on firm ground, and if no other can be reached.</summary>
    public Move? Leave(float z, float feet)
    {
        var column = grid.ColumnAt(z);
        if (grid.GroundBelow(column, feet + HipHeight, isThere: true) is not { } here || here == grid.GroundBelow(column, feet + HipHeight))
        {
            return null;
        }
        Move? best = null;
        foreach (var move in moves[column])
        {
            if (Math.Abs(move.From.Height - here.Height) < Tolerance && (best is not { } other || move.Time < other.Time)
                && grid.GroundAt(move.To.Column, move.To.Height, Tolerance) is not null)
            {
                best = move;
            }
        }
        return best;
    }

    /// <summary>Lists the moves to a goal, or as near to it as possible, and returns how far from the goal they end.</summary>
    public float Find(Foothold start, Foothold goal, List<Move> way)
    {
        way.Clear();
        _open.Clear();
        _reached.Clear();
        _reached[start] = default;
        _open.Enqueue(start, 0);
        var (best, left) = (start, Distance(start, goal));
        while (left > 0 && _open.TryDequeue(out var here, out var cost))
        {
            if (cost > _reached[here].Cost)
            {
                continue;
            }
            if (Distance(here, goal) is var away && away < left - 0.01f)
            {
                (best, left) = (here, away);
            }
            foreach (var move in moves[here.Column])
            {
                if (Math.Abs(move.From.Height - here.Height) < Tolerance)
                {
                    Reach(move, cost + move.Time);
                }
            }
        }
        for (var place = best; place != start; place = _reached[place].Last.From)
        {
            way.Add(_reached[place].Last);
        }
        way.Reverse();
        return left;
    }

    private void Reach(Move move, float cost)
    {
        // The table may be older than the grid.
        if (grid.GroundAt(move.To.Column, move.To.Height, Tolerance) is { } place && (!_reached.TryGetValue(place, out var known) || cost < known.Cost))
        {
            _reached[place] = (cost, move with { To = place });
            _open.Enqueue(place, cost);
        }
    }

    private static float Distance(Foothold a, Foothold b) =>
        Math.Abs(a.Column - b.Column) * NavigationGrid.ColumnWidth + Math.Abs(a.Height - b.Height);
}
