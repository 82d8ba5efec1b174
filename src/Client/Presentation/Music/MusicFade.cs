namespace Client.Presentation;

/// <summary>Cross-fades two tracks, even while scenes load and the camera that has played the first track is destroyed.</summary>
internal sealed class MusicFade : ScriptBehaviour
{
    private const float FadeOutSeconds = 1.2f;

    /// <summary>Shorter than the fade-out: with both tracks at half their volume, the music would become quieter for a moment.</summary>
    private const float FadeInSeconds = 0.4f;

    /// <summary>A frame in which a scene was loaded is long, but none of the fading was heard in it.</summary>
    private const float MaxStepSeconds = 0.05f;

    /// <summary>Plays the track that fades out, or the current one after its camera has been destroyed.</summary>
    private AudioSource _ownSource = null!;

    private AudioSource? _currentSource;

    /// <summary>The next track, until it has been decoded. Meanwhile the current one goes on.</summary>
    private (AudioClip? Clip, AudioSource Source)? _next;

    /// <summary>Plays another track. If the same one is playing already, it just continues.</summary>
    public void FadeTo(AudioClip? clip, AudioSource source)
    {
        clip?.Prepare();
        _next = (clip, source);
        StartNext();
    }

    /// <summary>Stops the music at once.</summary>
    public void End()
    {
        _currentSource.Alive()?.Stop();
        _ownSource.Stop();
        _next = null;
    }

    protected override void Awake()
    {
        _ownSource = gameObject.AddComponent<AudioSource>();
        _ownSource.playOnAwake = false;
        AudioGroups.Music.ignoresLoudnessLimit = true;
    }

    /// <summary>In LateUpdate, since a new scene may continue with the same track.</summary>
    protected override void LateUpdate()
    {
        StartNext();
        var passed = Math.Min(Time.unscaledDeltaTime, MaxStepSeconds);
        AudioGroups.Music.volume = Mathf.MoveTowards(AudioGroups.Music.volume, 1, passed / FadeInSeconds);
        if (_next is null || _currentSource.Alive() is { isPlaying: true })
        {
            _ownSource.volume = Mathf.MoveTowards(_ownSource.volume, 0, passed / FadeOutSeconds);
        }
        if (_ownSource.volume <= 0)
        {
            _ownSource.Stop();
        }
    }

    private void StartNext()
    {
        if (_next is not var (clip, source) || clip is { isReady: false })
        {
            return;
        }
        _next = null;
        if (source == null)
        {
            return;
        }
        var current = _currentSource.Alive() is { isPlaying: true } playing ? playing : _ownSource;
        var wanted = source.volume;
        if (current == source && current.clip == clip)
        {
            return;
        }
        source.outputAudioMixerGroup = AudioGroups.Music;
        if (current.isPlaying && current.clip == clip)
        {
            current.HandOverTo(source);
            AudioGroups.Music.volume = wanted > 0 ? Mathf.Clamp01(source.volume / wanted) : 1;
        }
        else
        {
            current.HandOverTo(_ownSource);
            source.clip = clip;
            source.timeSamples = 0;
            source.Play();
            AudioGroups.Music.volume = 0;
        }
        source.volume = wanted;
        (source.loop, source.playOnAwake, source.successor) = (true, false, _ownSource);
        _currentSource = source;
    }
}
