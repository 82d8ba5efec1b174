using System.ComponentModel;
using System.Diagnostics;

namespace EngineApi;

/// <summary>Runs the system's own ffmpeg. Without it, videos can neither be recorded nor played.</summary>
internal static class Ffmpeg
{
    private const string Program = "ffmpeg";

    /// <summary>Looked up each time, since it may be installed while the game runs.</summary>
    public static bool isInstalled =>
        (Environment.GetEnvironmentVariable("PATH") ?? "").Split(':').Any(static folder => File.Exists(Path.Combine(folder, Program)));

    /// <summary>Starts it, to pass videos through its standard input and output. Null if it isn't installed.</summary>
    public static Process? TryStart(params string[] args)
    {
        var startInfo = new ProcessStartInfo(Program, ["-v", "quiet", "-nostdin", "-y", .. args])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        };
        try
        {
            return Process.Start(startInfo);
        }
        catch (Win32Exception)
        {
            return null;
        }
    }

    /// <summary>Ends it at once, whatever it is doing.</summary>
    public static void Stop(Process? process)
    {
        if (process is { HasExited: false })
        {
            process.Kill();
        }
        process?.Dispose();
    }
}
