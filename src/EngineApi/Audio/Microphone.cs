using System.Diagnostics;
using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>Records short voice messages, compressed for sending. Requires ffmpeg.</summary>
public static class Microphone
{
    private const int LongestSound = 10;

    /// <summary>ffmpeg's arguments for the possible inputs, the best one first.</summary>
    public static string[][] sources { get; set; } = [["-f", "pulse", "-i", "default"], ["-f", "alsa", "-i", "default"]];

    /// <summary>The result is null, after a moment, if there is no microphone.</summary>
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

    /// <summary>Decodes a recording. Null if it is none; a long one is cut off.</summary>
    public static Task<AudioClip?> Unpack(byte[] packed) => Task.Run(() =>
    {
        // The data comes from other players: it must not make ffmpeg open files or connections.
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
            // ffmpeg has read all that it needs.
        }
    }
}
