using System.Globalization;
using Client.Core;
using Client.Sdk;

namespace Client.Presentation;

/// <summary>
/// In every scene of the game: puts the player's choices into force, sets what holds in all scenes, and keeps one ear in the world, which
/// goes with the player's fighter while there is one.
/// </summary>
public sealed class Settings : SceneSingleton<Settings>, IGameSound
{
    private const string Volume = "volume";
    private const string EffectVolume = "soundEffect";
    private const string Quality = "QualitySetting";

    /// <summary>"Good" is also stored for those who have never chosen.</summary>
    private const string QualityChosen = "QualityChosen";

    private const string ControlOpacity = "alphaValue";

    private static QualityLevel s_qualityLevel = QualityLevel.Ultimate;

    /// <summary>The effects' volume before the pause; null when there is none.</summary>
    private float? _tempSoundEffect;
    private float _soundEffect;

    /// <summary>Hears the game while no scene has an ear of its own.</summary>
    public static AudioListener? GlobalAudioListener { get; private set; }

    /// <summary>The player's choice; without one, what is drawn.</summary>
    public static QualityLevel _QualityLevel
    {
        get => !QualitySettings.isChosen && s_qualityLevel == QualityLevel.Normal ? (QualityLevel)(3 - QualitySettings.GetQualityLevel()) : s_qualityLevel;
        private set => s_qualityLevel = value;
    }

    /// <summary>This scene's ear.</summary>
    [NotCopied]
    public GameObject? AudioListenerFollow { get; private set; }

    /// <summary>What music and effects are played at now.</summary>
    [NotCopied]
    public float volume { get; private set; }

    [NotCopied]
    public float soundEffect
    {
        get => _soundEffect;
        private set => AudioGroups.Effects.volume = _soundEffect = value;
    }

    [NotCopied]
    public float alphaValue { get; private set; } = 1;

    /// <summary>The music's volume while sound is paused.</summary>
    public float PauseVolume { get; set; }

    [NotCopied]
    public bool _chat_enable { get; set; }

    /// <summary>Other players' emotes stay hidden.</summary>
    [NotCopied]
    public bool blockFacial { get; set; }

    private static AudioSource? MusicSource => Camera.main is { } camera ? camera.GetComponent<AudioSource>() : null;

    public void LoadPlayerPerfs()
    {
        SetWhenMissing(Volume, 1f);
        SetWhenMissing(EffectVolume, 1f);
        SetWhenMissing(ControlOpacity, 1f);
        if (!Preferences.HasKey(Quality))
        {
            Preferences.SetInt(Quality, 4 - (int)QualityLevel.Normal);
        }
        Preferences.Save();
        if (Preferences.GetInt(Quality) is >= 1 and <= 3 and var stored)
        {
            s_qualityLevel = (QualityLevel)(4 - stored);
            if (s_qualityLevel != QualityLevel.Normal || Preferences.GetInt(QualityChosen) == 1)
            {
                QualitySettings.SetQualityLevel(stored - 1);
            }
            else
            {
                QualitySettings.ForgetChoice();
            }
        }
        ApplyVolumes();
        alphaValue = Preferences.GetFloat(ControlOpacity);
        _chat_enable = Preferences.GetInt("chat_on") == 1;
        blockFacial = Preferences.GetInt(nameof(blockFacial)) == 1;
    }

    public void SetMusicVolume(float value)
    {
        volume = value * VoiceController.Live.VolumeScale;
        if (MusicSource is { } source)
        {
            source.volume = volume;
        }
    }

    public void SetEffectVolume(float value) => soundEffect = value * VoiceController.Live.VolumeScale;

    public void SetControlOpacity(float value)
    {
        alphaValue = value;
        Preferences.SetFloat(ControlOpacity, value);
        Preferences.Save();
    }

    public void SetQualityLevel(QualityLevel level)
    {
        _QualityLevel = level;
        if (level is QualityLevel.Ultimate or QualityLevel.Normal or QualityLevel.Low)
        {
            Preferences.SetInt(Quality, 4 - (int)level);
            Preferences.SetInt(QualityChosen, 1);
            Preferences.Save();
            QualitySettings.SetQualityLevel(3 - (int)level);
        }
    }

    /// <summary>Quiet, while the microphone listens.</summary>
    public void PauseAudio()
    {
        if (MusicSource is { } source)
        {
            source.volume = PauseVolume;
        }
        _tempSoundEffect ??= soundEffect;
        soundEffect = 0;
    }

    public void ResumeAudio()
    {
        if (MusicSource is { } source)
        {
            source.volume = volume;
        }
        soundEffect = _tempSoundEffect ?? soundEffect;
        _tempSoundEffect = null;
    }

    /// <summary>Lets the scene's ear go with something; with nothing it stays where it is.</summary>
    public static void SetAudioListenerParentTranform(Transform? who)
    {
        if (ins is not { } settings)
        {
            return;
        }
        if (settings.AudioListenerFollow != null)
        {
            // Not as a child: it has to outlive whom it follows.
            settings.AudioListenerFollow.GetComponent<FollowPosition>()!.transformFollowed = who;
            if (who != null)
            {
                settings.AudioListenerFollow.transform.position = who.position;
            }
        }
        SetGlobalListener(false);
    }

    /// <summary>Takes this scene's ear away; the global one hears again, unless another scene has its own.</summary>
    public void DestroyAudioListener()
    {
        DestroyImmediate(AudioListenerFollow);
        AudioListenerFollow = null;
        SetGlobalListener(ins is not { } other || other == this);
    }

    /// <summary>A moment in Unix seconds on this place's calendar: year-month-day, for "YYMMDDHHMMSS" with the time.</summary>
    public static string GetDateFromTimeStamp(string timeStamp, string type)
    {
        var when = DateTimeOffset.FromUnixTimeSeconds(long.Parse(timeStamp, CultureInfo.InvariantCulture)).LocalDateTime;
        return type switch
        {
            "YYMMDDHHMMSS" => when.ToString("yyyy-M-d   HH:mm:ss", CultureInfo.InvariantCulture),
            "YYMMDD" => when.ToString("yyyy-M-d", CultureInfo.InvariantCulture),
            _ => "",
        };
    }

    protected override void Awake()
    {
        Physics.gravity = new Vector3(0, -20, 0);
        if (GlobalAudioListener == null)
        {
            var ear = new GameObject("GlobalAudioListener");
            DontDestroyOnLoad(ear);
            GlobalAudioListener = ear.AddComponent<AudioListener>();
        }
        ins?.DestroyAudioListener();
        SetGlobalListener(false);
        base.Awake();
        IGameSound.Live = this;
        AudioListenerFollow = new GameObject("LocalAudioListener", typeof(AudioListener), typeof(FollowPosition));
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

    private static void SetGlobalListener(bool hears)
    {
        if (GlobalAudioListener != null)
        {
            GlobalAudioListener.enabled = hears;
        }
    }

    private static void SetWhenMissing(string key, float value)
    {
        if (!Preferences.HasKey(key))
        {
            Preferences.SetFloat(key, value);
        }
    }

    public void ApplyVolumes()
    {
        SetMusicVolume(StoredVolume.Music);
        SetEffectVolume(StoredVolume.Effects);
    }
}
