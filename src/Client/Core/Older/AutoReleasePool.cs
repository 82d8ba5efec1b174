/*
 * Collects objects until Clear disposes them together; adding one that is already listed only logs
 * a warning.
 */
namespace Client.Core.Older;

/// <summary>Objects that wait to be disposed together.</summary>
public sealed class AutoReleasePool : Singleton<AutoReleasePool>
{
    private readonly List<RoObject> list = [];

    public void AddObject(RoObject obj)
    {
        if (list.Contains(obj))
        {
            Debug.LogWarning("AutoReleasePool:Obj has been in pool Type: class " + obj.GetType().Name);
            return;
        }
        list.Add(obj);
        obj.isInAutoReleasePool = true;
    }

    public void Clear()
    {
        // Loops over a copy, since a Dispose that adds to the list would otherwise break the
        // enumeration.
        foreach (var obj in list.ToArray())
        {
            obj.Dispose();
        }
        list.Clear();
    }
}
