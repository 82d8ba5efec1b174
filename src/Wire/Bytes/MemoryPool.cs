namespace Wire;

/// <summary>
/// Byte arrays in fixed size classes, so that no new buffer is needed for each battle message.
/// Thread-safe; an array may be longer than requested.
/// </summary>
public static class MemoryPool
{
    /// <summary>The longest array that is kept.</summary>
    public const int MAX_SIZE = 102400;

    /// <summary>The longest array that is handed out. Exceeding it is no error, in spite of the name: <see cref="Alloc"/> returns null.</summary>
    public const int FatalErrorSize = 3145728;

    /// <summary>The maximum number of idle arrays of one size.</summary>
    public const int MaxQueueSize = 512;

    private const int MinPooledSize = 16;
    private const int SmallQueueCount = 512 / 16;
    private const int MediumQueueCount = (2048 - 512) / 64;
    private const int LargeQueueCount = (MAX_SIZE - 2048) / 256;

    private static readonly Lock _lock = new();
    private static readonly Queue<byte[]>?[] _queues = new Queue<byte[]>?[SmallQueueCount + MediumQueueCount + LargeQueueCount];

    /// <summary>All arrays in the queues, so that one that is returned twice doesn't get two owners.</summary>
    private static readonly HashSet<byte[]> _idle = new(ReferenceEqualityComparer.Instance);

    /// <summary>An array of at least this size; null if the size isn't positive or is above <see cref="FatalErrorSize"/>.</summary>
    public static byte[]? Alloc(int size)
    {
        if (size is < 1 or > FatalErrorSize)
        {
            return null;
        }
        if (size > MAX_SIZE)
        {
            return new byte[size];
        }

        lock (_lock)
        {
            if (_queues[GetQueueIndex(size)] is { } queue)
            {
                while (queue.TryDequeue(out var bytes))
                {
                    _idle.Remove(bytes);
                    if (bytes.Length >= size)
                    {
                        return bytes;
                    }
                }
            }
        }
        return new byte[ToAllocSize(size)];
    }

    /// <summary>Takes the array back and clears the caller's reference. An array that is too short to be kept stays with the caller.</summary>
    public static void Recycle(ref byte[]? bytes)
    {
        if (bytes == null || bytes.Length < MinPooledSize)
        {
            return;
        }

        if (bytes.Length <= MAX_SIZE)
        {
            lock (_lock)
            {
                var queue = _queues[GetQueueIndex(bytes.Length)] ??= new Queue<byte[]>();
                if (queue.Count < MaxQueueSize && _idle.Add(bytes))
                {
                    queue.Enqueue(bytes);
                }
            }
        }
        bytes = null;
    }

    /// <summary>The length of a new array for a requested size.</summary>
    public static int ToAllocSize(int request_size) => request_size switch
    {
        <= 512 => (request_size + 15) & ~15,
        <= 2048 => (request_size + 63) & ~63,
        _ => (request_size + 255) & ~255,
    };

    /// <summary>Drops the idle arrays above 2048 bytes.</summary>
    public static void Clear()
    {
        lock (_lock)
        {
            foreach (var queue in _queues.AsSpan(SmallQueueCount + MediumQueueCount))
            {
                while (queue != null && queue.TryDequeue(out var bytes))
                {
                    _idle.Remove(bytes);
                }
            }
        }
    }

    private static int GetQueueIndex(int size) => size switch
    {
        <= 512 => (size - 1) / 16,
        <= 2048 => SmallQueueCount + (size - 1 - 512) / 64,
        _ => SmallQueueCount + MediumQueueCount + (size - 1 - 2048) / 256,
    };
}
