namespace EngineApi;

/// <summary>Sounds with a common loudness: the music, the effects.</summary>
public sealed class AudioMixerGroup
{
    internal AudioMixerGroup(string name) => this.name = name;

    public string name { get; }

    public float volume { get; set; } = 1;

    /// <summary>The group of this name; it comes into being when it is first asked for.</summary>
    public static AudioMixerGroup Find(string name) => Engine.current.Get<AudioModule>().FindGroup(name);
}
