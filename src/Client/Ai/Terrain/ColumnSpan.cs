namespace Client.Ai;

public enum SpanKind
{
    Ground,

    /// <summary>Too steep to stand on.</summary>
    Steep,

    /// <summary>Ground that is about to vanish: bots leave it, and no others go there.</summary>
    Temporary,
    Deadly,
}

/// <summary>An object that fills a column of the level from its underside to its top.</summary>
/// <param name="BounceSpeed">The speed at which it throws up fighters who land on it; 0 for firm ground.</param>
public readonly record struct ColumnSpan(float Bottom, float Top, SpanKind Kind = SpanKind.Ground, float BounceSpeed = 0)
{
    public bool IsDeadly => Kind == SpanKind.Deadly;
}
