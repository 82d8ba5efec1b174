namespace EngineApi;

/// <summary>A recorded sound.</summary>
public sealed class AudioClip : Object
{
    private readonly Lazy<float[]> _data;

    internal AudioClip(string name, Lazy<float[]> data, int samples, int channels, int frequency)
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

    /// <summary>Waits until the file is read, should it still be on its way.</summary>
    internal float[] data => _data.Value;

    /// <summary>From samples between -1 and 1, those of a frame side by side.</summary>
    public static AudioClip Create(string name, float[] data, int channels, int frequency)
    {
        if (channels <= 0 || frequency <= 0)
        {
            throw new ArgumentException($"A sound can't have {channels} channels at {frequency} Hz.");
        }
        return new AudioClip(name, new Lazy<float[]>(data), data.Length / channels, channels, frequency);
    }

    /// <summary>From a wav or ogg file of the content, read once. Null, and a line in the log, when it is missing or broken.</summary>
    public static AudioClip? Load(string path) => Assets.Load<AudioClip>(path);

    /// <summary>Copies samples from a frame on; false when the clip has fewer.</summary>
    public bool GetData(float[] into, int offsetFrames)
    {
        var start = offsetFrames * channels;
        if (start < 0 || start + into.Length > data.Length)
        {
            return false;
        }
        data.AsSpan(start, into.Length).CopyTo(into);
        return true;
    }
}
