namespace EngineApi;

/// <summary>A recorded sound.</summary>
public sealed class AudioClip : Object
{
    /// <summary>Seconds within which ears take equal sounds for one.</summary>
    private const double OneSound = 0.04;

    /// <summary>The sample that stands for 1.</summary>
    internal const float Full = 32768;

    private readonly Lazy<short[]> _data;
    private Task? _unpacking;
    private (double Began, float Heard, int Count) _lately;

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

    /// <summary>The number of sample frames: one is a sample for each channel.</summary>
    public int samples { get; }

    /// <summary>Seconds.</summary>
    public float length => (float)samples / frequency;

    /// <summary>Whether it would be heard at once; music is unpacked on the side, and waits where it begins until then.</summary>
    public bool isReady => _unpacking is null || _data.IsValueCreated;

    /// <summary>Waits until the file is read, should it still be on its way.</summary>
    internal short[] data => _data.Value;

    /// <summary>Null while it is on its way.</summary>
    internal short[]? readyData => _data.IsValueCreated ? _data.Value : null;

    /// <summary>From samples between -1 and 1, those of a frame side by side.</summary>
    public static AudioClip Create(string name, float[] data, int channels, int frequency)
    {
        if (channels <= 0 || frequency <= 0)
        {
            throw new ArgumentException($"A sound can't have {channels} channels at {frequency} Hz.");
        }
        var samples = Array.ConvertAll(data, static sample => (short)Math.Clamp(sample * Full, short.MinValue, short.MaxValue));
        return new AudioClip(name, new Lazy<short[]>(samples), data.Length / channels, channels, frequency);
    }

    /// <summary>From a wav or ogg file of the content, read once. Null, and a line in the log, when it is missing or broken.</summary>
    public static AudioClip? Load(string path) => Assets.Load<AudioClip>(path);

    /// <summary>It is about to be played: unpacks it, if anybody listens.</summary>
    public void Prepare()
    {
        if (Engine.current.Get<AudioModule>().isHeard)
        {
            Unpack();
        }
    }

    /// <summary>On the side, once.</summary>
    internal void Unpack()
    {
        if (_unpacking is null && !_data.IsValueCreated)
        {
            _unpacking = Task.Run(() => _data.Value);
        }
    }

    /// <summary>
    /// The part of its loudness that a sound adds when it begins now. Equal ones that begin together add up wave upon wave, so each further one only
    /// brings what it is louder than the others, or a little: six pellets are one hit, not six.
    /// </summary>
    internal float PartOf(float loudness, double now)
    {
        if (Math.Abs(now - _lately.Began) > OneSound)
        {
            _lately = (now, 0, 0);
        }
        var count = _lately.Count + 1;
        var added = Math.Max(loudness - _lately.Heard, loudness / (count * count));
        _lately = (_lately.Began, _lately.Heard + added, count);
        return loudness > 0 ? added / loudness : 1;
    }

    /// <summary>Copies samples from a frame on; false when the clip has fewer.</summary>
    public bool GetData(float[] into, int offsetFrames)
    {
        var start = offsetFrames * channels;
        if (start < 0 || start + into.Length > data.Length)
        {
            return false;
        }
        for (var i = 0; i < into.Length; i++)
        {
            into[i] = data[start + i] / Full;
        }
        return true;
    }
}
