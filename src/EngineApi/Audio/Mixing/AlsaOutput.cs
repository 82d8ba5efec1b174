/*
 * Streams interleaved stereo floats to the default ALSA device through native calls. Open loads
 * the library, opens the card and sets its format before it hands out an instance, so Play can
 * write at once. Play waits in the library while the card's buffer is full, which paces the
 * calling thread. Dispose closes the card, so it must be the last call on an instance.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>Plays through ALSA, for systems without a sound server.</summary>
internal sealed unsafe partial class AlsaOutput : IAudioOutput
{
    private const string Library = "libasound.so.2";
    private const int Playback = 0;
    private const int FloatFormat = 14;
    private const int InterleavedAccess = 3;

    private readonly nint _card;

    private AlsaOutput(nint card) => _card = card;

    public static bool isInstalled => NativeLibrary.TryLoad(Library, out _);

    public static IAudioOutput? Open(TimeSpan latency)
    {
        // Comes first because the native calls below would throw if the library were missing.
        if (!NativeLibrary.TryLoad(Library, out var library))
        {
            return null;
        }
        if (NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out var setHandler))
        {
            // Without a sound card the library prints dozens of lines; the game's own message is enough.
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<void>, int>)setHandler)(&Ignore);
        }
        if (Open(out var card, "default", Playback, 0) < 0)
        {
            return null;
        }
        var opened = new AlsaOutput(card);
        if (SetParameters(card, FloatFormat, InterleavedAccess, channels: 2, Mixer.Rate, canResample: 1, (uint)latency.TotalMicroseconds) >= 0)
        {
            return opened;
        }
        // The card is already open here, so it must be closed even though its parameters were
        // refused.
        opened.Dispose();
        return null;
    }

    public bool Play(ReadOnlySpan<float> samples)
    {
        while (samples.Length > 0)
        {
            // The library counts frames of two samples: 1024 samples are 512 frames. If it accepts
            // only 300, 600 samples are cut off below and 424 remain for the next round.
            var written = Write(_card, samples, (nuint)(samples.Length / 2));
            if (written < 0)
            {
                // The buffer has run empty, or the computer was suspended.
                if (Recover(_card, (int)written, isSilent: 1) < 0)
                {
                    return false;
                }
                // Nothing was accepted, so the same samples are tried again.
                continue;
            }
            samples = samples[((int)written * 2)..];
        }
        return true;
    }

    public void Dispose() => Close(_card);

    /// <summary>
    /// The library passes arguments that aren't declared here; with the C calling convention the
    /// caller removes them.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore()
    {
    }

    [LibraryImport(Library, EntryPoint = "snd_pcm_open", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Open(out nint card, string name, int direction, int mode);

    [LibraryImport(Library, EntryPoint = "snd_pcm_set_params")]
    private static partial int SetParameters(nint card, int format, int access, uint channels, uint rate, int canResample, uint latency);

    [LibraryImport(Library, EntryPoint = "snd_pcm_writei")]
    private static partial nint Write(nint card, ReadOnlySpan<float> samples, nuint frames);

    [LibraryImport(Library, EntryPoint = "snd_pcm_recover")]
    private static partial int Recover(nint card, int error, int isSilent);

    [LibraryImport(Library, EntryPoint = "snd_pcm_close")]
    private static partial int Close(nint card);
}
