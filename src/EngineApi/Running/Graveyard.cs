namespace EngineApi;

/// <summary>What is to be destroyed at the end of a frame.</summary>
internal sealed class Graveyard
{
    private readonly List<(Object Target, double Due)> _waiting = [];

    public void Add(Object target, float delay) =>
        _waiting.Add((target, delay > 0 ? Time.preciseTime + delay : double.NegativeInfinity));

    public void Clear()
    {
        var now = Time.preciseTime;
        var kept = 0;
        // The hooks may destroy more: the list can grow while it is walked.
        for (var i = 0; i < _waiting.Count; i++)
        {
            var entry = _waiting[i];
            if (entry.Due > now)
            {
                _waiting[kept++] = entry;
            }
            else
            {
                try
                {
                    entry.Target.DestroyNow();
                }
                catch (Exception e)
                {
                    Debug.LogException(e, entry.Target);
                }
            }
        }
        _waiting.RemoveRange(kept, _waiting.Count - kept);
    }
}
