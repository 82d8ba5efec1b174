namespace Client.Core;

/// <summary>
/// How fast the game runs. Whoever wants it slower or to stand still holds it, each for themselves; the slowest wish counts, and time runs on
/// normally when all have let go.
/// </summary>
public static class GameSpeed
{
    private const float Step = 0.02f;

    private static readonly List<(Object Holder, float Scale)> s_holds = [];

    /// <summary>Replaces the holder's last wish.</summary>
    public static void Hold(Object holder, float scale)
    {
        Forget(holder);
        s_holds.Add((holder, scale));
        Apply();
    }

    /// <summary>Call it in <c>OnDestroy</c> too.</summary>
    public static void Release(Object holder)
    {
        if (Forget(holder) > 0)
        {
            Apply();
        }
    }

    /// <summary>A new scene runs normally, whatever the one before has left, unless somebody who is still there holds it.</summary>
    public static void Renew()
    {
        Forget(null);
        Time.fixedDeltaTime = Step;
        Apply();
    }

    private static int Forget(Object? holder) => s_holds.RemoveAll(hold => ReferenceEquals(hold.Holder, holder) || hold.Holder == null);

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
