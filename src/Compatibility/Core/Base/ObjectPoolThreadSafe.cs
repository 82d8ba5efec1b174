using Client.Core;
using SpinLock = Client.Core.SpinLock;

namespace Base;

/// <summary>The same pool as <see cref="ObjectPool{T}"/>, with a lock, so that several threads can use it.</summary>
public static class ObjectPoolThreadSafe<T> where T : class, IObjectRecycleable, new()
{
    private static readonly SpinLock _lock = new();

    public static T Alloc()
    {
        using var guard = new SpinLockGuard(_lock);
        return ObjectPool<T>.Alloc();
    }

    public static void Recycle(ref T? t)
    {
        if (t == null)
        {
            return;
        }
        using var guard = new SpinLockGuard(_lock);
        ObjectPool<T>.Recycle(ref t);
    }

    /// <summary>The number of idle objects.</summary>
    public static int Reserve()
    {
        using var guard = new SpinLockGuard(_lock);
        return ObjectPool<T>.Reserve();
    }
}
