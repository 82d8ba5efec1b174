/*
 * Filters one channel by recursion: each output is computed from the last three inputs and the
 * last two outputs. SetCutoff must come before Process, since the factors start at zero, and each
 * channel needs its own instance.
 */
namespace EngineApi;

/// <summary>Removes frequencies above a limit; a resonance above 1 emphasizes those near it.</summary>
internal sealed class LowPass
{
    private float _cutoff;
    private float _resonance;
    private float _inputFactor;
    private float _lastOutput;
    private float _outputBeforeLast;
    private float _lastInput;
    private float _inputBeforeLast;
    private float _a1;
    private float _a2;

    /// <summary>
    /// Forgets the signal but keeps the factors, which still match the stored cutoff.
    /// </summary>
    public void Clear() => _lastInput = _inputBeforeLast = _lastOutput = _outputBeforeLast = 0;

    public void SetCutoff(float cutoff, float resonance)
    {
        if (cutoff == _cutoff && resonance == _resonance)
        {
            return;
        }
        (_cutoff, _resonance) = (cutoff, resonance);
        // The upper limit, 19845 Hz, keeps the angle below half a turn, so that sine and width
        // stay positive.
        var angle = MathF.Tau * Math.Clamp(cutoff, 10, Mixer.Rate * 0.45f) / Mixer.Rate;
        var (sine, cosine) = MathF.SinCos(angle);
        // A resonance of 1 gives the sharpest edge that emphasizes no frequency.
        var width = sine / (2 * 0.7071f * Math.Max(0.1f, resonance));
        // Scaled so that a constant input keeps its level: at 11025 Hz and resonance 1, 4 * 0.2929
        // / (1 + 0 + 0.1716) is 1.
        _inputFactor = (1 - cosine) / 2 / (1 + width);
        _a1 = -2 * cosine / (1 + width);
        _a2 = (1 - width) / (1 + width);
    }

    public float Process(float sample)
    {
        var result = _inputFactor * (sample + 2 * _lastInput + _inputBeforeLast) - _a1 * _lastOutput - _a2 * _outputBeforeLast;
        (_inputBeforeLast, _lastInput) = (_lastInput, sample);
        (_outputBeforeLast, _lastOutput) = (_lastOutput, result);
        return result;
    }
}
