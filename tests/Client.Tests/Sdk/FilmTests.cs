/*
 * Tests when a screen recording may start, what ends it, and which film path is kept from the
 * platform's responses. A Camcorder takes the place of the static IAccountLibrary.Live and lists
 * the commands it gets, while answers are sent in through TarskSDKListener. RecordScreenButtJoint
 * is a shared instance, so each test puts the library back and switches the frame rate check off
 * at its end.
 */
using Client.Data;
using Client.Match;
using Client.Sdk;
using Client.Ui;
using Server;

namespace Client.Tests.Sdk;

public sealed class FilmTests : GameTest
{
    private static RecordScreenButtJoint Films => RecordScreenButtJoint.Instance;

    [Fact]
    public void TheLastFilmIsKnownUntilItIsShared()
    {
        var (before, library) = (IAccountLibrary.Live, new Camcorder());
        IAccountLibrary.Live = library;
        Films.Register();
        ShareButtJoint.Instance.Register();
        Films.IsAverageFPSPass = false;
        Assert.False(Films.ScreenRecordBegin());
        Films.IsAverageFPSPass = true;
        // Nothing is being recorded yet, so this must not reach the library, even though the fake
        // answers true to "isRecording".
        Films.ScreenRecordStop();
        Assert.True(Films.ScreenRecordBegin());
        // The button in the next scene shows that the recording goes on.
        var key = new GameObject("Key").AddComponent<UIRecordScreen>();
        key.m_RecordState = new GameObject("Runs");
        Host.Step();
        Assert.True(key.m_RecordState.activeSelf);
        Films.ScreenRecordStop();
        // The second stop is ignored, which is why the list below has only one.
        Films.ScreenRecordStop();
        Assert.Equal(["ScreenRecordBegin", "ScreenRecordStop"], library.Calls);

        // Adverts answer with the same number 81, so the type decides, and the text of an advert
        // must not be taken for a film path.
        Answer(81, 0, """{"type":"TarskAds","msg":{"action":0,"actionDesc":"no film"}}""");
        Assert.False(Films.HasRecordViedoData);
        Answer(81, 0, """{"type":"TarskRecordScreen","msg":{"action":0,"actionDesc":"/v/1.mp4"}}""");
        Assert.Equal("/v/1.mp4", Films.RecordVedioName);
        // A failed share still names its film, which becomes the known one. Success with an empty
        // message then clears it.
        Answer(82, -1, """{"type":7,"msg":"/v/2.mp4"}""");
        Assert.Equal("/v/2.mp4", Films.RecordVedioName);
        Answer(82, 0, """{"type":7,"msg":""}""");
        Assert.False(Films.HasRecordViedoData);

        Films.UnRegister();
        ShareButtJoint.Instance.UnRegister();
        Films.IsAverageFPSCheck = false;
        IAccountLibrary.Live = before;
    }

    [Fact]
    public void AFilmEndsWithItsPlaceWhoeverLeadsAway()
    {
        Host.Load("SkinGallery");
        Host.Run(1);
        AssertIsEndedBy(() => Host.Load("GameLogin"));
    }

    [Fact]
    public void AFilmOfARaceEndsWithIt()
    {
        // Has to be set before the lobby loads, so that the match starts as a race.
        MatchSetup.Next = new(Level: 20) { Mode = GameModes.Race };
        Host.Load("GameLobby");
        Until(static () => GameMgr.ins is { GameHasStartForMap: true });
        AssertIsEndedBy(GameMgr.ins!.SyncGameRoundOver);
    }

    /// <summary>
    /// Takes the ending as a delegate, because the recording must already run when it happens.
    /// </summary>
    private void AssertIsEndedBy(Action end)
    {
        var (before, library) = (IAccountLibrary.Live, new Camcorder());
        IAccountLibrary.Live = library;
        Films.IsAverageFPSPass = true;
        Assert.True(Films.ScreenRecordBegin());
        end();
        // The stop may come some frames after the scene change or the end of the round.
        Until(() => library.Calls.Contains("ScreenRecordStop"));
        Films.IsAverageFPSCheck = false;
        IAccountLibrary.Live = before;
    }

    private static void Answer(int what, int code, string msg) => TarskSDKEngine.Instance.TarskSDKListener($"what={what}&code={code}&msg={msg}");

    private sealed class Camcorder : IAccountLibrary
    {
        public List<string> Calls { get; } = [];

        /// <summary>
        /// Both queries are answered with true and left out of the list, so that it holds commands
        /// only.
        /// </summary>
        public object? Call(string entryPoint, params object?[] args)
        {
            if (args[0] is not ("isSupportRecord" or "isRecording"))
            {
                Calls.Add((string)args[0]!);
            }
            return true;
        }
    }
}
