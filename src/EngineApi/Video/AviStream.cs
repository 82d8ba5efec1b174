using System.Runtime.InteropServices;
using System.Text;

namespace EngineApi;

/// <summary>Creates the headers for an AVI stream of raw frames and sound, whose length isn't known in advance.</summary>
internal static class AviStream
{
    private const int FloatAudioFormat = 3;
    private const int AudioFrameLength = 2 * sizeof(float);

    public static byte[] CreateHeader(int width, int height, int frameRate, int soundRate) =>
    [
        .. Name("RIFF"), .. Bytes(0), .. Name("AVI "),
        .. CreateList("hdrl",
            CreateChunk("avih", 1_000_000 / frameRate, 0, 0, 0, 0, 0, 2, 0, width, height, 0, 0, 0, 0),
            CreateList("strl",
                CreateChunk("strh", GetFourCc("vids"), GetFourCc("RGBA"), 0, 0, 0, 1, frameRate, 0, 0, 0, 0, 0, 0, 0),
                CreateChunk("strf", 40, width, height, Pair(1, 32), GetFourCc("RGBA"), width * height * 4, 0, 0, 0, 0)),
            CreateList("strl",
                CreateChunk("strh", GetFourCc("auds"), 0, 0, 0, 0, AudioFrameLength, AudioFrameLength * soundRate, 0, 0, 0, 0, AudioFrameLength, 0, 0),
                CreateChunk("strf", Pair(FloatAudioFormat, 2), soundRate, AudioFrameLength * soundRate, Pair(AudioFrameLength, 32)))),
        .. Name("LIST"), .. Bytes(0), .. Name("movi"),
    ];

    public static byte[] CreateFrameHeader(int length) => [.. "00dc"u8, .. Bytes(length)];

    public static byte[] CreateSoundHeader(int length) => [.. "01wb"u8, .. Bytes(length)];

    private static byte[] CreateList(string name, params byte[][] parts) =>
        [.. Name("LIST"), .. Bytes(4 + parts.Sum(static part => part.Length)), .. Name(name), .. parts.SelectMany(static part => part)];

    private static byte[] CreateChunk(string name, params int[] values) =>
        [.. Name(name), .. Bytes(4 * values.Length), .. MemoryMarshal.AsBytes(values.AsSpan())];

    private static byte[] Name(string name) => Encoding.ASCII.GetBytes(name);

    private static int GetFourCc(string name) => BitConverter.ToInt32(Name(name));

    private static int Pair(int first, int second) => first | second << 16;

    private static byte[] Bytes(int value) => BitConverter.GetBytes(value);
}
