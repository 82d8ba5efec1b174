/*
 * Tests when a screen recording starts and stops, and what becomes of its video in the light of
 * the platform's responses. FakeRecorder takes the place of IPlatformLibrary.Live and lists the
 * commands it gets, while Respond hands the SDK listener messages as the platform would. The
 * recorder and the live library are shared static state, so a test sets the library before it
 * begins and puts the earlier one back at its end.
 */
using Client.Data;
using Client.Match;
using Client.Sdk;
using Client.Ui;
using Server;

namespace Client.Tests.Sdk;

public sealed class RecordingTests : GameTest
{
    private static RecordScreenButtJoint Recordings => RecordScreenButtJoint.Instance;

    [Fact]
    public void LastRecordingIsKeptUntilShared()
    {
        var (before, library) = (IPlatformLibrary.Live, new FakeRecorder());
        IPlatformLibrary.Live = library;
        Recordings.Register();
        ShareButtJoint.Instance.Register();
        Recordings.IsAverageFPSPass = false;
        // Without a passed FPS check, begin is refused, and the stop below finds nothing running.
        // Neither may reach the library, as the list of calls shows later.
        Assert.False(Recordings.ScreenRecordBegin());
        Recordings.IsAverageFPSPass = true;
        Recordings.ScreenRecordStop();
        Assert.True(Recordings.ScreenRecordBegin());
        // When a scene is reloaded, its new button shows that the recording goes on.
        var button = new GameObject("Key").AddComponent<UIRecordScreen>();
        button.m_RecordState = new GameObject("Runs");
        Game.RunFrames();
        Assert.True(button.m_RecordState.activeSelf);
        Recordings.ScreenRecordStop();
        // The second stop must add no call.
        Recordings.ScreenRecordStop();
        Assert.Equal(["ScreenRecordBegin", "ScreenRecordStop"], library.Calls);

        // 81 is the response of a called function, 82 that of sharing.
        Respond(81, 0, """{"type":"TarskAds","msg":{"action":0,"actionDesc":"no film"}}""");
        // A response of another type doesn't count as a video, though its code is 0 too.
        Assert.False(Recordings.HasRecordViedoData);
        Respond(81, 0, """{"type":"TarskRecordScreen","msg":{"action":0,"actionDesc":"/v/1.mp4"}}""");
        Assert.Equal("/v/1.mp4", Recordings.RecordVedioName);
        // With code -1 the video is kept and its path is taken from msg; code 0 then drops it.
        Respond(82, -1, """{"type":7,"msg":"/v/2.mp4"}""");
        Assert.Equal("/v/2.mp4", Recordings.RecordVedioName);
        Respond(82, 0, """{"type":7,"msg":""}""");
        Assert.False(Recordings.HasRecordViedoData);

        Recordings.UnRegister();
        ShareButtJoint.Instance.UnRegister();
        Recordings.IsAverageFPSCheck = false;
        IPlatformLibrary.Live = before;
    }

    [Fact]
    public void RecordingEndsWithScene()
    {
        Game.Load("SkinGallery");
        Game.Run(1);
        AssertRecordingEndsOn(() => Game.Load("GameLogin"));
    }

    [Fact]
    public void RaceRecordingEndsWithRace()
    {
        MatchSetup.Next = new(Level: 20) { Mode = GameModes.Race };
        Game.Load("GameLobby");
        RunUntil(static () => GameMgr.ins is { GameHasStartForMap: true });
        AssertRecordingEndsOn(GameMgr.ins!.SyncGameRoundOver);
    }

    private void AssertRecordingEndsOn(Action end)
    {
        var (before, library) = (IPlatformLibrary.Live, new FakeRecorder());
        IPlatformLibrary.Live = library;
        Recordings.IsAverageFPSPass = true;
        Assert.True(Recordings.ScreenRecordBegin());
        end();
        // The stop may come some frames after the end of the scene or race.
        RunUntil(() => library.Calls.Contains("ScreenRecordStop"));
        Recordings.IsAverageFPSCheck = false;
        IPlatformLibrary.Live = before;
    }

    private static void Respond(int what, int code, string msg) => TarskSDKEngine.Instance.TarskSDKListener($"what={what}&code={code}&msg={msg}");

    private sealed class FakeRecorder : IPlatformLibrary
    {
        public List<string> Calls { get; } = [];

        public object? Call(string entryPoint, params object?[] args)
        {
            // These two queries are answered with true but not listed, so tests can compare Calls
            // with the commands alone.
            if (args[0] is not ("isSupportRecord" or "isRecording"))
            {
                Calls.Add((string)args[0]!);
            }
            return true;
        }
    }
}
