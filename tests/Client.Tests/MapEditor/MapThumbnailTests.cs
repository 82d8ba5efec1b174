/*
 * Checks how map previews are framed, answered and kept apart from a running game. One test calls
 * FrameMap directly, two send requests through MapRuntimeCapture and wait for callbacks, and one
 * runs the renderer's coroutine itself. Requests make progress only as frames run, so the tests
 * advance the game while they wait. The server, the edited map's JSON and the race's finish are
 * static, so what one step sets is seen by the next.
 */
using Client.Data;
using Client.MapEditor;
using Client.MapObjects;
using Client.Maps;

namespace Client.Tests.MapEditor;

public sealed class MapThumbnailTests : GameTest
{
    /// <summary>Previews show the middle of a map or, if nothing is there, its start point; never more than players see. Hills reach the lower edge.</summary>
    [Theory]
    [InlineData(0, 0, 0, 0)]
    [InlineData(-70, 50, -70, 50)]
    [InlineData(-95, 95, -79, 79.22f)]
    public void PreviewShowsMiddleOrStart(float y, float z, float seenY, float seenZ)
    {
        ResourcesMgr.EnsureLoaders();
        var stage = Template.Load("Map/Templates/Picture.template").Instantiate();
        var builder = stage.GetComponent<RuntimeSerialize>()!;
        var camera = stage.GetComponentInChildren<Camera>(true)!;
        camera.aspect = 16 / 9f;
        // The doubled braces insert y and z. The spaces between closing braces are needed, because
        // two in a row would be taken for the end of an insertion.
        builder.LoadFromJson($$"""
            {"TAG_FOR_MAP_JSON":true,"version":"1.1","theme":4,"MapInfoMode":1,"layers":[{"layerIndex":21},{"layerIndex":3,"moveFactorX":0.3,"moveFactorY":0.6}],"objects":[
              {"prefab":"10004","layerIndex":21,"transform":{"position":{"x":0,"y":{{y}},"z":{{z}} } } },
              {"prefab":"10204","layerIndex":3,"transform":{"position":{"x":3800,"y":-2.4,"z":0} } }],
             "spawn":{"points":[{"x":0,"y":{{y}},"z":{{z}} }]},
             "map_parkour":{"edgebox_left":100,"edgebox_right":-100,"edgebox_up":100,"edgebox_down":-100} }
            """);
        // In the third case the piece and start point lie at -95 and 95, close to the edges at
        // -100 and 100. The camera stops at -79 and 79.22, which is 21 and 20.78 inside them.
        MapThumbnailRenderer.FrameMap(stage, camera, builder.CurrentSerializeMap!);
        Assert.Equal((seenY, seenZ), (MathF.Round(camera.transform.position.y, 2), MathF.Round(camera.transform.position.z, 2)));
        var hills = stage.GetComponentInChildren<EndlessPicture>()!.GetComponentsInChildren<SpriteRenderer>();
        // The hills must reach past the picture's lower and right edges. Both limits fit one 16:9
        // picture, as 9.99 × 16 / 9 is about 17.76.
        Assert.InRange(hills.Min(static part => part.bounds.min.y), -200, seenY - 9.99f);
        Assert.InRange(hills.Max(static part => part.bounds.max.z), seenZ + 17.7f, 1000);
    }

    [Fact]
    public void StoredPreviewDoesNotWaitForDownload()
    {
        ResourcesMgr.EnsureLoaders();
        var path = Path.Combine(LocalStorageMapCaptureImage.ins.GetRootDirectory(), "tmp17_8_8.jpg");
        // A real JPG, since the picture has to be decoded. Its name holds the id 17 and the size 8
        // by 8 that are requested below.
        File.WriteAllBytes(path, new Texture2D(8, 8).EncodeToJPG());
        // Files from before a fixed date count as previews from earlier versions of the game, and are rendered anew.
        File.SetLastWriteTimeUtc(path, DateTime.UtcNow.AddYears(9));
        var (server, isShown, isAnswered) = (new SlowServer(), false, false);
        IMapServer.Live = server;
        MapRuntimeCapture.AsyncGetSpriteMapCaptureCopy("far away", _ => isAnswered = true, 8, 8);
        // Makes sure the download is already pending before the stored preview is requested;
        // otherwise the test would prove nothing.
        Wait(() => server.IsCalled);
        MapRuntimeCapture.AsyncGetSpriteMapCaptureLocalMapTmp("17", picture => isShown = picture is not null, 8, 8);
        Wait(() => isShown);
        // The first request is still open, so the stored picture arrived without waiting for it.
        Assert.False(isAnswered);
        // The server is static, so the one that never replies must not stay in place.
        IMapServer.Live = new NoMapServer();

        // The steps are so short that the download doesn't time out, however long the disk takes.
        void Wait(Func<bool> condition) => Assert.True(SpinWait.SpinUntil(() =>
        {
            Game.RunFrames(1, 1e-6f);
            return condition();
        }, 60_000));
    }

    /// <summary>An update may contain a template without the background.</summary>
    [Fact]
    public void FailedPreviewsAreAnsweredAndLeaveNothing()
    {
        AddUpdatedFile("Map/Templates/Picture.template", "object Picture\n  + RuntimeSerialize\n  object WeaponSpawn\n  object Camera\n    + Camera\n"u8);
        ResourcesMgr.EnsureLoaders();
        MapObjectRoot.record_json = ContentFiles.ReadText("levels/candyrun.json")!;
        var answers = new List<Texture2D?>();
        // Asks twice, so that a failed first request can't leave the second one waiting for ever.
        for (var i = 0; i < 2; i++)
        {
            MapRuntimeCapture.AsyncTryGetSpriteMapCaptureCurrentEditMap(answers.Add, 64, 36);
        }
        RunUntil(() => answers.Count == 2);
        Assert.Equal([null, null], answers);
        // RuntimeSerialize sits on the template's root, so finding none means that no half-built
        // stage was left in the scene.
        Assert.Null(Object.FindObjectOfType<RuntimeSerialize>());
    }

    /// <summary>The menu shows a thumbnail of the map that is being tested.</summary>
    [Fact]
    public void ThumbnailDoesNotAffectRunningRace()
    {
        ResourcesMgr.EnsureLoaders();
        SceneManager.LoadScene("MeadowRun", LoadSceneMode.Additive);
        Game.RunFrames();
        SceneLevelInfo.GetLatestMapInfo()!.GetComponent<MapSceneRoot>()!.AutoLoadSyncable(null);
        // Remembers the race's finish. The rendered level must not put its own in this static
        // field while it is being built.
        var finish = SyncMapObjectParkourFinalPoint.ins;
        Assert.NotNull(finish);

        var renderer = new MapThumbnailRenderer(64, 36, showWeapon: false, isOwn: true);
        new GameObject().AddComponent<CoroutineRunner>().StartCoroutine(renderer.Render(ContentFiles.ReadText("levels/candyrun.json")!));
        Game.RunFrames(3);
        Assert.Same(finish, SyncMapObjectParkourFinalPoint.ins);
    }

    /// <summary>
    /// Empty on purpose: a coroutine needs a script on an object to run it.
    /// </summary>
    private sealed class CoroutineRunner : ScriptBehaviour;

    /// <summary>
    /// Notes that a download was requested and drops the reply callback, so the request stays open
    /// for as long as the test needs.
    /// </summary>
    private sealed class SlowServer : IMapServer
    {
        public bool IsCalled { get; private set; }

        public void RequestMapId(string player, string key, Action<string?> reply)
        {
        }

        public void Send(string method, MapUpload map, Action<string?> reply)
        {
        }

        public void Download(string url, Action<string?, int> reply) => IsCalled = true;
    }
}
