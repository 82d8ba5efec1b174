using Client.App;
using Client.Data;
using Client.Player;
using Client.Script;
using Client.Ui;

namespace Client.Tests.App;

public sealed class RestartTests : GameTest
{
    [Fact]
    public void RestartsDontLeak()
    {
        StaticData.splash_has_play = true;
        Game.Load("FirstScene");
        Game.Run(1);
        Restart(3);
        var objects = ObjectCount;
        var (memory, threads) = Measure();

        Restart(20);

        // A toast may appear and vanish at any moment; leaked objects stay.
        RunUntil(() => ObjectCount <= objects);
        var (memoryAfter, threadsAfter) = Measure();
        // The runtime may have started some threads itself; if each restart leaked one, there would be twenty.
        Assert.InRange(threadsAfter, 0, threads + 10);
        Assert.InRange(memoryAfter, 0, memory + (4 << 20));
        Assert.Empty(Errors);
    }

    [Fact]
    public void RestartDuringFightShowsStartScreen()
    {
        Game.Load("GameLobby");
        RunUntil(() => PlayerRootScript.self != null);
        RestartHandler.RestartForHotUpdate();
        RestartHandler.RestartForHotUpdate();
        RunUntil(() => SceneManager.activeScene.name == "HotUpdate" && UIMgr.ins!.activePanelLst.Count > 0);
        Assert.False(RestartHandler.ins!.restarting);
        Assert.Single(Object.FindObjectsOfType<LuaMgr>());
        Assert.Empty(Errors);
    }

    [Fact]
    public void RestartWhileSceneLoadsShowsStartScreen()
    {
        StaticData.splash_has_play = true;
        Game.Load("FirstScene");
        Game.Run(1);
        SceneManager.LoadScene("GameLobby");
        RestartHandler.RestartForHotUpdate();
        Game.Run(1);
        Assert.Equal("HotUpdate", SceneManager.activeScene.name);
        Assert.NotEmpty(UIMgr.ins!.activePanelLst);
        Assert.Empty(Errors);
    }

    private static int ObjectCount => Object.FindObjectsOfType<GameObject>(true).Length;

    private void Restart(int times)
    {
        for (var i = 0; i < times; i++)
        {
            RestartHandler.RestartForHotUpdate();
            Game.RunFrames(20);
        }
    }

    private static (long Memory, int Threads) Measure()
    {
        GC.Collect();
        GC.WaitForPendingFinalizers();
        // The thread pool grows and shrinks as it likes; only the other threads can be left behind.
        var threads = System.Diagnostics.Process.GetCurrentProcess().Threads.Count - ThreadPool.ThreadCount;
        return (GC.GetTotalMemory(true), threads);
    }
}
