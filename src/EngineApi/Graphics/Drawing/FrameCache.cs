namespace EngineApi;

/// <summary>
/// What hasn't changed isn't drawn again: of the last frame everything is reused up to the first object that moves, flickers or fades. Below a panel that
/// covers the window only objects that become visible count as a change: the rest is hidden.
/// </summary>
internal sealed class FrameCache
{
    /// <summary>In frames. What hasn't changed for so long probably won't soon, so that it pays to keep a frame with more in it.</summary>
    private const int Trial = 16;

    private List<Stop> _last = [];
    private List<Stop> _stops = [];
    private int _still = int.MaxValue;
    private int _tried;
    private int _keptStamp;

    /// <summary>The window with the panels that cover it, and the state of what is below them from when most of that was visible.</summary>
    private (int Frame, int Looks, int Stamp) _below;

    /// <summary>Up to where the kept frame can be used; the beginning if it can't.</summary>
    public Stop Ready { get; private set; }

    /// <summary>Up to where this frame is worth keeping; the beginning if it isn't.</summary>
    public Stop ToKeep { get; private set; }

    /// <summary>Called before the window is drawn: compares what its cameras show with the last frame.</summary>
    public void Compare(ReadOnlySpan<CameraDrawList> drawLists)
    {
        (_last, _stops) = (_stops, _last);
        Collect(drawLists);
        var (same, ready) = (0, 0);
        while (same < Math.Min(_stops.Count, _last.Count) && _stops[same].Stamp == _last[same].Stamp)
        {
            same++;
        }
        for (var i = 0; i < _stops.Count && ready == 0; i++)
        {
            ready = _stops[i].Stamp == _keptStamp ? i + 1 : 0;
        }
        _still = Math.Min(_still, same);
        (Ready, ToKeep) = (ready > 0 ? _stops[ready - 1] : default, default);
        if (ready > 0 && ++_tried < Trial)
        {
            return;
        }
        var still = ready > 0 ? _still : same;
        if (still > ready)
        {
            ToKeep = _stops[still - 1];
            _keptStamp = ToKeep.Stamp;
        }
        (_still, _tried) = (int.MaxValue, 0);
    }

    private void Collect(ReadOnlySpan<CameraDrawList> drawLists)
    {
        _stops.Clear();
        var (top, covers) = (-1, 0);
        for (var i = 0; i < drawLists.Length; i++)
        {
            covers += drawLists[i].Covers;
            top = drawLists[i].Covers > 0 ? i : top;
        }
        var frame = HashCode.Combine(
            Screen.width, Screen.height, QualitySettings.GetQualityLevel(), drawLists.IsEmpty ? null : drawLists[0].View.Camera, top, covers);
        if (_below.Frame != frame)
        {
            _below = (frame, -1, frame);
        }
        if (top >= 0)
        {
            Cover(drawLists[..(top + 1)]);
        }
        var stamp = _below.Stamp;
        for (var i = Math.Max(top, 0); i < drawLists.Length; i++)
        {
            foreach (var stop in drawLists[i].Stops)
            {
                _stops.Add(stop with { Camera = stop.Camera + i, Stamp = HashCode.Combine(stamp, stop.Stamp) });
            }
            stamp = _stops[^1].Stamp;
        }
    }

    /// <summary>Adds the stop at which the topmost covering panel begins.</summary>
    private void Cover(ReadOnlySpan<CameraDrawList> drawLists)
    {
        var place = drawLists[^1].CoverBegin;
        var (stamp, looks) = (HashCode.Combine(_below.Frame, place.Stamp), drawLists[^1].LooksBelow);
        foreach (var drawList in drawLists[..^1])
        {
            stamp = HashCode.Combine(stamp, drawList.Stamp);
            looks += drawList.Looks;
        }
        if (looks > _below.Looks)
        {
            // Objects that appear and disappear again and again are new only once.
            _below = (_below.Frame, looks, stamp);
        }
        _stops.Add(place with { Camera = drawLists.Length - 1, Stamp = _below.Stamp });
    }
}
