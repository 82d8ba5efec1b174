using System.Text.Json.Serialization;

namespace Client.Core;

/// <summary>
/// How often in a row the program ended or stood still because of something that others have sent, as far as one can tell, and for how many starts
/// that stays out. Nobody condemns it for good, nor trusts it for good: whoever comes home with it begins anew with <c>default</c>.
/// </summary>
/// <param name="Rest">Starts that are still to go by without it.</param>
internal readonly record struct Misses(int InARow = 0, int Rest = 0)
{
    private const int LongestRest = 8;

    [JsonIgnore]
    public bool IsResting => Rest > 0;

    /// <param name="hasFrozen">The player had to end the program by force, and shouldn't have to again soon.</param>
    public Misses Add(bool hasFrozen = false) =>
        new(Math.Min(InARow + 1, LongestRest), hasFrozen ? LongestRest : Math.Min(1 << InARow, LongestRest));

    /// <summary>One start has gone by without it.</summary>
    public Misses Wait() => this with { Rest = Math.Max(0, Rest - 1) };
}
