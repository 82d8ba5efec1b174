using Client.Data;
using Client.Match;
using Client.Modes;
using Client.Net;
using Client.Player;
using Client.Script;
using Client.Sdk;
using Server;

namespace Client.Tests.Net;

/// <summary>Published maps, played from the server that has them.</summary>
public sealed class GalleryTests : OnlineTest
{
    private static string Islands => ContentFiles.ReadText("levels/islands.json")!;

    [Theory]
    [InlineData("101,205,", "101 205")]
    [InlineData("101,205", "101")]
    [InlineData("101,abc,205,", "101")]
    [InlineData("101,101,205,", "101 205")]
    [InlineData("", "")]
    public void AListOfMapsEndsAtTheFirstThatIsNone(string list, string ids) => Assert.Equal(ids, string.Join(' ', MapMyGalleryRunner.Read(list)));

    [Fact]
    public void AGalleryGoesPastWhatCantBePlayedAndStaysWithAMapUntilThePlayerWantsAnother()
    {
        GoOnline();
        // A document that the server takes, but from which nothing can be built.
        Publish("""{"TAG_FOR_MAP_JSON":true,"version":"1.1","theme":4,"objects":[{"prefab":5}],"layers":7}""");
        var (first, second) = (Publish(Islands), Publish(Islands));
        Host.Load("MapMyGallery");
        WaitForMap(null);
        Assert.Equal(first, Shown());

        var before = GameMgr.ins;
        PlayerRootScript.self!.health.TakeDamage(null, PlayerHealth.Deadly);
        WaitForMap(before);
        Assert.Equal(first, Shown());

        ((GalleryRunner)GameMgr.ins!.ext!).Next();
        Host.Load("MapMyGallery");
        WaitForMap(null);
        Assert.Equal(second, Shown());
    }

    [Fact]
    public void TheGamesOwnMapsAreThereFromTheStartAndKeepTheirVotes()
    {
        Server.Dispose();
        for (var start = 0; start < 2; start++)
        {
            using var server = GameServer.Start(Server.Options with { WebPort = 0, OfficialMaps = [Islands.Replace("\"uuid\": 0", "\"uuid\": 7")] });
            (NetConfig.GateWayWWW_IP, Server) = ($"http://127.0.0.1:{server.Options.WebPort}", server);
            GoOnline();
            Assert.Equal($"ret:ok,uuid:7,like:{start},", Ask("map", "map_info_gallery_one", "uuid:88,"));
            Ask("map", "request_map_info_like", $"who:{StaticData.uuid},uuid:7,");
            RpcClient.ins.Disconnect(true);
        }
    }

    [Fact]
    public void ANewStateOfAMapTakesThePlaceAndTheVotesOfTheOneBefore()
    {
        GoOnline();
        var before = Publish(Islands);
        Ask("map", "request_map_info_like", $"who:{StaticData.uuid},uuid:{before},");
        var after = Publish(Islands);
        Assert.Equal("{}", Ask("map", "remove", $$"""{"id":"{{before}}","successor":"{{after}}"}"""));
        Assert.Equal(after + ",", Ask("map", "map_info_my_gallery_all", $"uuid:{StaticData.uuid},"));
        Assert.Equal($"ret:ok,uuid:{after},like:1,hate:0,", Ask("map", "map_info_public", $"uuid:{after},"));
        // Somebody may be on the way into a match on it.
        using var web = new HttpClient();
        using var answer = web.Send(new HttpRequestMessage(HttpMethod.Get, $"{Address}/maps/map_{before}.json"));
        Assert.True(answer.IsSuccessStatusCode);
    }

    /// <summary>The windows of one machine are different accounts with the same maps.</summary>
    [Fact]
    public void AMapThatAnotherWindowHasPublishedIsReplacedAsSoonAsThatOneIsBack()
    {
        GoOnline();
        var first = StaticData.uuid;
        var before = Publish(Islands);
        LuaMgr.ins!.Eval($"Published.Set('17', '{before}')");
        GuestKeys.Release();
        string after;
        using (new FileStream(Path.Combine(DataFolder.player.path, "account.key"), FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            ComeBack();
            Assert.NotEqual(first, StaticData.uuid);
            after = Publish(Islands);
            LuaMgr.ins.Eval($"Published.Set('17', '{after}')");
            Assert.Equal(before + ",", Ask("map", "map_info_my_gallery_all", $"uuid:{first},"));
            GuestKeys.Release();
        }
        ComeBack();
        Assert.Equal(first, StaticData.uuid);
        Wait(() => Ask("map", "map_info_my_gallery_all", $"uuid:{first},") == "");
        Assert.Equal($"ret:ok,uuid:{after},like:0,hate:0,", Ask("map", "map_info_public", $"uuid:{after},"));

        void ComeBack()
        {
            RpcClient.ins.Disconnect(true);
            LuaMgr.ins!.Eval("SDKButtJoint.Instance:Login(true, '')");
            Host.Step(3);
            GoOnline();
        }
    }

    [Fact]
    public void AnotherServerHasOtherMapsUnderTheSameNumbers()
    {
        GoOnline();
        var id = Publish(Islands);
        Assert.True(Client.Maps.Serializable.SaveToFile(id + ".json", Islands));
        RpcClient.ins.Disconnect(true);
        GoOnline();
        Assert.NotEqual("", Client.Maps.Serializable.LoadFromFile(id + ".json"));
        RpcClient.ins.Disconnect(true);
        Server.Dispose();
        using var other = GameServer.Start(Server.Options with { WebPort = 0, DataFolder = null });
        Server = other;
        NetConfig.GateWayWWW_IP = $"http://127.0.0.1:{other.Options.WebPort}";
        GoOnline();
        Wait(() => Client.Maps.Serializable.LoadFromFile(id + ".json") == "");
    }

    private void WaitForMap(GameMgr? before)
    {
        Until(() => GameMgr.ins is { } match && match != before);
        Wait(() => GameMgr.ins!.characterAllList.Count > 0);
        Until(() => GameMgr.ins!.GameHasStartForMap);
        Host.Run(1);
    }

    private static string Shown() => ((GalleryRunner)GameMgr.ins!.ext!).Shown;

    private string Publish(string document)
    {
        var id = Json.Decode(Ask("map", "upload_map", $"uuid:{StaticData.uuid},"))["id"];
        Assert.Equal("ret:ok,", Ask("map", "upload_map_info", new MapUpload { Data = document, Uuid = id, Creator = StaticData.uuid }));
        return id!;
    }
}
