/*
 * Turns float samples into sound files: the WAV writer builds the header and interleaves the
 * channels, and the OGG writer hands such a WAV, kept beside the target only while encoding, to
 * the external oggenc.
 */
using System.Diagnostics;

namespace Sounds;

internal static class SoundFiles
{
    /// <summary>16 bits; one channel when both sides are the same array.</summary>
    public static void WriteWav(string path, float[] left, float[] right)
    {
        var channels = ReferenceEquals(left, right) ? 1 : 2;
        // Two bytes per sample and channel: 1000 stereo samples give 4000. The length of left
        // counts, so right must not be shorter.
        var bytes = left.Length * channels * 2;
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using var writer = new BinaryWriter(File.Create(path));
        writer.Write("RIFF"u8);
        // Counts what follows this field: 4 bytes for WAVE, 24 for the format chunk, 8 for the
        // data header, then the samples.
        writer.Write(36 + bytes);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)channels);
        writer.Write(Sound.Rate);
        writer.Write(Sound.Rate * channels * 2);
        writer.Write((short)(channels * 2));
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(bytes);
        for (var i = 0; i < left.Length; i++)
        {
            writer.Write(ToShort(left[i]));
            if (channels == 2)
            {
                writer.Write(ToShort(right[i]));
            }
        }
    }

    public static void WriteOgg(string path, float[] left, float[] right)
    {
        var wav = Path.ChangeExtension(path, ".wav");
        WriteWav(wav, left, right);
        // A fixed serial number gives the same file each time.
        using var encoder = Process.Start("oggenc", ["--quiet", "--quality", "4", "--serial", "1", "--output", path, wav]);
        encoder.WaitForExit();
        File.Delete(wav);
        // Checked after the deletion, so that a failed encoding leaves no WAV behind.
        if (encoder.ExitCode != 0)
        {
            throw new IOException($"oggenc could not write {path}.");
        }
    }

    /// <summary>
    /// Clamping comes first so that loud samples cannot overflow: 1.5 becomes 32767, and -1 becomes
    /// -32767.
    /// </summary>
    private static short ToShort(float sample) => (short)Math.Round(Math.Clamp(sample, -1, 1) * 32767);
}
