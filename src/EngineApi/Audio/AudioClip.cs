namespace EngineApi;

/// <summary>A sound that an <see cref="AudioSource"/> can play.</summary>
public sealed class AudioClip : Object
{
    /// <summary>Several starts of the clip within this time are heard as one sound.</summary>
    private const double MergeSeconds = 0.04;

    /// <summary>The sample value that stands for 1.</summary>
    internal const float FullScale = 32768;

    private readonly Lazy<short[]> _data;
    private volatile short[]? _begunData;
    private Task? _decoding;
    private (double StartedAt, float Loudness, int Count) _recentStarts;

    internal AudioClip(string name, Lazy<short[]> data, int samples, int channels, int frequency)
    {
        this.name = name;
        _data = data;
        this.samples = samples;
        this.channels = channels;
        this.frequency = frequency;
    }

    public int channels { get; }

    /// <summary>Sample frames per second.</summary>
    public int frequency { get; }

    /// <summary>The number of sample frames; each has one sample for each channel.</summary>
    public int samples { get; }

    /// <summary>In seconds.</summary>
    public float length => (float)samples / frequency;

    /// <summary>False while the beginning of music is being decoded on another thread: it can't be heard before that is done.</summary>
    public bool isReady => _decoding is null || playableData is not null;

    /// <summary>Waits until the file is decoded, if necessary.</summary>
    internal short[] data
    {
        get
        {
            isAwaited = true;
            return _data.Value;
        }
    }

    /// <summary>Whether the game waits until the file is decoded.</summary>
    internal bool isAwaited { get; private set; }

    /// <summary>Null until the beginning is decoded. The rest follows much faster than it is played.</summary>
    internal short[]? playableData
    {
        get => _data.IsValueCreated ? _data.Value : _begunData;
        set => _begunData = value;
    }

    /// <summary>Makes a clip of interleaved samples between -1 and 1.</summary>
    public static AudioClip Create(string name, float[] data, int channels, int frequency)
    {
        if (channels <= 0 || frequency <= 0)
        {
            throw new ArgumentException($"A sound can't have {channels} channels at {frequency} Hz.");
        }
        var samples = Array.ConvertAll(data, static sample => (short)Math.Clamp(sample * FullScale, short.MinValue, short.MaxValue));
        return new AudioClip(name, new Lazy<short[]>(samples), data.Length / channels, channels, frequency);
    }

    /// <summary>Loads a wav or ogg file of the content once. Null, with an error in the log, if it is missing or has no valid header.</summary>
    public static AudioClip? Load(string path) => Assets.Load<AudioClip>(path);

    /// <summary>Starts to decode the clip, unless there is no audio output. Sources do this themselves; an earlier call avoids the delay.</summary>
    public void Prepare()
    {
        if (Engine.current.Get<AudioModule>().hasOutput)
        {
            Decode();
        }
    }

    /// <summary>Decodes it on another thread, once.</summary>
    internal void Decode()
    {
        if (_decoding is null && !_data.IsValueCreated)
        {
            _decoding = Task.Factory.StartNew(() => _data.Value, TaskCreationOptions.LongRunning);
        }
    }

    /// <summary>
    /// Records that the clip starts now, and returns the fraction of its volume to play it with. Equal sounds that start together add up, so each further
    /// one only adds the loudness by which it exceeds the others, but at least a little: six pellets are one hit, not six.
    /// </summary>
    internal float RegisterStart(float loudness, double now)
    {
        if (Math.Abs(now - _recentStarts.StartedAt) > MergeSeconds)
        {
            _recentStarts = (now, 0, 0);
        }
        var count = _recentStarts.Count + 1;
        var added = Math.Max(loudness - _recentStarts.Loudness, loudness / (count * count));
        _recentStarts = (_recentStarts.StartedAt, _recentStarts.Loudness + added, count);
        return loudness > 0 ? added / loudness : 1;
    }

    /// <summary>Copies samples, beginning at the given sample frame; false if too few follow to fill the array.</summary>
    public bool GetData(float[] into, int offsetFrames)
    {
        var start = offsetFrames * channels;
        if (start < 0 || start + into.Length > data.Length)
        {
            return false;
        }
        for (var i = 0; i < into.Length; i++)
        {
            into[i] = data[start + i] / FullScale;
        }
        return true;
    }
}
