using System.Buffers.Binary;
using NVorbis;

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
        DecodeWav(bytes) is var (data, channels, frequency)
            ? new AudioClip(name, new Lazy<short[]>(data), data.Length / channels, channels, frequency) : null;

    /// <summary>Decoding music takes long and needs much memory, so it is delayed until the clip is about to be played.</summary>
    private static AudioClip? LoadOgg(string name, byte[] bytes)
    {
        if (ReadOggInfo(bytes) is not var (samples, channels, frequency))
        {
            return null;
        }
        AudioClip clip = null!;
        return clip = new AudioClip(name, new Lazy<short[]>(() => DecodeOgg(bytes, clip)), samples, channels, frequency);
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

    private static (short[] Data, int Channels, int Frequency)? DecodeWav(ReadOnlySpan<byte> file)
    {
        const int Pcm = 1, Float = 3, Extensible = 0xFFFE;
        if (!file.StartsWith("RIFF"u8))
        {
            return null;
        }
        ReadOnlySpan<byte> format = default, samples = default;
        for (var rest = file[Math.Min(12, file.Length)..]; rest.Length >= 8 && samples.IsEmpty;)
        {
            var size = (int)Math.Min(BinaryPrimitives.ReadUInt32LittleEndian(rest[4..]), (uint)rest.Length - 8);
            var chunk = rest.Slice(8, size);
            format = rest.StartsWith("fmt "u8) ? chunk : format;
            samples = rest.StartsWith("data"u8) ? chunk : samples;
            // Chunks begin at even positions.
            rest = rest[Math.Min(8 + size + size % 2, rest.Length)..];
        }
        if (format.Length < 16)
        {
            return null;
        }
        var kind = BinaryPrimitives.ReadUInt16LittleEndian(format);
        kind = kind == Extensible && format.Length >= 26 ? BinaryPrimitives.ReadUInt16LittleEndian(format[24..]) : kind;
        int channels = BinaryPrimitives.ReadUInt16LittleEndian(format[2..]);
        var frequency = BinaryPrimitives.ReadInt32LittleEndian(format[4..]);
        var bytes = BinaryPrimitives.ReadUInt16LittleEndian(format[14..]) / 8;
        if (channels is 0 or > 8 || frequency <= 0 || !(kind == Pcm && bytes is >= 1 and <= 4 || kind == Float && bytes == 4))
        {
            return null;
        }
        var data = new short[samples.Length / (bytes * channels) * channels];
        for (var i = 0; i < data.Length; i++)
        {
            var sample = samples.Slice(i * bytes, bytes);
            data[i] = kind == Float ? ToShort(BinaryPrimitives.ReadSingleLittleEndian(sample))
                : bytes == 1 ? (short)((sample[0] - 128) << 8)
                : BinaryPrimitives.ReadInt16LittleEndian(sample[^2..]);
        }
        return (data, channels, frequency);
    }

    private static short ToShort(float sample) => (short)Math.Clamp(sample * AudioClip.FullScale, short.MinValue, short.MaxValue);

    /// <summary>If the file is damaged or has fewer samples than its last page says, the rest is silence.</summary>
    private static short[] DecodeOgg(byte[] file, AudioClip clip)
    {
        // About a second.
        const int BeginningSamples = 96000;
        var data = new short[clip.samples * clip.channels];
        try
        {
            using var reader = new VorbisReader(new MemoryStream(file));
            var part = new float[reader.Channels * 4096];
            for (int done = 0, count; done < data.Length; done += count)
            {
                count = reader.ReadSamples(part, 0, Math.Min(part.Length, data.Length - done));
                if (count == 0)
                {
                    break;
                }
                for (var i = 0; i < count; i++)
                {
                    data[done + i] = ToShort(part[i]);
                }
                if (done > BeginningSamples && !clip.isAwaited)
                {
                    clip.playableData = data;
                    // Music begins while a match is loaded, which needs the processor more.
                    Thread.Sleep(5);
                }
            }
        }
        catch (Exception e)
        {
            // The decoder meets some damage only as a wrong index or a missing part.
            Debug.LogError($"{clip.name}.ogg is damaged: {e}");
        }
        return data;
    }
}
