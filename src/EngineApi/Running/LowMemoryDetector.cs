namespace EngineApi;

/// <summary>Reports when the system is running out of memory: once, and again only if there was enough in between.</summary>
internal sealed class LowMemoryDetector
{
    /// <summary>Fractions of all memory. Whatever the system can free at any time, like its file cache, doesn't count as used.</summary>
    private const double LowThreshold = 0.95;
    private const double RecoveredThreshold = 0.9;

    private int _collectionCount;
    private bool _isLow;

    /// <summary>True if memory has run low since the last call. Call it often: it takes the numbers that the garbage collector measures at each run.</summary>
    public bool HasRunLow()
    {
        if (GC.CollectionCount(0) == _collectionCount)
        {
            return false;
        }
        _collectionCount = GC.CollectionCount(0);
        var memory = GC.GetGCMemoryInfo();
        // In a container the total is only what the collector itself may take, and more than that may be in use.
        return HasRunLow(memory.MemoryLoadBytes / (double)Math.Max(memory.TotalAvailableMemoryBytes, memory.HighMemoryLoadThresholdBytes));
    }

    internal bool HasRunLow(double used)
    {
        var wasLow = _isLow;
        _isLow = used > (wasLow ? RecoveredThreshold : LowThreshold);
        return _isLow && !wasLow;
    }
}
