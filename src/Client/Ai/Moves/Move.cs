namespace Client.Ai;

public enum MoveKind
{
    /// <summary>May lead over an edge, and down.</summary>
    Walk,
    Jump,

    /// <summary>A trampoline throws the fighter, who only steers in the air.</summary>
    Bounce,
}

/// <summary>One step of a route, from one foothold to another. Direction 1 is to the left.</summary>
/// <param name="IsTight">Whether the jump leads so closely around an overhang that fighters often hit it.</param>
public readonly record struct Move(MoveKind Kind, int Direction, Foothold From, Foothold To, bool IsTight = false)
{
    private const float WalkTimePerUnit = 0.16f;
    private const float JumpTimePerUnit = 0.3f;
    private const float RetryTime = 1;

    private float Length => NavigationGrid.ColumnWidth * Math.Abs(To.Column - From.Column);

    /// <summary>The cost of the move. Jumps cost more than walking, wide ones most, since they fail more often.</summary>
    public float Time =>
        Kind == MoveKind.Walk ? WalkTimePerUnit * Length + 0.1f * Math.Max(0, From.Height - To.Height)
            : 0.6f + JumpTimePerUnit * Length + (IsTight ? RetryTime : 0);

    /// <summary>Whether the column lies between the two footholds.</summary>
    public bool Crosses(int column) => (column - From.Column) * Direction > 0 && (To.Column - column) * Direction > 0;
}
