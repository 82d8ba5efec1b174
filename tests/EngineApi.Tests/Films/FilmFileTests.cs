/*
 * Records small films through VideoWriter and decodes the written file with ffmpeg to check that
 * picture and sound change at the same moment. A second film goes to a path that can't be written
 * and must end by itself, without an exception in the code that feeds it. Both tests return early
 * when VideoWriter.Start gives null.
 */
using System.Diagnostics;

namespace EngineApi.Tests.Films;

public sealed class FilmFileTests : IDisposable
{
    /// <summary>
    /// One step of a thirtieth of a second; arrays hold twice as many samples, since left and right
    /// alternate.
    /// </summary>
    private const int FramesOfPicture = Mixer.Rate / 30;

    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(_folder, true);

    /// <summary>A second of red and a second of blue, with a tone during the blue one; a slow game only delivers every third frame.</summary>
    [Fact]
    public async Task PicturesAndSoundKeepTogetherWhereTheGameIsSlow()
    {
        var path = Path.Combine(_folder, "film.mp4");
        if (VideoWriter.Start(path, 64, 32) is not { } film)
        {
            // Without ffmpeg there are no recordings.
            return;
        }
        for (var i = 0; i < 60; i++)
        {
            // Sixty steps of sound make two seconds but only 20 pictures are added, so the writer
            // has to fill the gaps to reach the 58 to 60 pictures expected below.
            if (i % 3 == 0)
            {
                var picture = await Due(film);
                for (var at = 0; at < 64 * 32 * 4; at += 4)
                {
                    (picture[at], picture[at + 1], picture[at + 2], picture[at + 3]) = ((byte)(i < 30 ? 255 : 0), 0, (byte)(i < 30 ? 0 : 255), 255);
                }
                film.Add(picture);
            }
            film.Add(Enumerable.Range(0, FramesOfPicture * 2).Select(at => i < 30 ? 0 : MathF.Sin(at * 0.05f)).ToArray());
        }
        film.End();
        // The audio thread goes on.
        film.Add(new float[2]);

        Assert.Equal(new RecordingResult(true, false), await film.ended);
        // A decoded picture has 64 * 32 * 3 bytes, and the first is the red value of its first
        // pixel. The threshold of 128 tolerates colors changed by compression.
        var pictures = Read("-i", path, "-f", "rawvideo", "-pix_fmt", "rgb24", "-").Chunk(64 * 32 * 3).Select(static picture => picture[0] > 128).ToList();
        Assert.InRange(pictures.Count, 58, 60);
        Assert.InRange(pictures.LastIndexOf(true), 29, 30);
        var sound = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, float>(Read("-i", path, "-f", "f32le", "-ac", "1", "-")).ToArray();
        Assert.InRange(sound.Length, Mixer.Rate * 1.95, Mixer.Rate * 2.05);
        Assert.InRange(Array.FindIndex(sound, static sample => Math.Abs(sample) > 0.2f), Mixer.Rate * 0.95, Mixer.Rate * 1.05);
    }

    [Fact]
    public async Task WhatCannotBeWrittenEndsTheFilmAndNothingElse()
    {
        // The folder "film.mp4" doesn't exist, so the writer may start but has nowhere to put its
        // file.
        if (VideoWriter.Start(Path.Combine(_folder, "film.mp4", "film.mp4"), 64, 32) is not { } film)
        {
            return;
        }
        film.Add(film.TryRentFrame()!);
        film.Add(new float[FramesOfPicture * 2]);

        Assert.False((await film.ended).HasVideo);
        film.Add(new float[2]);
    }

    private static async Task<byte[]> Due(VideoWriter film)
    {
        // The delay runs between two attempts, so a frame that is free at once costs no wait, and
        // a stuck writer fails the test after 20 seconds.
        for (var wait = Stopwatch.StartNew(); wait.Elapsed < TimeSpan.FromSeconds(20); await Task.Delay(1))
        {
            if (film.TryRentFrame() is { } picture)
            {
                return picture;
            }
        }
        throw new TimeoutException("The film takes no more pictures.");
    }

    private static byte[] Read(params string[] how)
    {
        using var tool = Ffmpeg.TryStart(how)!;
        using var all = new MemoryStream();
        tool.StandardOutput.BaseStream.CopyTo(all);
        return all.ToArray();
    }
}
