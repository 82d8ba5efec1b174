using Client.Core;
using Client.Sdk;

namespace Client.Presentation;

/// <summary>Exists in every scene of the game, and applies the player's settings and what all scenes have in common.</summary>
public sealed class Settings : SceneSingleton<Settings>, IGameSound
{
    private const string VolumeKey = "volume";
    private const string EffectVolumeKey = "soundEffect";
    private const string ControlOpacityKey = "alphaValue";

    /// <summary>The volume that effects get back after a pause; null while sound isn't paused.</summary>
    private float? _volumeBeforePause;
    private float _soundEffect;

    /// <summary>The audio listener for the time in which no scene has one of its own.</summary>
    public static AudioListener? GlobalAudioListener => SceneAudioListener.Global;

    public static QualityLevel _QualityLevel => GraphicsQuality.Level;

    /// <summary>This scene's audio listener.</summary>
    [NotCloned]
    public GameObject? AudioListenerFollow { get; private set; }

    /// <summary>The volume of music, except while sound is paused.</summary>
    [NotCloned]
    public float volume { get; private set; }

    /// <summary>The current volume of effects.</summary>
    [NotCloned]
    public float soundEffect
    {
        get => _soundEffect;
        private set => AudioGroups.Effects.volume = _soundEffect = value;
    }

    /// <summary>The stored opacity of the touch controls. The game itself doesn't apply it.</summary>
    public float alphaValue => Preferences.GetFloat(ControlOpacityKey);

    /// <summary>The music's volume while sound is paused.</summary>
    public float PauseVolume { get; set; }

    /// <summary>Other players' voice messages are heard; in team modes, only those of teammates.</summary>
    [NotCloned]
    public bool _chat_enable { get; set; }

    /// <summary>Other players' emotes stay hidden.</summary>
    [NotCloned]
    public bool blockFacial { get; set; }

    /// <summary>Applies the stored preferences, and stores the defaults of missing ones.</summary>
    public void LoadPlayerPerfs()
    {
        SetDefault(VolumeKey, 1f);
        SetDefault(EffectVolumeKey, 1f);
        SetDefault(ControlOpacityKey, 1f);
        GraphicsQuality.ApplyStored();
        Preferences.Save();
        ApplyVolumes();
        _chat_enable = Preferences.GetInt("chat_on") == 1;
        blockFacial = Preferences.GetInt(nameof(blockFacial)) == 1;
    }

    public void ApplyVolumes()
    {
        SetMusicVolume(StoredVolume.Music);
        SetEffectVolume(StoredVolume.Effects);
    }

    public void SetMusicVolume(float value) => ApplyMusicVolume(volume = value * IGameSound.Scale);

    public void SetEffectVolume(float value)
    {
        value *= IGameSound.Scale;
        if (_volumeBeforePause is null)
        {
            soundEffect = value;
        }
        else
        {
            // A volume that is chosen during a pause applies after it.
            _volumeBeforePause = value;
        }
    }

    public void SetControlOpacity(float value)
    {
        Preferences.SetFloat(ControlOpacityKey, value);
        Preferences.Save();
    }

    public void SetQualityLevel(QualityLevel level) => GraphicsQuality.Choose(level);

    /// <summary>Silences the effects, and plays the music at <see cref="PauseVolume"/>.</summary>
    public void PauseAudio()
    {
        ApplyMusicVolume(PauseVolume);
        _volumeBeforePause ??= soundEffect;
        soundEffect = 0;
    }

    public void ResumeAudio()
    {
        ApplyMusicVolume(volume);
        soundEffect = _volumeBeforePause ?? soundEffect;
        _volumeBeforePause = null;
    }

    /// <summary>Lets the scene's audio listener follow an object; null puts it in the middle of the view.</summary>
    public static void SetAudioListenerParentTranform(Transform? target) => SceneAudioListener.ins?.Follow(target);

    /// <summary>Destroys this scene's audio listener.</summary>
    public void DestroyAudioListener() => DestroyImmediate(AudioListenerFollow);

    protected override void Awake()
    {
        Physics.gravity = new Vector3(0, -20, 0);
        base.Awake();
        IGameSound.Live = this;
        AudioListenerFollow = new GameObject("LocalAudioListener", typeof(AudioListener), typeof(SceneAudioListener));
        LoadPlayerPerfs();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (ReferenceEquals(IGameSound.Live, this))
        {
            IGameSound.Live = null;
        }
        DestroyAudioListener();
    }

    private static void ApplyMusicVolume(float volume)
    {
        if (Camera.main.Alive()?.GetComponent<AudioSource>() is { } source)
        {
            source.volume = volume;
        }
    }

    private static void SetDefault(string key, float value)
    {
        if (!Preferences.HasKey(key))
        {
            Preferences.SetFloat(key, value);
        }
    }
}
