namespace EngineApi;

/// <summary>
/// Plays all sounds. A working sound device sets the pace; without one the mixer's clock follows the engine's time, so that a silent game
/// (or a test) runs the same.
/// </summary>
internal sealed class AudioModule : EngineModule
{
    /// <summary>In hertz. A low-pass filter with this cutoff changes nothing.</summary>
    public const float MaxCutoff = 22000;
    private const int MaxVoices = 48;
    private static readonly TimeSpan s_retryInterval = TimeSpan.FromSeconds(3);

    private readonly List<AudioSource> _sources = [];
    private readonly List<AudioSource> _byPriority = [];
    private readonly List<Voice> _fadingOut = [];
    private readonly Stack<Voice> _idle = new();
    private readonly Dictionary<string, AudioMixerGroup> _groups = [];
    private SoundDevice? _device;
    private double _pendingFrames;

    public AudioModule()
    {
        Assets.Register(SoundFile.Load);
        TemplateValues.Register(AudioMixerGroup.GetOrCreate);
    }

    public Mixer mixer { get; } = new();

    /// <summary>Whether sound is being played or recorded, or may soon be.</summary>
    public bool hasOutput => _device is not null || mixer.sampleReceiver is not null;

    public float volume { get; set; } = 1;

    public List<AudioListener> listeners { get; } = [];

    public AudioListener? listener => listeners.Count > 0 ? listeners[^1] : null;

    /// <summary>Looks for a sound device; without one the game is silent.</summary>
    public void OpenDevice() => _device ??= new SoundDevice(mixer, s_retryInterval, PulseAudioOutput.Open, AlsaOutput.Open);

    public AudioMixerGroup GetOrCreateGroup(string name)
    {
        if (!_groups.TryGetValue(name, out var group))
        {
            _groups[name] = group = new AudioMixerGroup(name);
        }
        return group;
    }

    public void Add(AudioSource source) => _sources.Add(source);

    public void Remove(AudioSource source) => _sources.Remove(source);

    public Voice Rent() => _idle.TryPop(out var voice) ? voice : new Voice();

    public void Return(Voice voice) => _idle.Push(voice);

    /// <summary>Takes a stopped voice that has no source any more: it returns to the pool when it has faded out.</summary>
    public void ReturnAfterFadeOut(Voice voice) => _fadingOut.Add(voice);

    protected internal override void BeginFrame()
    {
        if (_device is { isPlaying: true })
        {
            return;
        }
        _pendingFrames += Time.unscaledDeltaTime * (double)Mixer.Rate;
        var frames = (int)_pendingFrames;
        _pendingFrames -= frames;
        mixer.AdvanceClock(frames);
    }

    protected internal override void BeforeDraw()
    {
        ApplyVoiceLimit();
        foreach (var source in _sources)
        {
            source.Refresh();
        }
        for (var i = _fadingOut.Count - 1; i >= 0; i--)
        {
            if (_fadingOut[i].isFinished)
            {
                Return(_fadingOut[i]);
                _fadingOut.RemoveAt(i);
            }
        }
    }

    public override void Dispose() => _device?.Dispose();

    private void ApplyVoiceLimit()
    {
        var count = 0;
        foreach (var source in _sources)
        {
            count += source.voiceCount;
            source.isVirtual = false;
        }
        if (count <= MaxVoices)
        {
            return;
        }
        _byPriority.AddRange(_sources);
        _byPriority.Sort(static (a, b) => a.priority.CompareTo(b.priority));
        var usedVoices = 0;
        foreach (var source in _byPriority)
        {
            usedVoices += source.voiceCount;
            source.isVirtual = usedVoices > MaxVoices;
        }
        _byPriority.Clear();
    }
}
