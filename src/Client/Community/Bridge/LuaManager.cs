using Client.Core;
using Client.Script;
using EngineApi.EventSystems;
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

    /// <summary>Lists, texts and pictures that the game keeps for them.</summary>
    private const long MostHostBytes = 128 << 20;

    private static readonly Lazy<LuaTypes> s_types = new(Bind);

    /// <summary>For its beginning, with all that it asks of the host. A slow machine must get a plug-in started too.</summary>
    internal static TimeSpan Patience { get; set; } = TimeSpan.FromSeconds(1);

    /// <summary>Null while no plug-in runs.</summary>
    public static LuaState? scriptHost { get; private set; }

    /// <summary>Objects of the scene that plug-ins see without having made them: the place for their panels.</summary>
    public static Transform? UiRoot { get; set; }

    /// <summary>Whether one of its panels is open. Otherwise nobody sees what it has put on the screen, clicks go through, and it gets no keys.</summary>
    public static bool IsOpen
    {
        get;
        set
        {
            field = value;
            if (!value && EventSystem.current is { currentSelectedGameObject: { } selected } system && scriptHost?.HasMade(selected) == true)
            {
                system.SetSelectedGameObject(null);
            }
        }
    }

    /// <summary>Does on the side what the first plug-in would hold up the game for.</summary>
    public static void Prepare() => Task.Run(static () => s_types.Value);

    public static void Initialize()
    {
        Reset();
        var lua = new LuaState(Types, MostMemory, MostSteps) { ScriptReader = LuaLoader };
        lua.Run(ReadText("careful.lua"), "careful");
        lua.Confine(new LuaConfinement(ReadText("PluginLibraries.txt"), seen => lua.HasMade(seen) || UiRoot != null && seen.transform.IsChildOf(UiRoot))
        {
            Patience = Patience,
            Share = 0.2,
            MostHostBytes = MostHostBytes,
            Fails = static error => Loger.SendMsgToServer($"[nimbra-lua-error]{error}", Config.log_Cmd_id, Config.log_cmd_type),
            Mark = PluginConduct.Mark,
        });
        // With the canvas around its place, where it may have left something too.
        EventSystem.isClosedTo = touched => !IsOpen && (lua.HasMade(touched)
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
        using var work = PluginConduct.Work();
        NimbraTween.KillAll(false);
        EventSystem.isClosedTo = null;
        IsOpen = false;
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
    public static Transform[] Made => scriptHost is { } lua ? MadeBy(lua) : [];

    /// <summary>What plug-ins know; others they can't have.</summary>
    internal static LuaTypes Types => s_types.Value;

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

    /// <summary>For long loops that a plug-in has started: throws when it has taken too much time.</summary>
    internal static void CheckTime() => scriptHost?.CheckTime();

    private static Transform[] MadeBy(LuaState lua) => [.. Object.FindObjectsOfType<Transform>(true).Where(made => lua.HasMade(made.gameObject))];

    /// <summary>The file of "nimbra.init" is nimbra/init.lua.</summary>
    private static byte[]? LuaLoader(string module) =>
        SafePath.Below(Config.PatchPath, module.Replace('.', '/') + ".lua") is { } path && File.Exists(path) ? File.ReadAllBytes(path) : null;

    private static LuaTypes Bind() => ScriptBinder.AddLists(
        new LuaTypes(LuaDialect.PlugIn).AddList(ReadText("PluginEngineTypes.txt"), typeof(LuaTypes).Assembly), "PluginTypes.txt");

    private static string ReadText(string name) => Libraries.Read(name).First().Text;
}
