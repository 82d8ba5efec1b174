/*
 * Tests matchmaking, invitations, rejoining and rewards with the real game and server in one
 * process. Most tests log in with GoOnline first, load the town scene GameLogin, and then drive
 * the game through its Lua scripts, whose globals report results back. A GatewayClient plays the
 * other person: it talks to the gateway without running a game. Waits with a frame of 1/60 s or
 * more let game time run fast, except while a reply is pending. Errors is checked last, since
 * script errors may not show in the scene.
 */
using System.Net;
using Client.Data;
using Client.Maps;
using Client.Match;
using Client.Modes;
using Client.Multiplayer;
using Client.Player;
using Client.Script;
using Client.Ui;
using Server;
using Server.Tests;

namespace Client.Tests.Net;

public sealed class RoomTests : OnlineTest
{
    [Fact]
    public void MatchIsFoundAndRewarded()
    {
        // The login has to come first, because the requests below depend on it.
        GoOnline();
        Game.Load("GameLogin");
        using var client = new GatewayClient(new IPEndPoint(IPAddress.Loopback, Server.Options.GatewayPort));
        client.Login("Ann");
        Assert.Equal("{}", client.SendRequest("room", "match", new Protocol { Type = 1, Json = """{"mode":1}""" }));
        LuaMgr.ins!.Eval("Rpc.request('room.match', { mode = 1 })");
        Wait(() => PlayerRootScript.self != null && GameMgr.ins is { GameHasStartForMap: true }, 1 / 60f);
        // The other player never joins, and a bot replaces them.
        Assert.Equal(4, GameMgr.ins!.characterAllList.Count);
        Assert.All(GameMgr.ins.characterAllList, static fighter => Assert.NotEqual("", fighter.info.characterName));
        // Players who share the victory get the same rewards. The first reply gets lost, so the game repeats the request.
        LuaMgr.ins.Eval("""
            coins_and_score = 0
            local ask, has_dropped_reply = Rpc.request, false
            function Rpc.request(what, body, done)
              local drops_reply = what == 'room.result' and not has_dropped_reply
              has_dropped_reply = has_dropped_reply or drops_reply
              ask(what, body, drops_reply and function() done(nil, 'no_response') end or done)
            end
            Events.add('ui', 'pop_msg', function(text)
              coins_and_score = text:find('earned 16 coins') and Online.me.coins + Online.me.score or 0
            end)
            Events.fire('battle', '_CheckBattleResultReward', '{"kill":"3","total":"4","rank":"2","place":"1"}')
            """);
        // The script adds coins and score only when the message names 16 earned coins, and
        // otherwise stores 0. So the sum of 131 proves that the message and the account agree,
        // although the first reply was dropped.
        Wait(static () => CoinsAndScore == 16 + 100 + 15, 1 / 60f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void SavedRewardsOfUnknownMatchesAreDropped()
    {
        GoOnline();
        // One entry isn't even an object, and the other is well-formed but names a match that the
        // server doesn't know. Both must go, which leaves "{}".
        PreferencesExt.SetString("owed_here", """{"nonsense":5,"a match that nobody knows":{"report":{"kill":"3"},"tries":45}}""");
        Client.Net.RpcClient.ins.Disconnect(true);
        // Without this wait, GoOnline could see the old login and return before the new one.
        Wait(static () => !IsLoggedIn());
        GoOnline();
        Wait(static () => PreferencesExt.GetString("owed_here") == "{}", 0.25f);
        Assert.Empty(Errors);
    }

    /// <summary>If the game requested the reward during the match, the server would take the new connection for the lost one and close it.</summary>
    [Fact]
    public void RewardIsRequestedAfterRejoinedMatch()
    {
        GoOnline();
        // The replacement counts reward requests and refuses each with 'room'. Other requests
        // still reach the server. The events then play a lost connection, the end of the match and
        // the return to the same room.
        LuaMgr.ins!.Eval("""
            asked = 0
            local ask = Rpc.request
            function Rpc.request(what, body, done)
              if what ~= 'room.result' then return ask(what, body, done) end
              asked = asked + 1
              done(nil, 'room')
            end
            CS.PublicData.ins.room_rid, Rooms.current = 'fight', { rid = 'fight' }
            Events.fire('Net', 'ON_BATTLE_SERVER_DISCONNECTED')
            Events.fire('battle', '_CheckBattleResultReward', '{}')
            Rooms.current = { rid = 'fight' }
            Events.fire('Room', 'ENTER')
            """);
        // The ping that RunFor sends doesn't pass through the replaced Lua function, so it isn't
        // counted. While Rooms.current names the match, 50 seconds bring no second request.
        RunFor(50);
        Assert.Equal(1, LuaMgr.ins.luaState!.Get<double>("asked"));
        LuaMgr.ins.Eval("Rooms.current = nil");
        // Now that no room is current, the refused request must be repeated within 25 seconds,
        // which raises the count from 1 to 2.
        RunFor(25);
        Assert.Equal(2, LuaMgr.ins.luaState.Get<double>("asked"));
    }

    /// <summary>If the search for a match continued, the match would start within seconds.</summary>
    [Theory]
    [InlineData("Events.fire('Misc', 'GAME_LOGIN_MAP_EDITOR_ENTER')", "MapEditorEntry")]
    [InlineData("Tutorial.start()", "MapPreview")]
    // No other activity: the player cancels the search.
    [InlineData("MatchRequest.cancel_and_leave()", "GameLogin")]
    public void OtherActivityCancelsMatchmaking(string script, string scene)
    {
        GoOnline();
        Game.Load("GameLogin");
        using var friend = new GatewayClient(new IPEndPoint(IPAddress.Loopback, Server.Options.GatewayPort));
        friend.Login(new string('a', 32));
        LuaMgr.ins!.Eval("Rooms.find_match(5)");
        // The search must be visibly running before the script interrupts it. Otherwise the check
        // that the panel is gone would pass without any cancellation.
        Wait(static () => UIMgr.ins!.activePanelLst.Exists(static panel => panel.name == "UIPanelMatching"), 1 / 60f);
        LuaMgr.ins.Eval(script);
        RunFor(10);
        Assert.Equal(scene, SceneManager.activeScene.name);
        Assert.DoesNotContain("UIPanelMatching", UIMgr.ins!.activePanelLst.Select(static panel => panel.name));
        Assert.Empty(Errors);
    }

    [Fact]
    public void RejoinIsOfferedOnlyWhileMatchRuns()
    {
        GoOnline();
        Game.Load("GameLogin");
        // A reply from before the connection was lost doesn't contain the match. `missed` marks a match that the player can rejoin.
        LuaMgr.ins!.Eval("""
            local ask, late = Rpc.request, nil
            function Rpc.request(method, body, done)
              if method ~= 'room.list' then ask(method, body, done) elseif rooms then done { rooms = rooms } else late = done end
            end
            Events.fire('Net', 'ON_BATTLE_SERVER_DISCONNECTED')
            Rooms.offer_rejoin()
            Events.fire('Net', 'ON_BATTLE_SERVER_DISCONNECTED')
            late { rooms = {} }
            rooms = { { vid = '1', missed = true } }
            Rooms.offer_rejoin()
            """);
        // The running match comes first, so the second round also shows that no dialog is left
        // over or offered again once `missed` is false.
        foreach (var isRunning in new[] { true, false })
        {
            Game.Load("MapEditorEntry");
            LuaMgr.ins.Eval($"rooms = {{ {{ vid = '1', missed = {(isRunning ? "true" : "false")} }} }}");
            // Coming back from another scene makes the town load anew, with the list that was just
            // set. Two frames are enough afterwards, because the replaced request answers at once,
            // without the server.
            Game.Load("GameLogin");
            Game.RunFrames(2);
            Assert.Equal(isRunning, IsDialogOpen);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void DuelEndsWhenFriendLeavesBeforeStart(bool waitsForLobby)
    {
        GoOnline();
        Game.Load("GameLogin");
        using var friend = new GatewayClient(new IPEndPoint(IPAddress.Loopback, Server.Options.GatewayPort));
        friend.Login(new string('a', 32));
        // `call` invites the player.
        friend.SendRequest("match", $$"""{"mode":6,"call":{{(global::Client.Data.StaticData.luuid)}}}""");
        Wait(static () => IsDialogOpen, 1 / 60f);
        LuaMgr.ins!.Eval($$"""
            has_entered = false
            Events.add('Room', 'ENTER', function() has_entered = true end)
            Rooms.accept_invitation { from = {{friend.Uuid}}, name = 'Ann' }
            """);
        // With false, the friend cancels as soon as the room is entered, possibly while the lobby
        // still loads. With true, the player's fighter already stands in the lobby.
        Wait(() => LuaMgr.ins!.luaState!.Get<bool>("has_entered")
            && (!waitsForLobby || PlayerRootScript.self != null && GameMgr.ins is { IsInLobby: true }), 1 / 60f);
        friend.SendRequest("cancel", "{}");
        RunFor(5);
        Assert.Equal("GameLogin", SceneManager.activeScene.name);
        // Returning to the town isn't enough: the server must have released the player, too.
        Assert.Null(Server.Rooms.FindRoomOf(global::Client.Data.StaticData.luuid));
        Assert.Empty(Errors);
    }

    [Fact]
    public void InvitationClosesOnDisconnect()
    {
        GoOnline();
        Game.Load("GameLogin");
        using var friend = new GatewayClient(new IPEndPoint(IPAddress.Loopback, Server.Options.GatewayPort));
        friend.Login(new string('a', 32));
        friend.SendRequest("room", "create", new Protocol { Type = 1, Json = $$"""{"call":{{(global::Client.Data.StaticData.luuid)}}}""" });
        Wait(static () => IsDialogOpen, 1 / 60f);
        // Only the event is fired. The connection itself stays open, so the dialog has to react to
        // the event.
        LuaMgr.ins!.Eval("Events.fire('Online', 'DISCONNECTED')");
        Wait(static () => !IsDialogOpen, 1 / 60f);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("alone = true", true)]
    // Without `alone`, the match runs on the server, where it can't be paused.
    [InlineData("", false)]
    public void MatchWithBotsStartsWithoutOtherPlayers(string script, bool isAlone)
    {
        GoOnline();
        Game.Load("GameLogin");
        // An empty script leaves a trailing comma in the table, which Lua allows.
        LuaMgr.ins!.Eval($"Rpc.request('room.match', {{ mode = 5, {script} }})");
        Wait(() => GameMgr.ins is { GameHasStartForMap: true }, 1 / 60f);
        Assert.True(IBattleConnection.Live.IsNetwork && IBattleConnection.Live.IsAlone == isAlone && MatchSetup.CurrentMode == GameModes.Brawl);
        using var friend = new GatewayClient(new IPEndPoint(IPAddress.Loopback, Server.Options.GatewayPort));
        friend.Login(new string('a', 32));
        // The list is requested again in each pass, until the server reports somebody in battle.
        // Only then does the friend start searching.
        Wait(() => friend.SendRequest("player", "list", new Protocol { Type = 1, Json = "{}" })!.Contains("\"battle\""), 1 / 60f);
        // The next match is open to others, too.
        friend.SendRequest("match", """{"mode":5}""");
        LuaMgr.ins.Eval("Events.fire('Game', 'PLAY_AGAIN')");
        // While the friend has no room, the left side is null, and comparing it with true gives
        // false, so the wait goes on.
        Wait(() => Server.Rooms.FindRoomOf(friend.Uuid)?.Players.Contains(global::Client.Data.StaticData.luuid) == true, 1 / 60f);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The server chooses difficulties without knowing the results; the host's choice counts. Bots of kind 2 are beginners, 1 is decent, 3 a master.
    /// </summary>
    [Fact]
    public void BotDifficultyFollowsHostResults()
    {
        GoOnline();
        // Each row is what the match should start with, given the results before it: the player's
        // two victories lead from [2, 2, 2] over [2, 1, 2] to [1, 3, 2], and a friend's victory
        // then leaves [1, 3, 2] as it is.
        foreach (var botKinds in new int[][] { [2, 2, 2], [2, 1, 2], [1, 3, 2], [1, 3, 2] })
        {
            Game.Load("GameLogin");
            // Before the server knows that the last match was left, it refuses the request.
            Wait(() => Server.Rooms.FindRoomOf(global::Client.Data.StaticData.luuid) is null);
            LuaMgr.ins!.Eval("Rpc.request('room.match', { mode = 1 })");
            Wait(static () => GameMgr.ins is { GameHasStartForMap: true }, 1 / 60f);
            // Sorting by the place in the room makes the order comparable with the row. The query
            // runs only when the next line compares it, so it must stay before the code that turns
            // a bot into a person.
            var bots = GameMgr.ins!.characterAllList.Where(static fighter => fighter.IsAI).Select(static fighter => fighter.info.id_in_room).Order();
            Assert.Equal(botKinds, bots.Select(global::Client.Data.StaticData.GetAIConfigIndex));
            var winner = PlayerRootScript.self!;
            // Only the third and fourth rows start with 1. In the first two, the player wins.
            if (botKinds[0] == 1)
            {
                // A friend's victory changes nothing.
                winner = GameMgr.ins.characterAllList.Find(static fighter => fighter.IsAI)!;
                // The winner must no longer count as a bot, so that it can stand in for a friend.
                winner.IsAI = false;
            }
            GameMgr.ins!.Score.AwardLevelPoints(winner.info);
            GameMgr.ins.SyncGameRoundOver();
            Game.RunFrames(2);
        }
        // No match may count as running when the kinds for the next one are requested directly.
        MatchSetup.Running = null;
        Assert.Equal([2, 2, 2], BotDifficulty.GetBotKinds(isPlayerFighting: true));
    }

    [Fact]
    public void ScriptsCanJoinRoomDirectly()
    {
        GoOnline();
        Game.Load("GameLogin");
        // The room is reserved on the server itself, without a search. The script then needs its
        // rid and vid, and the token of the player's seat.
        var room = Server.Rooms.Reserve(new RoomReservation(BattleEntryMode.T1Melee, [new(global::Client.Data.StaticData.luuid)]))!;
        LuaMgr.ins!.Eval($"CS.LuaCodeBridge.GameSelectorJoinOrCreateRoom('127.0.0.1', {Server.Options.BattlePort}, '{room.Rid}', '{room.Vid}', {room.Seats[0].Token})");
        Wait(static () => GameMgr.ins is { GameHasStartForMap: true }, 1 / 60f);
        Assert.Empty(Errors);
    }

    /// <summary>The panel that introduces the players would stay forever, and mustn't cover the dialog.</summary>
    [Fact]
    public void PlayersWithoutSeatCanReturnToTown()
    {
        GoOnline();
        Game.Load("GameLogin");
        // No room 'gone' was reserved, so the server has no seat for this token.
        LuaMgr.ins!.Eval($"CS.LuaCodeBridge.GameSelectorParkour('127.0.0.1', {Server.Options.BattlePort}, 'gone', '1', 1)");
        Wait(static () => IsDialogOpen, 1 / 60f);
        RunFor(1);
        // The click goes to a position on the screen. The second before it gives other panels time
        // to appear on top, which would show here as a failed return.
        Game.input.Click(GameObject.Find("UIPanelDialog/Window/Buttons/Yes")!.transform.position);
        RunFor(1);
        Assert.Equal("GameLogin", SceneManager.activeScene.name);
        Assert.Empty(Errors);
    }

    [Fact]
    public void CustomRoomPlaysHostsMap()
    {
        GoOnline();
        var me = global::Client.Data.StaticData.uuid!;
        var map = ContentFiles.ReadText("levels/islands.json")!;
        SendRequest("map", "upload_map", $"uuid:{me},");
        // The map must be on the server before the room is created, because the room's panel
        // offers the maps from there.
        Assert.Equal("ret:ok,", SendRequest("map", "upload_map_info", new MapUpload { Data = map, Uuid = "100001", Creator = me, Name = "Mine" }));
        LuaMgr.ins!.Eval("Rooms.create()");
        // Only the host may go on here, since the script below sends the room's settings and
        // starts the loading.
        Wait(static () => PlayerRootScript.self != null && GameMgr.ins is { IsInLobby: true } && IBattleConnection.Live.IsHost, 1 / 60f);
        // The room's panel offers the player's maps to the room, and downloads them.
        var mapRevisionId = MapIds.GetRevisionId(100001, map);
        Wait(() => LocalStorageMap.ins.GetLocalPathIfExist($"{mapRevisionId}.json") is not null, 1 / 60f);
        LuaMgr.ins.Eval("""
            CS.LuaCodeBridge.GameMgrSendJoinOrCreateRoomSettingDoneNormal(false, false, true, false, 1, 3, 1, 3, false)
            CS.LuaCodeBridge.GameMgrSendJoinOrCreateStartLoading()
            """);
        // The revision's id is computed from the map's id and its text, so it identifies the
        // uploaded map and not just any custom one.
        Wait(() => GameMgr.ins?.GetCurrentCustomId() == $"{mapRevisionId}" && GameMgr.ins.GameHasStartForMap, 1 / 60f);
        Assert.Empty(Errors);
    }

    private static bool IsDialogOpen => UIMgr.ins!.activePanelLst.Exists(static panel => panel.name == "UIPanelDialog");

    /// <summary>
    /// The script in MatchIsFoundAndRewarded sets this global to 0 before it registers for the
    /// message.
    /// </summary>
    private static double CoinsAndScore => LuaMgr.ins!.luaState!.Get<double>("coins_and_score");
}
