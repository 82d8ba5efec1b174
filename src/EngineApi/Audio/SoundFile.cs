using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using Raylib_cs;

namespace EngineApi;

/// <summary>Reads wav and ogg files.</summary>
internal static class SoundFile
{
    /// <summary>Null, and one line in the log, when it is missing or broken.</summary>
    /// <param name="isHeard">Otherwise its samples are only read when they are asked for.</param>
    public static AudioClip? Load(string path, bool isHeard)
    {
        if (ContentFiles.ReadBytes(path) is not { } bytes)
        {
            return null;
        }
        var name = Path.GetFileNameWithoutExtension(path);
        var clip = bytes.AsSpan().StartsWith("OggS"u8) ? LoadOgg(name, bytes, isHeard) : LoadWav(name, bytes);
        if (clip is null)
        {
            Debug.LogError($"{path} is no sound that can be read: it stays silent.");
        }
        return clip;
    }

    private static AudioClip? LoadWav(string name, byte[] bytes) =>
        bytes.AsSpan().StartsWith("RIFF"u8) && Decode(".wav", bytes) is { } sound ? AudioClip.Create(name, sound.Data, sound.Channels, sound.Frequency) : null;

    /// <summary>Music takes long to unpack, so that is done on the side while the rest of a scene is loading.</summary>
    private static AudioClip? LoadOgg(string name, byte[] bytes, bool isHeard)
    {
        if (MeasureOgg(bytes) is not var (samples, channels, frequency))
        {
            return null;
        }
        var data = new Lazy<float[]>(() =>
        {
            // Should the file promise more than it has, the rest is silence.
            var found = Decode(".ogg", bytes)?.Data ?? [];
            Array.Resize(ref found, samples * channels);
            return found;
        });
        var clip = new AudioClip(name, data, samples, channels, frequency);
        if (isHeard)
        {
            clip.Unpack();
        }
        return clip;
    }

    /// <summary>The first page has the format, the last one says how many samples there were up to it.</summary>
    private static (int Samples, int Channels, int Frequency)? MeasureOgg(ReadOnlySpan<byte> file)
    {
        const int PositionInPage = 6, FormatInHeader = 11, LongestSound = 60 * 60 * 48000;
        var header = file.IndexOf("\u0001vorbis"u8);
        var lastPage = file.LastIndexOf("OggS"u8);
        if (header < 0 || header + FormatInHeader + 5 > file.Length || lastPage + PositionInPage + 8 > file.Length)
        {
            return null;
        }
        var format = file[(header + FormatInHeader)..];
        var samples = BinaryPrimitives.ReadInt64LittleEndian(file[(lastPage + PositionInPage)..]);
        var frequency = BinaryPrimitives.ReadInt32LittleEndian(format[1..]);
        return samples is > 0 and < LongestSound && format[0] is 1 or 2 && frequency > 0 ? ((int)samples, format[0], frequency) : null;
    }

    private static (float[] Data, int Channels, int Frequency)? Decode(string kind, byte[] bytes)
    {
        // The caller says what is wrong, with the file's name.
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        var wave = Raylib.LoadWaveFromMemory(kind, bytes);
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        try
        {
            return wave.SampleCount > 0 && wave.Channels > 0 && wave.SampleRate > 0 && Samples(wave) is { } data
                ? (data, (int)wave.Channels, (int)wave.SampleRate) : null;
        }
        finally
        {
            Raylib.UnloadWave(wave);
        }
    }

    private static unsafe float[]? Samples(Wave wave)
    {
        if (wave.Data is null)
        {
            return null;
        }
        var count = checked((int)(wave.SampleCount * wave.Channels));
        var data = new float[count];
        switch (wave.SampleSize)
        {
            case 8:
                FromBytes(new ReadOnlySpan<byte>(wave.Data, count), data);
                break;
            case 16:
                FromShorts(new ReadOnlySpan<short>(wave.Data, count), data);
                break;
            case 32:
                new ReadOnlySpan<float>(wave.Data, count).CopyTo(data);
                break;
            default:
                return null;
        }
        return data;
    }

    // Music has millions of samples, and these loops run only a few times: the compiler wouldn't find them worth its best.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void FromBytes(ReadOnlySpan<byte> from, Span<float> to)
    {
        for (var i = 0; i < from.Length; i++)
        {
            to[i] = (from[i] - 128) / 128f;
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void FromShorts(ReadOnlySpan<short> from, Span<float> to)
    {
        for (var i = 0; i < from.Length; i++)
        {
            to[i] = from[i] / 32768f;
        }
    }
}
