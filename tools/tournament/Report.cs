namespace Tournament;

public enum Cause
{
    /// <summary>By his own fault.</summary>
    Fall,
    Hazard,

    /// <summary>Out of the level after a hit.</summary>
    KnockedOut,
    Fight,
}

public sealed record Death(Cause Cause, float Z, float Y);

/// <summary>Somebody stayed in one place for a long time.</summary>
public sealed record Halt(float Z, float Y, float Seconds)
{
    public const float Shortest = 12;
}

/// <param name="Place">The number of his start place.</param>
public sealed record Winner(int Seat, int Place);

/// <summary>How a level went.</summary>
/// <param name="Winner">Null when nobody was left, or several.</param>
public sealed record Report(int Level, int Seed, float Seconds, bool HasEnd, List<Death> Deaths, List<Halt> Halts, int Errors, Winner? Winner);
