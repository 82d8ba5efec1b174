namespace Client.Core.Legacy;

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
        // By index, since disposing an object may add others.
        for (var i = 0; i < _list.Count; i++)
        {
            _list[i].Dispose();
        }
        _list.Clear();
    }
}
