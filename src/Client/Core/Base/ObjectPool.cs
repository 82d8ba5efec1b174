namespace Base;

/// <summary>The idle objects of one type. For one thread.</summary>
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

    /// <summary>Takes an object back. The caller's reference is cleared when it was not kept.</summary>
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
