using System.Text.Json.Serialization;

namespace Client.Core;

/// <summary>
/// Counts how often in a row the program has crashed or frozen, probably because of an update or a plug-in, and for how many starts that is skipped.
/// Nothing is rejected or trusted for good: a game that ends well with it resets this to <c>default</c>.
/// </summary>
/// <param name="Rest">For how many more starts it is skipped.</param>
internal readonly record struct CrashBackoff(int InARow = 0, int Rest = 0)
{
    private const int LongestRest = 8;

    [JsonIgnore]
    public bool IsResting => Rest > 0;

    /// <param name="hasFrozen">The player had to kill the program, and shouldn't have to again soon.</param>
    public CrashBackoff Add(bool hasFrozen = false) =>
        new(Math.Min(InARow + 1, LongestRest), hasFrozen ? LongestRest : Math.Min(1 << InARow, LongestRest));

    /// <summary>One start has gone by without it.</summary>
    public CrashBackoff SkipStart() => this with { Rest = Math.Max(0, Rest - 1) };
}
