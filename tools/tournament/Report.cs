namespace Tournament;

public enum Cause
{
    /// <summary>Without having been hit.</summary>
    Fall,
    Hazard,

    /// <summary>Out of the level after a hit.</summary>
    KnockedOut,
    Fight,
}

/// <param name="Seconds">Since the level began.</param>
public sealed record Death(Cause Cause, float Z, float Y, float Seconds);

/// <summary>A runner at the finish.</summary>
/// <param name="Place">The number of the start position.</param>
public sealed record Arrival(int Place, float Seconds);

/// <summary>Somebody stayed in one place for a long time.</summary>
public sealed record Halt(float Z, float Y, float Seconds)
{
    public const float Shortest = 12;
}

/// <summary>The result of a level.</summary>
/// <param name="Winner">The start position of the fighter who finished first, had most points or survived alone; 0 for none, or several.</param>
public sealed record Report(int Level, int Seed, float Seconds, bool HasEnd, List<Death> Deaths, List<Arrival> Arrivals, List<Halt> Halts, int Errors, int Winner);
