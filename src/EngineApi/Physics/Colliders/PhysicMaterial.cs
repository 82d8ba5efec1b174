/*
 * Holds one surface's friction and bounciness and merges the values of two touching surfaces,
 * giving the same result whichever surface comes first.
 */
namespace EngineApi;

/// <summary>The friction and bounciness of a collider's surface.</summary>
[Serializable]
public sealed class PhysicMaterial
{
    internal static readonly PhysicMaterial Default = new();

    public float friction { get; set; } = 0.6f;

    /// <summary>0 doesn't bounce, 1 loses no speed.</summary>
    public float bounciness { get; set; }

    public PhysicMaterialCombine frictionCombine { get; set; }

    public PhysicMaterialCombine bounceCombine { get; set; }

    internal static float CombineFriction(PhysicMaterial a, PhysicMaterial b) =>
        Math.Max(0, Combine(a.friction, b.friction, a.frictionCombine, b.frictionCombine));

    internal static float CombineBounciness(PhysicMaterial a, PhysicMaterial b) =>
        Math.Clamp(Combine(a.bounciness, b.bounciness, a.bounceCombine, b.bounceCombine), 0, 1);

    /// <summary>
    /// The mode with the higher number wins. For example, frictions 0.6 and 0.1 with Average (1)
    /// and Minimum (3) are combined by Minimum to 0.1. Maximum has no arm of its own and ends in
    /// the default one, as does an undefined number above 3.
    /// </summary>
    private static float Combine(float a, float b, PhysicMaterialCombine modeA, PhysicMaterialCombine modeB) =>
        (PhysicMaterialCombine)Math.Max((int)modeA, (int)modeB) switch
        {
            PhysicMaterialCombine.Average => (a + b) / 2,
            PhysicMaterialCombine.Multiply => a * b,
            PhysicMaterialCombine.Minimum => Math.Min(a, b),
            _ => Math.Max(a, b),
        };
}
