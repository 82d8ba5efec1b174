namespace Base;

/// <summary>A pool of objects of one type. Not thread-safe.</summary>
public static class ObjectPool<T> where T : class, IObjectRecycleable, new()
{
    private static readonly Queue<T> _objs = new();

    public static T Alloc()
    {
        if (!_objs.TryDequeue(out var t))
        {
            t = new T();
        }
        t.ctor();
        t.HasAlloced = true;
        return t;
    }

    /// <summary>Takes an object back. The caller's reference is cleared only if the pool is full or hasn't handed the object out.</summary>
    public static void Recycle(ref T? t)
    {
        if (t is { HasAlloced: true })
        {
            t.dtor();
            t.HasAlloced = false;
            if (_objs.Count <= t.MaxPoolNum)
            {
                _objs.Enqueue(t);
                return;
            }
        }
        t = null;
    }

    /// <summary>The number of idle objects.</summary>
    public static int Reserve() => _objs.Count;
}
