namespace EngineApi;

/// <summary>The mixer's clock, for scheduling sounds. With a sound device it counts the sound that was mixed for the device, not the game's time.</summary>
public static class AudioSettings
{
    public static double dspTime => (double)Engine.current.Get<AudioModule>().mixer.clock / Mixer.Rate;

    public static int outputSampleRate => Mixer.Rate;
}
