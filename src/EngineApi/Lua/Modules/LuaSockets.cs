using System.Net;

namespace EngineApi.Lua;

/// <summary>What sockets.lua asks of the host.</summary>
internal static class LuaSockets
{
    private static readonly Dictionary<string, LuaOperation> s_operations = new()
    {
        // Whether there is an answer within so many seconds, be it that nobody knows the name.
        ["answers"] = static (lua, _) =>
        {
            var (address, seconds, wantsName) = (LuaString.Read(lua, 1)!, LuaNumber.Read(lua, 2), LuaJit.lua_toboolean(lua.L, 3) != 0);
            Task search = wantsName ? Task.Run(() => Dns.GetHostEntry(address)) : Task.Run(() => Dns.GetHostAddresses(address));
            LuaJit.lua_pushboolean(lua.L, Task.WaitAny([search], TimeSpan.FromSeconds(seconds)) == 0 ? 1 : 0);
            return 1;
        },
    };

    /// <summary>Makes the function that turns the native module's opener into ours.</summary>
    public static LuaFunction Start(LuaState lua)
    {
        using var operations = lua.Runtime.MakeModule(s_operations);
        return lua.Runtime.Start<LuaFunction>("sockets", operations)!;
    }
}
