namespace Client.Core;

/// <summary>
/// How fast the game runs. Objects that want to slow it down or pause it each hold a value of their own; the lowest one applies, and the game runs
/// normally when all are released.
/// </summary>
public static class GameSpeed
{
    private const float FixedTimeStep = 0.02f;

    private static readonly List<(Object Holder, float Scale)> s_holds = [];

    /// <summary>Replaces the holder's last value.</summary>
    public static void Hold(Object holder, float scale)
    {
        RemoveHold(holder);
        s_holds.Add((holder, scale));
        Apply();
    }

    /// <summary>Call it in <c>OnDestroy</c> too.</summary>
    public static void Release(Object holder)
    {
        if (RemoveHold(holder) > 0)
        {
            Apply();
        }
    }

    /// <summary>Restores the normal speed, unless a holder that still exists slows the game down.</summary>
    public static void ResetForScene()
    {
        RemoveHold(null);
        Time.fixedDeltaTime = FixedTimeStep;
        Apply();
    }

    /// <summary>Also removes the values of destroyed holders.</summary>
    private static int RemoveHold(Object? holder) => s_holds.RemoveAll(hold => ReferenceEquals(hold.Holder, holder) || hold.Holder == null);

    private static void Apply()
    {
        var scale = 1f;
        foreach (var hold in s_holds)
        {
            scale = Math.Min(scale, hold.Scale);
        }
        Time.timeScale = scale;
    }
}
