namespace Server;

/// <summary>Allows a certain amount per second on average, and more at once after a quiet time.</summary>
internal sealed class RateLimiter(double perSecond, double burst, TimeProvider clock)
{
    private double _used;
    private long _updatedAt = clock.GetTimestamp();

    public bool TryTake(double amount = 1)
    {
        var now = clock.GetTimestamp();
        _used = Math.Max(0, _used - clock.GetElapsedTime(_updatedAt, now).TotalSeconds * perSecond);
        _updatedAt = now;
        if (_used + amount > burst)
        {
            return false;
        }
        _used += amount;
        return true;
    }
}
