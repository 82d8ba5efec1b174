/*
 * Builds the bytes that let ffmpeg read raw frames and sound from a single pipe. The output of
 * Begin goes first and declares stream 0 as RGBA pictures and stream 1 as stereo float sound;
 * after it, each piece of data follows its PictureHead or SoundHead.
 */
using System.Runtime.InteropServices;
using System.Text;

namespace EngineApi;

/// <summary>An AVI stream of raw frames and sound, whose length isn't known in advance.</summary>
internal static class AviStream
{
    private const int FloatSound = 3;
    private const int FrameBytes = 2 * sizeof(float);

    /// <summary>
    /// The sizes of RIFF and movi stay 0, as the total isn't known yet. A stream's rate is its
    /// second timing number divided by the first: pictureRate / 1 for frames, and FrameBytes *
    /// soundRate / FrameBytes for sound.
    /// </summary>
    public static byte[] Begin(int width, int height, int pictureRate, int soundRate) =>
    [
        .. Name("RIFF"), .. Bytes(0), .. Name("AVI "),
        .. List("hdrl",
            Part("avih", 1_000_000 / pictureRate, 0, 0, 0, 0, 0, 2, 0, width, height, 0, 0, 0, 0),
            List("strl",
                Part("strh", Number("vids"), Number("RGBA"), 0, 0, 0, 1, pictureRate, 0, 0, 0, 0, 0, 0, 0),
                Part("strf", 40, width, height, Pair(1, 32), Number("RGBA"), width * height * 4, 0, 0, 0, 0)),
            List("strl",
                Part("strh", Number("auds"), 0, 0, 0, 0, FrameBytes, FrameBytes * soundRate, 0, 0, 0, 0, FrameBytes, 0, 0),
                Part("strf", Pair(FloatSound, 2), soundRate, FrameBytes * soundRate, Pair(FrameBytes, 32)))),
        .. Name("LIST"), .. Bytes(0), .. Name("movi"),
    ];

    public static byte[] PictureHead(int length) => [.. "00dc"u8, .. Bytes(length)];

    public static byte[] SoundHead(int length) => [.. "01wb"u8, .. Bytes(length)];

    /// <summary>
    /// The size counts the four letters of the list's own name, but not the eight bytes before
    /// them.
    /// </summary>
    private static byte[] List(string name, params byte[][] parts) =>
        [.. Name("LIST"), .. Bytes(4 + parts.Sum(static part => part.Length)), .. Name(name), .. parts.SelectMany(static part => part)];

    private static byte[] Part(string name, params int[] values) => [.. Name(name), .. Bytes(4 * values.Length), .. MemoryMarshal.AsBytes(values.AsSpan())];

    private static byte[] Name(string name) => Encoding.ASCII.GetBytes(name);

    private static int Number(string name) => BitConverter.ToInt32(Name(name));

    /// <summary>
    /// Two 16-bit fields in one little-endian int, the first in the low half: Pair(1, 32) gives the
    /// bytes 1, 0, 32, 0.
    /// </summary>
    private static int Pair(int first, int second) => first | second << 16;

    private static byte[] Bytes(int value) => BitConverter.GetBytes(value);
}
