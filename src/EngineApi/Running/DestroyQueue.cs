namespace EngineApi;

/// <summary>The objects to be destroyed at the end of a frame.</summary>
internal sealed class DestroyQueue
{
    private readonly List<(Object Target, double Due)> _waiting = [];

    public int count => _waiting.Count;

    /// <summary>An object that is added several times is destroyed at the earliest of these times.</summary>
    public void Add(Object target, float delay)
    {
        var due = delay > 0 ? Time.time + delay : double.NegativeInfinity;
        var known = target.isDoomed ? _waiting.FindIndex(entry => ReferenceEquals(entry.Target, target)) : -1;
        if (known < 0)
        {
            target.isDoomed = true;
            _waiting.Add((target, due));
        }
        else if (due < _waiting[known].Due)
        {
            _waiting[known] = (target, due);
        }
    }

    /// <param name="first">The index to start at; earlier ones have to wait.</param>
    public void Clear(int first = 0)
    {
        var now = Time.time;
        var kept = first;
        // The hooks may destroy more objects, so the list can grow during the loop.
        for (var i = first; i < _waiting.Count; i++)
        {
            var entry = _waiting[i];
            if (entry.Target.isDestroyed)
            {
                continue;
            }
            if (entry.Due > now)
            {
                _waiting[kept++] = entry;
            }
            else
            {
                Guard.Call(static target => target.DestroyNow(), entry.Target, entry.Target);
            }
        }
        _waiting.RemoveRange(kept, _waiting.Count - kept);
    }
}
