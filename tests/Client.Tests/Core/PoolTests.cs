/*
 * Tests the reuse of objects, byte buffers and LRU keys. The main rule is that something returned
 * twice is still handed out to one owner. The pools belong to their types, so the private classes
 * Punch and Shared keep the counts here apart from other users.
 */
using Base;

namespace Client.Tests.Core;

public sealed class PoolTests
{
    private sealed class Punch : ObjectRecycleableBase<Punch>
    {
        public int DtorCalls { get; private set; }

        public override int MaxPoolNum => 2;

        public override void dtor() => DtorCalls++;
    }

    [Fact]
    public void DoubleReturnIsIgnoredAndSurplusDropped()
    {
        // ToArray makes the allocations happen once; a lazy sequence would allocate anew on each
        // pass.
        var punches = Enumerable.Range(0, 4).Select(_ => Punch.Alloc()).ToArray();
        Punch.Recycle(punches[1]);
        // Reserve returns the number of idle objects.
        Assert.Equal(1, ObjectPool<Punch>.Reserve());

        foreach (var punch in punches)
        {
            punch.Dispose();
        }
        // One more than MaxPoolNum: the pool still accepts an object when it holds that many.
        Assert.Equal(3, ObjectPool<Punch>.Reserve());
        Assert.All(punches, punch => Assert.Equal(1, punch.DtorCalls));
        // Objects come back in the order of their return, and punches[1] was returned first.
        Assert.Same(punches[1], Punch.Alloc());
    }

    [Fact]
    public void EvictsLeastRecentlyUsedKey()
    {
        var lru = new LRU<int> { ReserveSize = 3 };
        foreach (var key in new[] { 1, 2, 3, 4, 2, 1, 2, 10 })
        {
            // Use returns the number of keys. Calling it again after DeleteTail is harmless, as
            // the key is already at the head. Adding 4 evicts 1, the later 1 evicts 3, and 10
            // evicts 4.
            while (lru.Use(key) > lru.ReserveSize)
            {
                lru.DeleteTail();
            }
        }

        var order = new List<int>();
        for (var node = lru.head; node != null; node = node.Next)
        {
            order.Add(node.Value);
        }
        Assert.Equal([10, 2, 1], order);
    }

    /// <summary>
    /// Lengths are rounded up in steps that grow with the size: 112 is 7 × 16, 576 is 9 × 64 and
    /// 2304 is 9 × 256. Above 102400 the exact length is used, and above 3 MiB or below 1 the
    /// result is null.
    /// </summary>
    [Theory]
    [InlineData(0, null)]
    [InlineData(-1, null)]
    [InlineData(1, 16)]
    [InlineData(100, 112)]
    [InlineData(513, 576)]
    [InlineData(2048, 2048)]
    [InlineData(2049, 2304)]
    [InlineData(102400, 102400)]
    [InlineData(102401, 102401)]
    [InlineData(3145728, 3145728)]
    [InlineData(3145729, null)]
    public void BufferLengthIsRoundedToSizeClass(int size, int? length) => Assert.Equal(length, MemoryPool.Alloc(size)?.Length);

    [Fact]
    public void ReusedBufferHasOneOwner()
    {
        var bytes = new byte[1200];
        var (first, second) = ((byte[]?)bytes, (byte[]?)bytes);
        MemoryPool.Recycle(ref first);
        // The same array is returned through a second variable. Both are cleared, but the array
        // must be handed out once.
        MemoryPool.Recycle(ref second);
        Assert.True(first == null && second == null);

        Assert.Same(bytes, MemoryPool.Alloc(1170));
        Assert.NotSame(bytes, MemoryPool.Alloc(1170));
    }

    [Fact]
    public void TooShortBufferIsNotReused()
    {
        // An array shorter than the request must not be returned for it, even if the sizes are
        // close.
        var tooShort = (byte[]?)new byte[1990];
        MemoryPool.Recycle(ref tooShort);
        Assert.Equal(2048, MemoryPool.Alloc(2048)!.Length);
    }

    [Fact]
    public void ThreadSafePoolHasOneOwnerPerObject()
    {
        Parallel.For(0, 8, _ =>
        {
            for (var i = 0; i < 1000; i++)
            {
                var shared = (Shared?)ObjectPoolThreadSafe<Shared>.Alloc();
                // If two threads held the same object, one of them would count 2 here.
                Assert.Equal(1, Interlocked.Increment(ref shared!.Owners));
                Interlocked.Decrement(ref shared.Owners);
                ObjectPoolThreadSafe<Shared>.Recycle(ref shared);
            }
        });
        // At most eight bodies run at a time with one object each, so no more than eight can be
        // idle at the end.
        Assert.InRange(ObjectPoolThreadSafe<Shared>.Reserve(), 1, 8);
    }

    private sealed class Shared : IObjectRecycleable
    {
        public int Owners;

        public bool HasAlloced { get; set; }

        public int MaxPoolNum => 127;

        public void ctor() { }

        public void dtor() { }
    }
}
