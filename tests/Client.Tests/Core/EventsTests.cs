namespace Client.Tests.Core;

public sealed class EventsTests : CoreTest
{
    private readonly Base.Events _bus = new();

    private sealed class Listener
    {
        public bool Lives = true;
        public List<object?> Heard { get; } = [];

        private bool uihit(int damage, string by)
        {
            Heard.Add((damage, by));
            return Lives;
        }

        public bool Note(object? value)
        {
            Heard.Add(value);
            return Lives;
        }
    }

    private static string MissingReceiver(string key) => "Base.Events.Fire require_revicer can not Fire event=" + key;

    [Fact]
    public void AMethodNamedAsTheKeyHearsEventsUntilItAnswersFalse()
    {
        var listener = new Listener();
        _bus.Add("ui", "hit", listener);

        _bus.Fire("ui", "hit", true, 3, "a");
        Assert.Empty(Errors);

        listener.Lives = false;
        _bus.LuaFire("uih", "it", true, 4.0, "b");
        _bus.Fire("ui", "hit", true, 5, "c");

        Assert.Equal([(3, "a"), (4, "b")], listener.Heard);
        Assert.Equal([MissingReceiver("uihit"), MissingReceiver("uihit")], Errors);
    }

    [Fact]
    public void AnUnknownMethodIsReportedAtOnceAndNeverCalled()
    {
        _bus.Add("ui", "nothing", new Listener());
        _bus.Fire("ui", "nothing", true);

        Assert.Equal(["Base.Events can not find CallInfo =uinothing Type=Listener", MissingReceiver("uinothing")], Errors);
    }

    [Fact]
    public void ACallbackGetsNothingOneValueOrAllOfThem()
    {
        var listener = new Listener();
        _bus.Add("a", "b", listener.Note);

        _bus.Fire("a", "b", true);
        _bus.Fire("a", "b", true, 5.0);
        _bus.Fire("a", "b", true, 1, 2);

        Assert.Equal([null, 5.0, new object[] { 1, 2 }], listener.Heard);
    }

    [Fact]
    public void RemoveDropsTheHandlersOfOneOwnerOnly()
    {
        var (leaves, stays) = (new Listener(), new Listener());
        _bus.Add("ui", "hit", leaves);
        _bus.Add("a", "b", leaves.Note);
        _bus.Add("a", "b", value => leaves.Note(value), leaves);
        _bus.Add("a", "b", stays.Note);

        _bus.Remove(leaves);
        _bus.Fire("ui", "hit", false, 1, "x");
        _bus.Fire("a", "b", true, "y");

        Assert.Empty(leaves.Heard);
        Assert.Equal(["y"], stays.Heard);
    }

    [Fact]
    public void HandlersMayComeAndGoDuringAFire()
    {
        var heard = new List<string>();
        var second = new Listener();
        _bus.Add("a", "b", _ =>
        {
            heard.Add("first");
            _bus.Remove(second);
            _bus.Add("a", "b", _ =>
            {
                heard.Add("new");
                return true;
            });
            return false;
        });
        _bus.Add("a", "b", second.Note);

        _bus.Fire("a", "b", true);
        Assert.Equal(["first", "new"], heard);
        Assert.Empty(second.Heard);
    }

    [Fact]
    public void EventsForTheScriptsGoToTheirHostIfThereIsOne()
    {
        _bus.FireLua("ui", "lost");
        using var scripts = new ScriptHostStandIn();
        _bus.FireLua("ui", "wait", 1, "x");
        Base.Events.fire2Lua("done");
        Assert.Equal(["ui.wait(1,x)", "sdk.done()"], scripts.Calls);
    }
}
