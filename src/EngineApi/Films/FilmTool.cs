using System.ComponentModel;
using System.Diagnostics;

namespace EngineApi;

/// <summary>The system's own film program, ffmpeg. Machines without it neither record films nor show them.</summary>
internal static class FilmTool
{
    private static readonly Lazy<bool> s_isThere = new(static () =>
    {
        using var asked = TryStart("-version");
        asked?.StandardOutput.ReadToEnd();
        return asked is not null;
    });

    public static bool isThere => s_isThere.Value;

    /// <summary>Films go in and out through its input and output. Null when it isn't there.</summary>
    public static Process? TryStart(params string[] args)
    {
        var how = new ProcessStartInfo("ffmpeg", ["-v", "quiet", "-nostdin", "-y", .. args])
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
