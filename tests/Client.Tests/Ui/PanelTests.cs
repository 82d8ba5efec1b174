/*
 * Opens, covers, closes and destroys panels, and checks their order, input, sounds, scripts and
 * batching. WritePanel supplies a panel's template and, where needed, its Lua script; Screens then
 * opens it by name on a layer. ClosePanel keeps the panel for reuse, while DestroyPanel removes
 * it, so the next opening creates a new one. Clicks and key presses go through the simulated
 * input, and scripts report back through global variables that Value reads.
 */
using Client.Cameras;
using Client.Data;
using Client.Presentation;
using Client.Ui;
using EngineApi.UI;

namespace Client.Tests.Ui;

public sealed class PanelTests : ScreenTest
{
    private int[] SortingOrders => [.. Screens.activePanelLst.Select(panel => panel.GetComponent<Canvas>()!.sortingOrder).Reverse()];

    [Fact]
    public void PanelsGetSortingOrderDepthAndLayer()
    {
        WritePanel("A", "+ UILuaPanel\n  is3dPanel: yes");
        WritePanel("B", "+ UILuaPanel\n  showOrder: 500");
        WritePanel("C");
        Screens.ShowOrCreatePanel("A", 0);
        Screens.ShowOrCreatePanel("B", 0);
        Screens.ShowOrCreatePanel("C", 0);
        // B's own showOrder is used as it is, while the panels without one get 10 and 20.
        Assert.Equal([10, 20, 500], SortingOrders.Order());
        // One depth differs because only A is a 3d panel. The values are sorted, so this doesn't
        // tell which panel has which.
        Assert.Equal([0, 10, 10], Screens.activePanelLst.Select(panel => panel.transform.localPosition.z).Order());

        // D was never written. The failure must be logged and not thrown, so that the panels after
        // it still open.
        Screens.ShowOrCreatePanel("D", 0);
        Assert.Contains("UIMgr faild to load panelD", Errors);
        WritePanel("E");
        // An unusual layer number must still give the panel a parent.
        Screens.ShowOrCreatePanel("E", 77);
        Assert.Equal("Dialogs", Screens.activePanelLst[0].transform.parent!.name);
    }

    [Fact]
    public void CoveredPanelsAreNotDrawnOrClickable()
    {
        // The culling mask checked below is that of the main camera, so the scene needs one that
        // SceneCameraCtrl knows.
        var camera = new GameObject("camera") { tag = "MainCamera" }.AddComponent<Camera>();
        new GameObject("Cameras").AddComponent<SceneCameraCtrl>().sceneCameras = [camera];
        WritePanel("Low", "+ UILuaPanel\nobject Button\n  + Image\n  + Button");
        WritePanel("Full", "+ UILuaPanel\n  isFullScreenUI: yes");
        Game.RunFrames();
        Screens.ShowOrCreatePanel("Low", 0);
        Screens.ShowOrCreatePanel("Full", 1);
        var button = Find<Button>("Low", "Button");
        var clicks = 0;
        button.onClick!.AddListener(() => clicks++);
        Click(button);
        // A mask of 0 draws nothing and -1, with all bits set, draws everything. The covered panel
        // leaves the UI layer, which hides it without deactivating it.
        Assert.Equal((0, 0, ConstLayers.Default), (clicks, Screens.MainCameraCullingMask, button.gameObject.layer));

        Assert.True(Screens.DestroyPanel("Full"));
        // A quick second click at the same place isn't meant for what has just appeared there, and doesn't count.
        Game.RunFrames(30);
        Click(button);
        Assert.Equal((1, -1, ConstLayers.UI), (clicks, Screens.MainCameraCullingMask, button.gameObject.layer));
        // The panel is already gone, so there is nothing left to destroy.
        Assert.False(Screens.DestroyPanel("Full"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ButtonSoundPlaysWhenPanelCloses(bool isEscape)
    {
        new GameObject("Settings").AddComponent<Settings>();
        WritePanel("P", "+ UILuaPanel\nobject Button\n  + Image\n  + Button\n  + PressSound", "function P:Back() self:Close() end");
        Screens.ShowOrCreatePanel("P", 0);
        var button = Find<Button>("P", "Button");
        button.GetComponent<PressSound>()!.hover = "";
        // A click destroys the panel through this listener, while Escape closes it through the
        // script's Back. Both ways must leave the sound playing.
        button.onClick!.AddListener(() => Screens.DestroyPanel("P"));
        var isHeard = false;
        // Receives the mixed output. Once any sample differs from silence, isHeard stays true.
        Game.engine.Get<AudioModule>().mixer.sampleReceiver = samples => isHeard |= samples.ContainsAnyExcept(0);
        Game.RunFrames();
        Action press = isEscape ? () => Tap(KeyCode.Escape) : () => Click(button);
        press();
        // A destroyed object compares equal to null, so this shows that the sound outlives the
        // button that caused it.
        Assert.Equal((true, true), (button == null, isHeard));
    }

    [Fact]
    public void EscapeSoundPlaysOnlyWhenSomethingCloses()
    {
        new GameObject("Settings").AddComponent<Settings>();
        WritePanel("P", "+ UILuaPanel\n+ PanelMotion", """
            presses = 0
            function P:Back()
              presses = presses + 1
              if presses == 1 then return false end
              self:Close()
            end
            """);
        Screens.ShowOrCreatePanel("P", 0);
        var isHeard = false;
        Game.engine.Get<AudioModule>().mixer.sampleReceiver = samples => isHeard |= samples.ContainsAnyExcept(0);
        Game.RunFrames();
        // The first Back returns false and closes nothing, so it is silent. The second closes the
        // panel and is heard. The third must not call Back again, so presses stays at 2; isHeard
        // is never reset and remains true.
        foreach (var (heardByNow, presses) in new[] { (false, "1"), (true, "2"), (true, "2") })
        {
            Tap(KeyCode.Escape);
            Assert.Equal((heardByNow, presses), (isHeard, Value("presses")));
        }
        // The panel is still listed after self:Close(), so the third Escape met a panel that was
        // already closing.
        Assert.Single(Screens.activePanelLst);
    }

    [Fact]
    public void HoverSoundPlaysOnFocus()
    {
        new GameObject("Settings").AddComponent<Settings>();
        WritePanel("P", "+ UILuaPanel\nobject Button\n  + Image\n  + Button\n  + PressSound\nobject Other\n  at: 200 0\n  + Image\n  + Button\n  + PressSound");
        var isHeard = false;
        Game.engine.Get<AudioModule>().mixer.sampleReceiver = samples => isHeard |= samples.ContainsAnyExcept(0);
        // Puts the mouse where Button will appear. A panel that opens under a resting mouse must
        // stay silent.
        Game.input.MoveMouse(Screens.transform.position);
        Game.RunFrames();
        (Action Act, bool HasSound)[] steps =
        [
            (() => Screens.ShowOrCreatePanel("P", 0), false),
            (() => Game.input.MoveMouse(Screens.transform.position + new Vector3(200, 0)), true),
            (() => Tap(KeyCode.Tab), true),
            (() => Tap(KeyCode.LeftArrow), false),
            (() => Tap(KeyCode.RightArrow), true),
            (() => Find<Button>("P", "Button").Select(), false),
        ];
        Assert.All(steps, step =>
        {
            // Reset for each step. A sound has to end within its own half second, or it would be
            // heard in a silent step that follows.
            isHeard = false;
            step.Act();
            Game.Run(0.5f);
            Assert.Equal(step.HasSound, isHeard);
        });
    }

    [Fact]
    public void ScriptsReceivePanelLifecycle()
    {
        WritePanel("P", "+ UILuaPanelUpdateH\nobject Btn\n  + Image\n  + Button", """
            calls = {}
            for _, name in ipairs { 'Awake', 'Start', 'OnShow', 'OnClose', 'OnEnable', 'OnDisable', 'OnDestroy', 'dtor', 'Pressed' } do
              P[name] = function(self) calls[#calls + 1] = name end
            end
            function P:Update() updates = (updates or 0) + 1 end
            """);
        // The timer with a count of 2 fires at 0.2 s and 0.4 s, the one without a count once at
        // 0.2 s, which gives "timer once timer" within the half second below. Binding a child that
        // doesn't exist returns false and raises no error.
        Run("""
            panel = CS.UIMgr.ins:CreatePanelManual('P', 1)
            bound = panel.cs:AutoBind('button', 'Btn', 2, 'Pressed')
            missing = panel.cs:AutoBind('x', 'None', 2, 'Pressed')
            panel.cs:CallNativeMethodN('SetTimeout', { 0.2, function() calls[#calls + 1] = 'timer' end, 2 })
            panel.cs:CallNativeMethodN('SetTimeout', { 0.2, function() calls[#calls + 1] = 'once' end })
            panel.cs:AddAsyncTask(function() calls[#calls + 1] = 'task' end, true, false, 1)
            """);
        Assert.Equal("true false P", Value("tostring(bound) .. ' ' .. tostring(missing) .. ' ' .. panel.gameObject.name"));
        Game.RunFrames(3);
        Click(Find<Button>("P", "Btn"));
        Game.Run(0.5f);
        Screens.ClosePanel("P");
        Screens.ShowOrCreatePanel("P", 1);
        Screens.DestroyPanel("P");
        Game.RunFrames(2);
        // The first opening calls no OnShow; that comes when the closed panel is opened again.
        // DestroyPanel on an open panel skips OnClose and goes straight to OnDisable, OnDestroy
        // and dtor.
        Assert.Equal(
            "Awake OnEnable Start task Pressed timer once timer OnClose OnDisable OnEnable OnShow OnDisable OnDestroy dtor", Value("table.concat(calls, ' ')"));
        Assert.Equal("nil", Value("panel.transform"));
        Assert.InRange(int.Parse(Value("updates")), 20, 60);
        Screens.ShowOrCreatePanel("P", 1);
        // Awake and OnEnable are the last two calls, so a new panel was made. Start is missing
        // because no frame has run yet.
        Assert.Equal("Awake", Value("calls[#calls - 1]"));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The script fails in Awake, in Start or while it is parsed. In each case the error must be
    /// logged and the player must still be able to leave the panel.
    /// </summary>
    [Theory]
    [InlineData("function P:Awake() error('no wings') end", "no wings")]
    [InlineData("function P:Start() self:Get('Nowhere') end", "no child Nowhere")]
    [InlineData("this is no Lua", "near")]
    public void PanelWithBrokenScriptCanBeClosed(string script, string problem)
    {
        WritePanel("Bad", "+ UILuaPanel\nobject Picture\n  + Image", script);
        Screens.ShowOrCreatePanel("Bad", 1);
        Game.Run(1);
        Assert.Contains(Errors, error => error.Contains(problem));
        // A note with a close button takes the place of the panel's content.
        Assert.False(Find<Image>("Bad", "Picture").gameObject.activeSelf);
        // Nothing was clicked or focused before, so the note's close button must have the focus by
        // itself.
        Tap(KeyCode.Return);
        Assert.Empty(Screens.activePanelLst);
    }

    [Fact]
    public void KeyboardFocusStaysInTopmostPanelWithButtons()
    {
        // InitialFocus is on B, so a focus on A can only come from the arrow key or from being
        // remembered.
        const string TwoButtons = "+ UILuaPanel\nobject A\n  at: -100 0\n  + Image\n  + Button\nobject B\n  at: 100 0\n  + Image\n  + Button\n  + InitialFocus";
        WritePanel("Low", TwoButtons);
        WritePanel("High", TwoButtons);
        WritePanel("Toast", "+ UILuaPanel\nobject Words\n  + Image");
        Screens.ShowOrCreatePanel("Low", 0);
        Game.Run(1);
        Tap(KeyCode.LeftArrow);
        Screens.ShowOrCreatePanel("High", 1);
        Screens.ShowOrCreatePanel("Toast", 4);
        Game.Run(1);
        // Toast lies on top but has no buttons, so the focus stays in High.
        Assert.Equal("High/B", Selected());
        Tap(KeyCode.LeftArrow);
        Assert.Equal("High/A", Selected());
        Screens.ClosePanel("High");
        Game.RunFrames(2);
        // Low gets back the button that was focused when it was covered, A, and not its initial
        // one.
        Assert.Equal("Low/A", Selected());

        // Both panels have buttons named A and B, so the parent's name is needed to tell them
        // apart.
        static string Selected() =>
            EngineApi.EventSystems.EventSystem.current!.currentSelectedGameObject!.transform is var at ? $"{at.parent!.name}/{at.name}" : "";
    }

    [Fact]
    public void ClosedPanelsAreReusedUntilDestroyed()
    {
        WritePanel("P");
        Screens.ShowOrCreatePanel("P", 0);
        var first = Screens.activePanelLst[0];
        Screens.ClosePanel("P");
        Screens.ShowOrCreatePanel("P", 0);
        Game.RunFrames();
        // Closing and opening again yields the same instance, and just once in the list.
        Assert.Equal([first], Screens.activePanelLst);

        Screens.DestroyPanel("P");
        Screens.ShowOrCreatePanel("P", 0);
        Game.RunFrames(2);
        // The comparison with null also rules out an object that is destroyed but still listed.
        Assert.True(Screens.activePanelLst is [var second] && second != null && second != first);
    }

    [Theory]
    [InlineData("use UI/input.template as Control")]
    [InlineData("use UI/dropdown.template as Control\n  + Dropdown\n    options: a; b")]
    public void BackKeyClosesOpenControlBeforePanel(string control)
    {
        WritePanel("P", "+ UILuaPanel\n" + control, "function P:Back() self:Close() end");
        Screens.ShowOrCreatePanel("P", 0);
        Game.RunFrames(2);
        // The click opens the control, so the first Escape belongs to it and must not reach the
        // panel's Back. The second one does.
        Click(Find<Selectable>("P", "Control"));
        Tap(KeyCode.Escape);
        Assert.Single(Screens.activePanelLst);
        Tap(KeyCode.Escape);
        Assert.Empty(Screens.activePanelLst);
    }

    [Fact]
    public void BackKeyClosesKeyCatcherPanel()
    {
        WritePanel("P", "+ UILuaPanel\n+ KeyCatcher", "function P:Back() self:Close() end");
        Screens.ShowOrCreatePanel("P", 0);
        Game.RunFrames(2);
        Tap(KeyCode.Escape);
        Assert.Empty(Screens.activePanelLst);
    }

    [Fact]
    public void SamePartsOfRowsAreBatched()
    {
        // Name is inactive and has the lower Sort, 3 against 5, so its batch must come first
        // although Picture is listed first in the row.
        WriteComponent("Row", "+ UILuaComponent\nobject Picture\n  + UIBatch\n    BatchTag: picture\n    Sort: 5\n"
            + "object Name\n  active: no\n  + UIBatch\n    BatchTag: name\n    Sort: 3");
        WritePanel("List", "+ UILuaPanel\nobject Content\n  + UIBatchContentTag");
        Screens.ShowOrCreatePanel("List", 1);
        var panel = Screens.activePanelLst[0];
        var content = panel.transform.Find("Content")!;
        var rows = Enumerable.Range(0, 3).Select(i =>
        {
            var row = Client.Ui.UIResourcesLoader.ins!.LoadComponent("Row", true, content, false)!;
            row.transform.localPosition = new Vector3(0, -30 * i, 0);
            return row;
        }).ToList();
        panel.Batch();
        // Batches a second time, now by method name. Parts that are already batched must not be
        // added again.
        panel.CallNativeMethod0("Batch");
        // The parts belong to the row, not to its copy.
        Object.DestroyImmediate(Object.Instantiate(rows[0]));
        var root = content.Find("BatchRoot")!;
        Assert.Equal(["Batch_name", "Batch_picture"], root.Cast<Transform>().Select(node => node.name));
        // Taken before a row is removed, so the indices still refer to the original three names
        // afterwards.
        var names = root.GetChild(0).Cast<Transform>().ToList();
        var second = names[1].position;

        // Batching moved the parts out of their row, so destroying the row alone wouldn't take
        // them along. They are removed from the batch first.
        panel.CallNativeMethodN("RemoveBatchComponent", [rows[1]]);
        Object.DestroyImmediate(rows[1]);
        Game.RunFrames();
        Assert.Equal(2, root.GetChild(0).childCount);
        Assert.Equal(second, names[2].position);
        panel.UnBatch();
        // UnBatch empties the picture batch and gives the remaining row both of its parts back.
        Assert.Equal((0, 2), (root.GetChild(1).childCount, rows[2].transform.childCount));
        Assert.Empty(Errors);
    }
}
