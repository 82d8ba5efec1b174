/*
 * Splits a block of joined wav files into audio clips, whose place in the block is their number.
 * Load cuts off one file after the other by the length in its header, Read finds the format and
 * the samples in it, and Samples turns them into floats. All access to the bytes goes through Cut,
 * which throws when a length reaches past the end.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Client.Presentation;

/// <summary>Sounds by their numbers, read from one block of wav files that lie one behind the other.</summary>
public sealed class AudioClipList
{
    /// <summary>
    /// The tag and the length field at the start of a file, which that length doesn't count.
    /// </summary>
    private const int RiffHeader = 8;
    private const int FormatChunk = 12;
    private const int ChunkHeader = 8;

    public AudioClip?[] audioClips = [];

    /// <summary>None is missing.</summary>
    public bool isAvailable => Array.TrueForAll(audioClips, static clip => clip != null);

    /// <summary>A block that is cut off or broken throws <see cref="InvalidDataException"/> and leaves the list as it was.</summary>
    public void Load(byte[] bytes)
    {
        // Clips are collected here and assigned only at the end, so an exception leaves audioClips
        // untouched. An empty block gives an empty list.
        var clips = new List<AudioClip>();
        for (ReadOnlySpan<byte> rest = bytes; !rest.IsEmpty;)
        {
            // A length field of 36 means a file of 44 bytes. The sum is made in long, so a huge
            // length can't overflow before Cut checks it.
            var file = Cut(rest, 0, RiffHeader + (long)Number(rest, 4));
            clips.Add(Read(file));
            rest = rest[file.Length..];
        }
        audioClips = [.. clips];
    }

    /// <summary>
    /// Expects the format chunk at byte 12 and the data chunk right behind it.
    /// </summary>
    private static AudioClip Read(ReadOnlySpan<byte> file)
    {
        var format = Cut(file, FormatChunk + ChunkHeader, Number(file, FormatChunk + 4));
        // Channels and bits are 16-bit fields in the upper half of a little-endian 32-bit number,
        // hence the shifts.
        var (channels, frequency, bits) = (Number(format, 0) >> 16, Number(format, 4), Number(format, 12) >> 16);
        // Start of the data chunk's header: with a 16-byte format it is 12 + 8 + 16 = 36, and the
        // samples begin at 44.
        var data = FormatChunk + ChunkHeader + format.Length;
        var sound = Cut(file, data + ChunkHeader, Number(file, data + 4));
        // The upper limit on the frequency keeps the cast to int below from overflowing.
        if (channels == 0 || frequency is 0 or > int.MaxValue)
        {
            throw new InvalidDataException($"Invalid sound format: {channels} channels at {frequency} Hz.");
        }
        return AudioClip.Create("", Samples(sound, bits), (int)channels, (int)frequency);
    }

    private static float[] Samples(ReadOnlySpan<byte> sound, uint bits) => bits switch
    {
        16 => Convert<short>(sound, static sample => sample / (float)short.MaxValue),
        32 => Convert<float>(sound, static sample => sample),
        64 => Convert<double>(sound, static sample => (float)sample),
        _ => throw new InvalidDataException($"Unsupported sound format: {bits} bits per sample."),
    };

    /// <summary>
    /// The cast to T counts whole samples only, so leftover bytes at the end are ignored.
    /// </summary>
    private static float[] Convert<T>(ReadOnlySpan<byte> sound, Func<T, float> convert) where T : struct =>
        Array.ConvertAll(MemoryMarshal.Cast<byte, T>(sound).ToArray(), sample => convert(sample));

    private static uint Number(ReadOnlySpan<byte> from, int start) => BinaryPrimitives.ReadUInt32LittleEndian(Cut(from, start, sizeof(uint)));

    /// <summary>
    /// The sum is a long and can't wrap; once it is within the span, the length also fits the cast
    /// to int.
    /// </summary>
    private static ReadOnlySpan<byte> Cut(ReadOnlySpan<byte> from, int start, long length) =>
        start + length <= from.Length ? from.Slice(start, (int)length) : throw new InvalidDataException("Truncated sound data.");
}
