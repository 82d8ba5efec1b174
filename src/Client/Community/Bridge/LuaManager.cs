using Client.Core;
using Client.Script;
using EngineApi.EventSystems;
using EngineApi.Lua;

namespace Client.Community;

/// <summary>
/// Runs the scripts of a plug-in in a sandbox. They can use only the listed types and functions (Plugin*.txt) and their own part of the scene, and are
/// stopped if they take too much time or memory.
/// </summary>
internal static class LuaManager
{
    private const long MaxLuaBytes = 64 << 20;

    /// <summary>How many steps of the interpreter a single call to a plug-in may take. They last some tenths of a second.</summary>
    private const long MaxInstructions = 100_000_000;

    /// <summary>The size of the lists, texts and images that the game keeps for a plug-in.</summary>
    private const long MaxHostBytes = 128 << 20;

    private static readonly Lazy<LuaTypes> s_types = new(Bind);

    /// <summary>The time limit for a plug-in's start, including all calls to the game. It must be enough on a slow machine, too.</summary>
    internal static TimeSpan StartupTimeLimit { get; set; } = TimeSpan.FromSeconds(1);

    /// <summary>The Lua state of the running plug-in; null while none runs.</summary>
    public static LuaState? scriptHost { get; private set; }

    /// <summary>The parent of plug-ins' panels. Plug-ins can use it and all objects below it, though they haven't created them.</summary>
    public static Transform? UiRoot { get; set; }

    /// <summary>
    /// Whether a panel of the plug-in is open. While none is, the plug-in's objects on the screen aren't drawn, clicks go through them, and it gets no keys.
    /// </summary>
    public static bool IsPanelOpen
    {
        get;
        set
        {
            field = value;
            if (!value && EventSystem.current is { currentSelectedGameObject: { } selected } system && scriptHost?.HasCreated(selected) == true)
            {
                system.SetSelectedGameObject(null);
            }
        }
    }

    /// <summary>Binds the types in the background: otherwise the game would freeze when the first plug-in starts.</summary>
    public static void BindTypesInBackground() => Task.Run(static () => s_types.Value);

    public static void Initialize()
    {
        Reset();
        // LuaLoader reads a module from its file.
        var lua = new LuaState(Types, MaxLuaBytes, MaxInstructions) { ScriptReader = LuaLoader };
        // Replaces library functions that could run for hours, since native code can't be stopped.
        lua.Run(ReadEmbeddedText("careful.lua"), "careful");
        var libraries = ReadEmbeddedText("PluginLibraries.txt");
        lua.EnterSandbox(new LuaSandboxRules(libraries, target => lua.HasCreated(target) || UiRoot != null && target.transform.IsChildOf(UiRoot))
        {
            StartupTimeLimit = StartupTimeLimit,
            TimeShare = 0.2,
            MaxHostBytes = MaxHostBytes,
            OnError = static error => Loger.SendMsgToServer($"[nimbra-lua-error]{error}", Config.log_Cmd_id, Config.log_cmd_type),
            CrashMarker = PluginCrashHistory.Marker,
        });
        // Also hides the canvas around the plug-in's root, since the plug-in may have left objects there.
        EventSystem.isObjectHidden = touched => !IsPanelOpen && (lua.HasCreated(touched)
            || UiRoot != null && (touched.transform.IsChildOf(UiRoot) || UiRoot.IsChildOf(touched.transform)));
        scriptHost = lua;
    }

    public static void Reset()
    {
        if (scriptHost is not { } lua)
        {
            return;
        }
        scriptHost = null;
        using var work = PluginCrashHistory.MarkRiskyWork();
        NimbraTween.KillAll(false);
        EventSystem.isObjectHidden = null;
        IsPanelOpen = false;
        foreach (var created in GetObjectsCreatedBy(lua))
        {
            if (created != null)
            {
                Object.DestroyImmediate(created.gameObject);
            }
        }
        lua.Dispose();
    }

    /// <summary>The plug-in's objects in the scene.</summary>
    public static Transform[] CreatedObjects => scriptHost is { } lua ? GetObjectsCreatedBy(lua) : [];

    /// <summary>The types that plug-ins can use; all others are closed to them.</summary>
    internal static LuaTypes Types => s_types.Value;

    /// <summary>Runs a module and returns its result; null if the module is missing, fails, or returns nothing.</summary>
    public static object? DoFile(string module)
    {
        if (scriptHost is not { } lua || LuaLoader(module) is not { } text)
        {
            return null;
        }
        try
        {
            return lua.Evaluate<object>(text, module);
        }
        catch (LuaException e)
        {
            Loger.LogError(e);
            return null;
        }
    }

    /// <summary>Throws when the plug-in has taken too much time. Called in long loops that it has started.</summary>
    internal static void CheckTime() => scriptHost?.CheckTime();

    private static Transform[] GetObjectsCreatedBy(LuaState lua) =>
        [.. Object.FindObjectsOfType<Transform>(true).Where(created => lua.HasCreated(created.gameObject))];

    /// <summary>Reads a module from its file: "nimbra.init" from nimbra/init.lua.</summary>
    private static byte[]? LuaLoader(string module) =>
        SafePath.Combine(Config.PatchPath, module.Replace('.', '/') + ".lua") is { } path && File.Exists(path) ? File.ReadAllBytes(path) : null;

    private static LuaTypes Bind() => ScriptBinder.AddListedTypes(
        new LuaTypes(LuaDialect.PlugIn).AddList(ReadEmbeddedText("PluginEngineTypes.txt"), typeof(LuaTypes).Assembly), "PluginTypes.txt");

    private static string ReadEmbeddedText(string name) => TypeAssemblies.ReadResources(name).First().Text;
}
