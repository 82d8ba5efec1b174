namespace EngineApi;

/// <summary>Plays a clip and other sounds, at its object's position or without one.</summary>
public sealed class AudioSource : Behaviour
{
    private readonly List<Voice> _oneShots = [];
    private Voice? _voice;
    private double _startPosition;

    public AudioClip? clip { get; set; }

    /// <summary>0 to 1.</summary>
    public float volume { get; set; } = 1;

    /// <summary>The speed: 2 plays an octave higher in half the time.</summary>
    public float pitch { get; set; } = 1;

    public bool loop { get; set; }

    public bool mute { get; set; }

    /// <summary>Whether the clip is played when the object becomes active.</summary>
    public bool playOnAwake { get; set; } = true;

    /// <summary>If too many sounds play at once, those with the lowest numbers are heard.</summary>
    public int priority { get; set; } = 128;

    /// <summary>-1 for left to 1 for right, for sounds without a position.</summary>
    public float panStereo { get; set; }

    /// <summary>0 for a sound without a position, 1 for one that depends on the listener's position.</summary>
    public float spatialBlend { get; set; }

    /// <summary>Replaces the fixed blend by a curve over the distance, as a fraction of <see cref="maxDistance"/>.</summary>
    public AnimationCurve? spatialBlendCurve { get; set; }

    public AudioRolloffMode rolloffMode { get; set; }

    /// <summary>The volume over the distance, as a fraction of <see cref="maxDistance"/>, for <see cref="AudioRolloffMode.Custom"/>.</summary>
    public AnimationCurve? customRolloffCurve { get; set; }

    /// <summary>Up to this distance from the listener, the source has its full volume.</summary>
    public float minDistance { get; set; } = 1;

    public float maxDistance { get; set; } = 500;

    public AudioMixerGroup? outputAudioMixerGroup { get; set; }

    /// <summary>The source that continues the clip when this one is disabled or ends with its scene.</summary>
    [NotCloned] public AudioSource? successor { get; set; }

    /// <summary>Whether the clip is playing or scheduled; one-shots don't count.</summary>
    public bool isPlaying => _voice is { isFinished: false, isPaused: false };

    /// <summary>The position in the clip; if it is set while nothing plays, the next start begins there.</summary>
    [NotCloned]
    public float time
    {
        get => clip == null ? 0 : (float)(Position / clip.frequency);
        set => Position = clip == null ? 0 : (double)value * clip.frequency;
    }

    /// <summary>Like <see cref="time"/>, but in sample frames.</summary>
    [NotCloned]
    public int timeSamples
    {
        get => (int)Position;
        set => Position = value;
    }

    private double Position
    {
        get => _voice is { isFinished: false } voice ? voice.position : _startPosition;
        set
        {
            if (_voice is { isFinished: false } voice)
            {
                voice.Seek(value);
            }
            else
            {
                _startPosition = value;
            }
        }
    }

    private static AudioModule Module => Engine.current.Get<AudioModule>();

    /// <summary>Plays the clip, from the start if it was already playing; resumes it if it was paused.</summary>
    public void Play()
    {
        if (_voice is { isPaused: true, isFinished: false })
        {
            UnPause();
        }
        else
        {
            Start(Module.mixer.clock);
        }
    }

    public void PlayDelayed(float seconds) => PlayScheduled(AudioSettings.dspTime + seconds);

    /// <summary>Starts exactly at a time of <see cref="AudioSettings.dspTime"/>.</summary>
    public void PlayScheduled(double dspTime) => Start(ToFrames(dspTime));

    /// <summary>Ends the clip exactly at a time of <see cref="AudioSettings.dspTime"/>.</summary>
    public void SetScheduledEndTime(double dspTime)
    {
        if (_voice is { } voice)
        {
            voice.endAt = ToFrames(dspTime);
        }
    }

    /// <summary>Plays a sound in addition to the clip. It keeps the pitch that it starts with, and can't be stopped on its own.</summary>
    /// <param name="position">Where it is heard, regardless of <see cref="spatialBlend"/>; null to place it like the clip.</param>
    public void PlayOneShot(AudioClip? clip, float volumeScale = 1, Vector3? position = null)
    {
        if (clip == null || !isActiveAndEnabled)
        {
            return;
        }
        var voice = Module.Rent();
        _oneShots.Add(voice);
        voice.isLooping = false;
        StartVoice(voice, clip, 0, Module.mixer.clock, volumeScale, position);
    }

    /// <summary>Lets another source continue the clip, without a gap. The other's volume then includes that of this source's group.</summary>
    public void HandOverTo(AudioSource other)
    {
        if (other == this)
        {
            return;
        }
        other.StopClip();
        (other.clip, other.loop, other.pitch) = (clip, loop, pitch);
        other.volume = volume * (outputAudioMixerGroup?.volume ?? 1);
        (other._voice, _voice) = (_voice, null);
    }

    public void Stop()
    {
        StopClip();
        foreach (var voice in _oneShots)
        {
            voice.Stop();
        }
    }

    public void Pause()
    {
        if (_voice is { } voice)
        {
            voice.isPaused = true;
        }
    }

    public void UnPause()
    {
        if (_voice is { } voice)
        {
            voice.isPaused = false;
        }
    }

    /// <summary>Called once a frame: updates the voices, and returns finished ones to the pool.</summary>
    internal void Refresh()
    {
        if (_voice is { } main)
        {
            if (main.isFinished)
            {
                Module.Return(main);
                _voice = null;
            }
            else
            {
                main.isLooping = loop;
                main.step = GetStep(main.clip);
                UpdateVoice(main);
            }
        }
        for (var i = _oneShots.Count - 1; i >= 0; i--)
        {
            var voice = _oneShots[i];
            if (voice.isFinished)
            {
                Module.Return(voice);
                _oneShots.RemoveAt(i);
            }
            else
            {
                UpdateVoice(voice);
            }
        }
    }

    /// <summary>The number of voices that it uses.</summary>
    internal int voiceCount => _oneShots.Count + (_voice is null ? 0 : 1);

    /// <summary>Whether it is silent because too many others have priority.</summary>
    internal bool isVirtual { get; set; }

    private protected override void OnActivated()
    {
        Module.Add(this);
        if (playOnAwake && clip != null)
        {
            Play();
        }
    }

    private protected override void OnDeactivated()
    {
        if (isPlaying && successor.Alive() is { isActiveAndEnabled: true } next)
        {
            HandOverTo(next);
        }
        Stop();
        Module.Remove(this);
        foreach (var voice in _oneShots)
        {
            Module.ReturnAfterFadeOut(voice);
        }
        _oneShots.Clear();
    }

    private void Start(long at)
    {
        var from = _startPosition;
        StopClip();
        if (clip == null || !isActiveAndEnabled)
        {
            return;
        }
        _voice = Module.Rent();
        _voice.isLooping = loop;
        StartVoice(_voice, clip, from, at, 1);
    }

    private void StopClip()
    {
        _startPosition = 0;
        if (_voice is { } voice)
        {
            _voice = null;
            voice.Stop();
            Module.ReturnAfterFadeOut(voice);
        }
    }

    private void StartVoice(Voice voice, AudioClip clip, double from, long at, float scale, Vector3? position = null)
    {
        voice.Begin(clip, from, at, outputAudioMixerGroup is { ignoresLoudnessLimit: true });
        voice.step = GetStep(clip);
        (voice.scale, voice.worldPosition) = (scale, position);
        UpdateVoice(voice);
        if (!voice.isLooping)
        {
            // Equal sounds that start together add up, so each further one is quieter.
            voice.scale *= clip.RegisterStart(Math.Max(voice.targetLeft, voice.targetRight), Time.unscaledTime);
            UpdateVoice(voice);
        }
        Module.mixer.Add(voice);
    }

    private void UpdateVoice(Voice voice)
    {
        voice.clip.Prepare();
        var loudness = mute || isVirtual ? 0 : Mathf.Clamp01(volume) * voice.scale * (outputAudioMixerGroup?.volume ?? 1) * Module.volume;
        var pan = panStereo;
        var distanceFraction = 0f;
        if (Module.listener is { } listener)
        {
            var away = (voice.worldPosition ?? transform.position) - listener.transform.position;
            var distance = away.magnitude;
            distanceFraction = Mathf.Clamp01(distance / Math.Max(maxDistance, 0.01f));
            var blend = voice.worldPosition is null ? Mathf.Clamp01(spatialBlendCurve?.Evaluate(distanceFraction) ?? spatialBlend) : 1;
            if (blend > 0)
            {
                loudness *= Mathf.Lerp(1, SpatialSound.GetLoudness(this, distance), blend);
                pan = Mathf.Lerp(pan, SpatialSound.GetPan(listener.transform.InverseTransformDirection(away)), blend);
            }
        }
        voice.targetLeft = loudness * Math.Min(1, 1 - pan);
        voice.targetRight = loudness * Math.Min(1, 1 + pan);
        var filter = GetComponent<AudioLowPassFilter>();
        var isFiltered = filter is { isActiveAndEnabled: true };
        voice.cutoff = isFiltered ? filter!.CutoffAt(distanceFraction) : float.PositiveInfinity;
        voice.resonance = isFiltered ? filter!.lowpassResonanceQ : 1;
    }

    private double GetStep(AudioClip clip) => Math.Max(0, pitch) * clip.frequency / Mixer.Rate;

    private static long ToFrames(double dspTime) => (long)Math.Round(dspTime * Mixer.Rate);
}
