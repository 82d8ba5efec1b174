using System.Runtime.CompilerServices;
using Raylib_cs;

namespace EngineApi;

/// <summary>Reads wav and ogg files.</summary>
internal static class SoundFile
{
    /// <summary>Null, and one line in the log, when it is missing or broken.</summary>
    public static AudioClip? Load(string path)
    {
        if (ContentFiles.ReadBytes(path) is not { } bytes)
        {
            return null;
        }
        var clip = Decode(Path.GetFileNameWithoutExtension(path), bytes);
        if (clip is null)
        {
            Debug.LogError($"{path} is no sound that can be read: it stays silent.");
        }
        return clip;
    }

    private static AudioClip? Decode(string name, byte[] bytes)
    {
        var kind = bytes.AsSpan() switch
        {
            [(byte)'R', (byte)'I', (byte)'F', (byte)'F', ..] => ".wav",
            [(byte)'O', (byte)'g', (byte)'g', (byte)'S', ..] => ".ogg",
            _ => null,
        };
        if (kind is null)
        {
            return null;
        }
        // The caller says what is wrong, with the file's name.
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        var wave = Raylib.LoadWaveFromMemory(kind, bytes);
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        try
        {
            return ToClip(name, wave);
        }
        finally
        {
            Raylib.UnloadWave(wave);
        }
    }

    private static unsafe AudioClip? ToClip(string name, Wave wave)
    {
        if (wave.Data is null || wave.SampleCount == 0 || wave.Channels == 0 || wave.SampleRate == 0)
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
        return AudioClip.Create(name, data, (int)wave.Channels, (int)wave.SampleRate);
    }

    // Music has millions of samples and is read while the game starts, long before the compiler would find these loops worth its best.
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
