namespace EngineApi;

/// <summary>
/// Avoids redrawing what hasn't changed: reuses an earlier frame up to the first object that moves, flickers or fades. What lies below a panel that covers
/// most of the window is only redrawn when new objects appear there.
/// </summary>
internal sealed class FrameCache
{
    /// <summary>In frames. Objects that haven't changed for this long probably won't soon, so that it pays to cache a frame that includes them.</summary>
    private const int TrialFrames = 16;

    private List<ResumePoint> _previousPoints = [];
    private List<ResumePoint> _resumePoints = [];
    private int _minUnchangedCount = int.MaxValue;
    private int _trialFrames;
    private int _cachedHash;

    /// <summary>
    /// The hash of the window and its covering panels; the most draw calls that a frame has had below them; the hash of what that frame showed there.
    /// </summary>
    private (int WindowHash, int MaxDrawCalls, int ContentHash) _belowCover;

    /// <summary>The point up to which the cached frame can be reused; the start if it can't.</summary>
    public ResumePoint ReuseEnd { get; private set; }

    /// <summary>The point up to which this frame is worth caching; the start if it isn't.</summary>
    public ResumePoint CacheEnd { get; private set; }

    /// <summary>Called before the window is drawn: compares what its cameras show with the last frame.</summary>
    public void Compare(ReadOnlySpan<CameraDrawList> drawLists)
    {
        (_previousPoints, _resumePoints) = (_resumePoints, _previousPoints);
        CollectResumePoints(drawLists);
        var (unchangedCount, reusableCount) = (0, 0);
        while (unchangedCount < Math.Min(_resumePoints.Count, _previousPoints.Count)
            && _resumePoints[unchangedCount].Hash == _previousPoints[unchangedCount].Hash)
        {
            unchangedCount++;
        }
        for (var i = 0; i < _resumePoints.Count && reusableCount == 0; i++)
        {
            reusableCount = _resumePoints[i].Hash == _cachedHash ? i + 1 : 0;
        }
        _minUnchangedCount = Math.Min(_minUnchangedCount, unchangedCount);
        (ReuseEnd, CacheEnd) = (reusableCount > 0 ? _resumePoints[reusableCount - 1] : default, default);
        if (reusableCount > 0 && ++_trialFrames < TrialFrames)
        {
            return;
        }
        var steadyCount = reusableCount > 0 ? _minUnchangedCount : unchangedCount;
        if (steadyCount > reusableCount)
        {
            CacheEnd = _resumePoints[steadyCount - 1];
            _cachedHash = CacheEnd.Hash;
        }
        (_minUnchangedCount, _trialFrames) = (int.MaxValue, 0);
    }

    private void CollectResumePoints(ReadOnlySpan<CameraDrawList> drawLists)
    {
        _resumePoints.Clear();
        var (coverCamera, coverCount) = (-1, 0);
        for (var i = 0; i < drawLists.Length; i++)
        {
            coverCount += drawLists[i].CoverCount;
            coverCamera = drawLists[i].CoverCount > 0 ? i : coverCamera;
        }
        var windowHash = HashCode.Combine(
            Screen.width, Screen.height, QualitySettings.GetQualityLevel(), drawLists.IsEmpty ? null : drawLists[0].View.Camera, coverCamera, coverCount);
        if (_belowCover.WindowHash != windowHash)
        {
            _belowCover = (windowHash, -1, windowHash);
        }
        if (coverCamera >= 0)
        {
            AddCoverPoint(drawLists[..(coverCamera + 1)]);
        }
        var hash = _belowCover.ContentHash;
        for (var i = Math.Max(coverCamera, 0); i < drawLists.Length; i++)
        {
            foreach (var point in drawLists[i].ResumePoints)
            {
                _resumePoints.Add(point with { CameraIndex = point.CameraIndex + i, Hash = HashCode.Combine(hash, point.Hash) });
            }
            hash = _resumePoints[^1].Hash;
        }
    }

    /// <summary>Adds the resume point at which the topmost covering panel begins.</summary>
    private void AddCoverPoint(ReadOnlySpan<CameraDrawList> drawLists)
    {
        var coverStart = drawLists[^1].CoverStart;
        var (hash, drawCalls) = (HashCode.Combine(_belowCover.WindowHash, coverStart.Hash), drawLists[^1].DrawCallsBelowCover);
        foreach (var drawList in drawLists[..^1])
        {
            hash = HashCode.Combine(hash, drawList.Hash);
            drawCalls += drawList.DrawCallCount;
        }
        if (drawCalls > _belowCover.MaxDrawCalls)
        {
            // Objects that appear and disappear repeatedly count as new only once.
            _belowCover = (_belowCover.WindowHash, drawCalls, hash);
        }
        _resumePoints.Add(coverStart with { CameraIndex = drawLists.Length - 1, Hash = _belowCover.ContentHash });
    }
}
