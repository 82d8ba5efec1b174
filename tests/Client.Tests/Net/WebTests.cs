/*
 * Tests what the game fetches or sends over the web and chat connections: texts, pictures, voice
 * messages, maps, moderated chat and news. The tests put files into the server's folder with Put,
 * start a request and then let the game run with Wait until the callback or script event has
 * arrived. Results are collected in _received or in the Lua table heard, so that their order can
 * be checked, too.
 */
using Client.Data;
using Client.Maps;
using Client.Net;
using Client.Script;
using Client.Sdk;
using Client.Ui;
using EngineApi.UI;
using Wire.Battle;

namespace Client.Tests.Net;

public sealed class WebTests : OnlineTest
{
    private readonly List<string> _received = [];

    [Fact]
    public void TextsArriveInOrderWithStatus()
    {
        Put("www/text/news.txt", "新 news");
        var web = HttpTaskMgr.ins!;
        // Four requests are queued at once. The results must come in this order although the
        // second fails without any connection, with code 0.
        web.AddTask2(Address + "/text/none.txt", (text, code) => _received.Add($"{code}{text}"));
        web.AddTask2("no address", (text, code) => _received.Add($"{code}{text}"));
        web.AddTask(Address["http://".Length..] + "/text/news.txt", _received.Add);
        // The encoded slashes would lead out of the www folder to the server's database, so the
        // answer has to be 404.
        web.AddTask2(Address + "/text/..%2f..%2fserver.db", (text, code) => _received.Add($"{code}{text}"));
        Wait(() => _received.Count == 4);
        Assert.Equal(["404", "0", "新 news", "404"], _received);
    }

    [Fact]
    public void ImageIsDownloadedOnce()
    {
        var picture = new Texture2D(3, 2);
        Put("www/img/head.png", picture.EncodeToPNG());
        Sprite? sprite = null;
        HttpTaskMgr.ins!.AddTaskMultiSprite(Address + "/img/head.png", "head.png", got => sprite = got);
        Wait(() => sprite is not null);
        Assert.Equal(3, sprite!.rect.width);
        sprite = null;
        // Nothing responds at this address, so the picture can only come from the copy saved under
        // its name. The callback isn't run within the call but in a later frame.
        HttpTaskMgr.ins.AddTaskMultiSprite("http://127.0.0.1:1/", "head.png", got => sprite = got);
        Assert.Null(sprite);
        Game.RunFrames();
        Assert.NotNull(sprite);
        // Counting the arguments tells a callback without arguments from one that gets nil.
        LuaMgr.ins!.Eval("CS.HttpTaskMgr.ins:AddTaskMultiSprite('http://127.0.0.1:1/', 'other.png', function(...) count = select('#', ...) end)");
        Wait(() => LuaMgr.ins.luaState!.Get<double?>("count") == 0);
        Assert.Empty(Errors);
    }

    [Fact]
    public void ServerStoresOnlyValidVoiceMessages()
    {
        GoOnline();
        var sound = new byte[50_000];
        Array.Fill(sound, (byte)7, 100, 100);
        // The server closes the connection before it has read a rejected upload completely.
        Assert.False(WaitForResponse(WebRequest.PostBytes(Address + "/voice", sound, "somebody")).isOk);
        // The token is valid this time, so the upload is refused for its 300,000 bytes and not for
        // its sender.
        Assert.False(WaitForResponse(WebRequest.PostBytes(Address + "/voice", new byte[300_000], VoiceMgr.Token!)).isOk);
        var id = WaitForResponse(WebRequest.PostBytes(Address + "/voice", sound, VoiceMgr.Token!)).text;
        Assert.Equal(sound, WaitForResponse(WebRequest.Get($"{Address}/voice/{id}")).bytes);
        Assert.Equal(404, WaitForResponse(WebRequest.Get($"{Address}/voice/{new string('0', 32)}")).code);
    }

    [Fact]
    public void OnlyMissingMapsAreRequested()
    {
        const string Map = """{"TAG_FOR_MAP_JSON":true}""";
        // The ids are derived from the text of the map, which lets the game notice that a saved
        // file no longer fits its id.
        var (known, damaged) = ($"{MapIds.GetRevisionId(7, Map)}", $"{MapIds.GetRevisionId(8, Map)}");
        Serializable.SaveToFile(known + ".json", Map);
        // Without its last character the text doesn't match the id, so the saved file must not be
        // used.
        Serializable.SaveToFile(damaged + ".json", Map[..^1]);
        foreach (var id in new[] { known, damaged, "../7" })
        {
            var before = _received.Count;
            HttpTaskMgr.ins!.DownLoadMap(id, _received.Add);
            Wait(() => _received.Count > before);
        }
        // Only the intact map is returned by its id; the damaged one and the invalid id give an
        // empty text.
        Assert.Equal([known, "", ""], _received);
        Assert.Single(Errors, static line => line.Contains("HasNot exist"));
    }

    /// <summary>
    /// The failed map request ends while a new connection is already being set up, and must leave
    /// that one alone.
    /// </summary>
    [Fact]
    public void FailedDownloadDoesntEndNewMatch()
    {
        var connection = new GameObject("link").AddComponent<BattleServer>();
        HttpTaskMgr.ins!.DownLoadMap("7", _received.Add);
        connection.Connect("127.0.0.1", Server.Options.BattlePort, new JoinRequest("", 0, 0, 0, 0, 0, 0, 0, 0, 0));
        Wait(() => _received.Count == 1);
        Assert.True(connection.IsNetwork);
    }

    [Fact]
    public void ChatIsModeratedIfServiceResponds()
    {
        // The line break after the word must not become part of it, or "turnip!" wouldn't be
        // masked.
        Put("words.txt", "turnip\r\n");
        LuaMgr.ins!.Eval("""
            heard = {}
            Events.add('chat', '_CommonSendFunc', function(...) heard[#heard + 1] = table.concat({ ... }, ' ') end)
            Events.add('chat', '_CloseAiMsgCheck', function() heard[#heard + 1] = 'closed' end)
            """);
        MsgAICheck.ins!.ChatMsgCheck(Address + "/moderate", "You turnip!");
        Wait(() => GetHeard(1).Length > 0);
        Assert.Contains("\"mps_filter_result\":\"You ******!\",\"mps_filter_type\":\"mask\"", GetHeard(1));
        Assert.EndsWith(" 1 1 1", GetHeard(1));
        // The moderated text left one entry. Without a working service each check adds two, the
        // unchanged text and 'closed', so the pairs start at 2 and 4.
        foreach (var (address, firstIndex) in new[] { ("'http://127.0.0.1:1/'", 2), ("nil", 4) })
        {
            LuaMgr.ins.Eval($"CS.LuaCodeBridge.AiChatMsgCheck({address}, 'Hello')");
            Wait(() => GetHeard(firstIndex + 1).Length > 0);
            Assert.Equal(("Hello 0 1 0", "closed"), (GetHeard(firstIndex), GetHeard(firstIndex + 1)));
        }
    }

    [Fact]
    public void ChatWorksAgainAfterDisconnect()
    {
        GoOnline();
        LuaMgr.ins!.Eval("""
            heard = {}
            Events.add('Chat', 'MESSAGE', function(line) heard[#heard + 1] = line.name .. ': ' .. line.text end)
            """);
        // Lua sees a line break in this text, which is gone when the message comes back.
        LuaMgr.ins.Eval("Chat.send('Hello,\\nall', 'all')");
        Wait(() => GetHeard(1).Length > 0);
        Assert.Equal(StaticData.name + ": Hello,all", GetHeard(1));

        // A text that is too long closes the connection.
        ChatServerMgr.ins!.Send(new string('x', 3000));
        LuaMgr.ins.Eval("lost = 0; Events.add('Chat', 'LOST', function() lost = 1 end)");
        Wait(static () => LuaMgr.ins!.luaState!.Get<double>("lost") == 1);
        // Gives the chat some seconds to connect again before the next message.
        Game.RunFrames(2, 4);
        LuaMgr.ins.Eval("Chat.send('There again', 'all')");
        Wait(() => GetHeard(2).Length > 0);

        // The player enters another address, where no server responds.
        LuaMgr.ins.Eval("""
            failed = 0
            Online.change_server('127.0.0.1:1')
            Chat.send('Anybody there?', 'all', function() failed = 1 end)
            """);
        Wait(static () => LuaMgr.ins!.luaState!.Get<double>("failed") == 1);
    }

    [Fact]
    public void NewsIsShownOnce()
    {
        const string News = "Everybody is dividing the cake at eight. Hurry!";
        // An error page instead of news must not be shown.
        Put("www/notify_dynamic.txt", "<html>404</html>");
        var banner = new GameObject("News").AddComponent<UINotifyDynamic>();
        var text = new GameObject("Text").AddComponent<Text>();
        text.transform.SetParent(banner.transform, false);
        Game.RunFrames(30, 0.001f);
        Assert.Equal("", text.text);
        Put("www/notify_dynamic.txt", News);
        // The news is requested again at intervals, which a frame of 61 seconds skips.
        Game.RunFrames(1, 61);
        Wait(() => text.text.Length > 0, 0.01f);
        // At most 40 characters fit at once; the rest, up to the exclamation mark, scrolls in
        // later.
        Assert.Equal(News[..40], text.text);
        Wait(() => text.text.Contains('!'), 0.1f);
        Wait(() => text.text.Length == 0, 0.1f);
        // The same news is found again after the next interval, but has been shown already.
        Game.RunFrames(1, 61);
        Game.RunFrames(100, 0.01f);
        Assert.Equal("", text.text);
    }

    /// <summary>
    /// Lua counts from 1, and an entry that doesn't exist yet gives an empty text, so callers can
    /// wait for its length.
    /// </summary>
    private static string GetHeard(int i) => LuaMgr.ins!.luaState!.Get<EngineApi.Lua.LuaTable>("heard")!.Get<string>(i) ?? "";

    private void Put(string name, string text) => Put(name, System.Text.Encoding.UTF8.GetBytes(text));

    private void Put(string name, byte[] bytes) => AtomicFile.Write(Path.Combine(ServerFolder, name), bytes);

    private WebRequest WaitForResponse(WebRequest request)
    {
        Wait(() => request.isDone);
        return request;
    }
}
