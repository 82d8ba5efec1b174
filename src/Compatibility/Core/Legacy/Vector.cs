/*
 * Wraps a list of object references whose entries can be set to null through the indexer; Count
 * includes such entries, but enumeration skips them.
 */
using System.Collections;

namespace Client.Core.Legacy;

/// <summary>The list type of the older framework.</summary>
public sealed class Vector : IEnumerable<RoObject>
{
    private readonly List<RoObject?> _list = new(100);

    public int Count => _list.Count;

    public RoObject? this[int index]
    {
        get => _list[index];
        set => _list[index] = value;
    }

    public void PushBack(RoObject obj) => _list.Add(obj);

    public void PushFront(RoObject obj) => _list.Insert(0, obj);

    /// <summary>
    /// Removes the first match by default equality, whereas RemoveAll and GetCount compare
    /// references.
    /// </summary>
    public void Remove(RoObject obj) => _list.Remove(obj);

    public void RemoveAll(RoObject obj) => _list.RemoveAll(item => ReferenceEquals(item, obj));

    public bool Contains(RoObject obj) => _list.Contains(obj);

    public int GetCount(RoObject obj) => _list.Count(item => ReferenceEquals(item, obj));

    public void Clear() => _list.Clear();

    /// <summary>
    /// The copy has its own list but shares the objects in it.
    /// </summary>
    public Vector Clone()
    {
        var copy = new Vector();
        copy._list.AddRange(_list);
        return copy;
    }

    public IEnumerator<RoObject> GetEnumerator() => _list.OfType<RoObject>().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
