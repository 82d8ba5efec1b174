namespace EngineApi;

/// <summary>
/// Keeps infinite, undefined and extremely large numbers out of the physics, where a single one would spread to everything that it
/// touches.
/// </summary>
internal static class FiniteCheck
{
    private const float Largest = 1e8f;

    /// <summary>False, with an error in the log, for a value that must not be used.</summary>
    public static bool Accept(float value, string what, Object? context = null) => Math.Abs(value) < Largest || Refuse(what, context);

    public static bool Accept(Vector3 value, string what, Object? context = null) => IsFinite(value) || Refuse(what, context);

    public static bool IsFinite(Vector3 v) => v.sqrMagnitude < Largest * Largest;

    public static bool IsFinite(Quaternion q) => float.IsFinite(q.x + q.y + q.z + q.w);

    private static bool Refuse(string what, Object? context)
    {
        Debug.LogError($"Physics: ignored an infinite or invalid {what}.", context);
        return false;
    }
}
