using Client.MapObjects;

namespace Client.Ai;

/// <summary>Dangers that no collider shows at the moment: beams that are on or about to switch on, saws elsewhere on their rails, retracted spikes.</summary>
internal sealed class RecurringHazards
{
    /// <summary>Seconds that bots need to cross a beam; they don't start if it switches on sooner.</summary>
    private const float MinCrossingTime = 1.3f;
    private const float BeamClearance = 0.8f;

    /// <summary>Seconds for which a hazard that has moved away is remembered, since it comes back.</summary>
    private const float MemorySeconds = 5;

    private readonly BlinkingBeam[] _beams = Object.FindObjectsOfType<BlinkingBeam>();
    private readonly (ColumnSpan Danger, double Until)[] _remembered;

    public RecurringHazards(NavigationGrid grid)
    {
        _remembered = new (ColumnSpan, double)[grid.ColumnCount];
        foreach (var mover in Object.FindObjectsOfType<RouteMover>())
        {
            if (Hazards.IsDeadly(mover.gameObject) && mover.GetComponentInChildren<Collider>() is { } body)
            {
                var extents = body.bounds.extents;
                foreach (var stop in mover.positions)
                {
                    if (stop != null)
                    {
                        MarkPathAsDeadly(grid, mover.transform.position, stop.position, extents);
                    }
                }
            }
        }
    }

    /// <summary>Records a column where a moving object is deadly.</summary>
    public void Remember(int column, ColumnSpan danger)
    {
        if (_remembered[column].Until < Time.time + MemorySeconds)
        {
            _remembered[column] = (danger, Time.time + MemorySeconds);
        }
    }

    /// <summary>Adds these hazards to the spans of a column, and returns the new number of spans.</summary>
    public int Add(int column, float z, Span<ColumnSpan> spans, int count)
    {
        if (_remembered[column] is var (danger, until) && Time.time < until && count < spans.Length)
        {
            spans[count++] = danger;
        }
        foreach (var beam in _beams)
        {
            if (beam != null && count < spans.Length && beam.IsOnWithin(MinCrossingTime) && FindBeamHeight(beam.transform, z) is { } height)
            {
                spans[count] = new ColumnSpan(FindTopBelow(height, spans[..count]), height, SpanKind.Deadly);
                count++;
            }
        }
        return count;
    }

    private void MarkPathAsDeadly(NavigationGrid grid, Vector3 from, Vector3 to, Vector3 extents)
    {
        var (low, high) = (Math.Min(from.y, to.y) - extents.y, Math.Max(from.y, to.y) + extents.y);
        var last = grid.ColumnAt(Math.Max(from.z, to.z) + extents.z);
        for (var column = Math.Max(0, grid.ColumnAt(Math.Min(from.z, to.z) - extents.z)); column <= last && column < _remembered.Length; column++)
        {
            _remembered[column] = (new ColumnSpan(low, high, SpanKind.Deadly), float.PositiveInfinity);
        }
    }

    /// <summary>The height up to which a beam makes a column deadly; null if the beam doesn't cross it.</summary>
    private static float? FindBeamHeight(Transform emitter, float z)
    {
        var direction = -emitter.up;
        var offset = z - emitter.position.z;
        if (Math.Abs(offset) < BeamClearance)
        {
            return emitter.position.y;
        }
        return Math.Abs(direction.z) > 0.1f && offset / direction.z > 0 ? emitter.position.y + offset / direction.z * direction.y + BeamClearance : null;
    }

    private static float FindTopBelow(float height, ReadOnlySpan<ColumnSpan> spans)
    {
        var top = float.NegativeInfinity;
        foreach (var span in spans)
        {
            top = span.Top < height ? Math.Max(top, span.Top) : top;
        }
        return top;
    }
}
