namespace EngineApi;

/// <summary>How the position of a sound affects its volume and panning.</summary>
internal static class SpatialSound
{
    /// <summary>Sounds much nearer than this are heard from the middle, so that a step to the side doesn't make them jump from ear to ear.</summary>
    private const float CenterRadius = 15;

    public static float GetLoudness(AudioSource source, float distance)
    {
        var minDistance = Math.Max(0.01f, source.minDistance);
        var maxDistance = Math.Max(minDistance + 0.01f, source.maxDistance);
        return source.rolloffMode switch
        {
            AudioRolloffMode.Custom when source.customRolloffCurve is { } curve => Mathf.Clamp01(curve.Evaluate(Mathf.Clamp01(distance / maxDistance))),
            AudioRolloffMode.Logarithmic => minDistance / Math.Clamp(distance, minDistance, maxDistance),
            _ => 1 - Mathf.InverseLerp(minDistance, maxDistance, distance),
        };
    }

    /// <summary>-1 for left to 1 for right, for a position in the listener's space.</summary>
    public static float GetPan(Vector3 localPosition) => localPosition.x / MathF.Sqrt(localPosition.sqrMagnitude + CenterRadius * CenterRadius);
}
