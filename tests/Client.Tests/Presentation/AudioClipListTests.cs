/*
 * Checks that AudioClipList splits joined WAV data into clips, that gun sound layers find these
 * clips by index, and that broken data is rejected without losing earlier clips. CreateWav builds
 * the input in memory.
 */
using Client.Presentation;
using GunSounds;

namespace Client.Tests.Presentation;

public sealed class AudioClipListTests
{
    [Fact]
    public void ConcatenatedSoundsAreFoundByIndex()
    {
        var list = new AudioClipList();
        // The format chunks differ in size, so a fixed header length would misread the second
        // sound.
        list.Load([.. CreateWav(16, short.MaxValue, -short.MaxValue), .. CreateWav(18, 0, 0, short.MaxValue)]);
        Assert.Equal([2, 3], list.audioClips.Select(clip => clip!.samples));
        var samples = new float[2];
        Assert.True(list.audioClips[0]!.GetData(samples, 0));
        Assert.Equal([1, -1], samples.Select(static sample => MathF.Round(sample, 3)));

        var layer = new GunSoundSetting.GunSoundElement { loopClipIDs = [1, -1, 2], endClipIDs = [0] };
        layer.Load(list);
        // The index -1 and the index 2, just past the end, both give null instead of an exception.
        Assert.Equal([list.audioClips[1], null, null], layer.loopClips);
        Assert.Equal([list.audioClips[0]], layer.endClips);
    }

    [Fact]
    public void DamagedDataThrowsAndKeepsClips()
    {
        var list = new AudioClipList();
        var whole = CreateWav(16, 1, 2);
        list.Load(whole);
        var before = list.audioClips;
        // Every cut counts, from a single byte to all but the last.
        for (var length = 1; length < whole.Length; length++)
        {
            Assert.Throws<InvalidDataException>(() => list.Load(whole[..length]));
        }
        // A chunk that claims to be larger than its file.
        whole[40] = 200;
        // Offset 40 is the low byte of the data chunk's size, which now claims 200 bytes where 4
        // follow.
        Assert.Throws<InvalidDataException>(() => list.Load(whole));
        Assert.Same(before, list.audioClips);
    }

    private static byte[] CreateWav(int formatSize, params short[] samples)
    {
        using var stream = new MemoryStream();
        var writer = new BinaryWriter(stream);
        writer.Write("RIFF"u8);
        // The size leaves out the first 8 bytes: 4 for WAVE, two chunk headers of 8, and the
        // contents.
        writer.Write(20 + formatSize + samples.Length * 2);
        writer.Write("WAVEfmt "u8);
        writer.Write(formatSize);
        writer.Write((short)1);
        writer.Write((short)1);
        writer.Write(22050);
        writer.Write(44100);
        writer.Write((short)2);
        writer.Write((short)16);
        // A format chunk of 18 gets two extra zero bytes.
        writer.Write(new byte[formatSize - 16]);
        writer.Write("data"u8);
        writer.Write(samples.Length * 2);
        Array.ForEach(samples, writer.Write);
        return stream.ToArray();
    }
}
