using EngineApi.Lua;

namespace Client.Script;

/// <summary>Functions of <see cref="LuaMgr"/> that only other people's scripts call.</summary>
public static class LuaMgrExtensions
{
    /// <summary>Raises an event in the scripts' event table, if they run.</summary>
    public static void TryFireLua(string ns, string name, object?[]? args = null) => LuaMgr.ins?.EventsFireN(ns, name, args ?? []);

    /// <summary>Throws when the function is missing or fails.</summary>
    public static void CallGlobalFunctionMust(this LuaMgr scripts, string name)
    {
        using var function = scripts.luaState?.GetFunction(name) ?? throw new LuaException($"Lua function {name} not exists");
        function.Call();
    }

    public static void EventsFire0(this LuaMgr scripts, string? ns, string? name) => scripts.EventsFireN(ns, name, []);

    // Events that scripts raise for the game's code. LuaFire also converts numbers to the types that the handlers expect.

    public static void EventsFireCS(this LuaMgr _, string ns, string name, bool require_receiver, object?[] args) =>
        Base.Events.ins.LuaFire(ns, name, require_receiver, args);

    public static void EventsFireCS0(this LuaMgr _, string ns, string name, bool require_receiver) => Base.Events.ins.Fire(ns, name, require_receiver);

    public static void EventsFireCS1(this LuaMgr _, string ns, string name, bool require_receiver, object? value) =>
        Base.Events.ins.LuaFire(ns, name, require_receiver, [value]);

    public static void EventsFireCSInt(this LuaMgr _, string ns, string name, bool require_receiver, int value) =>
        Base.Events.ins.Fire(ns, name, require_receiver, [value]);

    public static void EventsFireCSFloat(this LuaMgr _, string ns, string name, bool require_receiver, float value) =>
        Base.Events.ins.Fire(ns, name, require_receiver, [value]);

    public static void EventsFireCSObject(this LuaMgr _, string ns, string name, bool require_receiver, object? value) =>
        Base.Events.ins.Fire(ns, name, require_receiver, [value]);

    public static void EventsFireCSString(this LuaMgr _, string ns, string name, bool require_receiver, string? value) =>
        Base.Events.ins.Fire(ns, name, require_receiver, [value]);

    /// <summary>The handlers get the whole array as one value.</summary>
    public static void EventsFireCSObjectArray(this LuaMgr _, string ns, string name, bool require_receiver, object?[] values) =>
        Base.Events.ins.Fire(ns, name, require_receiver, [values]);
}
