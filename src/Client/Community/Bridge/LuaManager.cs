using EngineApi.Lua;

namespace Client.Community;

/// <summary>
/// The scripts of a plug-in, in a world of their own. They are strangers: they see what the lists beside this file name and what they have made
/// themselves, and whoever takes too long or too much is stopped.
/// </summary>
internal static class LuaManager
{
    private const long MostMemory = 64 << 20;

    /// <summary>Some tenths of a second.</summary>
    private const long MostSteps = 100_000_000;

    /// <summary>With all that they ask of the host. A slow machine must get a plug-in started too.</summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(2);

    /// <summary>
    /// They can wait for the network or ponder for hours, and nobody could stop them; kinds of messages would be loaded for the game's scripts too.
    /// </summary>
    private const string TakeAway = """
        for _, name in ipairs { "socket.core", "mime.core", "lpeg" } do package.preload[name] = nil end
        require("pb").load = nil
        """;

    private static LuaTypes? s_types;

    /// <summary>Null while no plug-in runs.</summary>
    public static LuaState? scriptHost { get; private set; }

    /// <summary>Objects of the scene that plug-ins see without having made them: the place for their panels.</summary>
    public static Transform? UiRoot { get; set; }

    public static void Initialize()
    {
        Reset();
        var lua = new LuaState(s_types ??= Bind(), MostMemory, MostSteps) { ScriptReader = LuaLoader, Patience = s_patience };
        lua.Shows = shown => lua.HasMade(shown) || UiRoot != null && shown.transform.IsChildOf(UiRoot);
        lua.DontCompile();
        lua.Run(TakeAway, "limits");
        lua.Run(ReadText("patterns.lua"), "patterns");
        scriptHost = lua;
    }

    public static void Reset()
    {
        if (scriptHost is not { } lua)
        {
            return;
        }
        scriptHost = null;
        foreach (var made in MadeBy(lua))
        {
            if (made != null)
            {
                Object.DestroyImmediate(made.gameObject);
            }
        }
        lua.Dispose();
    }

    /// <summary>In the scene, of the plug-in.</summary>
    public static int CountObjects() => scriptHost is { } lua ? MadeBy(lua).Length : 0;

    /// <summary>Whether plug-ins know a component; others they can't have.</summary>
    public static bool Lists(Type component) => (s_types ??= Bind()).Listed.Contains(component);

    /// <summary>What the module gives back; null when it is missing, fails, or gives nothing.</summary>
    public static object? DoFile(string module)
    {
        if (scriptHost is not { } lua || LuaLoader(module) is not { } text)
        {
            return null;
        }
        try
        {
            return lua.Ask<object>(text, module);
        }
        catch (LuaException e)
        {
            Loger.LogError(e);
            return null;
        }
    }

    private static Transform[] MadeBy(LuaState lua) => [.. Object.FindObjectsOfType<Transform>(true).Where(made => lua.HasMade(made.gameObject))];

    /// <summary>The file of "nimbra.init" is nimbra/init.lua.</summary>
    private static byte[]? LuaLoader(string module) =>
        SafePath.Below(Config.PatchPath, module.Replace('.', '/') + ".lua") is { } path && File.Exists(path) ? File.ReadAllBytes(path) : null;

    private static LuaTypes Bind() => new LuaTypes(LuaDialect.PlugIn)
        .AddList(ReadText("PluginEngineTypes.txt"), typeof(LuaTypes).Assembly)
        .AddList(ReadText("PluginTypes.txt"), typeof(LuaManager).Assembly);

    private static string ReadText(string name)
    {
        using var list = new StreamReader(typeof(LuaManager).Assembly.GetManifestResourceStream(name)!);
        return list.ReadToEnd();
    }
}
