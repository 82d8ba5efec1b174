using System.Collections.Concurrent;

namespace Wire;

/// <summary>Unused messages. Only the last user of a message may return it, since it is then used for another one.</summary>
public static class MsgStreamPool
{
    private const int Reserve = 30;
    private const int MaxIdle = 1024;
    private const int MaxPerThread = 16;

    private static readonly ConcurrentQueue<MsgStream> _queue = new();

    /// <summary>The thread's own messages, which need no synchronization.</summary>
    [ThreadStatic]
    private static Stack<MsgStream>? t_messages;

    public static void PreAlloc()
    {
        for (var i = 0; i < Reserve; i++)
        {
            _queue.Enqueue(new MsgStream());
        }
    }

    public static MsgStream Alloc() =>
        t_messages is { } own && own.TryPop(out var message) || _queue.TryDequeue(out message) ? message : new MsgStream();

    public static void DeAlloc(MsgStream message)
    {
        // Only returns the buffer: the message itself can be used again.
        message.Dispose();
        var own = t_messages ??= new Stack<MsgStream>(MaxPerThread);
        if (own.Count < MaxPerThread)
        {
            own.Push(message);
        }
        else if (_queue.Count < MaxIdle)
        {
            _queue.Enqueue(message);
        }
    }

    /// <summary>Removes the messages that threads share; each thread keeps its own.</summary>
    public static void Relase()
    {
        while (_queue.TryDequeue(out var message))
        {
            message.Dispose();
        }
    }
}
