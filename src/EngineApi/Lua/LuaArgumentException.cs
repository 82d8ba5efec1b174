namespace EngineApi.Lua;

/// <summary>A script passed an invalid argument to the host; the message is for the script's author.</summary>
internal sealed class LuaArgumentException(string message) : Exception(message)
{
    public static LuaArgumentException WrongType(LuaState lua, int slot, string expected) =>
        new($"arg {slot} expect {expected}, got {GetTypeName(lua, slot)}");

    /// <summary>For an argument that has to be a host object.</summary>
    public static LuaArgumentException WrongObjectType(LuaState lua, int slot, Type expected) =>
        new($"arg {slot} is not type of {expected.Name}, got {GetTypeName(lua, slot)}");

    private static string GetTypeName(LuaState lua, int slot) => lua.GetKind(slot) switch
    {
        LuaKind.None => "no value",
        LuaKind.LightUserdata => "userdata",
        LuaKind.Userdata => lua.Objects.Get(slot) is { } actualValue ? actualValue.GetType().Name : "userdata",
        var kind => kind.ToString().ToLowerInvariant(),
    };
}
