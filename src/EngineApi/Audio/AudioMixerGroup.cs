namespace EngineApi;

/// <summary>Sounds with a common volume, such as music or effects.</summary>
public sealed class AudioMixerGroup
{
    internal AudioMixerGroup(string name) => this.name = name;

    public string name { get; }

    public float volume { get; set; } = 1;

    /// <summary>Whether its sounds keep their loudness while all others are turned down, since too many play at once.</summary>
    public bool ignoresLoudnessLimit { get; set; }

    /// <summary>The group of this name, created when it is first requested.</summary>
    public static AudioMixerGroup GetOrCreate(string name) => Engine.current.Get<AudioModule>().GetOrCreateGroup(name);
}
