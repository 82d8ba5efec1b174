/*
 * Records films with VideoWriter and lets ffmpeg decode them again, to check what really is in the
 * file. Frames are rented from the writer, filled and handed back with Add; sound goes through
 * another Add. After End, or after an error, the task "ended" gives the result, and late samples
 * have to be tolerated.
 */
using System.Diagnostics;

namespace EngineApi.Tests.Video;

public sealed class VideoWriterTests : IDisposable
{
    /// <summary>
    /// Samples of one channel for a thirtieth of a second; the stereo arrays are twice as long.
    /// </summary>
    private const int SamplesPerFrame = Mixer.Rate / 30;

    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    /// <summary>A second of red and a second of blue, with a tone during the blue one; a slow game only delivers every third frame.</summary>
    [Fact]
    public async Task SlowGameKeepsFramesAndSoundInSync()
    {
        var path = Path.Combine(_folder, "film.mp4");
        var video = VideoWriter.Start(path, 64, 32);
        Assert.NotNull(video);
        for (var i = 0; i < 60; i++)
        {
            // Only 20 of 60 frames are delivered, yet the film must have about 60, so the writer
            // has to fill the gaps.
            if (i % 3 == 0)
            {
                var frame = await WaitForFrame(video);
                for (var at = 0; at < 64 * 32 * 4; at += 4)
                {
                    frame[at] = (byte)(i < 30 ? 255 : 0);
                    frame[at + 1] = 0;
                    frame[at + 2] = (byte)(i < 30 ? 0 : 255);
                    frame[at + 3] = 255;
                }
                video.Add(frame);
            }
            video.Add(Enumerable.Range(0, SamplesPerFrame * 2).Select(at => i < 30 ? 0 : MathF.Sin(at * 0.05f)).ToArray());
        }
        video.End();
        // The audio thread may deliver more samples.
        video.Add(new float[2]);

        Assert.Equal(new RecordingResult(HasVideo: true, IsDiskFull: false), await video.ended);
        // An rgb24 frame has 64 * 32 * 3 bytes, and the first is the red of the first pixel. The
        // limit of 128 allows for lossy compression.
        var frames = RunFfmpeg("-i", path, "-f", "rawvideo", "-pix_fmt", "rgb24", "-").Chunk(64 * 32 * 3).Select(static frame => frame[0] > 128).ToList();
        Assert.InRange(frames.Count, 58, 60);
        Assert.InRange(frames.LastIndexOf(true), 29, 30);
        // With a single channel, an index divided by Mixer.Rate is the time in seconds.
        var sound = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, float>(RunFfmpeg("-i", path, "-f", "f32le", "-ac", "1", "-")).ToArray();
        Assert.InRange(sound.Length, Mixer.Rate * 1.95, Mixer.Rate * 2.05);
        Assert.InRange(Array.FindIndex(sound, static sample => Math.Abs(sample) > 0.2f), Mixer.Rate * 0.95, Mixer.Rate * 1.05);
    }

    [Fact]
    public async Task WriteErrorEndsOnlyTheRecording()
    {
        // The folder "film.mp4" doesn't exist, so the file can't be created. Start still returns a
        // writer, and the failure only appears in its result.
        var video = VideoWriter.Start(Path.Combine(_folder, "film.mp4", "film.mp4"), 64, 32);
        Assert.NotNull(video);
        video.Add(video.TryRentFrame()!);
        video.Add(new float[SamplesPerFrame * 2]);

        Assert.False((await video.ended).HasVideo);
        video.Add(new float[2]);
    }

    private static async Task<byte[]> WaitForFrame(VideoWriter video)
    {
        // TryRentFrame gives null while the writer can't take another frame, so this asks again
        // every millisecond.
        for (var wait = Stopwatch.StartNew(); wait.Elapsed < TimeSpan.FromSeconds(20); await Task.Delay(1))
        {
            if (video.TryRentFrame() is { } frame)
            {
                return frame;
            }
        }
        throw new TimeoutException("The video accepts no more frames.");
    }

    private static byte[] RunFfmpeg(params string[] arguments)
    {
        using var tool = Ffmpeg.TryStart(arguments)!;
        using var all = new MemoryStream();
        tool.StandardOutput.BaseStream.CopyTo(all);
        return all.ToArray();
    }
}
