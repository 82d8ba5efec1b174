/*
 * Plans routes through small artificial levels, without a running game. A test describes its level
 * as rectangles with Add; Find samples them into the columns of the grid, refreshes the move table
 * from that grid and lets a RoutePlanner connect two footholds. The results are the distance that
 * remains to the goal, 0 if it is reached, and the list of moves. Because Find rebuilds grid and
 * table, a test may add objects and search again.
 */
using Client.Ai;

namespace Client.Tests.Ai;

public sealed class RouteTests
{
    private const float Thickness = 1;

    private readonly NavigationGrid _grid = new(-20, 20);
    private readonly MoveTable _moves;
    /// <summary>
    /// From and To are limits along z. A column gets the spans in the order in which they were
    /// added, not sorted by height.
    /// </summary>
    private readonly List<(float From, float To, ColumnSpan Span)> _objects = [];

    public RouteTests() => _moves = new MoveTable(_grid);

    /// <summary>The limits are those of real fighters.</summary>
    [Theory]
    [InlineData(3, 0, true)]
    [InlineData(5, 0, false)]
    [InlineData(4, -2, true)]
    [InlineData(3.5f, 1, true)]
    [InlineData(2, 3, true)]
    [InlineData(3.5f, 3, false)]
    public void RoutesOnlyCrossJumpableGaps(float gap, float rise, bool isPossible)
    {
        Add(-10, 0, 0);
        // The first platform ends at 0, so the second one starts exactly one gap away. The goal,
        // gap + 3, is the middle of its 6 units.
        Add(gap, gap + 6, rise);
        Assert.Equal(isPossible, Find(-5, 0, gap + 3, rise).Remaining == 0);
    }

    [Fact]
    public void RoutesJumpOverGapsInsteadOfClimbingOut()
    {
        Add(-10, 0, 0);
        // With its top at -0.5 and a thickness of 4, the block reaches down to -4.5. Its side is a
        // wall that a route could climb after falling into the gap.
        Add(3.5f, 10, -0.5f, thickness: 4);
        var (remaining, route) = Find(-5, 0, 6, -0.5f);
        Assert.Equal(0, remaining);
        Assert.Contains(route, static move => move.Kind == MoveKind.Jump);
    }

    [Fact]
    public void RoutesLeadDownLedgesAndUpWalls()
    {
        Add(-10, 0, 0);
        Add(0, 10, -4);
        // This block reaches from 6 - 11 = -5 up to 6, so it is a closed wall that rises 10 above
        // the lower floor at -4.
        Add(10, 12, 6, thickness: 11);
        var (remaining, route) = Find(-5, 0, 11, 6);
        Assert.Equal(0, remaining);
        Assert.Contains(route, move => move.Kind == MoveKind.Walk && move.To.Height < move.From.Height);
        Assert.Contains(route, move => move.Kind == MoveKind.Jump && move.To.Height == 6);
    }

    [Fact]
    public void RoutesJumpOverSpikes()
    {
        Add(-10, 10, 0);
        Add(-0.5f, 0.5f, 0.5f, SpanKind.Deadly);
        var (remaining, route) = Find(-5, 0, 5, 0);
        Assert.Equal(0, remaining);
        Assert.Contains(route, move => move.Kind == MoveKind.Jump);
        // The spikes end 0.5 from the center; 0.9 demands that moves also end some distance away
        // from them.
        Assert.DoesNotContain(route, move => Math.Abs(_grid.GetColumnCenter(move.To.Column)) < 0.9f);
    }

    [Fact]
    public void TrampolinesReachHigherThanJumps()
    {
        Add(-10, 0, 0);
        Add(4, 8, 5);
        Assert.NotEqual(0, Find(-5, 0, 6, 5).Remaining);
        // The platform at height 5 was out of reach just before, so the trampoline alone must make
        // the difference.
        _objects.Add((0.5f, 2, new ColumnSpan(-1, 0, BounceSpeed: 34)));
        Assert.Equal(0, Find(-5, 0, 6, 5).Remaining);
    }

    [Fact]
    public void UnreachableGoalsAreApproached()
    {
        Add(-10, 0, 0);
        Add(9, 12, 0);
        var (remaining, route) = Find(-5, 0, 10, 0);
        // The walkable ground ends at 0 and the goal is at 10, which leaves 10. The tolerance of
        // 0.6 allows for column centers that don't lie exactly on the edge.
        Assert.Equal(10, remaining, 0.6f);
        Assert.Equal(0, _grid.GetColumnCenter(route[^1].To.Column), 0.6f);
    }

    [Fact]
    public void RoutesAvoidAndLeaveVanishingGround()
    {
        Add(-10, -5, 0);
        Add(-4, -1, 0, SpanKind.Vanishing);
        Add(0, 10, 0);
        var (remaining, route) = Find(-8, 0, 5, 0);
        // Without the vanishing part, the gap from -5 to 0 is 5 wide, which is too wide for a
        // level jump. So a route that stops short is accepted too, but not one with a move that
        // ends between -4.5 and -0.5.
        Assert.True(remaining > 0 || route.TrueForAll(move => _grid.GetColumnCenter(move.To.Column) is < -4.5f or > -0.5f));
        // Find has already filled the grid and the move table, so a new planner can use them
        // directly.
        var planner = new RoutePlanner(_grid, _moves);
        Assert.InRange(_grid.GetColumnCenter(planner.FindMoveOffVanishingGround(-1.5f, 0)!.Value.To.Column), 0, 5);
        Assert.Null(planner.FindMoveOffVanishingGround(5, 0));
    }

    /// <summary>From below an island, which is thick in the middle, to above it.</summary>
    [Fact]
    public void FlyingRoutesAvoidTheGround()
    {
        Add(-10, 6, 0);
        Add(-4, 2, -1, thickness: 3);
        UpdateGrid();
        var (position, goal) = (new Vector3(0, -6, 0), new Vector3(0, 3, 0));
        var waypoints = 0;
        // The same pathfinder is asked again from each waypoint. A search that doesn't arrive ends
        // after 10 waypoints, which then fails the range check; fewer than 2 would mean a flight
        // straight through the island.
        for (var airPathfinder = new AirPathfinder(); position != goal && waypoints < 10; waypoints++)
        {
            position = airPathfinder.FindWaypoint(_grid, position, goal);
            Assert.DoesNotContain(_grid[_grid.ColumnAt(position.z)].ToArray(), span => span.Bottom < position.y && span.Top > position.y);
        }
        Assert.InRange(waypoints, 2, 6);
    }

    private void Add(float from, float to, float top, SpanKind kind = SpanKind.Ground, float thickness = Thickness) =>
        _objects.Add((from, to, new ColumnSpan(top - thickness, top, kind)));

    private void UpdateGrid()
    {
        for (var column = 0; column < _grid.ColumnCount; column++)
        {
            var z = _grid.GetColumnCenter(column);
            // The limits are inclusive and only the column's center counts: an object that covers
            // no center leaves no trace in the grid.
            _grid.Set(column, _objects.Where(obj => z >= obj.From && z <= obj.To).Select(obj => obj.Span).ToArray());
        }
    }

    private (float Remaining, List<Move> Route) Find(float fromZ, float fromY, float toZ, float toY)
    {
        UpdateGrid();
        // The moves connect columns with each other, so they are refreshed after the whole grid
        // has been set.
        for (var column = 0; column < _grid.ColumnCount; column++)
        {
            _moves.Refresh(column);
        }
        var planner = new RoutePlanner(_grid, _moves);
        var route = new List<Move>();
        // Both ends must have a foothold, otherwise Value throws. FindRoute fills the list that is
        // returned beside its result.
        return (planner.FindRoute(planner.FindFoothold(fromZ, fromY)!.Value, planner.FindFoothold(toZ, toY)!.Value, route), route);
    }
}
