namespace EngineApi;

/// <summary>
/// The ears. The last one that was switched on hears: sounds get quieter with the distance from its object, and come from the side
/// on which they are as it looks.
/// </summary>
public sealed class AudioListener : Behaviour
{
    /// <summary>The loudness of everything.</summary>
    public static float volume
    {
        get => Engine.current.Get<AudioModule>().volume;
        set => Engine.current.Get<AudioModule>().volume = Mathf.Clamp01(value);
    }

    /// <summary>The one that hears; null when none does.</summary>
    public static AudioListener? current => Engine.current.Get<AudioModule>().listener;

    private protected override void OnWorkingStarted() => Engine.current.Get<AudioModule>().listeners.Add(this);

    private protected override void OnWorkingStopped() => Engine.current.Get<AudioModule>().listeners.Remove(this);
}
