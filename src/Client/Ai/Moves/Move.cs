namespace Client.Ai;

public enum MoveKind
{
    /// <summary>Also over an edge, and down.</summary>
    Walk,
    Jump,

    /// <summary>Something throws the fighter up; all they do is steer.</summary>
    Bounce,
}

/// <summary>A part of a route, from one foothold to another. Direction 1 is to the left.</summary>
/// <param name="IsTight">The jump is so close to something above that fighters mostly knock against it.</param>
public readonly record struct Move(MoveKind Kind, int Direction, Foothold From, Foothold To, bool IsTight = false)
{
    private const float WalkTimePerUnit = 0.16f;
    private const float JumpTimePerUnit = 0.3f;
    private const float RetryTime = 1;

    private float Length => NavigationGrid.ColumnWidth * Math.Abs(To.Column - From.Column);

    /// <summary>The cost of the move. Jumps cost more, and the wider they are, the more often they go wrong: bots walk where they can.</summary>
    public float Time =>
        Kind == MoveKind.Walk ? WalkTimePerUnit * Length + 0.1f * Math.Max(0, From.Height - To.Height)
            : 0.6f + JumpTimePerUnit * Length + (IsTight ? RetryTime : 0);

    /// <summary>True if the column lies between the two footholds.</summary>
    public bool Crosses(int column) => (column - From.Column) * Direction > 0 && (To.Column - column) * Direction > 0;
}
