using Client.Core;
using Client.Net;

namespace Client.Presentation;

/// <summary>
/// Slows the game down for a moment, so that a hit is felt. Only some scenes have this component, and it does nothing when other clients can take part.
/// </summary>
public sealed class SlowMotion : SceneSingleton<SlowMotion>
{
    private double _end;

    /// <summary>Slows the game down for some real seconds. If two calls overlap, the one that ends later wins.</summary>
    public static void Run(float timeScale, float seconds)
    {
        var end = Time.unscaledTime + seconds;
        if (ins is { } instance && BattleServer.ins is not { IsAlone: false } && end > instance._end)
        {
            instance._end = end;
            GameSpeed.Hold(instance, timeScale);
        }
    }

    protected override void Update()
    {
        if (_end > 0 && Time.unscaledTime >= _end)
        {
            _end = 0;
            GameSpeed.Release(this);
        }
    }

    protected override void OnDestroy()
    {
        GameSpeed.Release(this);
        base.OnDestroy();
    }
}
