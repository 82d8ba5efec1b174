namespace Client.Ai;

/// <summary>Finds routes through the air, around solid objects.</summary>
public sealed class AirPathfinder
{
    /// <summary>Half the space that a fighter needs around the hip.</summary>
    private const float HalfWidth = 0.6f;
    private const float HalfHeight = 0.9f;

    /// <summary>How far a route may extend beyond its two ends.</summary>
    private const float SearchMargin = 12;

    private const float SearchInterval = 0.3f;
    private const int Unvisited = -1;

    private static readonly (int Z, int Y)[] s_steps = [(0, 1), (1, 0), (0, -1), (-1, 0), (1, 1), (1, -1), (-1, -1), (-1, 1)];

    private readonly Queue<int> _open = new();

    /// <summary>For each cell that the search has reached, the next one on the way to the goal; for others <see cref="Unvisited"/>.</summary>
    private int[] _nextCells = [];
    private Vector3? _waypoint;
    private double _nextSearch;

    /// <summary>The next point to steer to on the route to a position. The route is updated a few times a second.</summary>
    public Vector3 GetWaypoint(NavigationGrid grid, Vector3 from, Vector3 to)
    {
        if (IsFree(grid, from, to))
        {
            _waypoint = null;
            return to;
        }
        if (_waypoint is not { } waypoint || Time.time >= _nextSearch)
        {
            _nextSearch = Time.time + SearchInterval;
            waypoint = FindWaypoint(grid, from, to);
            _waypoint = waypoint;
        }
        return waypoint;
    }

    /// <summary>The farthest point on the shortest route that can be reached in a straight line; the goal itself if there is no route.</summary>
    public Vector3 FindWaypoint(NavigationGrid grid, Vector3 from, Vector3 to)
    {
        var (minZ, minY) = (Math.Min(from.z, to.z) - SearchMargin, Math.Min(from.y, to.y) - SearchMargin);
        var (width, height) = ((int)(Math.Abs(from.z - to.z) + 2 * SearchMargin) + 1, (int)(Math.Abs(from.y - to.y) + 2 * SearchMargin) + 1);
        if (_nextCells.Length < width * height)
        {
            _nextCells = new int[width * height];
        }
        Array.Fill(_nextCells, Unvisited);
        var (start, goal) = (GetCell(from), GetCell(to));
        _open.Clear();
        _open.Enqueue(goal);
        _nextCells[goal] = goal;
        while (_nextCells[start] == Unvisited && _open.TryDequeue(out var cell))
        {
            foreach (var (z, y) in s_steps)
            {
                var (column, row) = (cell % width + z, cell / width + y);
                var neighbor = row * width + column;
                if ((uint)column < (uint)width && (uint)row < (uint)height && _nextCells[neighbor] == Unvisited
                    && (neighbor == start || IsFree(grid, GetCellCenter(neighbor))))
                {
                    _nextCells[neighbor] = cell;
                    _open.Enqueue(neighbor);
                }
            }
        }
        if (_nextCells[start] == Unvisited)
        {
            return to;
        }
        var farthestCell = _nextCells[start];
        while (farthestCell != goal && IsFree(grid, from, GetCellCenter(_nextCells[farthestCell])))
        {
            farthestCell = _nextCells[farthestCell];
        }
        return farthestCell == goal ? to : GetCellCenter(farthestCell);

        int GetCell(Vector3 position) => (int)(position.y - minY) * width + (int)(position.z - minZ);

        Vector3 GetCellCenter(int cell) => new(0, minY + cell / width + 0.5f, minZ + cell % width + 0.5f);
    }

    private static bool IsFree(NavigationGrid grid, Vector3 from, Vector3 to)
    {
        var steps = (int)(Vector3.Distance(from, to) / NavigationGrid.ColumnWidth) + 1;
        for (var i = 1; i <= steps; i++)
        {
            if (!IsFree(grid, Vector3.Lerp(from, to, (float)i / steps)))
            {
                return false;
            }
        }
        return true;
    }

    private static bool IsFree(NavigationGrid grid, Vector3 position)
    {
        for (var column = grid.ColumnAt(position.z - HalfWidth); column <= grid.ColumnAt(position.z + HalfWidth); column++)
        {
            foreach (var span in grid[column])
            {
                if (span.Bottom < position.y + HalfHeight && span.Top > position.y - HalfHeight)
                {
                    return false;
                }
            }
        }
        return true;
    }
}
