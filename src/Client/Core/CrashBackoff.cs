using System.Text.Json.Serialization;

namespace Client.Core;

/// <summary>
/// Counts the failures of an update or a plug-in in a row, such as crashes, and the starts for which the game skips it.
/// Nothing is rejected or trusted for good: a successful run resets this to <c>default</c>.
/// </summary>
/// <param name="StartsToSkip">The number of further starts that skip the update or plug-in.</param>
internal readonly record struct CrashBackoff([property: JsonPropertyName("InARow")] int ConsecutiveCrashes = 0,
    [property: JsonPropertyName("Rest")] int StartsToSkip = 0)
{
    /// <summary>Also limits the counted crashes, so that the shift in <see cref="AddCrash"/> can't overflow.</summary>
    private const int MaxStartsToSkip = 8;

    [JsonIgnore]
    public bool ShouldSkip => StartsToSkip > 0;

    /// <param name="hasFrozen">The player had to kill the program, and shouldn't have to again soon.</param>
    public CrashBackoff AddCrash(bool hasFrozen = false) =>
        new(Math.Min(ConsecutiveCrashes + 1, MaxStartsToSkip), hasFrozen ? MaxStartsToSkip : Math.Min(1 << ConsecutiveCrashes, MaxStartsToSkip));

    /// <summary>Called when a start has skipped the update or plug-in.</summary>
    public CrashBackoff SkipStart() => this with { StartsToSkip = Math.Max(0, StartsToSkip - 1) };
}
