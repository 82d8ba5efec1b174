using System.Collections.Concurrent;

namespace Faults;

/// <summary>
/// Knows which faults the log has already, and what else comes again and again. What fails in each step would fill it within minutes, and hide all
/// else: each kind is written down once, and later only how often it came. Any thread may use it.
/// </summary>
internal sealed class FaultLog
{
    /// <summary>All others count as one kind: texts of strangers may be a part of what a fault says.</summary>
    private const int MostKinds = 500;

    private readonly ConcurrentDictionary<string, int> _counts = new();

    /// <summary>What to write down; null when the log needs no more of this kind for now.</summary>
    public string? Describe(Exception fault) => Describe($"{fault.GetType().Name}: {fault.Message}", fault.StackTrace);

    public string? Describe(string kind, string? place = null)
    {
        var known = kind + place;
        var count = _counts.AddOrUpdate(_counts.Count < MostKinds || _counts.ContainsKey(known) ? known : "", 1, static (_, count) => unchecked(count + 1));
        return count == 1 ? kind : IsRound(count) ? $"{kind} ({count} times so far)" : null;
    }

    /// <summary>10, 100, 1000...</summary>
    private static bool IsRound(int count)
    {
        while (count > 0 && count % 10 == 0)
        {
            count /= 10;
        }
        return count == 1;
    }
}
