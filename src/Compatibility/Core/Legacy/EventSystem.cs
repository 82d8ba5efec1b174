namespace Client.Core.Legacy;

/// <summary>Runs in each frame: one callback that another thread has queued, timers on game time, and each <see cref="RoObject"/> added to it.</summary>
public sealed class EventSystem : SceneSingleton<EventSystem>
{
    private readonly List<RoObject> _listUpdate = [];

    public void AddEvent_Update(RoObject obj)
    {
        if (IsExist(obj))
        {
            Debug.LogWarning("EventSystem has been in list");
            return;
        }
        _listUpdate.Add(obj);
    }

    public void RemoveEvent_Update(RoObject obj)
    {
        if (!_listUpdate.Remove(obj))
        {
            Debug.LogWarning("EventSystem remove not found");
        }
    }

    public bool IsExist(RoObject obj) => _listUpdate.Contains(obj);

    public void Clear() => _listUpdate.Clear();

    protected override void Update()
    {
        EventDispatcher.ins.Update();
        for (var i = 0; i < _listUpdate.Count; i++)
        {
            _listUpdate[i].Update();
        }
    }

    protected override void OnDestroy()
    {
        EventDispatcher.ins.PostEvent(Events.ID_EXIT, null);
        base.OnDestroy();
        Clear();
    }
}
