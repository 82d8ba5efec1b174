using System.Diagnostics;
using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>Short recordings of what somebody says, packed for sending. They need the system's film program.</summary>
public static class Microphone
{
    private const int LongestSound = 10;

    /// <summary>Where to listen, the best place first.</summary>
    public static string[][] sources { get; set; } = [["-f", "pulse", "-i", "default"], ["-f", "alsa", "-i", "default"]];

    /// <summary>Null, after a moment, when there is no microphone.</summary>
    public static Task<byte[]?> Record(int seconds) => Task.Run(() =>
    {
        foreach (var source in sources)
        {
            using var film = FilmTool.TryStart([.. source, "-t", $"{seconds}", "-ac", "1", "-c:a", "libopus", "-b:a", "24k", "-f", "ogg", "-"]);
            if (film is not null && ReadAll(film) is { Length: > 0 } packed)
            {
                return packed;
            }
        }
        return null;
    });

    /// <summary>Null when it is no such recording; a long one is cut.</summary>
    public static Task<AudioClip?> Unpack(byte[] packed) => Task.Run(() =>
    {
        // It comes from others: nothing in it may lead anywhere else.
        using var film = FilmTool.TryStart("-protocol_whitelist", "pipe", "-f", "ogg", "-i", "-", "-t", $"{LongestSound}",
            "-f", "f32le", "-ar", $"{Mixer.Rate}", "-ac", "1", "-");
        if (film is null)
        {
            return null;
        }
        var giving = Task.Run(() => Give(film, packed));
        var samples = MemoryMarshal.Cast<byte, float>(ReadAll(film)).ToArray();
        giving.Wait();
        return samples.Length == 0 ? null : AudioClip.Create("Voice", samples, 1, Mixer.Rate);
    });

    private static byte[] ReadAll(Process film)
    {
        using var all = new MemoryStream();
        film.StandardOutput.BaseStream.CopyTo(all);
        return all.ToArray();
    }

    private static void Give(Process film, byte[] packed)
    {
        try
        {
            film.StandardInput.BaseStream.Write(packed);
            film.StandardInput.Close();
        }
        catch (IOException)
        {
            // It has seen enough.
        }
    }
}
