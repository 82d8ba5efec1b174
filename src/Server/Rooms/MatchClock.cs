using Wire.Battle;

namespace Server;

/// <summary>The time of a match, from its first level on.</summary>
/// <param name="limit">Zero for no end.</param>
internal sealed class MatchClock(TimeSpan limit)
{
    private TimeSpan _limit = limit;
    private TimeSpan? _began;
    private int _secondsTold = -1;

    public void Start(TimeSpan now) => _began ??= now;

    public bool HasLess(TimeSpan left, TimeSpan now) => _limit > TimeSpan.Zero && _began + _limit - now < left;

    public bool IsUp(TimeSpan now) => _limit > TimeSpan.Zero && now >= _began + _limit;

    /// <summary>Extends the match if less time is left, so that a level that begins now isn't cut off at once.</summary>
    public void LeaveAtLeast(TimeSpan left, TimeSpan now)
    {
        if (HasLess(left, now))
        {
            _limit = now + left - _began!.Value;
        }
    }

    /// <summary>True once a second.</summary>
    public bool HasNews(TimeSpan now, out MatchTime time)
    {
        time = _began is { } began ? new MatchTime((int)(now - began).TotalSeconds, (int)_limit.TotalSeconds) : new MatchTime(_secondsTold, 0);
        var hasNews = time.ElapsedSeconds != _secondsTold;
        _secondsTold = time.ElapsedSeconds;
        return hasNews;
    }
}
