namespace EngineApi;

/// <summary>
/// The position from which sounds are heard: they get quieter with the distance from it, and are panned according to the listener's rotation. Of several
/// listeners, the one that was enabled last counts.
/// </summary>
public sealed class AudioListener : Behaviour
{
    /// <summary>The master volume.</summary>
    public static float volume
    {
        get => Engine.current.Get<AudioModule>().volume;
        set => Engine.current.Get<AudioModule>().volume = Mathf.Clamp01(value);
    }

    /// <summary>The listener that counts; null if there is none.</summary>
    public static AudioListener? current => Engine.current.Get<AudioModule>().listener;

    private protected override void OnActivated() => Engine.current.Get<AudioModule>().listeners.Add(this);

    private protected override void OnDeactivated() => Engine.current.Get<AudioModule>().listeners.Remove(this);
}
