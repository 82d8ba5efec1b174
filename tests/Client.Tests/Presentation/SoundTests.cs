/*
 * Examines the files in the content's Audio folder for clicks, loudness, audibility and use.
 * ListSounds decodes them one at a time into mono samples, and each test filters out the offenders
 * and compares them with an empty list, so that a failure names the sounds to look at. The test
 * for use reads file names and the text of content and code instead.
 */
using System.Text.RegularExpressions;
using Sounds;

namespace Client.Tests.Presentation;

/// <summary>Checks all sounds that come with the game.</summary>
public sealed class SoundTests : IDisposable
{
    private readonly HeadlessHost _host = new();

    public void Dispose() => _host.Dispose();

    /// <summary>Otherwise there would be a click where a loop repeats.</summary>
    [Fact]
    public void SoundsEndWhereTheyBegin() => Assert.Equal([], ListSounds().Where(static sound =>
    {
        var samples = sound.Samples;
        // The jump from the last sample to the first may be as large as the largest step inside
        // the sound, but at least 0.01 is allowed so that very smooth sounds pass. With a largest
        // step of 0.05, an end at 0.1 and a start at 0 is reported.
        var largestStep = 0.01f;
        for (var i = 1; i < samples.Length; i++)
        {
            largestStep = Math.Max(largestStep, Math.Abs(samples[i] - samples[i - 1]));
        }
        return Math.Abs(samples[0] - samples[^1]) > largestStep;
    }).Select(static sound => sound.Name).ToArray());

    /// <summary>
    /// Music has one common target, other sounds have one by name; 1.5 in either direction is
    /// tolerated.
    /// </summary>
    [Fact]
    public void SimilarSoundsAreEquallyLoud() => Assert.Equal([], ListSounds()
        .Select(static sound =>
            (sound.Name, Heard: Loudness.Measure(sound.Samples, sound.Rate), Wanted: sound.IsMusic ? Loudness.Music : Loudness.GetTarget(sound.Name)))
        .Where(static sound => Math.Abs(sound.Heard - sound.Wanted) > 1.5).ToArray());

    /// <summary>Speakers of laptops reproduce hardly anything below 250 hertz.</summary>
    [Fact]
    public void SoundsAreAudibleOnLaptopSpeakers() => Assert.Equal([], ListSounds().Where(static sound => !sound.IsMusic)
        .Select(static sound => (sound.Name, Lost: Loudness.Measure(sound.Samples, sound.Rate) - Loudness.Measure(sound.Samples, sound.Rate, lowest: 250)))
        .Where(static sound => sound.Lost > 7).ToArray());

    /// <summary>The content or the game's code refers to each sound.</summary>
    [Fact]
    public void EverySoundIsUsed()
    {
        var content = ContentFiles.FindBasePath();
        var game = Path.Combine(content, "..", "src", "Client");
        var texts = string.Join('\n', new[] { (content, "*.template"), (content, "*.scene"), (content, "*.lua"), (content, "*.controller"), (game, "*.cs") }
            .SelectMany(static files => Directory.EnumerateFiles(files.Item1, files.Item2, SearchOption.AllDirectories)).Select(File.ReadAllText));
        // For a file called shot, "shot" in quotes or Sounds/shot.wav at the end of a line counts
        // as use, but shot2 doesn't, because a quote, semicolon or line end must follow.
        Assert.Equal([], Directory.EnumerateFiles(Path.Combine(content, "Audio"), "*.*", SearchOption.AllDirectories).Select(Path.GetFileNameWithoutExtension)
            .Where(name => !Regex.IsMatch(texts, $"""(Sounds/|Music/|"|: |Say ){name}(\.wav|\.ogg)?("|;|\r?$)""", RegexOptions.Multiline)));
    }

    private static IEnumerable<(string Name, bool IsMusic, float[] Samples, int Rate)> ListSounds()
    {
        foreach (var path in Directory.EnumerateFiles(Path.Combine(ContentFiles.FindBasePath(), "Audio"), "*.*", SearchOption.AllDirectories))
        {
            var clip = AudioClip.Load(Path.GetRelativePath(ContentFiles.FindBasePath(), path))!;
            var data = new float[clip.samples * clip.channels];
            clip.GetData(data, 0);
            var samples = new float[clip.samples];
            for (var i = 0; i < data.Length; i++)
            {
                // Channels are interleaved, and the integer division brings them together: in
                // stereo, data[4] and data[5] each add half their value to samples[2].
                samples[i / clip.channels] += data[i] / clip.channels;
            }
            yield return (Path.GetFileNameWithoutExtension(path), path.EndsWith(".ogg", StringComparison.Ordinal), samples, clip.frequency);
        }
    }
}
