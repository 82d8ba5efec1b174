namespace EngineApi;

/// <summary>Muffles the audio sources of its object.</summary>
public sealed class AudioLowPassFilter : Behaviour
{
    /// <summary>In hertz; higher frequencies are muffled.</summary>
    public float cutoffFrequency { get; set; } = 5000;

    public float lowpassResonanceQ { get; set; } = 1;

    /// <summary>
    /// Replaces the fixed frequency by a curve: the fraction of the highest cutoff frequency, 0 to 1, over the distance, as a fraction of the source's
    /// maximum distance.
    /// </summary>
    public AnimationCurve? customCutoffCurve { get; set; }

    internal float CutoffAt(float distanceFraction) =>
        customCutoffCurve is null ? cutoffFrequency : customCutoffCurve.Evaluate(distanceFraction) * AudioModule.MaxCutoff;
}
