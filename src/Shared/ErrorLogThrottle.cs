using System.Collections.Concurrent;

namespace Logging;

/// <summary>
/// Keeps repeated errors and events from filling the log: an error in every frame would do that within minutes, and hide everything else. Each kind is
/// logged once, and later only with its count. Thread-safe.
/// </summary>
internal sealed class ErrorLogThrottle
{
    /// <summary>Beyond this number all new kinds count as one, since error messages may contain text that other players control.</summary>
    private const int MaxKinds = 500;

    private readonly ConcurrentDictionary<string, int> _counts = new();

    /// <summary>Returns the line for the log; null if the error is only counted this time.</summary>
    public string? CountAndDescribe(Exception exception) => CountAndDescribe($"{exception.GetType().Name}: {exception.Message}", exception.StackTrace);

    public string? CountAndDescribe(string kind, string? stackTrace = null)
    {
        var key = kind + stackTrace;
        var count = _counts.AddOrUpdate(_counts.Count < MaxKinds || _counts.ContainsKey(key) ? key : "", 1, static (_, count) => unchecked(count + 1));
        return count == 1 ? kind : IsPowerOfTen(count) ? $"{kind} ({count} times so far)" : null;
    }

    /// <summary>10, 100, 1000...</summary>
    private static bool IsPowerOfTen(int count)
    {
        while (count > 0 && count % 10 == 0)
        {
            count /= 10;
        }
        return count == 1;
    }
}
