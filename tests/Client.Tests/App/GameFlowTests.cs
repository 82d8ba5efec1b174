using Client.Data;
using Client.Modes;
using Client.Multiplayer;
using Client.Player;
using Client.Script;
using Client.Ui;

namespace Client.Tests.App;

public sealed class GameFlowTests : GameTest
{
    [Fact]
    public void SplashLeadsToHubThenMatchAndBack()
    {
        StaticData.splash_has_play = false;
        Game.Load("FirstScene");
        Game.RunFrames();
        Press(KeyCode.Space);
        Assert.Empty(UIMgr.ins!.activePanelLst);
        Game.Run(0.7f);
        Press(KeyCode.Space);
        RunUntil(() => UIMgr.ins.activePanelLst is [{ name: "UIPanelStart" }]);

        UIMgr.ins.activePanelLst[0].transform.Find("PlayButton/Pulse/Play")!.GetComponent<EngineApi.UI.Button>()!.onClick!.Invoke();
        // New players are offered the tutorial.
        RunUntil(() => UIMgr.ins.activePanelLst.Exists(panel => panel.name == "UIPanelDialog"));
        Press(KeyCode.Escape);
        RunUntil(() => SceneGameLogin.isInGameLogin && PlayerRootScript.self != null);
        RunUntil(() => UIMgr.ins.activePanelLst.Count(panel => panel.name == "UIPanelHome") == 1);
        // If the player keeps clicking while a match is being found, the mode menu opens again; it must not stay open in the match.
        LuaMgr.ins!.Eval("Events.fire('Misc', 'GAME_LOGIN_GAME_SELECTOR_ENTER'); Events.fire('Game', 'START_MATCH', 1, 3)");
        RunUntil(() => Client.Match.GameMgr.ins is { CurrentLevelIndex: 3 });
        Assert.DoesNotContain(UIMgr.ins.activePanelLst, panel => panel.name is "UIPanelHome" or "UIPanelModes");
        // In a match with other players, Escape opens and closes the settings.
        var soloConnection = IBattleConnection.Live;
        Connect(true);
        Game.Run(2);
        Press(KeyCode.Escape);
        RunUntil(() => UIMgr.ins.activePanelLst.Exists(panel => panel.name == "UIPanelSettings2"));
        Press(KeyCode.Escape);
        RunUntil(() => !UIMgr.ins.activePanelLst.Exists(panel => panel.name == "UIPanelSettings2"));
        IBattleConnection.Live = soloConnection;
        // A physics error of a fighter ends the match on this client, but not the game.
        GlobalError.SetIsErrorPhysicsCharacter(true, GlobalError.ErrorCode.ErrorCodePhysics);
        RunUntil(() => UIMgr.ins.activePanelLst.Exists(panel => panel.name == "UIPanelDialog"));
        Game.Run(1);
        Press(KeyCode.Return);
        RunUntil(() => SceneGameLogin.isInGameLogin);
        // A physics error also ends the tutorial, which isn't in a room.
        LuaMgr.ins.Eval("Tutorial.start()");
        RunUntil(() => SceneManager.activeScene.name == "MapPreview");
        GlobalError.SetIsErrorPhysicsCharacter(true, GlobalError.ErrorCode.ErrorCodePhysics);
        RunUntil(() => UIMgr.ins.activePanelLst.Exists(panel => panel.name == "UIPanelDialog"));
        Assert.Empty(Errors);
    }

    [Fact]
    public void SplashIgnoresTimeScaleAndHubResetsIt()
    {
        StaticData.splash_has_play = false;
        Game.Load("FirstScene");
        (Time.timeScale, Time.fixedDeltaTime) = (0, 0.001f);
        RunUntil(() => UIMgr.ins?.activePanelLst is [{ name: "UIPanelStart" }]);
        Game.Load("GameLogin");
        Assert.Equal((1, 0.02f), (Time.timeScale, Time.fixedDeltaTime));
    }

    /// <summary>Skips the first value, which may still be the full bar of the previous loading.</summary>
    [Fact]
    public void LoadingBarNeverGoesBack()
    {
        Game.Load("HotUpdate");
        Game.RunFrames(2);
        for (var loading = 0; loading < 2; loading++)
        {
            LuaMgr.ins!.Eval("Loading.load_scene 'GameLogin'");
            var loadingPanel = UIMgr.ins!.activePanelLst.OfType<UIPanelLoading>().Single();
            var bar = new List<float>();
            RunUntil(() =>
            {
                if (loadingPanel.panel!.activeSelf)
                {
                    bar.Add(loadingPanel.img_process!.fillAmount);
                }
                return bar.Count > 0 && !loadingPanel.panel.activeSelf;
            });
            Assert.Equal(bar.Skip(1).Order(), bar.Skip(1));
        }
        Assert.Empty(Errors);
    }

    private void Press(KeyCode key)
    {
        Game.input.Press(key);
        Game.RunFrames(2);
        Game.input.Release(key);
        Game.RunFrames();
    }
}
