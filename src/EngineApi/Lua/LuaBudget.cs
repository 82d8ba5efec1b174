using System.Collections;
using System.Diagnostics;

namespace EngineApi.Lua;

/// <summary>
/// Limits the time that sandboxed scripts take, including the host's work for them, and the memory that the host keeps for them. They get a fixed share of all
/// time, and can save up a little of it. Anything beyond comes out of a reserve, which suffices for their start. By itself it refills very slowly;
/// <see cref="RefillReserve"/> fills it at once.
/// </summary>
internal sealed class LuaBudget(LuaSandboxRules rules)
{
    /// <summary>
    /// The nanoseconds that scripts may take at once without the reserve. Scripts that were stopped during a call get them again a few times, so that the next
    /// call can succeed.
    /// </summary>
    private const long MaxCredit = 30_000_000;

    /// <summary>The fraction of all time by which the reserve grows.</summary>
    private const double ReserveGrowth = 0.001;

    /// <summary>The reserve has its full maximum for this multiple of <see cref="LuaSandboxRules.StartupTimeLimit"/> after the start or a refill.</summary>
    private const int StartupFactor = 10;

    /// <summary>After that, the maximum of the reserve is divided by this: opening a new page may still take a moment.</summary>
    private const int LaterReserveDivisor = 4;

    /// <summary>Shorter strings aren't registered.</summary>
    private const int MinTrackedTextLength = 512;

    /// <summary>Adding up the memory of all tracked objects takes a moment, so it is only done after this many bytes may have been added.</summary>
    private const long CheckIntervalBytes = 8 << 20;

    /// <summary>From this stop on, stopped scripts get no new credit: the host may have many calls for them in one frame.</summary>
    private const int FirstStopWithoutCredit = 5;

    private readonly long _startupLimit = Nanoseconds(rules.StartupTimeLimit);
    private readonly List<(WeakReference Item, long Bytes)> _tracked = [];
    private int _sweepThreshold = 256;
    private long _credit = MaxCredit;
    private long _reserve = Nanoseconds(rules.StartupTimeLimit);
    private long _reserveFilledAt = Stopwatch.GetTimestamp();
    private long _sliceStartThreadTime;
    private long _sliceEnd = Stopwatch.GetTimestamp();
    private long _uncheckedBytes;
    private int _stopsUntilNoCredit = FirstStopWithoutCredit;

    /// <summary>The bytes that this thread had allocated when they were last counted.</summary>
    private long _threadAllocated = GC.GetAllocatedBytesForCurrentThread();

    /// <summary>The bytes allocated on the scripts' behalf since the heap was last measured, and those from before that are still in use.</summary>
    private long _newBytes;
    private long _retainedBytes;
    private long _heapBefore = GC.GetTotalMemory(false);

    /// <summary>Call this when the player starts an action that may take long.</summary>
    public void RefillReserve() => (_reserve, _reserveFilledAt) = (_startupLimit, Stopwatch.GetTimestamp());

    /// <summary>Returns how many nanoseconds of this thread's processor time the slice may take.</summary>
    public long BeginTimeSlice()
    {
        var passed = Nanoseconds(Stopwatch.GetElapsedTime(_sliceEnd));
        _credit = Math.Min(MaxCredit, _credit + (long)(passed * rules.TimeShare));
        var maxReserve = Stopwatch.GetElapsedTime(_reserveFilledAt) < rules.StartupTimeLimit * StartupFactor ? _startupLimit
            : _startupLimit / LaterReserveDivisor;
        _reserve = Math.Min(maxReserve, _reserve + (long)(passed * ReserveGrowth));
        _sliceStartThreadTime = ThreadClock.now;
        _threadAllocated = GC.GetAllocatedBytesForCurrentThread();
        return _credit + _reserve;
    }

    public void EndTimeSlice(bool wasStopped)
    {
        CountAllocated();
        _sliceEnd = Stopwatch.GetTimestamp();
        _credit -= ThreadClock.now - _sliceStartThreadTime;
        _reserve = Math.Max(0, _reserve + Math.Min(0, _credit));
        _credit = Math.Max(wasStopped && --_stopsUntilNoCredit > 0 ? MaxCredit : 0, _credit);
    }

    /// <summary>Registers an object that the scripts may keep and fill. While it lives, the given bytes count, or else its current size.</summary>
    public void TrackMemory(object item, long bytes = -1)
    {
        if (bytes < 0 && item is not (string { Length: >= MinTrackedTextLength } or ICollection or Texture2D or Sprite))
        {
            return;
        }
        if (_tracked.Count >= _sweepThreshold)
        {
            _tracked.RemoveAll(static entry => !entry.Item.IsAlive);
            _sweepThreshold = Math.Max(256, _tracked.Count * 2);
        }
        _tracked.Add((new(item), bytes));
    }

    /// <summary>Called after each host operation. False if too much of the memory that the host has allocated for the scripts stays in use.</summary>
    public bool IsWithinMemoryLimit(LuaState lua)
    {
        CountAllocated();
        if (_uncheckedBytes < CheckIntervalBytes)
        {
            return true;
        }
        _uncheckedBytes = 0;
        return GetFreeBytes(lua, 0) >= 0;
    }

    /// <summary>The bytes that the host may still keep for the scripts. If there seem to be fewer than needed, garbage is collected first.</summary>
    public long GetFreeBytes(LuaState lua, long needed)
    {
        if (rules.MaxHostBytes - GetUsedBytes() is var free && free >= needed)
        {
            return free;
        }
        LuaJit.lua_gc(lua.L, LuaJit.Collect, 0);
        GC.Collect();
        MeasureHeap();
        return rules.MaxHostBytes - GetUsedBytes();
    }

    private long GetUsedBytes()
    {
        var sum = 0L;
        foreach (var (item, bytes) in _tracked)
        {
            if (item.Target is { } alive)
            {
                sum += bytes >= 0 ? bytes : GetSize(alive);
            }
        }
        return Math.Max(sum, _retainedBytes);
    }

    private void CountAllocated()
    {
        var now = GC.GetAllocatedBytesForCurrentThread();
        _newBytes += now - _threadAllocated;
        _uncheckedBytes += now - _threadAllocated;
        _threadAllocated = now;
        if (_newBytes > rules.MaxHostBytes)
        {
            CheckHeap();
        }
    }

    /// <summary>
    /// Millions of small objects take as much memory as a few large ones, but can't all be registered. So the whole heap is measured now and then: its
    /// growth counts as the scripts' memory, up to everything that was allocated on their behalf.
    /// </summary>
    private void CheckHeap()
    {
        if (GC.GetTotalMemory(false) - _heapBefore > rules.MaxHostBytes / 4)
        {
            // A collection takes as long as some frames, so only scripts that seem to keep objects cause one.
            GC.Collect();
        }
        MeasureHeap();
    }

    private void MeasureHeap()
    {
        var heap = GC.GetTotalMemory(false);
        _retainedBytes = Math.Max(0, _retainedBytes + Math.Min(heap - _heapBefore, _newBytes));
        (_heapBefore, _newBytes) = (heap, 0);
    }

    private static long Nanoseconds(TimeSpan time) => (long)time.TotalNanoseconds;

    private static long GetSize(object item) => item switch
    {
        string text => text.Length * 2L,
        List<int> numbers => numbers.Capacity * 4L,
        byte[] bytes => bytes.Length,
        ICollection all => all.Count * 8L,
        Texture2D texture => texture.width * texture.height * 4L,
        Sprite { texture: Texture2D texture } => texture.width * texture.height * 4L,
        _ => 0,
    };
}
