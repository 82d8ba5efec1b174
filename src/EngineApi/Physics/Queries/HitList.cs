namespace EngineApi;

/// <summary>Collects the nearest hits in the caller's buffer, nearest first, one for each collider.</summary>
internal ref struct HitList(Span<RaycastHit> buffer, float maxDistance)
{
    private readonly Span<RaycastHit> _buffer = buffer;

    public int count { get; private set; }

    /// <summary>Hits farther away than this don't fit any more.</summary>
    public float limit { get; private set; } = maxDistance;

    public void Add(in RaycastHit hit)
    {
        if (hit.distance > limit)
        {
            return;
        }
        for (var i = 0; i < count; i++)
        {
            if (ReferenceEquals(_buffer[i].collider, hit.collider))
            {
                if (_buffer[i].distance <= hit.distance)
                {
                    return;
                }
                _buffer[(i + 1)..count].CopyTo(_buffer[i..]);
                count--;
                break;
            }
        }
        var index = count;
        while (index > 0 && IsBefore(hit, _buffer[index - 1]))
        {
            index--;
        }
        if (index == _buffer.Length)
        {
            return;
        }
        var kept = Math.Min(count, _buffer.Length - 1);
        _buffer[index..kept].CopyTo(_buffer[(index + 1)..]);
        _buffer[index] = hit;
        count = kept + 1;
        if (count == _buffer.Length)
        {
            limit = _buffer[^1].distance;
        }
    }

    // Hits at equal distances would otherwise have an order that depends on the history of the search tree.
    private static bool IsBefore(in RaycastHit a, in RaycastHit b) =>
        a.distance < b.distance || a.distance == b.distance && a.collider.GetInstanceID() < b.collider.GetInstanceID();
}
