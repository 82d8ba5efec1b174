using System.Diagnostics;
using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>Records short voice messages, compressed for sending. Requires ffmpeg.</summary>
public static class VoiceRecorder
{
    private const int MaxDecodedSeconds = 10;

    /// <summary>ffmpeg's arguments for the possible inputs, the best one first.</summary>
    public static string[][] sources { get; set; } = [["-f", "pulse", "-i", "default"], ["-f", "alsa", "-i", "default"]];

    /// <summary>The result is null, after a moment, if there is no microphone or no ffmpeg.</summary>
    public static Task<byte[]?> Record(int seconds) => Task.Run(() =>
    {
        foreach (var source in sources)
        {
            using var ffmpeg = Ffmpeg.TryStart([.. source, "-t", $"{seconds}", "-ac", "1", "-c:a", "libopus", "-b:a", "24k", "-f", "ogg", "-"]);
            if (ffmpeg is not null && ReadAll(ffmpeg) is { Length: > 0 } encoded)
            {
                return encoded;
            }
        }
        return null;
    });

    /// <summary>Decodes a recording, cut off at the maximum length. Null if the data isn't a recording, or without ffmpeg.</summary>
    public static Task<AudioClip?> Decode(byte[] encoded) => Task.Run(() =>
    {
        // The data comes from other players: it must not make ffmpeg open files or connections.
        using var ffmpeg = Ffmpeg.TryStart("-protocol_whitelist", "pipe", "-f", "ogg", "-i", "-", "-t", $"{MaxDecodedSeconds}",
            "-f", "f32le", "-ar", $"{Mixer.Rate}", "-ac", "1", "-");
        if (ffmpeg is null)
        {
            return null;
        }
        var writing = Task.Run(() => WriteInput(ffmpeg, encoded));
        var samples = MemoryMarshal.Cast<byte, float>(ReadAll(ffmpeg)).ToArray();
        writing.Wait();
        return samples.Length == 0 ? null : AudioClip.Create("Voice", samples, 1, Mixer.Rate);
    });

    private static byte[] ReadAll(Process ffmpeg)
    {
        using var all = new MemoryStream();
        ffmpeg.StandardOutput.BaseStream.CopyTo(all);
        return all.ToArray();
    }

    private static void WriteInput(Process ffmpeg, byte[] encoded)
    {
        try
        {
            ffmpeg.StandardInput.BaseStream.Write(encoded);
            ffmpeg.StandardInput.Close();
        }
        catch (IOException)
        {
            // ffmpeg has read all that it needs.
        }
    }
}
