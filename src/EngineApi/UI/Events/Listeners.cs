namespace EngineApi.Events;

/// <summary>An event's listeners in the order in which they were added. They may change while the event is raised.</summary>
internal struct Listeners<T> where T : Delegate
{
    // Each change replaces the array, so that running loops over the old one aren't disturbed.
    private T[]? _all;

    public readonly ReadOnlySpan<T> all => _all;

    public void Add(T? call)
    {
        if (call is not null)
        {
            _all = [.. all, call];
        }
    }

    public void Remove(T? call)
    {
        var index = _all is null ? -1 : Array.LastIndexOf(_all, call);
        if (index >= 0)
        {
            _all = [.. _all![..index], .. _all[(index + 1)..]];
        }
    }

    public void Clear() => _all = null;
}
