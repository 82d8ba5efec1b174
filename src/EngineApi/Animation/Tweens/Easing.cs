/*
 * Maps linear progress to eased progress. In holds just the accelerating curve of each family, and
 * Evaluate mirrors it for the other two forms, so the arithmetic depends on the order of the Ease
 * members.
 */
namespace EngineApi;

/// <summary>The curves behind the names of <see cref="Ease"/>: 0 gives 0, 1 gives 1.</summary>
public static class Easing
{
    private const float Overshoot = 1.70158f;

    public static float Evaluate(Ease ease, float t)
    {
        if (ease is Ease.Unset)
        {
            ease = Ease.OutQuad;
        }
        // The ends skip the formulas, as some miss them slightly: the exponential one would give
        // about 0.001 at 0.
        if (ease is Ease.Linear || t is <= 0 or >= 1)
        {
            return Mathf.Clamp01(t);
        }
        // Each family has three members in the order in, out, in-out; the other two follow from the first.
        var family = (ease - Ease.InSine) / 3;
        // InOutQuad at 0.75 has family 1 and remainder 2: 1 - In(1, 0.5) / 2 = 0.875.
        return ((ease - Ease.InSine) % 3) switch
        {
            0 => In(family, t),
            1 => 1 - In(family, 1 - t),
            _ => t < 0.5f ? In(family, t * 2) / 2 : 1 - In(family, 2 - t * 2) / 2,
        };
    }

    private static float In(int family, float t) => family switch
    {
        0 => 1 - MathF.Cos(t * MathF.PI / 2),
        1 => t * t,
        2 => t * t * t,
        3 => t * t * t * t,
        4 => t * t * t * t * t,
        5 => MathF.Pow(2, 10 * (t - 1)),
        6 => 1 - MathF.Sqrt(1 - t * t),
        7 => -MathF.Pow(2, 10 * (t - 1)) * MathF.Sin((t - 1.075f) * MathF.Tau / 0.3f),
        8 => t * t * ((Overshoot + 1) * t - Overshoot),
        _ => 1 - Bounce(1 - t),
    };

    private static float Bounce(float t)
    {
        const float Strength = 7.5625f;
        const float Width = 2.75f;
        // Four arcs of one parabola, shifted so that neighbors meet at 1: at t = 1 / Width both
        // the first and the second give 1.
        var (middle, height) = t switch
        {
            < 1 / Width => (0f, 0f),
            < 2 / Width => (1.5f / Width, 0.75f),
            < 2.5f / Width => (2.25f / Width, 0.9375f),
            _ => (2.625f / Width, 0.984375f),
        };
        return Strength * (t - middle) * (t - middle) + height;
    }
}
