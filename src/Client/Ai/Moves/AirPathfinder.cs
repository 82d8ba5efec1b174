namespace Client.Ai;

/// <summary>Finds routes through the air, around solid objects.</summary>
public sealed class AirPathfinder
{
    /// <summary>Half the space that a fighter takes up around the hip.</summary>
    private const float HalfWidth = 0.6f;
    private const float HalfHeight = 0.9f;

    /// <summary>How far a route may lead beyond its two ends.</summary>
    private const float Detour = 12;

    private const float Pause = 0.3f;
    private const int Unseen = -1;

    private static readonly (int Z, int Y)[] s_steps = [(0, 1), (1, 0), (0, -1), (-1, 0), (1, 1), (1, -1), (-1, -1), (-1, 1)];

    private readonly Queue<int> _open = new();
    private int[] _next = [];
    private Vector3? _turn;
    private double _nextLook;

    /// <summary>The next point to steer to on the route to a position. Waypoints are looked for again after a moment.</summary>
    public Vector3 Toward(NavigationGrid grid, Vector3 from, Vector3 to)
    {
        if (IsFree(grid, from, to))
        {
            _turn = null;
            return to;
        }
        if (_turn is not { } turn || Time.time >= _nextLook)
        {
            _nextLook = Time.time + Pause;
            turn = Find(grid, from, to);
            _turn = turn;
        }
        return turn;
    }

    /// <summary>The farthest point on the shortest route that can be reached in a straight line; the goal itself if there is no route.</summary>
    public Vector3 Find(NavigationGrid grid, Vector3 from, Vector3 to)
    {
        var (left, low) = (Math.Min(from.z, to.z) - Detour, Math.Min(from.y, to.y) - Detour);
        var (width, height) = ((int)(Math.Abs(from.z - to.z) + 2 * Detour) + 1, (int)(Math.Abs(from.y - to.y) + 2 * Detour) + 1);
        if (_next.Length < width * height)
        {
            _next = new int[width * height];
        }
        Array.Fill(_next, Unseen);
        var (start, goal) = (CellAt(from), CellAt(to));
        _open.Clear();
        _open.Enqueue(goal);
        _next[goal] = goal;
        while (_next[start] == Unseen && _open.TryDequeue(out var cell))
        {
            foreach (var (z, y) in s_steps)
            {
                var (column, row) = (cell % width + z, cell / width + y);
                var near = row * width + column;
                if ((uint)column < (uint)width && (uint)row < (uint)height && _next[near] == Unseen && (near == start || IsFree(grid, PlaceOf(near))))
                {
                    _next[near] = cell;
                    _open.Enqueue(near);
                }
            }
        }
        if (_next[start] == Unseen)
        {
            return to;
        }
        var turn = _next[start];
        while (turn != goal && IsFree(grid, from, PlaceOf(_next[turn])))
        {
            turn = _next[turn];
        }
        return turn == goal ? to : PlaceOf(turn);

        int CellAt(Vector3 place) => (int)(place.y - low) * width + (int)(place.z - left);

        Vector3 PlaceOf(int cell) => new(0, low + cell / width + 0.5f, left + cell % width + 0.5f);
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

    private static bool IsFree(NavigationGrid grid, Vector3 place)
    {
        for (var column = grid.ColumnAt(place.z - HalfWidth); column <= grid.ColumnAt(place.z + HalfWidth); column++)
        {
            foreach (var span in grid[column])
            {
                if (span.Bottom < place.y + HalfHeight && span.Top > place.y - HalfHeight)
                {
                    return false;
                }
            }
        }
        return true;
    }
}
