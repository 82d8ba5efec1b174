namespace Client.MapObjects;

/// <summary>A bomb that lights itself after a while, even if nobody hits it.</summary>
public sealed class BombTickerExtra : BombTicker
{
    /// <summary>Seconds until the bomb lights itself.</summary>
    public float delayTime = 5;

    private double _delayStart;

    protected override bool ShouldBurn => base.ShouldBurn || Time.fixedTime > _delayStart + delayTime;

    protected override void OnStart()
    {
        base.OnStart();
        _delayStart = Time.fixedTime;
    }
}
