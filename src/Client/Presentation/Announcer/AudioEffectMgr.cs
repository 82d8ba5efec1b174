using System.Collections;
using Client.Core;
using Client.Data;

namespace Client.Presentation;

/// <summary>
/// The announcer. Events with <see cref="AudioEffectInfo.playInQueue"/> wait for the end of the current one: only the latest waits, and it is dropped
/// when it gets too old. Other events are played at once. Any event may have a delay, which comes first.
/// </summary>
public sealed class AudioEffectMgr : SceneSingleton<AudioEffectMgr>
{
    private AudioSource? _audioSource;
    internal AudioEvents curAudioEvent { get; private set; }
    private double _curAudioEnd;
    private AudioEvents _nextAudioEvent;
    private double _nextAudioQueuedAt;

    /// <summary>Real seconds after which a waiting event is dropped.</summary>
    public float queueAbandonTime = 2;

    public void PostAudioEvent(AudioEvents audioEvent)
    {
        if (AudioEffectInfo.Find(audioEvent) is not { } info)
        {
            return;
        }
        if (info.delayTime > 0)
        {
            StartCoroutine(HandleLater(audioEvent, info.delayTime));
        }
        else
        {
            Handle(audioEvent);
        }
    }

    protected override void Awake()
    {
        if (ins is not null)
        {
            DestroyImmediate(gameObject);
            return;
        }
        base.Awake();
        this.KeepAcrossScenes();
    }

    protected override void Start() => _audioSource = GetComponent<AudioSource>();

    protected override void Update()
    {
        if (curAudioEvent == AudioEvents.none || Time.unscaledTime < _curAudioEnd)
        {
            return;
        }
        var next = _nextAudioEvent;
        curAudioEvent = _nextAudioEvent = AudioEvents.none;
        if (Time.unscaledTime - _nextAudioQueuedAt < queueAbandonTime)
        {
            Play(next);
        }
    }

    /// <summary>Explosions and new weapons are too common to wait for the end of the same announcement.</summary>
    private static bool IsRepetition(AudioEvents audioEvent, AudioEvents playing) =>
        audioEvent == playing && audioEvent is (AudioEvents.weaponSpawn or AudioEvents.Explosion);

    private IEnumerator HandleLater(AudioEvents audioEvent, float seconds)
    {
        yield return new WaitForSeconds(seconds);
        Handle(audioEvent);
    }

    private void Handle(AudioEvents audioEvent)
    {
        if (AudioEffectInfo.Find(audioEvent) is not { } info)
        {
            return;
        }
        if (!info.playInQueue || curAudioEvent == AudioEvents.none)
        {
            Play(audioEvent);
        }
        else if (!IsRepetition(audioEvent, curAudioEvent))
        {
            (_nextAudioEvent, _nextAudioQueuedAt) = (audioEvent, Time.unscaledTime);
        }
    }

    private void Play(AudioEvents audioEvent)
    {
        if (_audioSource != null && Settings.ins is { } settings && AudioEffectInfo.Find(audioEvent) is { } info
            && Load(audioEvent, info) is { } clip)
        {
            _audioSource.PlayOneShot(clip, settings.soundEffect);
            (curAudioEvent, _curAudioEnd) = (audioEvent, Time.unscaledTime + clip.length);
        }
    }

    private static AudioClip? Load(AudioEvents audioEvent, AudioEffectInfo info)
    {
        var name = info.audioNames[Random.Range(0, info.audioNames.Length)];
        return name.Length == 0 ? null
            : audioEvent == AudioEvents.Explosion ? WeaponsLoader.ins?.Load<AudioClip>(info.audioPath, $"{info.audioPath}/{name}")
            : AudioLoader.ins?.LoadAudio(info.audioPath, name);
    }
}
