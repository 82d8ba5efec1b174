namespace EngineApi;

/// <summary>
/// Keeps infinite, undefined and extremely large numbers out of the physics, where a single one would spread to everything that it
/// touches.
/// </summary>
internal static class FiniteCheck
{
    private const float MaxValue = 1e8f;

    /// <summary>False, with an error in the log, for a value that must not be used.</summary>
    public static bool Validate(float value, string description, Object? context = null) => Math.Abs(value) < MaxValue || Reject(description, context);

    public static bool Validate(Vector3 value, string description, Object? context = null) => IsFinite(value) || Reject(description, context);

    /// <summary>Also false for extremely large numbers.</summary>
    public static bool IsFinite(Vector3 v) => v.sqrMagnitude < MaxValue * MaxValue;

    public static bool IsFinite(Quaternion q) => float.IsFinite(q.x + q.y + q.z + q.w);

    private static bool Reject(string description, Object? context)
    {
        Debug.LogError($"Physics: ignored an infinite, undefined or extremely large {description}.", context);
        return false;
    }
}
