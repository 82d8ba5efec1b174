/*
 * Collects RoObjects through AddObject, which flags each one as pooled, until Clear disposes them
 * all and empties the list.
 */
namespace Client.Core.Older;

/// <summary>Objects that wait to be disposed together.</summary>
public sealed class AutoReleasePool : Singleton<AutoReleasePool>
{
    private readonly List<RoObject> _list = [];

    public void AddObject(RoObject obj)
    {
        if (_list.Contains(obj))
        {
            Debug.LogWarning("AutoReleasePool:Obj has been in pool Type: class " + obj.GetType().Name);
            return;
        }
        _list.Add(obj);
        obj.isInAutoReleasePool = true;
    }

    public void Clear()
    {
        // Loops over a copy, because a Dispose that adds to the pool would otherwise break the
        // enumeration.
        foreach (var obj in _list.ToArray())
        {
            obj.Dispose();
        }
        _list.Clear();
    }
}
