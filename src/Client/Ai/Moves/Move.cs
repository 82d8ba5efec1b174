namespace Client.Ai;

public enum Gait
{
    /// <summary>Also over an edge, and down.</summary>
    Walk,
    Jump,

    /// <summary>Something throws the fighter up; all they do is steer.</summary>
    Bounce,
}

/// <summary>A piece of a way: how to get from one foothold to another. 1 is to the left.</summary>
/// <param name="IsTight">Who jumps so close to what hangs there mostly knocks against it.</param>
public readonly record struct Move(Gait Gait, int Direction, Foothold From, Foothold To, bool IsTight = false)
{
    private const float WalkPace = 0.16f;
    private const float JumpPace = 0.3f;
    private const float SecondTry = 1;

    private float Length => LevelChart.ColumnWidth * Math.Abs(To.Column - From.Column);

    /// <summary>Jumps take strength, and the wider they are, the more often they go wrong: bots walk where they can.</summary>
    public float Time =>
        Gait == Gait.Walk ? WalkPace * Length + 0.1f * Math.Max(0, From.Height - To.Height) : 0.6f + JumpPace * Length + (IsTight ? SecondTry : 0);

    /// <summary>It leads over a column without ground.</summary>
    public bool Crosses(int column) => (column - From.Column) * Direction > 0 && (To.Column - column) * Direction > 0;
}
