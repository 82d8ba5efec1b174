using System.Net;
using System.Net.Sockets;
using Client.Data;
using Client.Maps;
using Client.Match;
using Client.Modes;
using Client.Net;
using Client.Player;
using Client.Script;
using Client.Sdk;
using Server;

namespace Client.Tests.Net;

/// <summary>Published maps, downloaded from their server and played.</summary>
public sealed class GalleryTests : OnlineTest
{
    private static string Islands => ContentFiles.ReadText("levels/islands.json")!;

    [Theory]
    [InlineData("101,205,", "101 205")]
    [InlineData("101,205", "101")]
    [InlineData("101,abc,205,", "101")]
    [InlineData("101,101,205,", "101 205")]
    [InlineData("", "")]
    public void InvalidEntryEndsMapList(string list, string ids) => Assert.Equal(ids, string.Join(' ', MapMyGalleryRunner.Read(list)));

    /// <summary>After a death the same map starts again; the next visit shows the next one.</summary>
    [Fact]
    public void GallerySkipsUnplayableMaps()
    {
        GoOnline();
        AssertOwnGalleryIsEmpty();
        // The server accepts this document, but the game can't build a map from it.
        PublishNewMap("""{"TAG_FOR_MAP_JSON":true,"version":"1.1","theme":4,"objects":[{"prefab":5}],"layers":7}""");
        var (first, second) = (PublishNewMap(Islands), PublishNewMap(Islands));
        Game.Load("MapMyGallery");
        WaitForMap(previousMatch: null);
        Assert.Equal(first, GetShownMap());

        var before = GameMgr.ins;
        PlayerRootScript.self!.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        WaitForMap(before);
        Assert.Equal(first, GetShownMap());

        Game.Load("GameLogin");
        Game.Load("MapMyGallery");
        WaitForMap(previousMatch: null);
        Assert.Equal(second, GetShownMap());
    }

    [Fact]
    public void PublicGalleryShowsAnotherMapOnNextVisit()
    {
        GoOnline();
        _ = (PublishNewMap(Islands), PublishNewMap(Islands));
        Game.Load("MapGallery");
        WaitForMap(previousMatch: null);
        var first = GetShownMap();
        Game.Load("MapEditorEntry");
        Game.Load("MapGallery");
        WaitForMap(previousMatch: null);
        Assert.NotEqual(first, GetShownMap());
    }

    [Fact]
    public void DeletedMapsAreNotInGallery()
    {
        GoOnline();
        LuaMgr.ins!.Eval($"Published.set('17', '{PublishOrUpdateMap(Islands)}')");
        Game.Load("MapMyGallery");
        WaitForMap(previousMatch: null);
        LuaMgr.ins.Eval("Published.remove('17', function() is_gone = true end)");
        Wait(static () => LuaMgr.ins.luaState!.Get<bool>("is_gone"));
        AssertOwnGalleryIsEmpty();
    }

    [Fact]
    public void OfficialMapsKeepVotesWhenUpdated()
    {
        Server.Dispose();
        for (var start = 0; start < 2; start++)
        {
            // The game ignores "news": it only makes the second document differ from the first.
            var map = Islands.Replace("\"uuid\": 0", $"\"uuid\": 7, \"news\": {start}");
            using var server = GameServer.Start(Server.Options with { OfficialMaps = [map, "{ damaged", """{ "uuid": 8, "name": null, "brief": "" }"""] });
            Server = server;
            GoOnline();
            Assert.Equal(map, Fetch("7"));
            Assert.Equal($"ret:ok,uuid:7,like:{start},", SendRequest("map", "map_info_gallery_one", "uuid:88,"));
            SendRequest("map", "request_map_info_like", $"who:{StaticData.uuid},uuid:7,");
            RpcClient.ins.Disconnect(true);
        }
    }

    [Fact]
    public void MapIdGivesLatestDocument()
    {
        GoOnline();
        // An eavesdropper records the player's proof for this connection.
        var overheard = GuestKeys.Prove(Publishing.GetKey("17"));
        RpcClient.ins.Disconnect(true);
        GoOnline();
        var (before, after) = (Islands, Islands.Replace("\"version\"", "\"news\": 1, \"version\""));
        var id = PublishOrUpdateMap(before);
        Assert.Equal(before, Fetch(id));
        SendRequest("map", "request_map_info_like", $"who:{StaticData.uuid},uuid:{id},");

        Assert.Equal(id, PublishOrUpdateMap(after));
        Assert.Contains("gone", SendRequest("map", "remove", $$"""{"key":"{{overheard}}"}"""));
        Assert.Equal(after, Fetch(id));
        Assert.Equal($"ret:ok,uuid:{id},like:1,hate:0,", SendRequest("map", "map_info_public", $"uuid:{id},"));
        // The earlier document stays available under an id of its own: other players may be joining a match on it.
        Assert.Equal(before, Fetch($"{MapIds.GetRevisionId(long.Parse(id), before)}"));

        // Another server, or this one with older data, assigns the same id to another map.
        RpcClient.ins.Disconnect(true);
        Server.Dispose();
        using (var other = GameServer.Start(Server.Options with { DataFolder = null }))
        {
            GoOnline();
            Assert.Equal(id, PublishNewMap(before));
            Assert.Equal(before, Fetch(id));
            RpcClient.ins.Disconnect(true);
        }
        // Without a server the last downloaded document is used, even if a proxy replies in the server's place.
        Assert.Equal(before, Fetch(id));
        using var proxy = new TcpListener(IPAddress.Loopback, 0);
        proxy.Start();
        _ = Task.Run(async () =>
        {
            using var caller = await proxy.AcceptTcpClientAsync();
            await caller.GetStream().WriteAsync("HTTP/1.1 502 Bad Gateway\r\nContent-Length: 3\r\n\r\nbad"u8.ToArray());
        });
        DevConfig.MapDownloadUrl = $"http://{proxy.LocalEndpoint}/";
        Assert.Equal(before, Fetch(id));
        DevConfig.MapDownloadUrl = "";
    }

    [Fact]
    public void MapsGetNewKeysAfterServerUpdate()
    {
        GoOnline();
        // Waits for the replies to the requests after the login.
        SendRequest("player", "ping", "{}");
        File.WriteAllText(LocalMaps.GetFile("17").Path, Islands);
        // As if the server ran an older version.
        GuestKeys.IsOldServer = true;
        var id = PublishOrUpdateMap(Islands);
        LuaMgr.ins!.Eval($"Published.set('17', '{id}')");
        RpcClient.ins.Disconnect(true);

        GoOnline();
        Wait(static () => !GuestKeys.IsOldServer);
        // A player may return to an earlier version of the game, which still uses the key that earlier servers expect.
        foreach (var isEarlier in new[] { true, false })
        {
            GuestKeys.IsOldServer = isEarlier;
            Assert.Equal(id, PublishOrUpdateMap(Islands));
        }
        RpcClient.ins.Disconnect(true);

        LuaMgr.ins.Eval("""
            claimed = 0
            local ask = Rpc.request
            function Rpc.request(method, body, done)
              claimed = claimed + (method == 'map.claim' and body.id ~= 0 and 1 or 0)
              ask(method, body, done)
            end
            """);
        GoOnline();
        SendRequest("player", "ping", "{}");
        Assert.Equal(0, LuaMgr.ins.luaState!.Get<int>("claimed"));
    }

    private void AssertOwnGalleryIsEmpty()
    {
        Game.Load("MapMyGallery");
        Wait(static () => GameObject.Find("UIPanelDialog") is not null, 1 / 60f);
        Assert.Equal("0", GetShownMap());
    }

    private void WaitForMap(GameMgr? previousMatch)
    {
        RunUntil(() => GameMgr.ins is { } match && match != previousMatch);
        Wait(() => GameMgr.ins!.characterAllList.Count > 0);
        RunUntil(() => GameMgr.ins!.GameHasStartForMap);
        Game.Run(1);
    }

    private static string GetShownMap() => ((GalleryRunner)GameMgr.ins!.ext!).MapId;

    /// <summary>Publishes the player's local map 17. Another call updates the published map.</summary>
    private string PublishOrUpdateMap(string document)
    {
        string? id = null;
        Publishing.Publish(document, "17", isForGallery: false, isOfficial: false, (_, published) => id = published ?? "");
        Wait(() => id is not null);
        return id!;
    }

    private string Fetch(string id)
    {
        string? map = null;
        HttpTaskMgr.ins!.StartCoroutine(MapHttpTask.Download(id, json => map = json, () => map = "", isQuiet: true));
        Wait(() => map is not null);
        return map!;
    }

    private string PublishNewMap(string document)
    {
        var id = Json.Decode(SendRequest("map", "upload_map", $"uuid:{StaticData.uuid},"))["id"];
        Assert.Equal("ret:ok,", SendRequest("map", "upload_map_info", new MapUpload { Data = document, Uuid = id, Creator = StaticData.uuid }));
        return id!;
    }
}
