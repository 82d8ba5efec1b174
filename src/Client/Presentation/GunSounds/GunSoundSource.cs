using System.Collections;

namespace GunSounds;

/// <summary>Plays the sounds of a fighter's gun. Loops begin and end between two shots, exact to the sample.</summary>
public sealed class GunSoundSource : ScriptBehaviour
{
    private GunSoundSourceElement[] _elements = [];
    private GunSoundSetting? _playedSetting;
    private ulong _audibleElementMask;
    private double _startTime;
    private float _shotLoopInterval;

    /// <summary>An endless loop is playing, which <see cref="Stop"/> has to end.</summary>
    private bool _needStop;

    /// <summary>The component for which the endless loop is played.</summary>
    private Behaviour? _owner;

    private AudioMixerGroup? _outputAudioMixerGroup;
    private int _priority = 128;
    private float _maxDistance = 500;
    private float _volume = 1;
    private float _reverbVolume = 1;

    /// <summary>The sounds to play; a change applies from the next call of <see cref="Play()"/>.</summary>
    public GunSoundSetting? setting { get; set; }

    /// <summary>The number of shots that <see cref="Play()"/> plays.</summary>
    public int shot { get; set; }

    public bool playOnAwake { get; set; }

    /// <summary>Destroys the object when the sound has ended.</summary>
    public bool destroyAfterStop { get; set; }

    /// <summary>The volume over the distance to the listener, where 1 is the greatest distance.</summary>
    public AnimationCurve rolloff { get; set; } = AnimationCurve.Linear(0, 1, 1, 0);

    public EnvironmentType environmentType { get; set; }

    public float volume
    {
        get => _volume;
        set
        {
            _volume = Mathf.Clamp01(value);
            UpdateVolume();
        }
    }

    public float reverbVolume
    {
        get => _reverbVolume;
        set
        {
            _reverbVolume = Mathf.Clamp01(value);
            UpdateVolume();
        }
    }

    public AudioMixerGroup? outputAudioMixerGroup
    {
        get => _outputAudioMixerGroup;
        set => Change(ref _outputAudioMixerGroup, value);
    }

    public int priority
    {
        get => _priority;
        set => Change(ref _priority, value);
    }

    public float maxDistance
    {
        get => _maxDistance;
        set => Change(ref _maxDistance, value);
    }

    /// <summary>Despite its name, the current volume of the whole sound at the listener's distance. Each element multiplies it by its own volume.</summary>
    internal float lastElementVolume { get; private set; } = 1;

    public void Play() => Play(shot);

    /// <summary>Plays a number of shots; 0 for an endless loop.</summary>
    public void Play(int shot) => Play(shot, this);

    /// <summary>Plays a number of shots. An endless loop also ends when its owner is disabled or destroyed.</summary>
    public void Play(int shot, Behaviour owner)
    {
        if (_needStop)
        {
            return;
        }
        _owner = owner;
        Prepare();
        if (_playedSetting == null)
        {
            return;
        }
        _startTime = AudioSettings.dspTime;
        _audibleElementMask = _playedSetting.GetEnvironmentMask(environmentType);
        UpdateVolume();
        if (_playedSetting.isOneShot)
        {
            ForEachAudible(static (element, _) => element.PlayTail(), 0);
            ScheduleDestruction(0);
            return;
        }
        _shotLoopInterval = _playedSetting.shotLoopInterval;
        ForEachAudible((element, time) => element.StartLoop(time, _shotLoopInterval), _startTime);
        _needStop = shot < 1;
        if (!_needStop)
        {
            ForEachAudible(static (element, time) => element.SwitchToTail(time), _startTime + _shotLoopInterval * shot);
            ScheduleDestruction(_shotLoopInterval * shot);
        }
    }

    /// <summary>Ends an endless loop after the current shot.</summary>
    public void Stop()
    {
        if (!_needStop)
        {
            return;
        }
        _needStop = false;
        var now = AudioSettings.dspTime;
        var switchTime = _startTime + _shotLoopInterval * (Math.Floor((now - _startTime) / _shotLoopInterval) + 1);
        ForEachAudible(static (element, time) => element.SwitchToTail(time), switchTime);
        ScheduleDestruction((float)(switchTime - now));
    }

    internal void FadeOut(AudioSource tail, float seconds) => StartCoroutine(FadeOutTask(tail, seconds));

    protected override void Awake()
    {
        if (playOnAwake)
        {
            Play();
        }
    }

    protected override void Update()
    {
        if (_owner.Alive() is not { isActiveAndEnabled: true })
        {
            Stop();
        }
        UpdateVolume();
    }

    /// <summary>An inactive object's loops end by themselves, so there is nothing to stop later.</summary>
    protected override void OnDisable() => _needStop = false;

    private static IEnumerator FadeOutTask(AudioSource tail, float seconds)
    {
        var (loudness, end) = (tail.volume, Time.time + seconds);
        while (tail != null && Time.time < end)
        {
            tail.volume = (float)(end - Time.time) / seconds * loudness;
            yield return null;
        }
        if (tail != null)
        {
            Destroy(tail.gameObject);
        }
    }

    private void Prepare()
    {
        if (ReferenceEquals(setting, _playedSetting) && _playedSetting != null)
        {
            return;
        }
        foreach (var element in _elements)
        {
            element.Destroy();
        }
        _playedSetting = setting;
        _elements = setting == null ? [] : Array.ConvertAll(setting.sounds, sound => new GunSoundSourceElement(this, sound));
    }

    private void UpdateVolume()
    {
        if (_elements.Length == 0 || AudioListener.current is not { } listener)
        {
            return;
        }
        var distance = Vector3.Distance(listener.transform.position, transform.position);
        lastElementVolume = _volume * rolloff.Evaluate(Mathf.Clamp01(distance / _maxDistance));
        foreach (var element in _elements)
        {
            element.SetVolume(lastElementVolume);
        }
    }

    private void ForEachAudible(Action<GunSoundSourceElement, double> act, double time)
    {
        for (var i = 0; i < _elements.Length; i++)
        {
            if ((_audibleElementMask >> i & 1) != 0)
            {
                act(_elements[i], time);
            }
        }
    }

    private void ScheduleDestruction(float seconds)
    {
        if (destroyAfterStop)
        {
            Destroy(gameObject, seconds + _elements.Max(static element => (float?)element.maxEndSoundDuration).GetValueOrDefault() + 1);
        }
    }

    private void Change<T>(ref T field, T value)
    {
        field = value;
        foreach (var element in _elements)
        {
            element.Refresh();
        }
    }
}
