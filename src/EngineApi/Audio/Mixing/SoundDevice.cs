using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace EngineApi;

/// <summary>The loudspeakers: they pull the mixer from a thread of their own.</summary>
internal sealed unsafe class SoundDevice : IDisposable
{
    private static Mixer? s_mixer;

    private readonly AudioStream _stream;

    private SoundDevice(Mixer mixer)
    {
        s_mixer = mixer;
        _stream = Raylib.LoadAudioStream(Mixer.Rate, 32, 2);
        Raylib.SetAudioStreamCallback(_stream, &Fill);
        // The library takes off some loudness on each side for a stream in the middle.
        Raylib.SetAudioStreamVolume(_stream, 1 / 0.6875f);
        Raylib.PlayAudioStream(_stream);
    }

    /// <summary>Null on a machine without sound.</summary>
    public static SoundDevice? Open(Mixer mixer)
    {
        SilenceDriver();
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        Raylib.InitAudioDevice();
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        return Raylib.IsAudioDeviceReady() ? new SoundDevice(mixer) : null;
    }

    public void Dispose()
    {
        Raylib.UnloadAudioStream(_stream);
        Raylib.CloseAudioDevice();
        s_mixer = null;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* buffer, uint frames)
    {
        var output = new Span<float>(buffer, (int)frames * 2);
        try
        {
            s_mixer?.Read(output);
        }
        catch (Exception e)
        {
            // Nothing may be thrown into the driver.
            output.Clear();
            Debug.LogException(e);
        }
    }

    // Without a sound card the driver library writes dozens of lines about it; the game's one line is enough.
    private static void SilenceDriver()
    {
        if (NativeLibrary.TryLoad("libasound.so.2", out var library) && NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out var setHandler))
        {
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<void>, int>)setHandler)(&Ignore);
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore()
    {
    }
}
