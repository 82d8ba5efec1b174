using System.Collections;
using System.Diagnostics;

namespace EngineApi.Lua;

/// <summary>
/// Limits the host's work for sandboxed scripts: its time, over all calls, and the memory that it keeps for them. They get their share of all time, but
/// no more than a frame allows at once. Anything beyond comes out of a reserve: enough for their start, and refilled very slowly.
/// </summary>
internal sealed class LuaBudget(LuaSandboxRules rules)
{
    /// <summary>
    /// Nanoseconds that they may take at once. Scripts that were stopped get them too, so that their next call can show whether they behave.
    /// </summary>
    private const long Piece = 30_000_000;

    /// <summary>The fraction of all time by which the reserve grows.</summary>
    private const double Refill = 0.001;

    /// <summary>Their start may last so many times <see cref="LuaSandboxRules.Patience"/>.</summary>
    private const int LongestBeginning = 10;

    /// <summary>The fraction of the reserve that can be left afterwards: opening a new page may still take a moment.</summary>
    private const int PartForLater = 4;

    /// <summary>Shorter strings don't count.</summary>
    private const int ShortText = 512;

    /// <summary>Measuring everything takes a moment, so it is only done after so many bytes may have been added.</summary>
    private const long WeighEvery = 8 << 20;

    /// <summary>How often stopped scripts get new time: the host may have many calls for them in one frame.</summary>
    private const int MostChances = 5;

    private readonly long _patience = Nanoseconds(rules.Patience);
    private readonly List<(WeakReference Kept, long Bytes)> _kept = [];
    private int _sweepAt = 256;
    private long _credit = Piece;
    private long _reserve = Nanoseconds(rules.Patience);
    private long _born = Stopwatch.GetTimestamp();
    private long _begun;
    private long _ended = Stopwatch.GetTimestamp();
    private long _new;
    private int _chances = MostChances;

    /// <summary>The bytes that this thread had allocated at the last check.</summary>
    private long _allocated = GC.GetAllocatedBytesForCurrentThread();

    /// <summary>The bytes allocated on their behalf since the last measurement, and those that are still in use.</summary>
    private long _made;
    private long _stayed;
    private long _heapBefore = GC.GetTotalMemory(false);

    /// <summary>Call it when the player asks for something that may take long.</summary>
    public void BeginAnew() => (_reserve, _born) = (_patience, Stopwatch.GetTimestamp());

    /// <summary>Returns how many nanoseconds of this thread's time everything that follows may take.</summary>
    public long BeginTurn()
    {
        var passed = Nanoseconds(Stopwatch.GetElapsedTime(_ended));
        _credit = Math.Min(Piece, _credit + (long)(passed * rules.Share));
        var most = Stopwatch.GetElapsedTime(_born) < rules.Patience * LongestBeginning ? _patience : _patience / PartForLater;
        _reserve = Math.Min(most, _reserve + (long)(passed * Refill));
        _begun = ThreadClock.now;
        _allocated = GC.GetAllocatedBytesForCurrentThread();
        return _credit + _reserve;
    }

    public void EndTurn(bool wasStopped)
    {
        CountMade();
        _ended = Stopwatch.GetTimestamp();
        _credit -= ThreadClock.now - _begun;
        _reserve = Math.Max(0, _reserve + Math.Min(0, _credit));
        _credit = Math.Max(wasStopped && --_chances > 0 ? Piece : 0, _credit);
    }

    /// <summary>Registers something that the scripts may keep and make grow. It counts for as long as it lives.</summary>
    public void Note(object kept, long bytes = -1)
    {
        if (bytes < 0 && kept is not (string { Length: >= ShortText } or ICollection or Texture2D or Sprite))
        {
            return;
        }
        if (_kept.Count >= _sweepAt)
        {
            _kept.RemoveAll(static entry => !entry.Kept.IsAlive);
            _sweepAt = Math.Max(256, _kept.Count * 2);
        }
        _kept.Add((new(kept), bytes));
    }

    /// <summary>Called after the host has done something for them. False if too much of what it has allocated stays in use.</summary>
    public bool HasRoom(LuaState lua)
    {
        CountMade();
        if (_new < WeighEvery)
        {
            return true;
        }
        _new = 0;
        return RoomFor(lua, 0) >= 0;
    }

    /// <summary>The bytes that the host may still keep for them. If there seem to be fewer than wanted, garbage is collected first.</summary>
    public long RoomFor(LuaState lua, long wanted)
    {
        if (rules.MostHostBytes - Weigh() is var room && room >= wanted)
        {
            return room;
        }
        LuaJit.lua_gc(lua.L, LuaJit.Collect, 0);
        GC.Collect();
        MeasureHeap();
        return rules.MostHostBytes - Weigh();
    }

    private long Weigh()
    {
        var sum = 0L;
        foreach (var (kept, bytes) in _kept)
        {
            sum += kept.Target is { } alive ? bytes >= 0 ? bytes : BytesOf(alive) : 0;
        }
        return Math.Max(sum, _stayed);
    }

    private void CountMade()
    {
        var now = GC.GetAllocatedBytesForCurrentThread();
        _made += now - _allocated;
        _new += now - _allocated;
        _allocated = now;
        if (_made > rules.MostHostBytes)
        {
            CountHeap();
        }
    }

    /// <summary>
    /// Millions of small objects take as much memory as a few large ones, but can't all be registered. So the whole heap is measured now and then: its
    /// growth counts as theirs, up to everything that was allocated on their behalf.
    /// </summary>
    private void CountHeap()
    {
        if (GC.GetTotalMemory(false) - _heapBefore > rules.MostHostBytes / 4)
        {
            // A collection takes as long as some frames, so only scripts that seem to keep objects cause one.
            GC.Collect();
        }
        MeasureHeap();
    }

    private void MeasureHeap()
    {
        var heap = GC.GetTotalMemory(false);
        _stayed = Math.Max(0, _stayed + Math.Min(heap - _heapBefore, _made));
        (_heapBefore, _made) = (heap, 0);
    }

    private static long Nanoseconds(TimeSpan time) => (long)time.TotalNanoseconds;

    private static long BytesOf(object kept) => kept switch
    {
        string text => text.Length * 2L,
        List<int> numbers => numbers.Capacity * 4L,
        byte[] bytes => bytes.Length,
        ICollection all => all.Count * 8L,
        Texture2D picture => picture.width * picture.height * 4L,
        Sprite { texture: Texture2D picture } => picture.width * picture.height * 4L,
        _ => 0,
    };
}
