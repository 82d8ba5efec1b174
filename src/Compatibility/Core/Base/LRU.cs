namespace Base;

/// <summary>
/// Keys in the order of their last use. It never evicts by itself: its owner calls <see cref="DeleteTail"/>
/// while <see cref="Use"/> returns more than <see cref="ReserveSize"/>.
/// </summary>
public sealed class LRU<Key> : IDisposable where Key : notnull
{
    private readonly Dictionary<Key, LinkedListNode<Key>> _nodes = [];
    private readonly LinkedList<Key> _order = new();

    public int ReserveSize { get; set; } = 128;

    /// <summary>The most recently used key; its successors follow in order.</summary>
    public LinkedListNode<Key>? head => _order.First;

    /// <summary>The least recently used key.</summary>
    public LinkedListNode<Key>? tail => _order.Last;

    /// <summary>Moves the key to the front and returns the number of keys.</summary>
    public int Use(Key key)
    {
        if (_nodes.TryGetValue(key, out var node))
        {
            _order.Remove(node);
            _order.AddFirst(node);
        }
        else
        {
            _nodes.Add(key, _order.AddFirst(key));
        }
        return _nodes.Count;
    }

    public void Delete(Key key)
    {
        if (_nodes.Remove(key, out var node))
        {
            _order.Remove(node);
        }
    }

    /// <summary>Removes the least recently used key and returns the number of remaining keys.</summary>
    public int DeleteTail()
    {
        if (tail is { } last)
        {
            Delete(last.Value);
        }
        return _nodes.Count;
    }

    public int Size() => _nodes.Count;

    public void Dispose()
    {
        _nodes.Clear();
        _order.Clear();
    }
}
