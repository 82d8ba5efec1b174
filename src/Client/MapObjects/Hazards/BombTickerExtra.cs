namespace Client.MapObjects;

/// <summary>A bomb that lights itself after a while, even if nobody hits it.</summary>
public sealed class BombTickerExtra : BombTicker
{
    /// <summary>Seconds.</summary>
    public float delayTime = 5;

    private float delayMarkTime;

    protected override bool IsLit => base.IsLit || Time.fixedTime > delayMarkTime + delayTime;

    protected override void OnStart()
    {
        base.OnStart();
        delayMarkTime = Time.fixedTime;
    }
}
