namespace EngineApi;

/// <summary>Removes frequencies above a limit; a resonance above 1 emphasizes those near it.</summary>
internal sealed class LowPass
{
    private float _cutoff;
    private float _resonance;
    private float _in;
    private float _out1;
    private float _out2;
    private float _before1;
    private float _before2;
    private float _a1;
    private float _a2;

    public void Clear() => (_before1, _before2, _out1, _out2) = (0, 0, 0, 0);

    public void SetCutoff(float cutoff, float resonance)
    {
        if (cutoff == _cutoff && resonance == _resonance)
        {
            return;
        }
        (_cutoff, _resonance) = (cutoff, resonance);
        var angle = MathF.Tau * Math.Clamp(cutoff, 10, Mixer.Rate * 0.45f) / Mixer.Rate;
        var (sine, cosine) = MathF.SinCos(angle);
        // At a resonance of 1 the edge is as sharp as it can be without ringing.
        var width = sine / (2 * 0.7071f * Math.Max(0.1f, resonance));
        _in = (1 - cosine) / 2 / (1 + width);
        _a1 = -2 * cosine / (1 + width);
        _a2 = (1 - width) / (1 + width);
    }

    public float Process(float sample)
    {
        var result = _in * (sample + 2 * _before1 + _before2) - _a1 * _out1 - _a2 * _out2;
        (_before2, _before1) = (_before1, sample);
        (_out2, _out1) = (_out1, result);
        return result;
    }
}
