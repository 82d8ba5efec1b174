/*
 * Checks how background music starts, carries over and cross-fades when the player moves between
 * places. Enter builds a place from a main camera with an audio source and a BattleBgAudio holding
 * one clip. New music plays on the camera's source, while the source beside BattleBgAudio.ins
 * keeps the old clip until it has faded out. Tests destroy the old camera before they enter the
 * next place.
 */
using Client.Presentation;

namespace Client.Tests.Presentation;

public sealed class MusicTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    /// <summary>
    /// Each clip lasts ten seconds, so no test reaches its end and playback times can be compared
    /// directly.
    /// </summary>
    private readonly AudioClip _lobbyMusic = AudioClip.Create("home", new float[441000], 1, 44100);
    private readonly AudioClip _battleMusic = AudioClip.Create("battle", new float[441000], 1, 44100);

    public void Dispose() => _host.Dispose();

    [Fact]
    public void DecodedMusicIncludesItsEnd()
    {
        ContentFiles.SetRoots(ContentFiles.FindBasePath());
        var track = AudioClip.Load("Audio/Music/menu.ogg")!;
        var lastSecond = new float[track.frequency * track.channels];
        // The offset counts samples per channel, while the buffer holds the values of all
        // channels. A decoder that stopped early would leave zeros at the end.
        Assert.True(track.GetData(lastSecond, track.samples - track.frequency));
        Assert.Contains(lastSecond[^1000..], static sample => sample != 0);
    }

    [Fact]
    public void NewScenesCrossFadeOnlyToOtherMusic()
    {
        var hallSource = Enter(_lobbyMusic);
        _host.Run(3);
        Assert.Same(_lobbyMusic, hallSource.clip);

        // Another place with the same music.
        Object.DestroyImmediate(hallSource.gameObject);
        var gardenSource = Enter(_lobbyMusic);
        // The same music goes on at about three seconds instead of starting again.
        Assert.InRange(gardenSource.time, 2.8f, 3.2f);
        _host.Run(1);

        Object.DestroyImmediate(gardenSource.gameObject);
        var arenaSource = Enter(_battleMusic);
        var fadingOut = BattleBgAudio.ins!.GetComponent<AudioSource>()!;
        Assert.Equal((_battleMusic, _lobbyMusic), (arenaSource.clip, fadingOut.clip));
        Assert.True(arenaSource.time < 0.2f && fadingOut is { isPlaying: true, volume: < 1 } && AudioGroups.Music.volume < 0.2f);
        _host.Run(2);
        Assert.True(!fadingOut.isPlaying && AudioGroups.Music.volume == 1);
    }

    [Fact]
    public void MusicContinuesUntilNextMusicIsDecoded()
    {
        using var canDecode = new ManualResetEventSlim();
        // Decoding blocks until canDecode is set. Decode therefore has to work on another thread,
        // or the test would hang on the next call.
        var nextMusic = new AudioClip("next", new Lazy<short[]>(() =>
        {
            canDecode.Wait();
            return new short[44100];
        }), 44100, 1, 44100);
        nextMusic.Decode();
        var hallSource = Enter(_lobbyMusic);
        _host.Run(2);
        Object.DestroyImmediate(hallSource.gameObject);
        var (arenaSource, staying) = (Enter(nextMusic), BattleBgAudio.ins!.GetComponent<AudioSource>()!);
        // Neither one very long frame nor two more seconds may start the fade while the next clip
        // isn't ready.
        _host.RunFrames(1, 3);
        _host.Run(2);
        Assert.Equal((_lobbyMusic, true, 1f, false), (staying.clip, staying.isPlaying, staying.volume, arenaSource.isPlaying));

        canDecode.Set();
        SpinWait.SpinUntil(() => nextMusic.isReady);
        // Both sources play now, as the cross-fade has only begun; two seconds later just the new
        // one is left.
        _host.RunFrames(2);
        Assert.Equal((true, true), (staying.isPlaying, arenaSource.isPlaying));
        _host.Run(2);
        Assert.Equal((false, true), (staying.isPlaying, arenaSource.isPlaying));
    }

    [Fact]
    public void StoppedMusicStaysSilentUntilResumed()
    {
        var source = Enter(_lobbyMusic);
        BattleBgAudio.ins!.Stop();
        BattleBgAudio.ins.stop = true;
        // While stop is set, a request for the lobby music must not start it; Resume has to.
        BattleBgAudio.ins.PlayLobby();
        _host.RunFrames();
        Assert.False(source.isPlaying);
        BattleBgAudio.ins.Resume();
        Assert.True(source.isPlaying);
    }

    /// <summary>Enters a place with this music, and returns the camera's audio source two frames later.</summary>
    private AudioSource Enter(AudioClip music)
    {
        var camera = new GameObject("Camera", typeof(Camera), typeof(AudioSource)) { tag = "MainCamera" };
        var musicObject = new GameObject("Music");
        // The object is inactive while the component is added, so that clips is set before the
        // component wakes up.
        musicObject.SetActive(false);
        musicObject.AddComponent<BattleBgAudio>().clips = [music];
        musicObject.SetActive(true);
        _host.RunFrames(2);
        return camera.GetComponent<AudioSource>()!;
    }
}
