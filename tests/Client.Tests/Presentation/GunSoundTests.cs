/*
 * Plays bursts on a gun with a near and a far sound layer and checks which audio sources are heard
 * at which moment. The constructor builds a listener, the gun and its setting, then runs frames
 * before a test looks for the layers' child objects. The tests step the host's clock by fractions
 * of the shot interval, so their times depend on Interval.
 */
using GunSounds;

namespace Client.Tests.Presentation;

public sealed class GunSoundTests : IDisposable
{
    private const float Interval = 0.1f;

    private readonly HeadlessHost _host = new();
    private readonly GunSoundSource _gun = new GameObject("Fighter").AddComponent<GunSoundSource>();

    public GunSoundTests()
    {
        new GameObject("Ear").AddComponent<AudioListener>();
        _gun.setting = new GameObject("Gun").AddComponent<GunSoundSetting>();
        _gun.setting.shotLoopInterval = Interval;
        _gun.setting.sounds = [CreateLayer("near"), CreateLayer("far")];
        // One bit for each layer: only the near one outdoors, both indoors.
        _gun.setting.environments = [1, 3];
        _host.RunFrames();
    }

    public void Dispose() => _host.Dispose();

    [Fact]
    public void BurstsEndWithTheirTail()
    {
        _gun.Play(3);
        // Three shots last 0.3 seconds: at 0.25 the loop still plays and the tail hasn't begun; at
        // 0.4 the tail is about 0.1 seconds in.
        _host.Run(0.25f);
        Assert.Equal((true, 0f), (FindLoop("near").isPlaying, FindTail("near").time));
        _host.Run(0.15f);
        Assert.False(FindLoop("near").isPlaying);
        Assert.InRange(FindTail("near").time, 0.05f, 0.12f);
    }

    [Fact]
    public void StoppedBurstsFinishTheCurrentShot()
    {
        // 0 shots stand for an endless burst.
        _gun.Play(0);
        _host.Run(2.02f);
        _gun.Play(0);
        // The stop comes 0.02 seconds into the shot that began at 2.0 and ends at 2.1, so the loop
        // is still heard at 2.07 but not at 2.12.
        _gun.Stop();
        _host.Run(0.05f);
        Assert.True(FindLoop("near").isPlaying);
        _host.Run(0.05f);
        Assert.False(FindLoop("near").isPlaying);
        Assert.True(FindTail("near").isPlaying);
    }

    [Fact]
    public void SoundLayersDependOnEnvironmentAndDistance()
    {
        _gun.Play(0);
        Assert.False(FindLoop("far").isPlaying);
        _gun.Stop();
        _gun.environmentType = EnvironmentType.indoor;
        _gun.Play(0);
        Assert.True(FindLoop("far").isPlaying);
        // The listener stays at the origin, so the gun is now 250 units away.
        _gun.transform.position = new Vector3(0, 0, 250);
        _host.RunFrames();
        Assert.Equal(0.5f, FindLoop("far").volume, 0.001f);
    }

    private static GunSoundSetting.GunSoundElement CreateLayer(string name) => new()
    {
        name = name,
        loopEditorClips = [AudioClip.Create("loop", new float[44100], 1, 44100)],
        endEditorClips = [AudioClip.Create("tail", new float[44100], 1, 44100)],
    };

    /// <summary>
    /// Each layer is a child of the gun with the layer's name, and its tail is a child of that
    /// called end.
    /// </summary>
    private AudioSource FindLoop(string layer) => _gun.transform.Find(layer)!.GetComponent<AudioSource>()!;

    private AudioSource FindTail(string layer) => _gun.transform.Find(layer + "/end")!.GetComponent<AudioSource>()!;
}
