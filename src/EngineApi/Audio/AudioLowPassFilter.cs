namespace EngineApi;

/// <summary>Muffles the audio sources of its object.</summary>
public sealed class AudioLowPassFilter : Behaviour
{
    /// <summary>Hertz above which little is left.</summary>
    public float cutoffFrequency { get; set; } = 5000;

    public float lowpassResonanceQ { get; set; } = 1;

    /// <summary>In place of one frequency: over the distance (1 is the source's greatest) how much is let through, 0 to 1.</summary>
    public AnimationCurve? customCutoffCurve { get; set; }

    internal float CutoffAt(float distance) => customCutoffCurve is null ? cutoffFrequency : customCutoffCurve.Evaluate(distance) * AudioModule.HighestCutoff;
}
