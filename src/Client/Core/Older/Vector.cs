/*
 * Wraps a list whose slots can be set to null through the indexer; Count includes such slots, but
 * enumeration skips them.
 */
using System.Collections;

namespace Client.Core.Older;

/// <summary>The list type of the older layer.</summary>
public sealed class Vector : IEnumerable<RoObject>
{
    private readonly List<RoObject?> list = new(100);

    public int Count => list.Count;

    public RoObject? this[int index]
    {
        get => list[index];
        set => list[index] = value;
    }

    public void PushBack(RoObject obj) => list.Add(obj);

    public void PushFront(RoObject obj) => list.Insert(0, obj);

    public void Remove(RoObject obj) => list.Remove(obj);

    /// <summary>
    /// Compares references, whereas Remove and Contains use default equality, and Remove takes out
    /// only the first match.
    /// </summary>
    public void RemoveAll(RoObject obj) => list.RemoveAll(item => ReferenceEquals(item, obj));

    public bool Contains(RoObject obj) => list.Contains(obj);

    public int GetCount(RoObject obj) => list.Count(item => ReferenceEquals(item, obj));

    public void Clear() => list.Clear();

    /// <summary>
    /// Copies the slots, nulls included, but not the objects, which both lists then share.
    /// </summary>
    public Vector Clone()
    {
        var copy = new Vector();
        copy.list.AddRange(list);
        return copy;
    }

    public IEnumerator<RoObject> GetEnumerator() => list.OfType<RoObject>().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
