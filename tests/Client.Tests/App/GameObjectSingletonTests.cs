/*
 * Checks how the root component passes the back key and pauses on to scripts, and that only one
 * instance survives. FakeScriptHost records the calls in their order.
 */
using Client.App;
using Client.Tests.Core;

namespace Client.Tests.App;

public sealed class GameObjectSingletonTests : GameTest
{
    private void PressBack()
    {
        Game.input.Press(KeyCode.Escape);
        Game.RunFrames();
        Game.input.Release(KeyCode.Escape);
        Game.RunFrames(2);
    }

    [Fact]
    public void PausesReachScriptsAndBackKeyOnlyWhenAlone()
    {
        new GameObject("root").AddComponent<GameObjectSingleton>();
        PressBack();
        using var scripts = new FakeScriptHost();
        PressBack();
        Connect(isHost: true);
        PressBack();
        Application.SetPaused(true);
        // Of three key presses, only the second is recorded: the first came before there was a
        // script host, the third during a connection. The pause arrives in spite of the
        // connection.
        Assert.Equal(["QUITGAME()", "Misc.APPLICATION_ONPAUSE(True)"], scripts.Calls);
    }

    [Fact]
    public void SecondInstanceIsDestroyed()
    {
        var first = new GameObject("first").AddComponent<GameObjectSingleton>();
        var second = new GameObject("second");
        second.AddComponent<GameObjectSingleton>();

        Assert.True(second == null);
        Assert.Same(first, GameObjectSingleton.ins);
    }
}
