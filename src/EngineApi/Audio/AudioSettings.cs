namespace EngineApi;

/// <summary>The clock of the audio output. It counts the sound that was really played, so use it to schedule sounds.</summary>
public static class AudioSettings
{
    public static double dspTime => (double)Engine.current.Get<AudioModule>().mixer.clock / Mixer.Rate;

    public static int outputSampleRate => Mixer.Rate;
}
