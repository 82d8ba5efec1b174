/*
 * Threads compete to swap flag from 0 to 1, and the winner records its id in tid. Only that thread
 * can release the lock. SpinLockGuard ties both calls to a scope.
 */
namespace Client.Core;

/// <summary>A lock for a few instructions: it never sleeps, knows its owner and does not nest.</summary>
public sealed class SpinLock
{
    private const int NoOwner = -1;

    private int flag;
    private int tid = NoOwner;

    public void Lock()
    {
        var self = Environment.CurrentManagedThreadId;
        // Reliable even before the lock is held, since a thread's id is stored only by that
        // thread.
        if (Volatile.Read(ref tid) == self)
        {
            Debug.LogError("SpinLock Warning This Thread has own this lock tid=" + self);
            return;
        }
        while (Interlocked.CompareExchange(ref flag, 1, 0) != 0)
        {
            Thread.SpinWait(1);
        }
        Volatile.Write(ref tid, self);
    }

    public void Release()
    {
        var owner = Volatile.Read(ref tid);
        if (owner != Environment.CurrentManagedThreadId)
        {
            Debug.LogError("SpinLock Warning This Thread has not own this lock tid=" + owner);
            return;
        }
        // Must precede the reset of flag: afterwards, this write could erase the next owner's id.
        Volatile.Write(ref tid, NoOwner);
        Volatile.Write(ref flag, 0);
    }
}

/// <summary>Holds a <see cref="SpinLock"/> for a scope.</summary>
public ref struct SpinLockGuard
{
    private SpinLock? locker;

    public SpinLockGuard(SpinLock locker)
    {
        this.locker = locker;
        locker.Lock();
    }

    public void Dispose()
    {
        locker?.Release();
        // A second Dispose then releases nothing.
        locker = null;
    }
}
