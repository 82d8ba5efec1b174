namespace Client.Ai;

public enum SpanKind
{
    Ground,

    /// <summary>Too steep to stand on.</summary>
    Steep,

    /// <summary>Ground that is about to vanish: bots leave it, and don't step onto it.</summary>
    Vanishing,
    Deadly,
}

/// <summary>The part of a column of the level that an object fills.</summary>
/// <param name="BounceSpeed">The upward speed that it gives to fighters who land on it; 0 for firm ground.</param>
public readonly record struct ColumnSpan(float Bottom, float Top, SpanKind Kind = SpanKind.Ground, float BounceSpeed = 0)
{
    public bool IsDeadly => Kind == SpanKind.Deadly;
}
