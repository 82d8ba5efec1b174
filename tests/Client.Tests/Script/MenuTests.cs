/*
 * Runs the real menu scripts in a simulated game and checks which panels are open, what they show
 * and how they react to keys, scene changes and events. The constructor creates the persistent
 * objects, including LuaMgr, and an empty Lua global `heard`. Tests replace Lua functions such as
 * `Rpc.request` or `Chat.send` with stubs, let handlers append to `heard`, and read it through
 * Received. Panels need time to open, close and accept keys, so the durations passed to Game.Run
 * are part of what is tested. Static state such as KeyMap outlives a test and is reset by the
 * tests that change it.
 */
using System.Text.RegularExpressions;
using Client.App;
using Client.Modes;
using Client.Player;
using Client.Script;

namespace Client.Tests.Script;

/// <summary>Tests the game's menus with their scripts, and the events that the window sends to scripts.</summary>
public sealed class MenuTests : GameTest
{
    public MenuTests()
    {
        RestartHandler.EnsurePersistentObjects();
        Game.RunFrames(2);
        // The handlers append to this text, which would fail on nil.
        LuaMgr.ins!.Eval("heard = ''");
    }

    private static string Received => LuaMgr.ins!.luaState!.Get<string>("heard")!;

    private static bool IsOpen(string panel) => Object.FindObjectsOfType<Client.Ui.UILuaPanel>().Any(open => open.gameObject.name == panel);

    [Fact]
    public void MembersUsedByScriptsExist()
    {
        var scripts = Directory.GetFiles(Path.Combine(ContentFiles.FindBasePath(), "lua"), "*.lua", SearchOption.AllDirectories).Select(File.ReadAllText);
        // The pattern finds `Bridge.X` and `CS.Type.X`. It leaves out `ins`, as it leads to an
        // instance and not to a member to check. `Bridge` is the scripts' short name for
        // CS.LuaCodeBridge and is expanded, because it needn't be known to the evaluated code.
        var members = scripts.SelectMany(static text => Regex.Matches(text, @"\b(Bridge|CS\.(?!LuaCodeBridge\b)\w+)\.(?!ins\b)(\w+)"))
            .Select(static found => found.Value.Replace("Bridge.", "CS.LuaCodeBridge.")).Distinct().ToList();
        // Without this check, the test would pass if the folder or the pattern yielded nothing.
        Assert.True(members.Count > 50);
        foreach (var member in members)
        {
            // The member is only read, not called. Errors are collected, so one run names all
            // missing members.
            LuaMgr.ins!.Eval($"local there, why = pcall(function() return {member} end) if not there then heard = heard .. why .. '; ' end");
        }
        Assert.Equal("", Received);
    }

    [Fact]
    public void DoubleClickPublishesMapOnce()
    {
        LuaMgr.ins!.Eval("Events.add('Host', 'MAP_EDITOR_PREVIEW_ON_CLICK_UPLOAD', function() heard = heard .. 'x' end)");
        var menu = new GameObject("Menu").AddComponent<UIPanelPreviewMenu>();
        // The menu must have existed for more than a second before a click counts, and the same
        // pause separates the first click from the third. The second follows at once and is
        // ignored.
        Game.Run(1.1f);
        menu.OnClickDone();
        menu.OnClickDone();
        Assert.Equal("x", Received);
        Game.Run(1.1f);
        menu.OnClickDone();
        Assert.Equal("xx", Received);
    }

    [Fact]
    public void WaitNoticeStaysForOtherWaiters()
    {
        LuaMgr.ins!.Eval("Events.fire('ui', 'wait') Events.fire('ui', 'wait', 'map')");
        Game.Run(2);
        // Two waiters are registered, one without a name and one called 'map'. Ending the first
        // leaves the notice open; only the end of the second closes it. The inserted text is
        // either nothing or a further Lua argument.
        foreach (var (ended, isOpen) in new[] { ("", true), (", 'map'", false) })
        {
            LuaMgr.ins.Eval($"Events.fire('ui', 'hide_wait'{ended})");
            Game.Run(1);
            Assert.Equal(isOpen, IsOpen("UIPanelWait"));
        }
    }

    [Fact]
    public void SlowServerShowsWaitNotice()
    {
        // The stub keeps the callback of the first request and doesn't call it, which looks like a
        // server that takes its time. Later requests don't replace it, so `answer({})` below
        // completes the one for the match.
        LuaMgr.ins!.Eval("function Rpc.request(_, _, done) answer = answer or done end Rooms.find_match(1)");
        Game.Run(2);
        Assert.True(IsOpen("UIPanelWait"));
        LuaMgr.ins.Eval("answer({})");
        Game.Run(1);
        Assert.Equal((false, true), (IsOpen("UIPanelWait"), IsOpen("UIPanelMatching")));
    }

    [Fact]
    public void SavedControlLayoutIsLoaded()
    {
        // Control 0 is at x = 172 and the others at -60 to -300, so no two share a position and
        // exchanged controls would be noticed. The layout has to be saved before the panel opens,
        // as the panel reads it then.
        ControlPlacement[] placements = [.. Enumerable.Range(0, 6).Select(static i => new ControlPlacement(new Vector2(i == 0 ? 172 : -60 * i, 112), 1, 1))];
        ControlLayout.Save(placements);
        LuaMgr.ins!.Eval("Panels.open('UIPanelTouchControls', Layer.Top)");
        Game.Run(1);
        Assert.Equal(placements, MovementUIMgr.ins!.Icons.Select(static icon => icon.Placement));
    }

    [Fact]
    public void MatchStartClosesPanels()
    {
        LuaMgr.ins!.Eval("""
            Panels.open('UIPanelBattleLobbyJoinOrCreateRoom', Layer.Hud):Back()
            Panels.open('UIPanelFriends', Layer.Screen, '17')
            Events.fire('battle', 'JoinOrCreateClose')
            Events.fire('Battle', 'LEVEL_LOADED')
            """);
        Game.Run(1);
        // The dialog is in the list too, because going back from the room panel can leave a
        // question open that has no place in a match.
        Assert.Empty(FindOpen("UIPanelDialog", "UIPanelBattleLobbyJoinOrCreateRoom", "UIPanelFriends"));
    }

    [Fact]
    public void DisconnectHidesWaitingNotices()
    {
        LuaMgr.ins!.Eval("""
            Panels.open('UIPanelBattle', Layer.Hud)
            Panels.open('UIPanelBattleLobbyJoinOrCreateRoom', Layer.Hud)
            """);
        LuaMgr.ins.Eval("Events.fire('battle', 'JoinOrCreateCountDown', 5) Events.fire('Battle', 'ShowLoadMapWaitingSelf')");
        // Both notices must be visible first, or their absence after the disconnection would prove
        // nothing.
        Assert.Equal((true, true), (IsSeen("UIPanelBattle/Waiting"), IsSeen("UIPanelBattleLobbyJoinOrCreateRoom/Count")));
        LuaMgr.ins.Eval("Events.fire('Net', 'ON_BATTLE_SERVER_DISCONNECTED')");
        Assert.Equal((false, false), (IsSeen("UIPanelBattle/Waiting"), IsSeen("UIPanelBattleLobbyJoinOrCreateRoom/Count")));
        // Messages that arrived before the disconnection may be handled after it.
        LuaMgr.ins.Eval("Events.fire('Battle', 'ShowLoadMapWaitingSelf')");
        Assert.False(IsSeen("UIPanelBattle/Waiting"));

        // Find passes over inactive objects, so a hidden notice gives null here just as a missing
        // one does.
        static bool IsSeen(string path) => GameObject.Find(path) != null;
    }

    [Fact]
    public void InvitingDoesntFillHiddenRoomList()
    {
        // The stub answers inside the request itself, so the room list arrives while the panel is
        // still being opened. The test fails if the script logs an error when it tries to fill a
        // list that isn't shown.
        LuaMgr.ins!.Eval("""
            Online.me = { uuid = 1 }
            function Rpc.request(what, _, done)
              if what == 'room.list' then done({ rooms = { { vid = '17', name = 'Home', players = 1, seats = 4 } } }) end
            end
            Panels.open('UIPanelFriends', Layer.Screen, nil, 6)
            """);
        Assert.Empty(Errors);
    }

    [Fact]
    public void EmptyListNotesAreShownOnlyOnline()
    {
        // This stub gives no answer, so it isn't known yet whether the lists are empty, and
        // neither note may appear.
        LuaMgr.ins!.Eval("""
            Online.me = { uuid = 1 }
            function Rpc.request() end
            friends = Panels.open('UIPanelFriends', Layer.Screen)
            """);
        // There is no other server to go to.
        Assert.Null(GameObject.Find("UIPanelFriends/Window/Server/Switch"));
        Assert.Equal((false, false), Notes());

        // Refresh asks the server who is online.
        LuaMgr.ins.Eval("function Rpc.request(_, _, done) done { players = {}, rooms = {} } end friends:Refresh()");
        Assert.Equal((true, true), Notes());

        // Without a login it isn't known who is online.
        LuaMgr.ins.Eval("Online.me = nil friends:Refresh()");
        Assert.Equal((false, false), Notes());

        static (bool, bool) Notes() => (GameObject.Find("UIPanelFriends/Window/NoPlayers") != null, GameObject.Find("UIPanelFriends/Window/NoRooms") != null);
    }

    /// <summary>In the hub, D walks and Space jumps; in the dialog about quitting the game, they would select "Quit" and press it.</summary>
    [Fact]
    public void MovementKeysDontConfirmQuit()
    {
        // D and Space are tapped soon after the dialog opens, and Space again 4 seconds later. So
        // the keys have to be refused as such, and not just during a short delay after opening.
        // Return shows that the dialog was there and could be confirmed.
        Client.Data.SceneMgr.LoadLevel("GameLogin");
        Game.Run(2);
        Tap(KeyCode.Escape);
        Tap(KeyCode.D);
        Tap(KeyCode.Space);
        Game.Run(4);
        Tap(KeyCode.Space);
        Assert.False(Game.engine.wantsToQuit);
        Tap(KeyCode.Return);
        Assert.True(Game.engine.wantsToQuit);

        // Unlike the class's method of the same name, which it hides here, this one holds the key
        // for 0.1 seconds, so code that asks for held keys sees it as well.
        void Tap(KeyCode key)
        {
            Game.input.Press(key);
            Game.Run(0.1f);
            Game.input.Release(key);
            Game.Run(0.1f);
        }
    }

    /// <summary>Five lines of this length are just enough for the scroll bar to appear.</summary>
    [Fact]
    public void ChatScrollsToLastLine()
    {
        // The lines alternate between 12 and 11 repetitions, 36 and 33 characters. They are stored
        // before the panel opens, so it has to scroll by itself when it first lays out its list.
        LuaMgr.ins!.Eval("""
            for i = 1, 5 do
              Chat.messages[i] = { name = 'Ann', text = ('ab '):rep(11 + i % 2) }
            end
            Panels.open('UIPanelFriends', Layer.Screen)
            """);
        Game.Run(0.5f);
        // A normalized position of 0 is the lower end of the list.
        Assert.Equal(0, GameObject.Find("UIPanelFriends/Window/Chat/List")!.GetComponent<EngineApi.UI.ScrollRect>()!.verticalNormalizedPosition, 0.001f);
    }

    [Fact]
    public void MovementKeysDontFocusChat()
    {
        LuaMgr.ins!.Eval("Panels.open('UIPanelBattleLobbyJoinOrCreateRoom', Layer.Hud)");
        Game.Run(1);
        Game.input.Press(KeyCode.A);
        Game.RunFrames(2);
        // A is a movement key and must leave the selection empty. Return, pressed afterwards, is
        // the key that moves the focus to the chat.
        Assert.Null(EngineApi.EventSystems.EventSystem.current!.currentSelectedGameObject);
        Game.input.Press(KeyCode.Return);
        Game.RunFrames(2);
        Assert.Equal("ChatInput", EngineApi.UI.InputField.focused?.name);
    }

    [Fact]
    public void ChatStaysVisibleWhileTyping()
    {
        LuaMgr.ins!.Eval("Panels.open('UIPanelBattleLobbyJoinOrCreateRoom', Layer.Hud)");
        var corner = GameObject.Find("UIPanelBattleLobbyJoinOrCreateRoom/Corner")!;
        corner.transform.Find("ChatInput")!.GetComponent<EngineApi.UI.InputField>()!.ActivateInputField();
        Game.Run(1);
        // The start of loading would fade out the corner with the chat, but the focused input
        // field holds it at full opacity. Once the field loses the focus, a second is enough for
        // the fade to reach 0.
        LuaMgr.ins.Eval("Events.fire('battle', 'JoinOrCreateStartLoading')");
        Game.Run(1);
        Assert.Equal(1, corner.GetComponent<CanvasGroup>()!.alpha);
        EngineApi.UI.InputField.focused!.DeactivateInputField();
        Game.Run(1);
        Assert.Equal(0, corner.GetComponent<CanvasGroup>()!.alpha);
    }

    [Fact]
    public void UnfinishedChatTextIsNotSent()
    {
        // The stub notes each text sent and keeps the callback for a failure, so the test can
        // decide later that sending failed.
        LuaMgr.ins!.Eval("""
            function Chat.send(text, _, on_failed) heard, fail = heard .. text, on_failed end
            friends = Panels.open('UIPanelFriends', Layer.Screen)
            field = friends:Get('Window/ChatInput', EngineApi.UI.InputField)
            field:ActivateInputField()
            """);
        Game.Run(1);
        Game.input.Type("Hello");
        Game.RunFrames(2);
        Game.input.Press(KeyCode.Return);
        Game.RunFrames();
        Game.input.Release(KeyCode.Return);
        Game.RunFrames();
        // A message that couldn't be sent is in the field again.
        LuaMgr.ins.Eval("fail()");
        Game.input.Type(", my secr");
        Game.RunFrames(2);
        // "Hello" was sent once; after the failure it is back in the field, and the typing
        // continues it to "Hello, my secr". `field.text` is read before Close. If closing sent the
        // unfinished text, it would appear a second time at the end of `heard`.
        LuaMgr.ins.Eval("heard = heard .. '/' .. field.text friends:Close()");
        Game.Run(1);
        Assert.Equal("Hello/Hello, my secr", Received);
    }

    [Fact]
    public void SettingsPanelClosesWithScene()
    {
        Client.Data.SceneMgr.LoadLevel("MapEditorEntry");
        Game.RunFrames(3);
        // `Leave` asks a question first, so the dialog is open on top of the settings. The change
        // of scene has to close both, and only the new scene's panel remains.
        LuaMgr.ins!.Eval("Panels.open('UIPanelSettings2', Layer.Menu, true):Leave()");
        Assert.Equal(["UIPanelDialog"], FindOpen("UIPanelDialog"));
        Client.Data.SceneMgr.LoadLevel("MapEditorSelectTheme");
        Game.Run(1);
        Assert.Equal(["UIPanelSelectTheme"], FindOpen("UIPanelSelectTheme", "UIPanelSettings2", "UIPanelDialog"));
    }

    [Fact]
    public void InvitationIsOnTopOfPanels()
    {
        Client.Data.SceneMgr.LoadLevel("GameLogin");
        Game.RunFrames(3);
        LuaMgr.ins!.Eval("""
            Panels.open('UIPanelSettings2', Layer.Menu)
            Events.fire('lobby', 'invite', { from = 2, name = 'Ann', vid = 3 })
            """);
        // The first entry of this list is the front panel, so the later invitation has to be
        // inserted ahead of the settings.
        Assert.Equal("UIPanelDialog", Client.Ui.UIMgr.ins!.activePanelLst[0].name);
    }

    /// <summary>The setting below the invitation waits for a new key, but doesn't get the one that accepts the invitation.</summary>
    [Fact]
    public void AcceptingInvitationDoesntBindKey()
    {
        Client.Data.SceneMgr.LoadLevel("GameLogin");
        Game.Run(1);
        LuaMgr.ins!.Eval("""
            function Rooms.accept_invitation() heard = 'yes' end
            Panels.open('UIPanelRebindKey', Layer.Top, 'Walk left', 0, 0)
            Events.fire('lobby', 'invite', { from = 2, name = 'Ann', vid = 3 })
            """);
        // The pause lets both questions accept keys. Return then goes to the invitation alone, and
        // "Walk left" keeps its A. After that, the rebinding panel must still be waiting, which
        // the Z shows.
        Game.Run(2);
        Tap(KeyCode.Return);
        Assert.Equal(("yes", KeyCode.A), (Received, KeyMap.All[0].Keys[0]));
        Game.Run(1);
        Tap(KeyCode.Z);
        Assert.Equal(KeyCode.Z, KeyMap.All[0].Keys[0]);
        KeyMap.Reset();
    }

    /// <summary>The first click opens the question for a new key. The second one isn't the answer, or the player would punch with every step.</summary>
    [Fact]
    public void DoubleClickOnKeyDoesntBindMouse()
    {
        Client.Data.SceneMgr.LoadLevel("GameLogin");
        Game.Run(1);
        LuaMgr.ins!.Eval("Panels.open('UIPanelRebindKey', Layer.Top, 'Walk left', 0, 0)");
        // At 0.3 seconds after opening, a click is still ignored. The one after a further 0.5
        // seconds is a deliberate answer, so the mouse button gets bound.
        Game.Run(0.3f);
        Tap(KeyCode.Mouse0);
        Assert.Equal(KeyCode.A, KeyMap.All[0].Keys[0]);
        Game.Run(0.5f);
        Tap(KeyCode.Mouse0);
        Assert.Equal(KeyCode.Mouse0, KeyMap.All[0].Keys[0]);
        KeyMap.Reset();
    }

    [Fact]
    public void JumpKeyDoesntAcceptInvitation()
    {
        Client.Data.SceneMgr.LoadLevel("GameLogin");
        Game.Run(1);
        LuaMgr.ins!.Eval("function Rooms.accept_invitation() heard = 'yes' end");
        // Space is pressed repeatedly, as by a player who keeps jumping. The invitation arrives at
        // the sixth press, so presses come before it, right after it and long after it, and none
        // may accept it.
        for (var i = 0; i < 20; i++)
        {
            if (i == 5)
            {
                LuaMgr.ins.Eval("Events.fire('lobby', 'invite', { from = 2, name = 'Ann', vid = 3 })");
            }
            Game.input.Press(KeyCode.Space);
            Game.RunFrames(5);
            Game.input.Release(KeyCode.Space);
            Game.RunFrames(5);
        }
        // The dialog must still be open, so Space has neither accepted nor dismissed it.
        Assert.Equal((1, ""), (FindOpen("UIPanelDialog").Count(), Received));
        Game.Run(0.5f);
        Game.input.Press(KeyCode.Return);
        Game.Run(0.5f);
        Assert.Equal("yes", Received);
    }

    /// <summary>Another question is below the invitation, or appears after its answer.</summary>
    [Theory]
    [InlineData("", "Events.fire('lobby', 'invite', { from = 4, name = 'Bob', vid = 5 })")]
    [InlineData("", "Dialogs.open_in_hub { title = 'Your match is still on', on_yes = function() heard = heard .. 'back' end }")]
    [InlineData("Dialogs.open_in_hub { title = 'Your match is still on', on_yes = function() heard = heard .. 'back' end }", "")]
    public void RepeatedKeyPressAnswersOnlyOneQuestion(string below, string next)
    {
        Client.Data.SceneMgr.LoadLevel("GameLogin");
        Game.Run(1);
        LuaMgr.ins!.Eval("""
            function Rooms.accept_invitation(invitation) heard = heard .. invitation.name end
            Events.fire('lobby', 'invite', { from = 2, name = 'Ann', vid = 3 })
            """);
        // This question is opened after the invitation but still has to lie below it, or the first
        // Return would answer it and not Ann's.
        LuaMgr.ins.Eval(below);
        // The first Return comes after 2 seconds and accepts Ann's invitation. The second follows
        // 0.8 seconds after it, which is too soon for the question that has just come to the
        // front, so its handler must not add anything to `heard`.
        foreach (var time in new[] { 2, 0.6f })
        {
            Game.Run(time);
            Game.input.Press(KeyCode.Return);
            Game.input.Release(KeyCode.Return);
            Game.Run(0.2f);
            LuaMgr.ins.Eval(next);
            // The next question is opened just once, after the first answer; evaluating an empty
            // text does nothing.
            next = "";
        }
        Assert.Equal("Ann", Received);
    }

    [Fact]
    public void TooltipsAppearInFrontOfPanels()
    {
        LuaMgr.ins!.Eval("Panels.open('UIPanelMyMaps', Layer.Dialog)");
        Game.RunFrames(2);
        var panel = Object.FindObjectsOfType<Client.Ui.UILuaPanel>().First(static open => open.gameObject.name == "UIPanelMyMaps").GetComponent<Canvas>()!;
        var hovered = panel.gameObject.AddComponent<Client.Ui.ToolTip>();
        hovered.text = "Layers";
        // The event is raised by hand, without a mouse, and the half second leaves the tooltip
        // time to appear.
        hovered.OnPointerEnter(new(null));
        Game.Run(0.5f);
        var tooltip = GameObject.Find("Tip(Clone)")!.GetComponent<Canvas>();
        // A higher sorting order alone isn't enough: on another layer, the tooltip could be drawn
        // by another camera.
        Assert.True(tooltip?.sortingOrder > panel.sortingOrder && tooltip.gameObject.layer == panel.gameObject.layer);
    }

    [Fact]
    public void OwnMapsReopenAfterNewMap()
    {
        Client.Data.SceneMgr.LoadLevel("MapEditorEntry");
        Game.RunFrames(3);
        LuaMgr.ins!.Eval("Panels.open('UIPanelMyMaps', Layer.Dialog)");
        // Choosing a theme closes the panel, and the return to the editor's entry opens it again.
        // After a visit to the hub, GameLogin, the same return no longer does, so the wish to
        // reopen it is forgotten there.
        foreach (var (scene, isOpen) in new[] { ("MapEditorSelectTheme", false), ("MapEditorEntry", true), ("GameLogin", false), ("MapEditorEntry", false) })
        {
            Client.Data.SceneMgr.LoadLevel(scene);
            Game.RunFrames(3);
            Assert.Equal(isOpen, FindOpen("UIPanelMyMaps").Any());
        }
    }

    [Fact]
    public void HubQuestionsReappearInHub()
    {
        Client.Data.SceneMgr.LoadLevel("GameLogin");
        Game.RunFrames(3);
        // Three questions are asked, but the last is withdrawn at once through the value that
        // open_in_hub returns, so two dialogs remain.
        LuaMgr.ins!.Eval("""
            Online.me = { uuid = 1 }
            Events.fire('lobby', 'invite', { from = 2, name = 'Ann', vid = 3 })
            Dialogs.open_in_hub { title = 'Your video is ready', yes = 'Watch' }
            Dialogs.withdraw(Dialogs.open_in_hub { title = 'Is it the same server?', yes = 'Yes' })
            """);
        Game.Run(0.5f);
        Assert.Equal(2, FindOpen("UIPanelDialog").Count());
        // The hub is reloaded while the questions are open.
        Client.Data.SceneMgr.LoadLevel("GameLogin");
        Game.RunFrames(3);
        Assert.Equal(2, FindOpen("UIPanelDialog").Count());
        Client.Data.SceneMgr.LoadLevel("MapEditorSelectTheme");
        Game.RunFrames(3);
        Assert.Empty(FindOpen("UIPanelDialog"));
        // Outside the hub the question is only remembered, so no dialog appears yet.
        LuaMgr.ins.Eval("Dialogs.open_in_hub { title = 'There is a new version', on_yes = function() heard = heard .. 'yes' end }");
        Assert.Empty(FindOpen("UIPanelDialog"));
        // The rounds expect 2, 1 and 0 dialogs. The first includes the question about the new
        // version, so just one of the two earlier ones comes back after the stay in the editor.
        // Each round answers one, and an answered question must not return.
        for (var remaining = 2; remaining >= 0; remaining--)
        {
            Client.Data.SceneMgr.LoadLevel("GameLogin");
            Game.RunFrames(3);
            Assert.Equal(remaining, FindOpen("UIPanelDialog").Count());
            Game.Run(1);
            // The last round finds no button, which is why the call is conditional.
            Object.FindObjectsOfType<EngineApi.UI.Button>().LastOrDefault(static button => button.name == "Yes")?.onClick!.Invoke();
            Game.Run(0.5f);
            Client.Data.SceneMgr.LoadLevel("MapEditorSelectTheme");
            Game.RunFrames(3);
        }
        Assert.Equal("yes", Received);
    }

    /// <summary>
    /// The names come in the order of the UIMgr's list, not of the arguments, and a panel that is
    /// open twice appears twice, so tests can count dialogs. The query runs when it is enumerated,
    /// so it should be used at once.
    /// </summary>
    private static IEnumerable<string> FindOpen(params string[] panels) =>
        Client.Ui.UIMgr.ins!.activePanelLst.Select(static panel => panel.name).Where(panels.Contains);

    [Theory]
    [InlineData("")]
    [InlineData("Shop")]
    public void ScriptsReceiveFocusEvents(string eventParam)
    {
        // A listener with the parameter "Shop" sends 'Application_EnterBackGround_Shop'; without
        // one, the name has no suffix.
        var suffix = eventParam == "" ? "" : "_" + eventParam;
        foreach (var name in new[] { "EnterBackGround", "EnterForeGround" })
        {
            LuaMgr.ins!.Eval($"Events.add('ui', 'Application_{name}{suffix}', function() heard = heard .. '{name} ' end)");
        }
        // The program itself has a listener without a parameter.
        if (eventParam != "")
        {
            new GameObject("Window").AddComponent<ApplicationFocusListener>().eventParam = eventParam;
        }
        // The new listener needs a frame to start before the focus changes. The focus is then lost
        // and regained, and the events have to arrive in this order, once each.
        Game.RunFrames();
        Application.SetFocus(false);
        Application.SetFocus(true);
        Assert.Equal("EnterBackGround EnterForeGround ", Received);
    }

    /// <summary>
    /// Presses and releases the key before a frame runs, so the game sees a press that is already
    /// over. The three frames after it give the panels time to react.
    /// </summary>
    private void Tap(KeyCode key)
    {
        Game.input.Press(key);
        Game.input.Release(key);
        Game.RunFrames(3);
    }
}
