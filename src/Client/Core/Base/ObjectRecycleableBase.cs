namespace Base;

/// <summary>A pooled object that returns to the pool when it is disposed; disposing it twice is harmless.</summary>
public abstract class ObjectRecycleableBase<T> : IObjectRecycleable, IDisposable
    where T : ObjectRecycleableBase<T>, new()
{
    private bool _isDisposed;

    public virtual bool HasAlloced { get; set; }

    public virtual int MaxPoolNum => 127;

    public virtual void ctor() { }

    public virtual void dtor() { }

    public static T Alloc()
    {
        var t = ObjectPool<T>.Alloc();
        t._isDisposed = false;
        return t;
    }

    public static void Recycle(T? t) => t?.Dispose();

    public virtual void Dispose()
    {
        if (_isDisposed)
        {
            return;
        }
        _isDisposed = true;
        var t = (T?)this;
        ObjectPool<T>.Recycle(ref t);
    }
}
