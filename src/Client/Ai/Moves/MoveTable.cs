namespace Client.Ai;

/// <summary>The moves that a fighter can make from each foothold of a level. Computing them takes time, so it is done column by column.</summary>
public sealed class MoveTable(NavigationGrid grid)
{
    /// <summary>The highest step that fighters walk up.</summary>
    private const float StepHeight = 0.8f;

    /// <summary>The speed after a few steps.</summary>
    private const float RunUpSpeed = 3;

    /// <summary>The speed after a longer run-up, which is tried where the short one leads nowhere.</summary>
    private const float LongRunUpSpeed = 4;

    /// <summary>The deepest drop right beside an edge that fighters step down. Over a deeper one they hang on to the edge, and get back up.</summary>
    private const float MaxStepDown = 2.5f;

    /// <summary>The height above the ground from which an object is above a fighter's head.</summary>
    private const float Headroom = 1.7f;

    /// <summary>How far before the middle of its column the bot jumps: as soon as it enters the column.</summary>
    private const float EarlyJumpDistance = 0.25f;

    /// <summary>The horizontal distances to which the bot steers in the air.</summary>
    private static readonly float[] s_jumpDistances = [0.8f, 1.6f, 2.4f, 3.2f, 4, 5.5f];

    /// <summary>The distance in columns within which changes affect a column's moves.</summary>
    private const int AffectedColumns = 16;

    private readonly List<Move>[] _moves = [.. Enumerable.Range(0, grid.ColumnCount).Select(static _ => new List<Move>())];
    private readonly int[] _knownChangeCounts = [.. Enumerable.Repeat(-1, grid.ColumnCount)];

    public List<Move> this[int column] => _moves[column];

    /// <summary>Computes the moves of a column again if something near it has changed.</summary>
    public void Refresh(int column)
    {
        if (!grid.HasChanged(column, AffectedColumns, _knownChangeCounts[column]))
        {
            return;
        }
        _knownChangeCounts[column] = grid.ChangeCount;
        _moves[column].Clear();
        for (var i = 0; i < grid[column].Length; i++)
        {
            // Also on ground that is about to vanish: a fighter who stands there needs a way off it.
            if (grid.IsStandable(column, i, isStandingThere: true))
            {
                var span = grid[column][i];
                AddMoves(new Foothold(column, span.Top), span.BounceSpeed, -1);
                AddMoves(new Foothold(column, span.Top), span.BounceSpeed, 1);
            }
        }
    }

    private void AddMoves(Foothold here, float bounceSpeed, int direction)
    {
        var next = here.Column + direction;
        var isEdge = grid.FindGroundAt(next, here.Height, StepHeight) is null;
        if (!isEdge && bounceSpeed == 0)
        {
            Add(MoveKind.Walk, direction, here, grid.FindGroundAt(next, here.Height, StepHeight));
        }
        var z = grid.GetColumnCenter(here.Column);
        var (moveKind, flight) = bounceSpeed > 0
            ? (MoveKind.Bounce, new Flight(z, here.Height, 0, bounceSpeed, 0))
            : (MoveKind.Jump, Flight.Jump(z - EarlyJumpDistance * direction, here.Height, RunUpSpeed * direction));
        foreach (var reach in s_jumpDistances)
        {
            var aim = z + reach * direction;
            Add(moveKind, direction, here, LandingPredictor.Predict(grid, flight, aim));
            if (isEdge && moveKind == MoveKind.Jump
                && LandingPredictor.Predict(grid, Flight.Fall(grid.GetColumnCenter(next), here.Height, RunUpSpeed * direction), aim, climbs: false) is { } below
                    && below.Height < here.Height
                && (Math.Abs(below.Column - next) > 1 || below.Height > here.Height - MaxStepDown))
            {
                Add(MoveKind.Walk, direction, here, below);
            }
        }
        if (isEdge && moveKind == MoveKind.Jump && !_moves[here.Column].Exists(move => move.From == here && move.Direction == direction))
        {
            foreach (var reach in s_jumpDistances)
            {
                Add(moveKind, direction, here, LandingPredictor.Predict(grid, flight with { SpeedZ = LongRunUpSpeed * direction }, z + reach * direction));
            }
        }
    }

    private void Add(MoveKind moveKind, int direction, Foothold from, Foothold? to)
    {
        if (to is { } position && position.Column != from.Column)
        {
            var move = new Move(moveKind, direction, from, position, moveKind == MoveKind.Jump && LeadsAroundOverhang(from, direction, position));
            var moves = _moves[from.Column];
            if (!moves.Contains(move))
            {
                moves.Add(move);
            }
        }
    }

    /// <summary>Whether a jump has to go around an overhang that begins right beside the fighter, to land above it.</summary>
    private bool LeadsAroundOverhang(Foothold from, int direction, Foothold to)
    {
        foreach (var span in grid[from.Column + direction])
        {
            if (to.Height > from.Height + Headroom && span.Top <= to.Height + StepHeight && span.Bottom > from.Height + StepHeight)
            {
                return true;
            }
        }
        return false;
    }
}
