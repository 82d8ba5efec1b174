namespace EngineApi;

/// <summary>One way to loudspeakers.</summary>
internal interface ISoundCard : IDisposable
{
    /// <summary>Left and right samples in turn. Waits until there is room for them; false when the loudspeakers are gone.</summary>
    bool Play(ReadOnlySpan<float> samples);
}
