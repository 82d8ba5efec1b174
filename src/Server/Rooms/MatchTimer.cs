using Wire.Battle;

namespace Server;

/// <summary>The time of a match, from its first level on.</summary>
/// <param name="limit">Zero for no end.</param>
internal sealed class MatchTimer(TimeSpan limit)
{
    private TimeSpan _limit = limit;
    private TimeSpan? _startedAt;
    private int _lastReportedSecond = -1;

    public void Start(TimeSpan now) => _startedAt ??= now;

    public bool HasLessThan(TimeSpan timeLeft, TimeSpan now) => _limit > TimeSpan.Zero && _startedAt + _limit - now < timeLeft;

    public bool IsExpired(TimeSpan now) => _limit > TimeSpan.Zero && now >= _startedAt + _limit;

    /// <summary>Extends the match if less time is left, so that a level that begins now isn't cut off at once.</summary>
    public void ExtendTo(TimeSpan timeLeft, TimeSpan now)
    {
        if (HasLessThan(timeLeft, now))
        {
            _limit = now + timeLeft - _startedAt!.Value;
        }
    }

    /// <summary>True once a second after the start.</summary>
    public bool TryGetUpdate(TimeSpan now, out MatchTime time)
    {
        time = _startedAt is { } startedAt ? new MatchTime((int)(now - startedAt).TotalSeconds, (int)_limit.TotalSeconds)
            : new MatchTime(_lastReportedSecond, 0);
        var hasChanged = time.ElapsedSeconds != _lastReportedSecond;
        _lastReportedSecond = time.ElapsedSeconds;
        return hasChanged;
    }
}
