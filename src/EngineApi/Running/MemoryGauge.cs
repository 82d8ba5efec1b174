namespace EngineApi;

/// <summary>Tells when the machine runs out of memory: once, and again only when there was room meanwhile.</summary>
internal sealed class MemoryGauge
{
    /// <summary>Parts of all memory. What the system can drop at any time, like copies of files, isn't counted as used.</summary>
    private const double Full = 0.95;
    private const double RoomAgain = 0.9;

    private int _collections;
    private bool _isLow;

    /// <summary>To be asked often. The garbage collector looks at the whole machine whenever it runs.</summary>
    public bool HasRunLow()
    {
        if (GC.CollectionCount(0) == _collections)
        {
            return false;
        }
        _collections = GC.CollectionCount(0);
        var memory = GC.GetGCMemoryInfo();
        // In a container the total is only what the collector itself may take, and more than that may be in use.
        return HasRunLow(memory.MemoryLoadBytes / (double)Math.Max(memory.TotalAvailableMemoryBytes, memory.HighMemoryLoadThresholdBytes));
    }

    internal bool HasRunLow(double used)
    {
        var wasLow = _isLow;
        _isLow = used > (wasLow ? RoomAgain : Full);
        return _isLow && !wasLow;
    }
}
