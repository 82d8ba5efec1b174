namespace Client.Ai;

/// <summary>What a fighter can do from each foothold of a level. It is worked out column by column, for that takes time.</summary>
public sealed class MoveTable(NavigationGrid grid)
{
    /// <summary>The highest step that fighters walk up.</summary>
    private const float StepHeight = 0.8f;

    /// <summary>The speed that a few steps are enough for.</summary>
    private const float RunUp = 3;

    /// <summary>The speed after a longer run-up, which is tried where the other one leads nowhere.</summary>
    private const float LongRunUp = 4;

    /// <summary>A fighter who falls deeper right beside the edge that they step off hangs on to it, and gets back up.</summary>
    private const float DeepestStep = 2.5f;

    /// <summary>Objects that hang higher above the ground are above a fighter's head.</summary>
    private const float Headroom = 1.7f;

    /// <summary>How far before the middle of its column the bot jumps: as soon as it gets there.</summary>
    private const float TooEarly = 0.25f;

    /// <summary>How far the bot tries to get in the air.</summary>
    private static readonly float[] s_reaches = [0.8f, 1.6f, 2.4f, 3.2f, 4, 5.5f];

    /// <summary>Columns that are farther away don't change any of a column's moves.</summary>
    private const int Around = 16;

    private readonly List<Move>[] _moves = [.. Enumerable.Range(0, grid.Columns).Select(static _ => new List<Move>())];
    private readonly int[] _knownChanges = [.. Enumerable.Repeat(-1, grid.Columns)];

    public List<Move> this[int column] => _moves[column];

    /// <summary>Works out a column again if something around it has changed.</summary>
    public void Refresh(int column)
    {
        if (!grid.HasChanged(column, Around, _knownChanges[column]))
        {
            return;
        }
        _knownChanges[column] = grid.Changes;
        _moves[column].Clear();
        for (var i = 0; i < grid[column].Length; i++)
        {
            if (grid.IsStandable(column, i, isThere: true))
            {
                var span = grid[column][i];
                AddMoves(new Foothold(column, span.Top), span.Bounce, -1);
                AddMoves(new Foothold(column, span.Top), span.Bounce, 1);
            }
        }
    }

    private void AddMoves(Foothold here, float bounce, int direction)
    {
        var next = here.Column + direction;
        var isEdge = grid.GroundAt(next, here.Height, StepHeight) is null;
        if (!isEdge && bounce == 0)
        {
            Add(Gait.Walk, direction, here, grid.GroundAt(next, here.Height, StepHeight));
        }
        var z = grid.PlaceOf(here.Column);
        var (gait, jump) = bounce > 0
            ? (Gait.Bounce, new Flight(z, here.Height, 0, bounce, 0))
            : (Gait.Jump, Flight.Jump(z - TooEarly * direction, here.Height, RunUp * direction));
        foreach (var reach in s_reaches)
        {
            var aim = z + reach * direction;
            Add(gait, direction, here, LandingPredictor.Of(grid, jump, aim));
            if (isEdge && gait == Gait.Jump
                && LandingPredictor.Of(grid, Flight.Fall(grid.PlaceOf(next), here.Height, RunUp * direction), aim, climbs: false) is { } below
                    && below.Height < here.Height
                && (Math.Abs(below.Column - next) > 1 || below.Height > here.Height - DeepestStep))
            {
                Add(Gait.Walk, direction, here, below);
            }
        }
        if (isEdge && gait == Gait.Jump && !_moves[here.Column].Exists(move => move.From == here && move.Direction == direction))
        {
            foreach (var reach in s_reaches)
            {
                Add(gait, direction, here, LandingPredictor.Of(grid, jump with { SpeedZ = LongRunUp * direction }, z + reach * direction));
            }
        }
    }

    private void Add(Gait gait, int direction, Foothold from, Foothold? to)
    {
        if (to is { } place && place.Column != from.Column)
        {
            var move = new Move(gait, direction, from, place, gait == Gait.Jump && IsBelowEnd(from, direction, place));
            var moves = _moves[from.Column];
            if (!moves.Contains(move))
            {
                moves.Add(move);
            }
        }
    }

    /// <summary>Whether the goal is up past the end of something that hangs right beside the bot's head.</summary>
    private bool IsBelowEnd(Foothold from, int direction, Foothold to)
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
