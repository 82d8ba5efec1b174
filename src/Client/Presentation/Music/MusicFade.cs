namespace Client.Presentation;

/// <summary>Lets one piece of music go over into the next, also when the camera that it came from is gone with its scene.</summary>
internal sealed class MusicFade : ScriptBehaviour
{
    private const float Seconds = 1.2f;

    private AudioSource _leaving = null!;

    /// <summary>Where the music comes from, and what was last heard there.</summary>
    private AudioSource? _source;
    private AudioClip? _clip;
    private int _place;
    private float _volume;

    /// <summary>The same piece goes on where it was.</summary>
    public void GoOverTo(AudioClip? clip, AudioSource source)
    {
        var goesOn = clip == _clip;
        if (goesOn && source == _source && source.isPlaying)
        {
            return;
        }
        if (!goesOn)
        {
            Leave();
            AudioGroups.Music.volume = 0;
        }
        source.Stop();
        source.playOnAwake = false;
        source.loop = true;
        source.outputAudioMixerGroup = AudioGroups.Music;
        source.clip = clip;
        source.timeSamples = goesOn ? _place : 0;
        source.Play();
        (_source, _clip) = (source, clip);
    }

    /// <summary>Silence, at once.</summary>
    public void End()
    {
        if (_source != null)
        {
            _source.Stop();
        }
        _clip = null;
        _leaving.Stop();
    }

    protected override void Awake()
    {
        _leaving = gameObject.AddComponent<AudioSource>();
        _leaving.playOnAwake = false;
        _leaving.loop = true;
    }

    /// <summary>After a new scene had its chance to go on with the same piece.</summary>
    protected override void LateUpdate()
    {
        var step = Time.unscaledDeltaTime / Seconds;
        AudioGroups.Music.volume = Mathf.MoveTowards(AudioGroups.Music.volume, 1, step);
        _leaving.volume = Mathf.MoveTowards(_leaving.volume, 0, step);
        if (_leaving.volume <= 0 && _leaving.isPlaying)
        {
            _leaving.Stop();
        }
        if (_clip == null)
        {
            return;
        }
        if (_source != null && _source.isPlaying)
        {
            (_place, _volume) = (_source.timeSamples, _source.volume * AudioGroups.Music.volume);
        }
        else
        {
            Leave();
        }
    }

    private void Leave()
    {
        if (_clip == null)
        {
            return;
        }
        (_leaving.clip, _leaving.volume) = (_clip, _volume);
        _leaving.timeSamples = _place;
        _leaving.Play();
        _clip = null;
    }
}
