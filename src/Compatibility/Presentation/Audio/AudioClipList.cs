/*
 * Splits a block of wav files into clips, whose index in audioClips is the sound's number. Load
 * cuts off one file at a time by the size in its header, Read finds the format and the samples in
 * it, and DecodeSamples turns these into floats. All reads go through Slice, which throws when the
 * data is too short.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Client.Presentation;

/// <summary>Sounds by their numbers, read from one block of concatenated wav files.</summary>
public sealed class AudioClipList
{
    private const int RiffHeaderSize = 8;
    private const int FormatChunkStart = 12;
    private const int ChunkHeaderSize = 8;

    /// <summary>
    /// While this is empty, isAvailable is true, because TrueForAll holds for an array without
    /// elements.
    /// </summary>
    public AudioClip?[] audioClips = [];

    /// <summary>True if no sound is missing.</summary>
    public bool isAvailable => Array.TrueForAll(audioClips, static clip => clip != null);

    /// <summary>A block that is cut off or broken throws <see cref="InvalidDataException"/> and leaves the list as it was.</summary>
    public void Load(byte[] bytes)
    {
        var clips = new List<AudioClip>();
        for (ReadOnlySpan<byte> rest = bytes; !rest.IsEmpty;)
        {
            // The size field at byte 4 doesn't count the first 8 bytes: a value of 136 means a
            // file of 144 bytes. The sum is a long so that a huge size can't overflow, and it is
            // at least 8, so the loop always advances.
            var file = Slice(rest, 0, RiffHeaderSize + (long)ReadNumber(rest, 4));
            clips.Add(Read(file));
            rest = rest[file.Length..];
        }
        audioClips = [.. clips];
    }

    private static AudioClip Read(ReadOnlySpan<byte> file)
    {
        var format = Slice(file, FormatChunkStart + ChunkHeaderSize, ReadNumber(file, FormatChunkStart + 4));
        // Channels and bits are the upper halves of 32-bit little-endian reads: 0x00020001 at
        // offset 0 gives 2 channels.
        var (channels, frequency, bits) = (ReadNumber(format, 0) >> 16, ReadNumber(format, 4), ReadNumber(format, 12) >> 16);
        // The sound data must be in the chunk directly after the format chunk; the names of the
        // chunks aren't read.
        var dataChunkStart = FormatChunkStart + ChunkHeaderSize + format.Length;
        var sound = Slice(file, dataChunkStart + ChunkHeaderSize, ReadNumber(file, dataChunkStart + 4));
        if (channels == 0 || frequency is 0 or > int.MaxValue)
        {
            throw new InvalidDataException($"Invalid sound format: {channels} channels at {frequency} Hz.");
        }
        return AudioClip.Create("", DecodeSamples(sound, bits), (int)channels, (int)frequency);
    }

    private static float[] DecodeSamples(ReadOnlySpan<byte> sound, uint bits) => bits switch
    {
        16 => Convert<short>(sound, static sample => sample / (float)short.MaxValue),
        32 => Convert<float>(sound, static sample => sample),
        64 => Convert<double>(sound, static sample => (float)sample),
        _ => throw new InvalidDataException($"Unsupported sound format: {bits} bits per sample."),
    };

    /// <summary>
    /// Cast drops bytes at the end that don't fill a whole sample: 5 bytes of 16-bit sound give 2
    /// samples.
    /// </summary>
    private static float[] Convert<T>(ReadOnlySpan<byte> sound, Func<T, float> convert) where T : struct =>
        Array.ConvertAll(MemoryMarshal.Cast<byte, T>(sound).ToArray(), sample => convert(sample));

    private static uint ReadNumber(ReadOnlySpan<byte> from, int start) => BinaryPrimitives.ReadUInt32LittleEndian(Slice(from, start, sizeof(uint)));

    private static ReadOnlySpan<byte> Slice(ReadOnlySpan<byte> from, int start, long length) =>
        start + length <= from.Length ? from.Slice(start, (int)length) : throw new InvalidDataException("Truncated sound data.");
}
