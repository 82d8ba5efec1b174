/*
 * Checks that the singleton passes the back key and pauses on to the scripts, and that only the
 * first instance survives. Its battle check and service list are static, so Dispose restores them
 * for other tests.
 */
using Client.Core;

namespace Client.Tests.Core;

public sealed class GameObjectSingletonTests : CoreTest
{
    public override void Dispose()
    {
        GameObjectSingleton.IsInBattle = static () => false;
        GameObjectSingleton.Services.Clear();
        base.Dispose();
    }

    private sealed class Service : ScriptBehaviour;

    private void PressBack()
    {
        // The key is released and further frames run, so that the next call counts as a new press.
        Host.input.Press(KeyCode.Escape);
        Host.Step();
        Host.input.Release(KeyCode.Escape);
        Host.Step(2);
    }

    [Fact]
    public void TheBackKeyAsksTheScriptsToQuitOutsideBattles()
    {
        new GameObject("root").AddComponent<GameObjectSingleton>();
        PressBack();
        using var scripts = new ScriptHostStandIn();
        PressBack();
        GameObjectSingleton.IsInBattle = static () => true;
        PressBack();
        Application.SetPaused(true);
        // Only the second press is recorded: at the first there was no script host, and the third
        // came during a battle.
        Assert.Equal(["QUITGAME()", "global Misc.APPLICATION_ONPAUSE(True)"], scripts.Calls);
    }

    [Fact]
    public void ASecondOneGoesAtOnce()
    {
        GameObjectSingleton.Services.Add(typeof(Service));
        var first = new GameObject("first").AddComponent<GameObjectSingleton>();
        var second = new GameObject("second");
        second.AddComponent<GameObjectSingleton>();

        // No frame has run since the component was added, so the object was destroyed immediately.
        // It also created no second Service.
        Assert.True(second == null);
        Assert.Same(first, GameObjectSingleton.ins);
        Assert.Single(Object.FindObjectsOfType<Service>());
    }
}
