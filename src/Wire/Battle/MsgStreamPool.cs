using System.Collections.Concurrent;

namespace Wire;

/// <summary>Idle messages. Only whoever is sure to be the last to hold one gives it back: the link, and the loop that hands messages out.</summary>
public static class MsgStreamPool
{
    private const int Reserve = 30;
    private const int MostIdle = 1024;

    private static readonly ConcurrentQueue<MsgStream> _queue = new();

    public static void PreAlloc()
    {
        for (var i = 0; i < Reserve; i++)
        {
            _queue.Enqueue(new MsgStream());
        }
    }

    public static MsgStream Alloc() => _queue.TryDequeue(out var message) ? message : new MsgStream();

    public static void DeAlloc(MsgStream message)
    {
        message.Dispose();
        if (_queue.Count < MostIdle)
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
