using System.Buffers.Binary;
using Raylib_cs;

namespace EngineApi;

/// <summary>Reads wav and ogg files.</summary>
internal static class SoundFile
{
    /// <summary>Null, with an error in the log, if the file is missing or has no valid header.</summary>
    public static AudioClip? Load(string path)
    {
        if (ContentFiles.ReadBytes(path) is not { } bytes)
        {
            return null;
        }
        var name = Path.GetFileNameWithoutExtension(path);
        var clip = bytes.AsSpan().StartsWith("OggS"u8) ? LoadOgg(name, bytes) : LoadWav(name, bytes);
        if (clip is null)
        {
            Debug.LogError($"{path}: unsupported or damaged sound file.");
        }
        return clip;
    }

    private static AudioClip? LoadWav(string name, byte[] bytes) =>
        bytes.AsSpan().StartsWith("RIFF"u8) && Decode(".wav", bytes) is var (data, channels, frequency)
            ? new AudioClip(name, new Lazy<short[]>(data), data.Length / channels, channels, frequency) : null;

    /// <summary>Decoding music takes long and needs much memory, so it is delayed until the clip is about to be played.</summary>
    private static AudioClip? LoadOgg(string name, byte[] bytes)
    {
        if (ReadOggInfo(bytes) is not var (samples, channels, frequency))
        {
            return null;
        }
        var data = new Lazy<short[]>(() =>
        {
            // If the file has fewer samples than its last page says, the rest is silence.
            var found = Decode(".ogg", bytes)?.Data ?? [];
            Array.Resize(ref found, samples * channels);
            return found;
        });
        return new AudioClip(name, data, samples, channels, frequency);
    }

    /// <summary>The first page contains the format, the last one the total number of samples.</summary>
    private static (int Samples, int Channels, int Frequency)? ReadOggInfo(ReadOnlySpan<byte> file)
    {
        const int SampleCountOffset = 6, FormatOffset = 11, MaxSamples = 60 * 60 * 48000;
        var header = file.IndexOf("\u0001vorbis"u8);
        var lastPage = file.LastIndexOf("OggS"u8);
        if (header < 0 || header + FormatOffset + 5 > file.Length || lastPage + SampleCountOffset + 8 > file.Length)
        {
            return null;
        }
        var format = file[(header + FormatOffset)..];
        var samples = BinaryPrimitives.ReadInt64LittleEndian(file[(lastPage + SampleCountOffset)..]);
        var frequency = BinaryPrimitives.ReadInt32LittleEndian(format[1..]);
        return samples is > 0 and < MaxSamples && format[0] is 1 or 2 && frequency > 0 ? ((int)samples, format[0], frequency) : null;
    }

    private static (short[] Data, int Channels, int Frequency)? Decode(string extension, byte[] bytes)
    {
        // Raylib's messages wouldn't name the file.
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        var wave = Raylib.LoadWaveFromMemory(extension, bytes);
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        try
        {
            return wave.SampleCount > 0 && wave.Channels > 0 && wave.SampleRate > 0 ? (GetSamples(ref wave), (int)wave.Channels, (int)wave.SampleRate) : null;
        }
        finally
        {
            Raylib.UnloadWave(wave);
        }
    }

    private static unsafe short[] GetSamples(ref Wave wave)
    {
        if (wave.SampleSize != 16)
        {
            Raylib.WaveFormat(ref wave, (int)wave.SampleRate, 16, (int)wave.Channels);
        }
        return wave.Data is null ? [] : new ReadOnlySpan<short>(wave.Data, checked((int)(wave.SampleCount * wave.Channels))).ToArray();
    }
}
