using System.ComponentModel;
using System.Diagnostics;

namespace EngineApi;

/// <summary>The system's own film program, ffmpeg. Machines without it neither record films nor show them.</summary>
internal static class FilmTool
{
    private const string Program = "ffmpeg";

    /// <summary>It may be installed while the game runs.</summary>
    public static bool isThere =>
        (Environment.GetEnvironmentVariable("PATH") ?? "").Split(':').Any(static folder => File.Exists(Path.Combine(folder, Program)));

    /// <summary>Films go in and out through its input and output. Null when it isn't there.</summary>
    public static Process? TryStart(params string[] args)
    {
        var how = new ProcessStartInfo(Program, ["-v", "quiet", "-nostdin", "-y", .. args])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        };
        try
        {
            return Process.Start(how);
        }
        catch (Win32Exception)
        {
            return null;
        }
    }

    /// <summary>Ends it at once, whatever it is doing.</summary>
    public static void Stop(Process? film)
    {
        if (film is { HasExited: false })
        {
            film.Kill();
        }
        film?.Dispose();
    }
}
