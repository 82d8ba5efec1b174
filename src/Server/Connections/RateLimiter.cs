namespace Server;

/// <summary>A rate limit: a number a second, with a reserve that fills up while less is used.</summary>
internal sealed class RateLimiter(double perSecond, double atOnce, TimeProvider clock)
{
    private double _used;
    private long _last = clock.GetTimestamp();

    public bool Take(double amount = 1)
    {
        var now = clock.GetTimestamp();
        _used = Math.Max(0, _used - clock.GetElapsedTime(_last, now).TotalSeconds * perSecond);
        _last = now;
        if (_used + amount > atOnce)
        {
            return false;
        }
        _used += amount;
        return true;
    }
}
