/*
 * Tests the town scene "GameLogin": its portals, trampoline, dummy, camera, respawn, buttons and
 * on-screen controls. The constructor loads the scene and waits for the local player. A test then
 * places fighters with MoveHipTo, holds or clicks keys, and advances simulated time with Run,
 * RunFrames or RunUntil. Portal events are observed through Lua: Listen resets a global counter
 * and registers a handler, and CountEvents reads the counter. Listen therefore has to come before
 * the action that fires the event.
 */
using Client.Ai;
using Client.Bridge;
using Client.Data;
using Client.Maps;
using Client.Modes;
using Client.Player;
using Client.Script;
using Client.Sdk;
using Client.Ui;
using EngineApi.EventSystems;
using EngineApi.UI;

namespace Client.Tests.Modes;

public sealed class HubTests : GameTest
{
    /// <summary>
    /// xUnit creates a new instance of the class for every test, so each test gets a newly loaded
    /// town.
    /// </summary>
    public HubTests()
    {
        Game.Load("GameLogin");
        RunUntil(() => PlayerRootScript.self != null);
    }

    /// <summary>
    /// Looked up again at every use, because a respawn replaces the player object. Tests that need
    /// the old object keep it in a local variable.
    /// </summary>
    private static PlayerRootScript Self => PlayerRootScript.self!;

    [Fact]
    public void BriefSlowdownStillAllowsRecording()
    {
        // The settings are static and outlive the test, so the old value is kept for the last
        // line.
        var (recorder, before) = (RecordScreenButtJoint.Instance, DevConfig.IsEnableRecordShare);
        (DevConfig.IsEnableRecordShare, recorder.IsAverageFPSCheck) = (true, false);
        // The constructor loaded the scene before the setting was changed, so it is loaded once
        // more.
        Game.Load("GameLogin");
        // 140 frames of 0.05 seconds are 7 seconds at 20 frames per second.
        Game.RunFrames(140, 0.05f);
        // The frame rate was measured, and is too low so far.
        Assert.Equal((true, false), (recorder.IsAverageFPSCheck, recorder.IsAverageFPSPass));
        RunUntil(() => recorder.IsAverageFPSPass, 10);
        (DevConfig.IsEnableRecordShare, recorder.IsAverageFPSCheck) = (before, false);
    }

    [Fact]
    public void PortalNotifiesScriptsOnceAndEjectsPlayer()
    {
        Listen("GAME_LOGIN_GAME_SELECTOR_ENTER");
        Game.Run(2);
        var portal = GameObject.Find("Play")!.transform.position;
        // A moves the player towards greater z and D towards smaller z. From 1.6 units before the
        // portal, holding A leads into it.
        Self.MoveHipTo(portal + new Vector3(0, 1.2f, -1.6f));
        Game.input.Press(KeyCode.A);
        RunUntil(() => CountEvents() == 1, 3);
        Game.input.Release(KeyCode.A);
        // Leaves time for the ejection, and for a second notification that would make the count 2.
        Game.Run(0.9f);
        Assert.Equal(1, CountEvents());
        // The player is thrown back to the side it came from, 10 to 20 units away.
        Assert.InRange(Self.hipRig.position.z, portal.z - 20, portal.z - 10);
    }

    [Fact]
    public void PlayerOutsideTownDiesAndRespawns()
    {
        Game.Run(1);
        // The respawn creates a new object, so the dying one must be remembered to tell them
        // apart.
        var before = Self;
        // Shows that 50 points of damage alone don't kill, so the death below comes from leaving
        // the town.
        before.health.TakeDamage(null, 50);
        Assert.False(before.info.isNotAlive);
        // Beyond the wall.
        before.MoveHipTo(new Vector3(0, 0, -40));
        RunUntil(() => before.info.isNotAlive, 5);
        Game.RunFrames(2);
        // Death slows time down to 0.3; the respawn has to set it back to 1.
        Assert.Equal(0.3f, Time.timeScale);
        RunUntil(() => Self != before && PlayerRootScript.self != null);
        Assert.Equal(1, Time.timeScale);
        Game.Run(0.5f);
        // The listener must have moved along to the new player instead of staying where the old
        // one died.
        Assert.InRange((AudioListener.current!.transform.position - Self.hipRig.position).magnitude, 0, 1);

        Self.health.TakeDamage(null, PlayerHealth.MinDeadlyDamage);
        Game.RunFrames(2);
        // The player is removed during the slow motion. Time must still return to normal, although
        // no respawn of this player ends it.
        SceneGameLogin.ins!.RemoveLocalPlayer();
        RunUntil(() => Time.timeScale == 1, 2);
    }

    [Fact]
    public void CreatingPlayerAgainOnlyChangesOutfit()
    {
        var (self, name) = (Self, Self.gameObject.name);
        // Chooses the parts of another outfit before the player is created a second time. The
        // existing object must be kept and just be dressed anew.
        StaticData.type_to_id = Wardrobe.GetParts([Wardrobe.All.First(static item => item.name == "robot").id]);
        LuaCodeBridge.CreateLoginSceneLocalPlayer();
        Wardrobe.Load();
        // 0 means that the outfit covers all limbs.
        Assert.Equal((self, name, 0), (Self, Self.gameObject.name, Self.Skin!.GetJointVisibleValue()));
    }

    [Fact]
    public void TabSelectsButtonsEvenIfBoundToEmotes()
    {
        new GameObject("Button", typeof(RectTransform), typeof(Image)).AddComponent<Button>().transform.SetParent(UIMgr.EnsureInstance().transform, false);
        // Gives Tab two meanings at once: emote and selection of the next button.
        KeyMap.Change(PlayerAction.Emote, 0, KeyCode.Tab);
        Game.RunFrames(2);
        Game.input.Press(KeyCode.Tab);
        Game.RunFrames();
        // Read before the key map is reset, and asserted afterwards, so that a failure leaves no
        // changed binding behind.
        var chosen = EventSystem.current!.currentSelectedGameObject;
        KeyMap.Reset();
        Assert.NotNull(chosen);
    }

    /// <summary>A standing fighter sways a little. If the camera followed that, the whole town would be drawn anew in each frame.</summary>
    [Fact]
    public void CameraIsStillWhilePlayerStands()
    {
        // Gives the fighter and the camera time to settle after the start.
        Game.Run(6);
        var (view, hip) = (Camera.main!.transform.position, Self.hipRig.position);
        Game.Run(1);
        // Without this proof that the fighter moved, an unchanged camera would show nothing.
        Assert.NotEqual(hip, Self.hipRig.position);
        Assert.Equal(view, Camera.main.transform.position);
    }

    [Fact]
    public void WorkshopDoorKeepsPlayerInPlace()
    {
        Game.Run(2);
        var place = Self.hipRig.position;
        // The door stands 2 units towards smaller z, where D leads. The collider is 1 unit deep,
        // so its near side is 1.5 units from the player.
        var door = new GameObject("Door", typeof(GoMapEditorEntry)) { transform = { position = place + new Vector3(0, 0, -2) } };
        door.AddComponent<BoxCollider>().size = new Vector3(4, 6, 1);
        Listen("GAME_LOGIN_MAP_EDITOR_ENTER");
        // The player logs in only now.
        Client.Data.StaticData.SetUUID("4711");
        Game.input.Press(KeyCode.D);
        RunUntil(() => CountEvents() == 1, 3);
        Game.input.Release(KeyCode.D);
        // The next scene is loading.
        for (var i = 0; i < 30; i++)
        {
            Game.RunFrames();
            // The player disappears with the old scene, and then there is no position left to
            // check.
            if (PlayerRootScript.self is null)
            {
                break;
            }
            // The player may neither be thrown back nor run on while the next scene loads.
            Assert.InRange((Self.hipRig.position - place).magnitude, 0, 3);
        }
    }

    [Fact]
    public void DisplacedDummyWalksBack()
    {
        Game.Run(2);
        var dummy = Object.FindObjectsOfType<JackstrawAI>()[0].GetComponent<PlayerRootScript>()!;
        var home = dummy.hipRig.position;
        // Moves the dummy 11 units along z. The wait below compares z alone, so it doesn't matter
        // if the dummy ends up at another height.
        dummy.MoveHipTo(home + new Vector3(0, 0.3f, 11));
        RunUntil(() => Math.Abs(dummy.hipRig.position.z - home.z) < 1, 15);
    }

    [Fact]
    public void DummyDoesNotBlockPortal()
    {
        Listen("GAME_LOGIN_GAME_SELECTOR_ENTER");
        Game.Run(2);
        var portal = GameObject.Find("Play")!.transform.position;
        // The dummy stands 2 units before the portal and the player 4 units before it, so the
        // dummy is in the way.
        Object.FindObjectsOfType<JackstrawAI>()[0].GetComponent<PlayerRootScript>()!.MoveHipTo(portal + new Vector3(0, 1.2f, -2));
        Self.MoveHipTo(portal + new Vector3(0, 1.2f, -4));
        Game.input.Press(KeyCode.A);
        RunUntil(() => CountEvents() == 1, 5);
        Game.input.Release(KeyCode.A);
    }

    /// <summary>A player who pushes the dummy along arrives at the portal right behind it.</summary>
    [Fact]
    public void PlayerCloseBehindDummyEntersPortal()
    {
        Listen("GAME_LOGIN_GAME_SELECTOR_ENTER");
        Game.Run(2);
        var abovePortal = GameObject.Find("Play")!.transform.position + new Vector3(0, 5.2f, 0);
        Object.FindObjectsOfType<JackstrawAI>()[0].GetComponent<PlayerRootScript>()!.MoveHipTo(abovePortal);
        // The dummy falls into the portal with a lead of 0.4 seconds, then the player follows from
        // the same spot.
        Game.Run(0.4f);
        Self.MoveHipTo(abovePortal);
        // The short limit makes the test fail if the portal ignores the player for a while after
        // the dummy.
        RunUntil(() => CountEvents() == 1, 0.5f);
    }

    /// <summary>The player starts on the ground, or in a jump.</summary>
    [Theory]
    [InlineData(KeyCode.D, 4, 0.8f)]
    [InlineData(KeyCode.A, -0.5f, 2.5f)]
    public void CrossingTrampolineDoesNotEnterWorkshop(KeyCode key, float beside, float above)
    {
        Listen("GAME_LOGIN_MAP_EDITOR_ENTER");
        Game.Run(2);
        // In the first case the player starts 4 units beside the centre and walks across with D.
        // In the second it drops from 2.5 units while A is held.
        Self.MoveHipTo(GameObject.Find("Trampoline")!.transform.position + new Vector3(0, above, beside));
        Game.input.Press(key);
        // Proves that the trampoline threw the player up; without a jump, the missing event would
        // mean nothing.
        RunUntil(() => Self.hipRig.position.y > 4, 3);
        // The key stays pressed during the flight and the landing, so that the player gets well
        // past the trampoline.
        Game.Run(1.5f);
        Game.input.Release(key);
        Assert.Equal(0, CountEvents());
    }

    [Fact]
    public void JumpFromTrampolineReachesWorkshop()
    {
        Listen("GAME_LOGIN_MAP_EDITOR_ENTER");
        Game.Run(2);
        Self.MoveHipTo(GameObject.Find("Trampoline")!.transform.position + new Vector3(0, 3.5f, 0));
        // First the player falls below 2, then it rises above 2. The key is thus pressed on the
        // way up, after the bounce.
        RunUntil(() => Self.hipRig.position.y < 2, 2);
        RunUntil(() => Self.hipRig.position.y > 2, 2);
        Game.input.Press(KeyCode.A);
        // Steering ends 0.8 units before the middle of the workshop, so that the player comes down
        // there instead of flying on.
        RunUntil(() => Self.hipRig.position.z > GameObject.Find("Workshop")!.transform.position.z - 0.8f, 2);
        Game.input.Release(KeyCode.A);
        RunUntil(() => CountEvents() == 1, 2);
    }

    /// <summary>The portal "Surprise" leads straight into a match, which the player would miss in the workshop.</summary>
    [Fact]
    public void EjectedPlayerDoesNotEnterWorkshop()
    {
        Listen("GAME_LOGIN_MAP_EDITOR_ENTER");
        // With an empty function in place of the loader, the portal can't replace the town during
        // the test.
        LuaMgr.ins!.Eval("Loading.load_scene = function() end");
        Game.Run(2);
        Self.MoveHipTo(GameObject.Find("Surprise")!.transform.position + new Vector3(0, 1.2f, 1.6f));
        Game.input.Press(KeyCode.D);
        // The player came from greater z, so a speed above 5 in that direction means that the
        // portal has ejected it.
        RunUntil(() => Self.hipRig.velocity.z > 5, 3);
        Game.input.Release(KeyCode.D);
        Self.MoveHipTo(GameObject.Find("Workshop")!.transform.position + new Vector3(0, 1.2f, 0));
        // Keeps the player inside the workshop portal for the whole 3 seconds, which would
        // otherwise be long enough to enter.
        Self.SetFrozen(true);
        Game.Run(3);
        Assert.Equal(0, CountEvents());
    }

    [Fact]
    public void LeavingWorkshopPortalNotifiesScripts()
    {
        Listen("GAME_LOGIN_MAP_EDITOR_EXIT");
        LuaMgr.ins!.Eval("Loading.load_scene = function() end");
        Game.Run(2);
        Self.MoveHipTo(GameObject.Find("Workshop")!.transform.position + new Vector3(0, 1.2f, 0));
        Game.Run(1.5f);
        // Staying in the portal doesn't count as leaving it.
        Assert.Equal(0, CountEvents());
        // Far from the portal, so the exit must be reported within half a second.
        Self.MoveHipTo(new Vector3(0, 1.2f, 6));
        RunUntil(() => CountEvents() == 1, 0.5f);
    }

    [Fact]
    public void RapidClicksOnSignDontEnterPortal()
    {
        Listen("GAME_LOGIN_GAME_SELECTOR_ENTER");
        Game.Run(3);
        // The first click is above the sign, as in a fight.
        Click(3.5f);
        // Follows the click above the sign after 0.3 seconds, and the next one comes after another
        // 0.3. Both are too soon to count.
        Click(2.4f);
        Click(2.4f);
        Assert.Equal(0, CountEvents());
        // Together with the pause inside Click, 0.6 seconds now lie between two clicks, which is
        // enough.
        Game.Run(0.3f);
        Click(2.4f);
        Assert.Equal(1, CountEvents());

        void Click(float height)
        {
            // Projected anew for each click, because the sign's place on the screen depends on the
            // camera.
            Game.input.Click(Camera.main!.WorldToScreenPoint(GameObject.Find("PlaySign")!.transform.position + new Vector3(0, height, 0)));
            Game.Run(0.3f);
        }
    }

    [Fact]
    public void OnlyStoredMapsAreLoadedForOfflineMode()
    {
        Serializable.SaveToFile("77.json", ContentFiles.ReadText("levels/rink.json")!);
        // Asks for a stored map, a missing one, and a path that leads out of the folder. Every
        // answer is appended with a space behind it, so three spaces mean that all have arrived.
        LuaMgr.ins!.Eval("""
            answers = ''
            Events.add('offlinemode', 'downmap', function(id) answers = answers .. tostring(id) .. ' ' end)
            for _, id in ipairs { '77', '78', '../77' } do CS.LuaCodeBridge.DownloadOfflineModeMap(id) end
            """);
        RunUntil(static () => LuaMgr.ins.luaState!.Get<string>("answers")!.Count(static letter => letter == ' ') == 3, 30);
        // Sorted, since the answers may arrive in any order. The missing map and the path are both
        // answered with 0.
        Assert.Equal(["0", "0", "77"], LuaMgr.ins.luaState!.Get<string>("answers")!.Trim().Split(' ').Order());
        Assert.Contains("TAG_FOR_MAP_JSON", GameOfflineMode.LoadMapJson);
    }

    [Theory]
    [InlineData(18, true)]
    [InlineData(19, false)]
    public void OnScreenControlsAreHiddenWhileTownIsInFrontOfMenus(int depth, bool areShown)
    {
        Preferences.SetInt(UIMovementUI.PreferenceKey, 1);
        LuaCodeBridgeExtras.SetMainCityCameraDepth(depth);
        // Simulates turning on the on-screen controls in the settings.
        UIMovementUI.Refresh();
        Game.RunFrames(2);
        Assert.Equal(areShown, UIMovementUI.ins!.gameObject.activeSelf);
        // The pattern is also false if there is no joystick at all.
        Assert.Equal(areShown, BlockJoystick.ins is { isActiveAndEnabled: true });
        // Preferences outlive the test and would turn the controls on in others.
        Preferences.DeleteKey(UIMovementUI.PreferenceKey);
    }

    [Fact]
    public void OnScreenControlsStayVisibleInSmallerWindow()
    {
        ControlLayout.Save([.. Enumerable.Repeat(new ControlPlacement(new Vector2(-188, 952), 1, 1.5f), 6)]);
        Preferences.SetInt(UIMovementUI.PreferenceKey, 1);
        UIMovementUI.Refresh();
        SetMovementUIMgr.ins!.SetPos();
        var (jump, area) = ((RectTransform)JumpBtn.ins!.transform, (RectTransform)SetMovementUIMgr.ins.transform);
        // Converts the button's upper corner to the area's coordinates. The button must touch the
        // upper edge, not lie beyond it where it was saved.
        Assert.Equal(area.rect.yMax, area.InverseTransformPoint(jump.TransformPoint(jump.rect.max)).y, 0.1f);
    }

    /// <summary>
    /// Sets the counter to 0 and adds a handler that raises it. There is one counter, so a test
    /// listens to one event.
    /// </summary>
    private static void Listen(string name) =>
        LuaMgr.ins!.Eval($"heard = 0; Events.add('Misc', '{name}', function() heard = heard + 1 end)");

    /// <summary>
    /// Lua turns the number into text, which is parsed here. Without a call of Listen the text
    /// would be "nil" and the parsing would fail.
    /// </summary>
    private static int CountEvents()
    {
        LuaMgr.ins!.Eval("heard_text = tostring(heard)");
        return int.Parse(LuaMgr.ins.luaState!.Get<string>("heard_text")!);
    }
}
