using Client.Data;
using Client.Hud;
using Client.Modes;
using Client.Script;
using EngineApi.UI;

namespace Client.Tests.Net;

/// <summary>The lists of published maps and of the player's own.</summary>
public sealed class MapListTests : OnlineTest
{
    private static string Islands => ContentFiles.ReadText("levels/islands.json")!;

    [Fact]
    public void PublishedMapCanBePlayedLikedAndRemoved()
    {
        GoOnline();
        var id = Json.Decode(SendRequest("map", "upload_map", $"uuid:{StaticData.uuid},"))["id"]!;
        Assert.Equal("ret:ok,", SendRequest("map", "upload_map_info", new MapUpload { Data = Islands, Uuid = id, Creator = StaticData.uuid, Name = "Hill" }));
        LuaMgr.ins!.Eval("Panels.open('UIPanelGallery', Layer.Dialog)");
        Wait(() => FindCard() is not null);
        Assert.Equal("Hill", FindCard()!.transform.Find("Name")!.GetComponent<Text>()!.text);
        FindCard()!.onClick!.Invoke();
        Wait(() => MapPreviewRunner.map_preview_uuid == id, 1 / 60f);

        // Players can vote for the map while they play it. The list then shows the votes.
        Wait(() => UIPanelLobbyCustoms.ins is { txt_like.isActiveAndEnabled: true }, 1 / 60f);
        UIPanelLobbyCustoms.ins!.OnClickLike();
        Wait(() => UIPanelLobbyCustoms.ins!.txt_like!.text == "1", 1 / 60f);
        // Only one vote a day counts, even after a restart of the map.
        UIPanelLobbyCustoms.SyncCustom(long.Parse(id));
        UIPanelLobbyCustoms.ins!.OnClickLike();
        Wait(() => IsShown("One vote a day for each map!"), 1 / 60f);
        LuaMgr.ins.Eval("Panels.open('UIPanelGallery', Layer.Dialog, true)");
        Game.RunFrames(2);
        Assert.Equal("👍 1", FindCard()!.transform.Find("Likes")!.GetComponent<Text>()!.text);
        Assert.Empty(Errors);

        // The creator removes the map. For players who still see it in the list and choose it, the list stays open.
        LuaMgr.ins.Eval($"Rpc.request('map.remove', {{ id = '{id}' }}, function(answer) is_removed = answer ~= nil end)");
        Wait(() => LuaMgr.ins.luaState!.Get<bool>("is_removed"));
        FindCard()!.onClick!.Invoke();
        Wait(() => IsShown("There is no map with this number"), 1 / 60f);
        Assert.NotNull(FindCard());

        static bool IsShown(string words) => EngineApi.Object.FindObjectsOfType<Text>().Any(text => text.text == words);
    }

    /// <summary>The wheel is turned once every two frames, at a normal and at a low frame rate.</summary>
    [Theory]
    [InlineData(60)]
    [InlineData(6)]
    public void ScrollingLoadsPagesAndListKeepsPosition(int framesPerSecond)
    {
        LuaMgr.ins!.Eval("""
            MapPicture.show = function() end
            pages = 0
            -- Drops all other requests: a login would reload the list.
            Rpc.request = function(method, body, done)
              if method ~= 'map.list' then
                return
              end
              local rows = {}
              for i = 1, 20 do
                rows[i] = { id = tostring(body.page * 20 + i), name = 'Map', creator = 1, like = 0 }
              end
              pages = body.page + 1
              done { rows = rows, more = true }
            end
            Panels.open('UIPanelGallery', Layer.Dialog)
            """);
        Game.RunFrames(2);
        Game.input.MoveMouse(new Vector2(Screen.width, Screen.height) / 2);
        for (var i = 0; i < 500; i++)
        {
            Game.input.Scroll(Vector2.down);
            Game.RunFrames(2, 1f / framesPerSecond);
        }
        Assert.InRange(LuaMgr.ins.luaState!.Get<int>("pages"), 10, 15);

        // After playing a map, the list is at the same position: GalleryList keeps it when its panel is gone.
        var seen = GetVisibleMaps();
        LuaMgr.ins.Eval("""
            local panel = GalleryList.panel
            panel.Close = function() end
            panel:Play('1')
            EngineApi.Object.Destroy(panel.gameObject)
            """);
        Game.RunFrames(2);
        LuaMgr.ins.Eval("Panels.open('UIPanelGallery', Layer.Dialog, true)");
        Game.RunFrames(2);
        Assert.Equal(seen, GetVisibleMaps());
    }

    [Fact]
    public void FailedPageIsRequestedAgain()
    {
        LuaMgr.ins!.Eval("""
            MapPicture.show = function() end
            local tries = 0
            Rpc.request = function(method, body, done)
              if method == 'map.list' then
                tries = tries + 1
                done(tries ~= 2 and { rows = { { id = tostring(body.page), name = 'Map', creator = 1, like = 0 } }, more = true } or nil)
              end
            end
            Panels.open('UIPanelGallery', Layer.Dialog)
            GalleryList.panel:LoadNextPage()
            GalleryList.panel:LoadNextPage()
            """);
        Game.RunFrames(2);
        Assert.Equal(["# 0", "# 1"], GetVisibleMaps());
    }

    [Fact]
    public void MapIsRestoredFromServerBackup()
    {
        // The player has used another server before.
        Preferences.SetString("map_owner", "88");
        GoOnline();
        File.WriteAllText(Client.Maps.LocalMaps.GetFile("17").Path, Islands);
        LuaMgr.ins!.Eval("Panels.open('UIPanelMyMaps', Layer.Dialog)");
        Game.RunFrames(2);
        // Backs the map up to the server, after a question: there is only one backup of each map.
        Button("UIMyMapCard", "BackUp").onClick!.Invoke();
        Game.RunFrames(2);
        Button("Buttons", "Yes").onClick!.Invoke();
        // The map has changed since the backup.
        Assert.True(Client.Maps.LocalMaps.ModifyLocalMapName("17", "Newer"));
        LuaMgr.ins.Eval("""
            function bring_back()
              -- The server soon rejects players who repeat a request before its reply.
              if is_asking or download_result then return end
              is_asking = true
              Rpc.request('map.list', { kind = 'cloud', page = 0 }, function(answer)
                local row = answer and answer.rows[1]
                if row then
                  CS.LuaCodeBridge.MapEditorStartDownloadToLocalMapFile(row.url, row.save_name, function(result) download_result = result end)
                end
                is_asking = row ~= nil
              end)
            end
            """);
        Wait(() =>
        {
            LuaMgr.ins.Eval("bring_back()");
            return LuaMgr.ins.luaState!.Get<string>("download_result") == "ok";
        });
        // The changed map is kept as a second one.
        Assert.NotEqual("Newer", Client.Maps.LocalMaps.GetLocalMapName("17"));
        Assert.Single(Client.Maps.LocalMaps.All(), static id => Client.Maps.LocalMaps.GetLocalMapName(id) == "Newer");
        Assert.Empty(Errors);
    }

    [Fact]
    public void DeletingMapUnpublishesIt()
    {
        GoOnline();
        File.WriteAllText(Client.Maps.LocalMaps.GetFile("17").Path, Islands);
        LuaMgr.ins!.Eval("Panels.open('UIPanelMyMaps', Layer.Dialog)");
        Game.RunFrames(2);
        Press("Publish");
        Wait(static () =>
        {
            // The map's number in the gallery; nil until it is published.
            LuaMgr.ins.Eval("number = Published.get_number('17')");
            return LuaMgr.ins.luaState!.Get<string>("number") is not null;
        });
        Assert.NotEqual("", SendRequest("map", "map_info_my_gallery_all", $"uuid:{StaticData.uuid},"));
        Press("Delete");
        Wait(static () => Client.Maps.LocalMaps.All().Count == 0);
        Assert.Equal("", SendRequest("map", "map_info_my_gallery_all", $"uuid:{StaticData.uuid},"));
        // Errors about a map that is gone would be harmless.
        Assert.All(Errors, static error => Assert.Contains("HasNot exist", error));

        void Press(string name)
        {
            Button("UIMyMapCard", name).onClick!.Invoke();
            Game.RunFrames(2);
            Button("Buttons", "Yes").onClick!.Invoke();
            Wait(static () => GameObject.Find("UIPanelDialog") is null, 1 / 60f);
        }
    }

    /// <summary>The ids of the visible maps.</summary>
    private static IEnumerable<string> GetVisibleMaps() =>
        [.. EngineApi.Object.FindObjectsOfType<Text>().Where(static text => text.transform.parent?.gameObject.name == "Number").Select(static text => text.text).Order()];

    private static Button? FindCard() =>
        EngineApi.Object.FindObjectsOfType<Button>().FirstOrDefault(static button => button.gameObject.name == "UIGalleryMapCard");

    private static Button Button(string parent, string name) =>
        EngineApi.Object.FindObjectsOfType<Button>().First(button => button.gameObject.name == name && button.transform.parent?.gameObject.name == parent);
}
