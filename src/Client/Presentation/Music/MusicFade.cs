namespace Client.Presentation;

/// <summary>Cross-fades two pieces of music, even while scenes load and the camera that has played the first one is destroyed.</summary>
internal sealed class MusicFade : ScriptBehaviour
{
    private const float SecondsToLeave = 1.2f;

    /// <summary>Shorter: with both pieces at half their volume there would be a gap.</summary>
    private const float SecondsToCome = 0.4f;

    /// <summary>A frame in which a scene was loaded is long, but none of the fading was heard in it.</summary>
    private const float LongestStep = 0.05f;

    /// <summary>Plays the piece that fades out, or that has lost its camera.</summary>
    private AudioSource _leaving = null!;

    private AudioSource? _source;

    /// <summary>The next piece, while it isn't ready. Until then the present one goes on.</summary>
    private (AudioClip? Clip, AudioSource Source)? _next;

    /// <summary>If the piece is the same, it goes on where it is.</summary>
    public void GoOverTo(AudioClip? clip, AudioSource source)
    {
        clip?.Prepare();
        _next = (clip, source);
        GoOver();
    }

    /// <summary>Silence, at once.</summary>
    public void End()
    {
        _source.Alive()?.Stop();
        _leaving.Stop();
        _next = null;
    }

    protected override void Awake()
    {
        _leaving = gameObject.AddComponent<AudioSource>();
        _leaving.playOnAwake = false;
        AudioGroups.Music.isSteady = true;
    }

    /// <summary>In LateUpdate, since a new scene may go on with the same piece.</summary>
    protected override void LateUpdate()
    {
        GoOver();
        var passed = Math.Min(Time.unscaledDeltaTime, LongestStep);
        AudioGroups.Music.volume = Mathf.MoveTowards(AudioGroups.Music.volume, 1, passed / SecondsToCome);
        if (_next is null || _source.Alive() is { isPlaying: true })
        {
            _leaving.volume = Mathf.MoveTowards(_leaving.volume, 0, passed / SecondsToLeave);
        }
        if (_leaving.volume <= 0)
        {
            _leaving.Stop();
        }
    }

    private void GoOver()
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
        var present = _source.Alive() is { isPlaying: true } playing ? playing : _leaving;
        var wanted = source.volume;
        if (present == source && present.clip == clip)
        {
            return;
        }
        source.outputAudioMixerGroup = AudioGroups.Music;
        if (present.isPlaying && present.clip == clip)
        {
            present.GiveTo(source);
            AudioGroups.Music.volume = wanted > 0 ? Mathf.Clamp01(source.volume / wanted) : 1;
        }
        else
        {
            present.GiveTo(_leaving);
            source.clip = clip;
            source.timeSamples = 0;
            source.Play();
            AudioGroups.Music.volume = 0;
        }
        source.volume = wanted;
        (source.loop, source.playOnAwake, source.heir) = (true, false, _leaving);
        _source = source;
    }
}
