/*
 * Checks the event bus, which joins namespace and name to one key and calls the handlers added for
 * it. A handler is either a callback or a listener's method with the key as its name, and it stays
 * subscribed as long as it returns true. Errors collects what the bus logs, so the tests also
 * check for events that nobody handles.
 */
namespace Client.Tests.Core;

public sealed class EventsTests : GameTest
{
    private readonly Base.Events _bus = new();

    private sealed class Listener
    {
        /// <summary>
        /// The return value of both handlers; false makes the bus drop the handler after the call.
        /// </summary>
        public bool StaysSubscribed = true;
        public List<object?> Received { get; } = [];

        /// <summary>Receives the event "hit" of the namespace "ui": the bus finds it by its name.</summary>
        private bool uihit(int damage, string by)
        {
            Received.Add((damage, by));
            return StaysSubscribed;
        }

        public bool Record(object? value)
        {
            Received.Add(value);
            return StaysSubscribed;
        }
    }

    private static string GetNoHandlerLeftError(string key) => "Base.Events.Fire require_revicer can not Fire event=" + key;

    [Fact]
    public void MethodIsCalledUntilItReturnsFalse()
    {
        var listener = new Listener();
        _bus.Add("ui", "hit", listener);

        _bus.Fire("ui", "hit", true, 3, "a");
        Assert.Empty(Errors);

        listener.StaysSubscribed = false;
        // "uih" and "it" give the same key as "ui" and "hit", and the 4.0 is converted to the int
        // that the method takes.
        _bus.LuaFire("uih", "it", true, 4.0, "b");
        _bus.Fire("ui", "hit", true, 5, "c");

        Assert.Equal([(3, "a"), (4, "b")], listener.Received);
        // The first error comes from the event whose only handler left while it ran, the second
        // from the event after it, which found none.
        Assert.Equal([GetNoHandlerLeftError("uihit"), GetNoHandlerLeftError("uihit")], Errors);
    }

    [Fact]
    public void UnknownMethodIsLoggedAndNeverCalled()
    {
        _bus.Add("ui", "nothing", new Listener());
        _bus.Fire("ui", "nothing", true);

        Assert.Equal(["Base.Events can not find CallInfo =uinothing Type=Listener", GetNoHandlerLeftError("uinothing")], Errors);
    }

    [Fact]
    public void CallbackReceivesEventArguments()
    {
        var listener = new Listener();
        _bus.Add("a", "b", listener.Record);

        _bus.Fire("a", "b", true);
        _bus.Fire("a", "b", true, 5.0);
        _bus.Fire("a", "b", true, 1, 2);

        // No argument arrives as null, a single one as itself, and several as one array.
        Assert.Equal([null, 5.0, new object[] { 1, 2 }], listener.Received);
    }

    [Fact]
    public void RemoveAffectsOnlyOneOwner()
    {
        var (removed, remaining) = (new Listener(), new Listener());
        _bus.Add("ui", "hit", removed);
        _bus.Add("a", "b", removed.Record);
        // The lambda's target is a closure, not the listener, so the owner must be passed for
        // Remove to find this handler. For removed.Record the delegate's own target is enough.
        _bus.Add("a", "b", value => removed.Record(value), removed);
        _bus.Add("a", "b", remaining.Record);

        _bus.Remove(removed);
        _bus.Fire("ui", "hit", false, 1, "x");
        _bus.Fire("a", "b", true, "y");

        Assert.Empty(removed.Received);
        Assert.Equal(["y"], remaining.Received);
    }

    [Fact]
    public void HandlersCanChangeDuringEvent()
    {
        var called = new List<string>();
        var second = new Listener();
        // Changes apply to the event in progress: the handler removed here is no longer called,
        // while the one added here still is.
        _bus.Add("a", "b", _ =>
        {
            called.Add("first");
            _bus.Remove(second);
            _bus.Add("a", "b", _ =>
            {
                called.Add("new");
                return true;
            });
            return false;
        });
        _bus.Add("a", "b", second.Record);

        _bus.Fire("a", "b", true);
        Assert.Equal(["first", "new"], called);
        Assert.Empty(second.Received);
    }

    [Fact]
    public void ScriptEventsReachScriptHost()
    {
        // Without a host the event is lost, not queued: it is missing from the calls below.
        _bus.FireLua("ui", "lost");
        using var scripts = new FakeScriptHost();
        _bus.FireLua("ui", "wait", 1, "x");
        Base.Events.fire2Lua("done");
        Assert.Equal(["ui.wait(1,x)", "sdk.done()"], scripts.Calls);
    }
}
