namespace EngineApi;

/// <summary>A connection to a sound server or a sound card.</summary>
internal interface IAudioOutput : IDisposable
{
    /// <summary>Plays interleaved left and right samples. Blocks until there is room for them; false if the device is gone.</summary>
    bool Play(ReadOnlySpan<float> samples);
}
