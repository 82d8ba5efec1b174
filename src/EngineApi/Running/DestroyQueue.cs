namespace EngineApi;

/// <summary>The objects that wait to be destroyed, some of them after a delay.</summary>
internal sealed class DestroyQueue
{
    private readonly List<(Object Target, double Due)> _entries = [];

    public int count => _entries.Count;

    /// <summary>An object that is added several times is destroyed at the earliest of these times.</summary>
    public void Add(Object target, float delay)
    {
        var due = delay > 0 ? Time.time + delay : double.NegativeInfinity;
        var index = target.isPendingDestroy ? _entries.FindIndex(entry => ReferenceEquals(entry.Target, target)) : -1;
        if (index < 0)
        {
            target.isPendingDestroy = true;
            _entries.Add((target, due));
        }
        else if (due < _entries[index].Due)
        {
            _entries[index] = (target, due);
        }
    }

    /// <param name="first">The index to start at; earlier entries wait until the end of the frame.</param>
    public void DestroyDue(int first = 0)
    {
        var now = Time.time;
        var kept = first;
        // The hooks may destroy more objects, so the list can grow during the loop.
        for (var i = first; i < _entries.Count; i++)
        {
            var entry = _entries[i];
            if (entry.Target.isDestroyed)
            {
                continue;
            }
            if (entry.Due > now)
            {
                _entries[kept++] = entry;
            }
            else
            {
                SafeInvoker.Call(static target => target.DestroyNow(), entry.Target, entry.Target);
            }
        }
        _entries.RemoveRange(kept, _entries.Count - kept);
    }
}
