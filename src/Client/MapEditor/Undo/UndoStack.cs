namespace Client.MapEditor;

/// <summary>A stack of limited depth that remembers what was popped until something new is pushed. When it is full, a push drops the oldest entry.</summary>
public sealed class UndoStack<T> where T : class
{
    private readonly T?[] _buffer;

    /// <summary>The slot that the next push fills.</summary>
    private int _top;

    /// <summary>Includes popped entries that can be restored.</summary>
    private int _countWithPopped;

    public UndoStack(int size)
    {
        if (size == 0)
        {
            throw new ArgumentException("size should be greater than 0", nameof(size));
        }
        _buffer = new T[size];
    }

    public int Count { get; private set; }

    public bool CanPop => Count > 0;

    public bool CanRestore => Count < _countWithPopped;

    /// <summary>All entries that are still held, including those that can't be restored any more.</summary>
    public IEnumerable<T> All => _buffer.OfType<T>();

    /// <summary>Returns the entry that fell out of a full stack, or null.</summary>
    public T? Push(T item)
    {
        var discarded = Count == _buffer.Length ? _buffer[_top] : null;
        _buffer[_top] = item;
        _top = (_top + 1) % _buffer.Length;
        _countWithPopped = Count = Math.Min(Count + 1, _buffer.Length);
        return discarded;
    }

    public T Pop()
    {
        var top = Peek();
        _top = GetSlotBelow(_top);
        Count--;
        return top;
    }

    /// <summary>Reverts the last pop.</summary>
    public T Restore()
    {
        if (!CanRestore)
        {
            throw new InvalidOperationException("nothing to restore");
        }
        _top = (_top + 1) % _buffer.Length;
        Count++;
        return Peek();
    }

    public T Peek() => CanPop ? _buffer[GetSlotBelow(_top)]! : throw new InvalidOperationException("Stack is empty");

    public void Clear()
    {
        Array.Clear(_buffer);
        (_top, Count, _countWithPopped) = (0, 0, 0);
    }

    private int GetSlotBelow(int slot) => (slot + _buffer.Length - 1) % _buffer.Length;
}
