namespace Sounds;

/// <summary>The reverb of a room: eight comb filters, followed by four all-pass filters.</summary>
/// <param name="spread">Samples by which all delays are longer, so that left and right differ.</param>
internal sealed class Reverb(double seconds, int spread = 0)
{
    private static readonly int[] s_combLengths = [1116, 1188, 1277, 1356, 1422, 1491, 1557, 1617];
    private static readonly int[] s_allPassLengths = [556, 441, 341, 225];

    /// <summary>Returns the reverb alone, without the dry sound, and longer by the tail.</summary>
    public float[] Run(float[] dry, int tail)
    {
        var wet = new float[dry.Length + tail];
        foreach (var length in s_combLengths)
        {
            var delayLine = new double[length + spread];
            var feedback = Math.Pow(0.001, delayLine.Length / (seconds * Sound.Rate));
            var damped = 0.0;
            for (var i = 0; i < wet.Length; i++)
            {
                ref var echo = ref delayLine[i % delayLine.Length];
                wet[i] += (float)echo / s_combLengths.Length;
                damped = echo * 0.75 + damped * 0.25;
                echo = (i < dry.Length ? dry[i] : 0) + damped * feedback;
            }
        }
        foreach (var length in s_allPassLengths)
        {
            var delayLine = new double[length + spread];
            for (var i = 0; i < wet.Length; i++)
            {
                ref var echo = ref delayLine[i % delayLine.Length];
                var input = wet[i] + echo * 0.5;
                wet[i] = (float)(echo - input * 0.5);
                echo = input;
            }
        }
        return wet;
    }
}
