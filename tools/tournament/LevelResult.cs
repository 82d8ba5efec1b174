namespace Tournament;

public enum DeathCause
{
    /// <summary>Out of the level without a recent hit.</summary>
    Fall,
    Hazard,

    /// <summary>Out of the level shortly after a hit.</summary>
    KnockedOff,
    Fight,
}

/// <param name="Seconds">Since the level began.</param>
public sealed record Death(DeathCause Cause, float Z, float Y, float Seconds);

/// <summary>A runner at the finish.</summary>
/// <param name="StartPosition">The number of the start position.</param>
public sealed record Arrival(int StartPosition, float Seconds);

/// <summary>A fighter stayed in one place for a long time.</summary>
public sealed record StuckReport(float Z, float Y, float Seconds)
{
    public const float MinSeconds = 12;
}

/// <summary>The result of a level.</summary>
/// <param name="Winner">The start position of the fighter who finished first, had most points or survived alone; 0 for none, or several.</param>
public sealed record LevelResult(
    int Level, int Seed, float Seconds, bool IsFinished, List<Death> Deaths, List<Arrival> Arrivals, List<StuckReport> StuckReports, int Errors, int Winner);
