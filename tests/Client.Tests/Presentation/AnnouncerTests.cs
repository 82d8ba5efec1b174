/*
 * Checks which event the announcer plays when several are posted, using one real clip for all of
 * them. The constructor builds the needed components on a headless host and replaces the
 * registered sounds with its own. Tests then post events, let time pass and compare curAudioEvent.
 */
using Client.Presentation;
using static Client.Presentation.AudioEvents;

namespace Client.Tests.Presentation;

public sealed class AnnouncerTests : IDisposable
{
    private readonly HeadlessHost _host = new();
    private readonly AudioEffectMgr _announcer;
    /// <summary>
    /// The waits are multiples of nothing but this length, so another clip only has to be longer
    /// than a second.
    /// </summary>
    private readonly float _length = AudioClip.Load("Audio/Sounds/win.wav")!.length;

    public AnnouncerTests()
    {
        new GameObject("Settings").AddComponent<Settings>();
        new GameObject("Loader").AddComponent<AudioLoader>();
        _announcer = new GameObject("Announcer").AddComponent<AudioEffectMgr>();
        _announcer.gameObject.AddComponent<AudioSource>();
        AudioEffectInfo.ClearAudioInfos();
        foreach (var queued in new[] { gameStart, doubleKill, tripleKill, weaponSpawn })
        {
            AudioEffectInfo.RegisterAudioInfo((int)queued, "Sounds", "win.wav", isQueued: 1, delay: 0);
        }
        _host.RunFrames();
    }

    public void Dispose() => _host.Dispose();

    [Fact]
    public void LatestQueuedEventPlaysUnlessTooOld()
    {
        Post(gameStart, doubleKill);
        // One second before the end gameStart still plays. At 0.1 past its end the newest waiting
        // event follows, and doubleKill is skipped.
        _host.Run(_length - 1);
        Post(tripleKill);
        Assert.Equal(gameStart, _announcer.curAudioEvent);
        _host.Run(1.1f);
        Assert.Equal(tripleKill, _announcer.curAudioEvent);

        // The event is posted about 0.1 into the current clip and waits longer than this limit, so
        // it is dropped.
        _announcer.queueAbandonTime = _length - 0.5f;
        Post(doubleKill);
        _host.Run(_length + 0.1f);
        Assert.Equal(none, _announcer.curAudioEvent);
    }

    [Fact]
    public void FrequentEventsAreNotRepeated()
    {
        Post(weaponSpawn, weaponSpawn);
        _host.Run(_length + 0.1f);
        // A second copy in the queue would be playing now.
        Assert.Equal(none, _announcer.curAudioEvent);
    }

    [Fact]
    public void UnqueuedEventsPlayAfterTheirDelay()
    {
        AudioEffectInfo.RegisterAudioInfo((int)king, "Sounds", "win.wav", isQueued: 0, delay: 0.5f);
        Post(gameStart, king, firstBlood);
        Assert.Equal(gameStart, _announcer.curAudioEvent);
        // Although gameStart hasn't ended, king replaces it after 0.5 seconds.
        _host.Run(0.6f);
        Assert.Equal(king, _announcer.curAudioEvent);
    }

    private void Post(params AudioEvents[] events)
    {
        foreach (var audioEvent in events)
        {
            _announcer.PostAudioEvent(audioEvent);
        }
    }
}
