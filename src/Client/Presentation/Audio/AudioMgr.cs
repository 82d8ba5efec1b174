using Client.Core;

namespace Client.Presentation;

/// <summary>The volumes from the settings, and sounds that belong to one object.</summary>
public sealed class AudioMgr : ScriptBehaviour
{
    private const string Sounds = "Sounds";
    private const float NotRead = -1;

    /// <summary>A source on this object or below it, if there is one. It only gets the stored volume: sounds play on other objects.</summary>
    private static AudioSource? s_source;

    /// <summary>The stored volume of effects, used while there are no <see cref="Settings"/>.</summary>
    private static float s_storedVolume = NotRead;

    /// <summary>The sounds that scripts have registered, by name.</summary>
    internal static Dictionary<string, AudioInfo> m_pAudioInfoDict { get; } = [];

    /// <summary>The volume of effects.</summary>
    public static float GetVolume()
    {
        if (Settings.ins is { } settings)
        {
            s_storedVolume = NotRead;
            return settings.soundEffect;
        }
        if (s_storedVolume == NotRead)
        {
            s_storedVolume = StoredVolume.Effects;
            if (s_source != null)
            {
                s_source.volume = s_storedVolume;
            }
        }
        return s_storedVolume;
    }

    /// <summary>The volume of music.</summary>
    public static float GetBGMVolume() => Settings.ins is { } settings ? settings.volume : StoredVolume.Music;

    /// <summary>Sounds on one object never overlap: while one plays, others are dropped.</summary>
    public static void PlayInGameSound(GameObject on, string clipName) => Play(on, AudioLoader.ins?.LoadAudio(Sounds, clipName));

    public static void PlayInGameSound(GameObject? on, IReadOnlyList<AudioClip>? clips)
    {
        if (on != null && clips is { Count: > 0 })
        {
            Play(on, clips[Random.Range(0, clips.Count)]);
        }
    }

    /// <summary>Does nothing: controls make their own sounds, so these would be heard twice.</summary>
    public static void PlayUISound(string clipName)
    {
    }

    /// <summary>Only stores the description of a sound: nothing plays it.</summary>
    public static void RegisterSingletonAudio(string path, string clipName, float delay) =>
        m_pAudioInfoDict[clipName] = new AudioInfo(path, clipName, delay);

    protected override void Awake() => this.KeepAcrossScenes();

    protected override void Start() => s_source = GetComponentInChildren<AudioSource>(true);

    protected override void OnDestroy()
    {
        (s_source, s_storedVolume) = (null, NotRead);
        m_pAudioInfoDict.Clear();
    }

    private static void Play(GameObject on, AudioClip? clip)
    {
        var source = on.FetchComponent<AudioSource>();
        if (source.isPlaying || clip == null)
        {
            return;
        }
        source.playOnAwake = false;
        source.volume = GetVolume();
        source.clip = clip;
        source.Play();
    }
}

/// <summary>A sound as scripts register it; the delay is in seconds.</summary>
internal sealed record AudioInfo(string sAudioClipPath, string sAudioClipName, float fDelay);
