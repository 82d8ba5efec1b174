namespace EngineApi.Lua;

/// <summary>The modules that scripts outside a sandbox may require besides their own: JSON, patterns, sockets, protocol buffers, packed bytes.</summary>
internal static unsafe class LuaModules
{
    /// <summary>Each with the name that Debian gives its library, and with the file name on other systems.</summary>
    private static readonly (string Name, string Library, string File, string Opener)[] s_native =
    [
        ("cjson", "liblua5.1-cjson.so.0", "cjson.so", "luaopen_cjson"),
        ("cjson.safe", "liblua5.1-cjson.so.0", "cjson.so", "luaopen_cjson_safe"),
        ("lpeg", "liblua5.1-lpeg.so.2", "lpeg.so", "luaopen_lpeg"),
        ("socket.core", "liblua5.1-socket.so.2", "socket/core.so", "luaopen_socket_core"),
        ("mime.core", "liblua5.1-mime.so.2", "mime/core.so", "luaopen_mime_core"),
    ];

    /// <summary>The last one is the program's own, into which ./package puts them.</summary>
    private static readonly string[] s_folders = ["/usr/lib/lua/5.1", "/usr/lib64/lua/5.1", "/usr/local/lib/lua/5.1", AppContext.BaseDirectory];

    /// <summary>Whether there is the module for JSON, without which the game's scripts don't start. Only call it if LuaJIT is installed.</summary>
    public static bool HasJson => FindOpener(s_native[0].Library, s_native[0].File, s_native[0].Opener) != 0;

    public static void AddTo(LuaState lua)
    {
        using var loaded = lua.GetTable("package.loaded")!;
        using var protobuf = lua.Runtime.CreateModule(LuaProtobuf.Operations);
        loaded.Set("pb", protobuf);
        using var packed = lua.Runtime.CreateModule(LuaPack.Operations);
        loaded.Set("struct", packed);
        using var preload = lua.GetTable("package.preload")!;
        using var patchJson = LuaJson.CreateOpenerWrapper(lua);
        using var patchSocket = lua.Runtime.RunScript<LuaFunction>("sockets")!;
        foreach (var (name, library, file, opener) in s_native)
        {
            var address = FindOpener(library, file, opener);
            if (address == 0)
            {
                Debug.LogWarning($"Lua module {name} is unavailable: {library} isn't installed.");
                continue;
            }
            LuaJit.lua_pushcclosure(lua.L, (void*)address, 0);
            using var open = new LuaFunction(lua, lua.PopReference());
            var patch = name.StartsWith("cjson") ? patchJson : name == "socket.core" ? patchSocket : null;
            using var patched = patch?.Call<LuaFunction>(open);
            preload.Set(name, patched ?? open);
        }
    }

    private static nint FindOpener(string library, string file, string opener) => s_folders.Select(folder => Path.Combine(folder, file)).Prepend(library)
        .Select(path => LuaJitLoader.FindOpener(path, opener)).FirstOrDefault(static found => found != 0);
}
