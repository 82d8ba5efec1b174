namespace EngineApi;

/// <summary>The sound's own clock. It counts the sound that was really put out, so it is the one to schedule by.</summary>
public static class AudioSettings
{
    public static double dspTime => (double)Engine.current.Get<AudioModule>().mixer.clock / Mixer.Rate;

    public static int outputSampleRate => Mixer.Rate;
}
