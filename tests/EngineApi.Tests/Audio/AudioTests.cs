/*
 * Checks the sound engine by its output: mixed samples are collected and compared with levels
 * worked out from clip, volume and distance. The constructor hooks a receiver into the mixer,
 * which splits the interleaved stereo stream into _left and _right; tests start sources, run
 * frames and look at samples, often the last one. CreateSource puts sources into a group exempt
 * from the loudness limit, so that levels simply add up unless a test changes the group. Two tests
 * drive a SoundDevice with fake outputs instead, and one loads sound files from a temporary
 * folder.
 */
using System.Collections.Concurrent;

namespace EngineApi.Tests.AudioTests;

public sealed class AudioTests : IDisposable
{
    private const int Rate = 44100;

    private readonly HeadlessHost _host = new();
    private readonly List<float> _left = [];
    private readonly List<float> _right = [];

    public AudioTests()
    {
        AudioMixerGroup.GetOrCreate("exempt").ignoresLoudnessLimit = true;
        _host.engine.Get<AudioModule>().mixer.sampleReceiver = samples =>
        {
            for (var i = 0; i < samples.Length; i += 2)
            {
                _left.Add(samples[i]);
                _right.Add(samples[i + 1]);
            }
        };
    }

    public void Dispose() => _host.Dispose();

    /// <summary>A constant signal, except for its first sample, which is twice as high.</summary>
    private static AudioClip CreateConstantClip(float level, int frames)
    {
        var data = new float[frames];
        Array.Fill(data, level);
        // Marks where the clip begins or loops, so that a test can find the exact sample. It needs
        // a clip of at least one frame.
        data[0] = level * 2;
        return AudioClip.Create("steady", data, 1, Rate);
    }

    private static AudioSource CreateSource(AudioClip clip, string name = "source")
    {
        var source = new GameObject(name).AddComponent<AudioSource>();
        source.clip = clip;
        source.outputAudioMixerGroup = AudioMixerGroup.GetOrCreate("exempt");
        return source;
    }

    [Fact]
    public void ScheduledSoundsFollowWithoutAGap()
    {
        _host.RunFrames(3);
        var now = AudioSettings.dspTime;
        var start = _left.Count + 1000;
        var loop = CreateSource(CreateConstantClip(0.125f, 500));
        loop.loop = true;
        // Starting at 100 of 500 leaves 400 samples until the loop comes back to the doubled first
        // one, 0.25, at start + 400.
        loop.timeSamples = 100;
        loop.PlayScheduled(now + 1000.0 / Rate);
        loop.SetScheduledEndTime(now + 4001.0 / Rate);
        CreateSource(CreateConstantClip(0.25f, 50)).PlayScheduled(now + 4001.0 / Rate);
        _host.Run(0.2f);

        Assert.Equal(start, _left.FindIndex(sample => sample != 0));
        Assert.Equal(start + 400, _left.FindIndex(sample => sample == 0.25f));
        // The loop lasts 4001 - 1000 = 3001 samples, so its last one is at start + 3000. The next
        // clip opens with 0.5 right after it, and its 50 samples end at start + 3050.
        Assert.Equal(start + 3001, _left.FindIndex(sample => sample == 0.5f));
        Assert.Equal((0.125f, 0f), (_left[start + 3000], _left[start + 3051]));
        Assert.False(loop.isPlaying);
    }

    [Fact]
    public void PausedSourceKeepsTimeAndPlaysOneShots()
    {
        var source = CreateSource(CreateConstantClip(0.1f, Rate));
        source.pitch = 2;
        source.Play();
        _host.Run(0.25f);
        // At pitch 2, 0.25 seconds of output use up 0.5 seconds of the clip.
        Assert.Equal(0.5f, source.time, 0.01f);
        source.Pause();
        source.PlayOneShot(CreateConstantClip(0.2f, Rate), 0.5f);
        _host.Run(0.25f);
        Assert.Equal((0.5f, false), (MathF.Round(source.time, 1), source.isPlaying));
        Assert.Equal(0.1f, _left[^1], 0.001f);
        source.Play();
        source.PlayOneShot(CreateConstantClip(0.2f, Rate));
        _host.RunFrames(2);
        // Three sounds add up: the resumed clip at 0.1, the first one-shot, still running at 0.1,
        // and the new one at 0.2.
        Assert.Equal(0.4f, _left[^1], 0.001f);
        source.Stop();
        _host.RunFrames(2);
        Assert.Equal(0, _left[^1]);
    }

    [Fact]
    public void SpatialSoundsArePannedAndAttenuated()
    {
        var listener = new GameObject("ears").AddComponent<AudioListener>();
        // Facing positive x puts negative z on the right-hand side, as the axes are left-handed.
        listener.transform.LookAt(Vector3.right);
        var source = CreateSource(CreateConstantClip(0.1f, Rate * 9));
        source.spatialBlend = 1;
        source.rolloffMode = AudioRolloffMode.Linear;
        source.maxDistance = 101;
        source.transform.position = new Vector3(0, 0, -51);
        source.Play();
        _host.RunFrames(2);
        // A distance of 51 is halfway between 1, where the fading starts, and 101, so 0.1 becomes
        // 0.05. At 200, past the maximum, nothing is heard.
        Assert.Equal(0.05f, _right[^1], 0.001f);
        Assert.InRange(_left[^1], 0, 0.01f);

        source.transform.position = new Vector3(0, 0, 200);
        _host.RunFrames(2);
        Assert.Equal((0, 0), (_right[^1], _left[^1]));
    }

    [Fact]
    public void VolumeCombinesGroupListenerAndMute()
    {
        var source = CreateSource(CreateConstantClip(0.4f, Rate * 9));
        source.outputAudioMixerGroup = AudioMixerGroup.GetOrCreate("music");
        source.volume = 0.5f;
        source.Play();
        AudioMixerGroup.GetOrCreate("music").volume = 0.5f;
        AudioListener.volume = 0.5f;
        _host.RunFrames(2);
        // 0.4 * 0.5 * 0.5 * 0.5 = 0.05: source, group and listener each halve the level. Group and
        // listener are changed after Play, so a running sound has to follow them.
        Assert.Equal(0.05f, _left[^1], 0.0001f);
        source.mute = true;
        _host.RunFrames(2);
        Assert.Equal(0, _left[^1]);
    }

    [Fact]
    public void LowPassFilterAffectsSourcesOfItsObject()
    {
        var data = new float[Rate];
        for (var i = 0; i < data.Length; i++)
        {
            // Gives 0.4, 0.4, 0, 0 and so on, a tone of 44100 / 4 = 11025 Hz around a mean of 0.2.
            // Far above the cutoff of 300, it must vanish and leave the mean.
            data[i] = 0.2f + (i % 4 < 2 ? 0.2f : -0.2f);
        }
        var source = CreateSource(AudioClip.Create("hiss", data, 1, Rate));
        source.gameObject.AddComponent<AudioLowPassFilter>().cutoffFrequency = 300;
        source.Play();
        _host.Run(0.1f);
        Assert.All(_left.TakeLast(500), sample => Assert.Equal(0.2f, sample, 0.002f));
    }

    [Fact]
    public void DeactivatedSourceStopsImmediately()
    {
        var source = CreateSource(CreateConstantClip(0.1f, Rate * 9));
        source.gameObject.SetActive(false);
        // The clip was set after the component was added; activating the object again is what
        // starts it, without a call of Play.
        source.gameObject.SetActive(true);
        _host.RunFrames(2);
        Assert.Equal(0.1f, _left[^1], 0.001f);
        source.gameObject.SetActive(false);
        _host.RunFrames(2);
        Assert.Equal((0, false), (_left[^1], source.isPlaying));
    }

    [Fact]
    public void VoiceLimitKeepsPrioritySoundsWithoutClipping()
    {
        var important = CreateSource(CreateConstantClip(0.1f, Rate * 9));
        important.priority = 0;
        important.Play();
        var crowd = CreateSource(CreateConstantClip(0.4f, Rate * 9));
        for (var i = 0; i < 60; i++)
        {
            // Without a limit, 60 sounds of 0.4 would add up to 24, far outside the range from -1
            // to 1.
            crowd.PlayOneShot(crowd.clip);
        }
        _host.Run(2);
        Assert.Equal(0.1f, _left[^1], 0.001f);
        Assert.All(_left, sample => Assert.InRange(sample, -1, 1));
    }

    /// <summary>First plays a clip with an invalid sample, which must have no effect after the clip's end.</summary>
    [Fact]
    public void LoudnessLimitSparesStartOfHitAndExemptGroup()
    {
        const float Music = 0.1f, Hit = 0.4f;
        // NaN makes every sum it enters NaN, so a limiter that kept it in its running state would
        // spoil all later output.
        var broken = CreateSource(AudioClip.Create("broken", [float.NaN], 1, Rate));
        broken.outputAudioMixerGroup = null;
        broken.Play();
        CreateSource(CreateConstantClip(Music, Rate * 9)).Play();
        _host.RunFrames(2);
        Assert.Equal(Music, _left[^1], 0.001f);
        var hit = CreateSource(CreateConstantClip(Hit, Rate));
        hit.outputAudioMixerGroup = null;
        var start = _left.Count;
        hit.Play();
        _host.Run(0.9f);
        // The start of a hit passes almost in full; after 0.9 seconds, its 0.4 must be down to
        // between 0.1 and 0.2. The music, in the exempt group, keeps its 0.1.
        Assert.InRange(_left[start + 50], Music + Hit * 0.9f, Music + Hit);
        Assert.InRange(_left[^1], Music + 0.1f, Music + 0.2f);
        _host.Run(2);
        Assert.Equal(Music, _left[^1], 0.001f);
    }

    /// <summary>Seven equal sounds, or a quiet one and then a loud one.</summary>
    [Theory]
    [InlineData(0.1f, 0.1f, 6, 0.15f)]
    [InlineData(0.02f, 0.1f, 1, 0.1f)]
    public void SimultaneousEqualSoundsAreMerged(float first, float others, int count, float expected)
    {
        var hit = CreateConstantClip(1, Rate);
        var source = CreateSource(hit);
        source.PlayOneShot(hit, first);
        for (var i = 1; i <= count; i++)
        {
            CreateSource(hit).PlayOneShot(hit, others);
        }
        _host.RunFrames(2);
        // Seven sounds of 0.1 give 0.15 instead of 0.7, and 0.02 with 0.1 gives the louder one
        // alone instead of 0.12.
        Assert.Equal(expected, _left[^1], 0.01f);
        _host.Run(0.1f);
        // A tenth of a second later, the same clip no longer counts as simultaneous and adds its
        // full 0.1.
        source.PlayOneShot(hit, 0.1f);
        _host.RunFrames(2);
        Assert.Equal(expected + 0.1f, _left[^1], 0.01f);
    }

    [Fact]
    public void LostDeviceIsReopenedWithoutFallback()
    {
        // Never disposed, since the sound thread may use them once more after the test.
        var (deviceLost, deviceReopened) = (new ManualResetEventSlim(), new ManualResetEventSlim());
        var (opened, usedFallback) = (0, false);
        // The second output to be opened gets the event, so its first Play proves that the device
        // was reopened. The first one blocks in Play until deviceLost is set and then reports the
        // failure by returning false.
        using (new SoundDevice(new Mixer(), retryInterval: TimeSpan.Zero,
            _ => new FailingOutput(deviceLost, ++opened == 2 ? deviceReopened : null), OpenFallback))
        {
            deviceLost.Set();
            Assert.True(deviceReopened.Wait(TimeSpan.FromSeconds(30)));
            Assert.False(usedFallback);
        }

        IAudioOutput? OpenFallback(TimeSpan latency)
        {
            usedFallback = true;
            return null;
        }
    }

    [Fact]
    public void RepeatedGapsIncreaseLatency()
    {
        var outputs = new BlockingCollection<SlowOutput>();
        // An hour between retries rules out that the second output comes from a retry; it must be
        // opened because of the gaps.
        using (new SoundDevice(new Mixer(), retryInterval: TimeSpan.FromHours(1), latency =>
        {
            var output = new SlowOutput(latency);
            outputs.Add(output);
            return output;
        }))
        {
            var (first, second) = (outputs.Take(), outputs.Take());
            Assert.True(first.Latency < second.Latency);
            // The first output must have outlived its three long blocks, which no latency could
            // bridge, and be replaced for the short ones.
            Assert.True(first.Played > SlowOutput.Gaps);
        }
    }

    [Fact]
    public void BrokenSoundFileIsLoggedOnce()
    {
        var folder = Directory.CreateTempSubdirectory().FullName;
        File.WriteAllBytes(Path.Combine(folder, "good.wav"), CreateWav(22050, [0, 16384, -32768]));
        File.WriteAllText(Path.Combine(folder, "torn.ogg"), "OggS and nothing more");
        File.WriteAllText(Path.Combine(folder, "text.wav"), "hello");
        ContentFiles.SetRoots(folder);
        var lines = new List<string>();
        Debug.logMessageReceived += (line, _, _) => lines.Add(line);

        var good = AudioClip.Load("good.wav")!;
        Assert.Equal((22050, 1, "good"), (good.frequency, good.channels, good.name));
        Assert.Equal([0, 16384, -32768], good.data);
        Assert.Same(good, AudioClip.Load("good.wav"));
        foreach (var broken in new[] { "torn.ogg", "text.wav", "missing.ogg" })
        {
            lines.Clear();
            // Neither loading nor playing the broken clip may throw, and together they may log one
            // line, which names the file.
            CreateSource(null!).PlayOneShot(AudioClip.Load(broken));
            Assert.Contains(broken, Assert.Single(lines));
        }
        // A whole page whose codebook makes no sense: it is played as silence.
        File.WriteAllBytes(Path.Combine(folder, "odd.ogg"), Convert.FromBase64String(
            "T2dnUwAC6AMAAAAAAAABAAAAAAAAAD8XphMDHhATAXZvcmJpcwAAAAABRKwAAAAAAAAAAAAAAAAAALgBA3ZvcmJpcwAAAAAAAAAAAQV2b3JiaXMAQkNWAQAIAAD///8="));
        Assert.Equal(new short[1000], AudioClip.Load("odd.ogg")!.data);
        Directory.Delete(folder, true);
    }

    /// <summary>Blocks until the device is lost, and then fails.</summary>
    private sealed class FailingOutput(ManualResetEventSlim deviceLost, ManualResetEventSlim? playCalled) : IAudioOutput
    {
        public bool Play(ReadOnlySpan<float> samples)
        {
            playCalled?.Set();
            deviceLost.Wait();
            return false;
        }

        public void Dispose()
        {
        }
    }

    /// <summary>Blocks a few times for longer than any latency could bridge, then a little longer than the latency, so that the output runs empty.</summary>
    private sealed class SlowOutput(TimeSpan latency) : IAudioOutput
    {
        public const int Gaps = 3;

        public TimeSpan Latency => latency;

        public int Played { get; private set; }

        public bool Play(ReadOnlySpan<float> samples)
        {
            Thread.Sleep(Played++ < Gaps ? TimeSpan.FromSeconds(1.01) : latency * 1.2);
            return true;
        }

        public void Dispose()
        {
        }
    }

    private static byte[] CreateWav(int rate, short[] samples)
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        // The u8 literals matter: they are written as bare bytes, whereas Write with a string
        // would put its length in front.
        writer.Write("RIFF"u8);
        // Size of all that follows this field: 4 for WAVE, 24 for the format chunk, 8 for the data
        // header, and 2 per sample. Three samples give 42.
        writer.Write(36 + samples.Length * 2);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)1);
        writer.Write(rate);
        writer.Write(rate * 2);
        writer.Write((short)2);
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(samples.Length * 2);
        Array.ForEach(samples, writer.Write);
        return stream.ToArray();
    }
}
