namespace EngineApi.Lua;

/// <summary>A script passed an invalid argument to the host; the message is for the script's author.</summary>
internal sealed class LuaArgumentException(string message) : Exception(message)
{
    public static LuaArgumentException Wrong(LuaState lua, int slot, string expected) =>
        new($"arg {slot} expect {expected}, got {NameOf(lua, slot)}");

    /// <summary>The same for host objects.</summary>
    public static LuaArgumentException NotOf(LuaState lua, int slot, Type expected) =>
        new($"arg {slot} is not type of {expected.Name}, got {NameOf(lua, slot)}");

    private static string NameOf(LuaState lua, int slot) => lua.KindAt(slot) switch
    {
        LuaKind.None => "no value",
        LuaKind.LightUserdata => "userdata",
        LuaKind.Userdata => lua.Objects.Get(slot) is { } held ? held.GetType().Name : "userdata",
        var kind => kind.ToString().ToLowerInvariant(),
    };
}
