namespace EngineApi;

/// <summary>Sounds with a common loudness: the music, the effects.</summary>
public sealed class AudioMixerGroup
{
    internal AudioMixerGroup(string name) => this.name = name;

    public string name { get; }

    public float volume { get; set; } = 1;

    /// <summary>What begins in it stays as loud as it is when much sounds at once; all others together are turned down.</summary>
    public bool isSteady { get; set; }

    /// <summary>The group of this name; it comes into being when it is first asked for.</summary>
    public static AudioMixerGroup Find(string name) => Engine.current.Get<AudioModule>().FindGroup(name);
}
