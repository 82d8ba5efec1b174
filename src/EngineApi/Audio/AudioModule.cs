namespace EngineApi;

/// <summary>
/// Plays all sounds. A working sound device sets the pace; without one the mixer's clock follows the engine's time, so that a silent game
/// (or a test) runs the same.
/// </summary>
internal sealed class AudioModule : EngineModule
{
    public const float HighestCutoff = 22000;
    private const int MostVoices = 48;
    private static readonly TimeSpan s_timeBetweenTries = TimeSpan.FromSeconds(3);

    private readonly List<AudioSource> _sources = [];
    private readonly List<AudioSource> _byImportance = [];
    private readonly List<Voice> _abandoned = [];
    private readonly Stack<Voice> _idle = new();
    private readonly Dictionary<string, AudioMixerGroup> _groups = [];
    private SoundDevice? _device;
    private double _owed;

    public AudioModule()
    {
        Assets.Register(SoundFile.Load);
        TemplateValues.Register(AudioMixerGroup.Find);
    }

    public Mixer mixer { get; } = new();

    /// <summary>Whether sound is being played or recorded, or may soon be.</summary>
    public bool isHeard => _device is not null || mixer.tap is not null;

    public float volume { get; set; } = 1;

    public List<AudioListener> listeners { get; } = [];

    public AudioListener? listener => listeners.Count > 0 ? listeners[^1] : null;

    /// <summary>Looks for a sound device; without one the game is silent.</summary>
    public void OpenDevice() => _device ??= new SoundDevice(mixer, s_timeBetweenTries, PulseAudioOutput.Open, AlsaOutput.Open);

    public AudioMixerGroup FindGroup(string name)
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
    public void Abandon(Voice voice) => _abandoned.Add(voice);

    protected internal override void BeginFrame()
    {
        if (_device is { isPlaying: true })
        {
            return;
        }
        _owed += Time.unscaledDeltaTime * (double)Mixer.Rate;
        var frames = (int)_owed;
        _owed -= frames;
        mixer.Pass(frames);
    }

    protected internal override void BeforeDraw()
    {
        CrowdOut();
        foreach (var source in _sources)
        {
            source.Refresh();
        }
        for (var i = _abandoned.Count - 1; i >= 0; i--)
        {
            if (_abandoned[i].isFinished)
            {
                Return(_abandoned[i]);
                _abandoned.RemoveAt(i);
            }
        }
    }

    public override void Dispose() => _device?.Dispose();

    private void CrowdOut()
    {
        var count = 0;
        foreach (var source in _sources)
        {
            count += source.voiceCount;
            source.isCrowdedOut = false;
        }
        if (count <= MostVoices)
        {
            return;
        }
        _byImportance.AddRange(_sources);
        _byImportance.Sort(static (a, b) => a.priority.CompareTo(b.priority));
        var heard = 0;
        foreach (var source in _byImportance)
        {
            heard += source.voiceCount;
            source.isCrowdedOut = heard > MostVoices;
        }
        _byImportance.Clear();
    }
}
