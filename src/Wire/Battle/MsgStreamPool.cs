using System.Collections.Concurrent;

namespace Wire;

/// <summary>Idle messages. Only whoever is sure to be the last to hold one gives it back: the link, and the loop that hands messages out.</summary>
public static class MsgStreamPool
{
    private const int Reserve = 30;
    private const int MostIdle = 1024;
    private const int MostOwn = 16;

    private static readonly ConcurrentQueue<MsgStream> _queue = new();

    /// <summary>Those of the thread, which it gets without asking others.</summary>
    [ThreadStatic]
    private static Stack<MsgStream>? t_own;

    public static void PreAlloc()
    {
        for (var i = 0; i < Reserve; i++)
        {
            _queue.Enqueue(new MsgStream());
        }
    }

    public static MsgStream Alloc() =>
        t_own is { } own && own.TryPop(out var message) || _queue.TryDequeue(out message) ? message : new MsgStream();

    public static void DeAlloc(MsgStream message)
    {
        message.Dispose();
        var own = t_own ??= new Stack<MsgStream>(MostOwn);
        if (own.Count < MostOwn)
        {
            own.Push(message);
        }
        else if (_queue.Count < MostIdle)
        {
            _queue.Enqueue(message);
        }
    }

    public static void Relase()
    {
        while (_queue.TryDequeue(out var message))
        {
            message.Dispose();
        }
    }
}
