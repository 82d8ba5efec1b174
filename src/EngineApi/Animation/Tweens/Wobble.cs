namespace EngineApi;

/// <summary>Movements around a rest position, over a time from 0 to 1.</summary>
internal static class Wobble
{
    public static float Punch(float t, float swings, float elasticity)
    {
        var swing = MathF.Sin(t * MathF.PI * MathF.Round(swings)) * (1 - t);
        return swing < 0 ? swing * elasticity : swing;
    }

    public static Vector3 Shake(float t, float swings, int seed, bool fadeOut)
    {
        if (t >= 1)
        {
            return Vector3.zero;
        }
        var at = t * swings;
        var step = (int)at;
        var between = Mathf.SmoothStep(0, 1, at - step);
        var offset = Vector3.Lerp(RandomOffset(seed, step), RandomOffset(seed, step + 1), between);
        // Without fading, the shake still has to come to rest in the last swing.
        return offset * (fadeOut ? 1 - t : Math.Min(1, swings - at));
    }

    // Always the same for the same arguments, so that a shake can also run backwards.
    private static Vector3 RandomOffset(int seed, int step) =>
        step == 0 ? Vector3.zero : new Vector3(Noise(seed, step * 3), Noise(seed, step * 3 + 1), Noise(seed, step * 3 + 2));

    private static float Noise(int seed, int index)
    {
        var hash = (uint)(seed * 374761393 + index * 668265263);
        hash = (hash ^ (hash >> 13)) * 1274126177;
        return (hash ^ (hash >> 16)) / (float)uint.MaxValue * 2 - 1;
    }
}
