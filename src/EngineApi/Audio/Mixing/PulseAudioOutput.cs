/*
 * Hands interleaved stereo floats to a sound server through the library's simple blocking
 * interface. Open describes the format and the buffer, connects, and wraps the resulting stream,
 * which Play and Dispose then use. Failures appear only as null from Open or false from Play,
 * since the error codes are discarded.
 */
using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>Plays through PulseAudio, or another sound server that can replace it, such as PipeWire.</summary>
internal sealed partial class PulseAudioOutput : IAudioOutput
{
    private const string Library = "libpulse-simple.so.0";
    private const int Playback = 1;
    private const int FloatFormat = 5;

    private readonly nint _stream;

    private PulseAudioOutput(nint stream) => _stream = stream;

    public static IAudioOutput? Open(TimeSpan latency)
    {
        // Whole frames times two channels times four bytes: 0.05 seconds are 2205 frames or 17640
        // bytes, and the request size below is a quarter of that, 4410.
        var size = (uint)(latency.TotalSeconds * Mixer.Rate) * 2 * sizeof(float);
        var format = new Format(FloatFormat, Mixer.Rate, 2);
        var buffer = new Buffer(uint.MaxValue, size, uint.MaxValue, size / 4, uint.MaxValue);
        // The library is checked first, because New would throw without it; a stream of 0 means
        // that no connection was made.
        return NativeLibrary.TryLoad(Library, out _)
            && New(null, Application.productName, Playback, null, Application.productName, format, 0, buffer, out _) is var stream and not 0
            ? new PulseAudioOutput(stream) : null;
    }

    public bool Play(ReadOnlySpan<float> samples) => Write(_stream, samples, (nuint)(samples.Length * sizeof(float)), out _) >= 0;

    public void Dispose() => Free(_stream);

    [LibraryImport(Library, EntryPoint = "pa_simple_new", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint New(
        string? server, string name, int direction, string? device, string stream, in Format format, nint channelMap, in Buffer buffer, out int error);

    [LibraryImport(Library, EntryPoint = "pa_simple_write")]
    private static partial int Write(nint stream, ReadOnlySpan<float> samples, nuint bytes, out int error);

    [LibraryImport(Library, EntryPoint = "pa_simple_free")]
    private static partial void Free(nint stream);

    /// <summary>
    /// Native code reads this by reference, so the order and types of the fields must match the
    /// library's struct.
    /// </summary>
    private readonly record struct Format(int Kind, uint Rate, byte Channels);

    /// <summary>In bytes; the maximum value lets the server decide.</summary>
    private readonly record struct Buffer(uint MaxLength, uint TargetLength, uint PrebufferLength, uint MinRequestLength, uint FragmentLength);
}
