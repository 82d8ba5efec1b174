/*
 * Builds the bytes around the data of an AVI stream with one video and one stereo float sound
 * track: CreateHeader's result goes out once, then each block of data follows its own frame or
 * sound header.
 */
using System.Runtime.InteropServices;
using System.Text;

namespace EngineApi;

/// <summary>Creates the headers for an AVI stream of raw frames and sound, whose length isn't known in advance.</summary>
internal static class AviStream
{
    private const int FloatAudioFormat = 3;
    private const int AudioFrameLength = 2 * sizeof(float);

    /// <summary>
    /// The RIFF and movi sizes stay 0, as the total isn't known yet. Stream rates are fractions:
    /// frameRate / 1 for the video, and 8 * soundRate / 8 for the sound, whose unit is one 8-byte
    /// pair of samples.
    /// </summary>
    public static byte[] CreateHeader(int width, int height, int frameRate, int soundRate) =>
    [
        .. EncodeName("RIFF"), .. GetBytes(0), .. EncodeName("AVI "),
        .. CreateList("hdrl",
            CreateChunk("avih", 1_000_000 / frameRate, 0, 0, 0, 0, 0, 2, 0, width, height, 0, 0, 0, 0),
            CreateList("strl",
                CreateChunk("strh", GetFourCc("vids"), GetFourCc("RGBA"), 0, 0, 0, 1, frameRate, 0, 0, 0, 0, 0, 0, 0),
                CreateChunk("strf", 40, width, height, PackShorts(1, 32), GetFourCc("RGBA"), width * height * 4, 0, 0, 0, 0)),
            CreateList("strl",
                CreateChunk("strh", GetFourCc("auds"), 0, 0, 0, 0, AudioFrameLength, AudioFrameLength * soundRate, 0, 0, 0, 0, AudioFrameLength, 0, 0),
                CreateChunk("strf", PackShorts(FloatAudioFormat, 2), soundRate, AudioFrameLength * soundRate, PackShorts(AudioFrameLength, 32)))),
        .. EncodeName("LIST"), .. GetBytes(0), .. EncodeName("movi"),
    ];

    /// <summary>
    /// The digits number the streams in the order of the strl lists in the header: 00 is the video,
    /// 01 the sound.
    /// </summary>
    public static byte[] CreateFrameHeader(int length) => [.. "00dc"u8, .. GetBytes(length)];

    public static byte[] CreateSoundHeader(int length) => [.. "01wb"u8, .. GetBytes(length)];

    private static byte[] CreateList(string name, params byte[][] parts) =>
        [.. EncodeName("LIST"), .. GetBytes(4 + parts.Sum(static part => part.Length)), .. EncodeName(name), .. parts.SelectMany(static part => part)];

    private static byte[] CreateChunk(string name, params int[] values) =>
        [.. EncodeName(name), .. GetBytes(4 * values.Length), .. MemoryMarshal.AsBytes(values.AsSpan())];

    private static byte[] EncodeName(string name) => Encoding.ASCII.GetBytes(name);

    private static int GetFourCc(string name) => BitConverter.ToInt32(EncodeName(name));

    /// <summary>
    /// The first value fills the low 16 bits: 1 and 32 give 1 + 32 * 65536 = 2097153. A negative
    /// first value would overwrite the second.
    /// </summary>
    private static int PackShorts(int first, int second) => first | second << 16;

    private static byte[] GetBytes(int value) => BitConverter.GetBytes(value);
}
