namespace Client.Ai;

public enum Gait
{
    /// <summary>Also over an edge, and down.</summary>
    Walk,
    Jump,

    /// <summary>Something throws the fighter up; all they do is steer.</summary>
    Bounce,
}

/// <summary>A part of a route, from one foothold to another. Direction 1 is to the left.</summary>
/// <param name="IsTight">The jump is so close to something above that fighters mostly knock against it.</param>
public readonly record struct Move(Gait Gait, int Direction, Foothold From, Foothold To, bool IsTight = false)
{
    private const float WalkPace = 0.16f;
    private const float JumpPace = 0.3f;
    private const float SecondTry = 1;

    private float Length => NavigationGrid.ColumnWidth * Math.Abs(To.Column - From.Column);

    /// <summary>The cost of the move. Jumps cost more, and the wider they are, the more often they go wrong: bots walk where they can.</summary>
    public float Time =>
        Gait == Gait.Walk ? WalkPace * Length + 0.1f * Math.Max(0, From.Height - To.Height) : 0.6f + JumpPace * Length + (IsTight ? SecondTry : 0);

    /// <summary>True if the column lies between the two footholds.</summary>
    public bool Crosses(int column) => (column - From.Column) * Direction > 0 && (To.Column - column) * Direction > 0;
}
