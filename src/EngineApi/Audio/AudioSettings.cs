namespace EngineApi;

/// <summary>The clock of the mixer. With a sound device it counts the sound that was passed on, not the game's time, so use it to schedule sounds.</summary>
public static class AudioSettings
{
    public static double dspTime => (double)Engine.current.Get<AudioModule>().mixer.clock / Mixer.Rate;

    public static int outputSampleRate => Mixer.Rate;
}
