/*
 * Guards short sections with a flag that threads spin on, plus the id of the owning thread, which
 * catches repeated locking and release by a stranger.
 */
namespace Client.Core;

/// <summary>A lock for a few instructions: it never sleeps, knows its owner and does not nest.</summary>
public sealed class SpinLock
{
    private const int NoOwner = -1;

    private int _flag;
    private int _tid = NoOwner;

    public void Lock()
    {
        var self = Environment.CurrentManagedThreadId;
        // Only the current thread stores its own id, so this test is reliable without holding the
        // lock.
        if (Volatile.Read(ref _tid) == self)
        {
            Debug.LogError("SpinLock Warning This Thread has own this lock tid=" + self);
            return;
        }
        while (Interlocked.CompareExchange(ref _flag, 1, 0) != 0)
        {
            Thread.SpinWait(1);
        }
        Volatile.Write(ref _tid, self);
    }

    public void Release()
    {
        var owner = Volatile.Read(ref _tid);
        if (owner != Environment.CurrentManagedThreadId)
        {
            Debug.LogError("SpinLock Warning This Thread has not own this lock tid=" + owner);
            return;
        }
        // The owner is cleared before the flag opens; in the reverse order, this could erase the
        // id of the next owner.
        Volatile.Write(ref _tid, NoOwner);
        Volatile.Write(ref _flag, 0);
    }
}

/// <summary>Holds a <see cref="SpinLock"/> for a scope.</summary>
public ref struct SpinLockGuard
{
    private SpinLock? _locker;

    public SpinLockGuard(SpinLock locker)
    {
        this._locker = locker;
        locker.Lock();
    }

    public void Dispose()
    {
        _locker?.Release();
        _locker = null;
    }
}
