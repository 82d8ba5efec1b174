namespace Client.Community;

using Record = Dictionary<string, object?>;

/// <summary>The game's interface to the plug-in: starts it, sends it commands, and handles its calls.</summary>
public static class Nimbra
{
    /// <summary>The data of the player who has logged in last.</summary>
    internal static Record? userData { get; private set; }

    public static bool IsInited => NimbraManager.Instance.IsInited;

    public static bool IsDebug
    {
        get => Config.IsDebug;
        set => Config.IsDebug = value;
    }

    public static bool IsDev
    {
        get => Config.IsDev;
        set => Config.IsDev = value;
    }

    /// <summary>Starts the plug-in. Further calls do nothing until <see cref="Reset"/>.</summary>
    /// <param name="uiRoot">The path of the object that panels belong below.</param>
    /// <param name="done">Gets 0 after the start, -1 if it fails, 1 if the plug-in is skipped. Not called if <see cref="Reset"/> comes first.</param>
    /// <param name="other">More information, which the plug-in gets as it is.</param>
    public static void Init(string appId, Vector2 resolution, string uiRoot, int version, Action<int>? done, Record? other) =>
        NimbraManager.Instance.Init(new(appId, resolution, uiRoot, version, other), done);

    public static void Reset() => NimbraManager.Instance.Reset();

    public static string? CallWithJson(string command, string? json) => IsReady() ? LuaInterface.CSharpCallLuaWithJson(command, json) : null;

    public static Record? CallWithDic(string command, Record? argument) => IsReady() ? LuaInterface.CSharpCallLuaWithDic(command, argument) : null;

    public static void SetCallback(string name, Action? handler) => LuaInterface.SetCSharpCallback(name, handler);

    public static void SetCallback(string name, Action<Record?>? handler) => LuaInterface.SetCSharpCallback(name, handler);

    public static void SetCallback(string name, Func<Record?, Record?>? handler) => LuaInterface.SetCSharpCallback(name, handler);

    public static void SetCallback(string name, Func<Record?>? handler) => LuaInterface.SetCSharpCallback(name, handler);

    public static void SetCallback(string name, Action<string?>? handler) => LuaInterface.SetCSharpCallback(name, handler);

    public static void SetCallback(string name, Func<string?, string?>? handler) => LuaInterface.SetCSharpCallback(name, handler);

    public static void SetCallback(string name, Func<string?>? handler) => LuaInterface.SetCSharpCallback(name, handler);

    // Of these, the game itself only uses SetEventCallback: it offers plug-ins none of the other functions.

    public static void SetEventCallback(Action<Record?>? handler) => SetCallback("game_dispatchEvent", handler);

    public static void AddFont(Font? font)
    {
        if (font != null)
        {
            CallWithDic("command_addFont", new() { [font.name] = font });
        }
    }

    public static void Login(Record player)
    {
        userData = player;
        CallWithDic("command_login", player);
    }

    public static void Show(string panel) => CallWithDic("command_show", new() { ["name"] = panel });

    public static void Hide() => CallWithDic("command_hide", null);

    public static void Logout() => CallWithDic("command_logout", null);

    private static bool IsReady()
    {
        if (!IsInited)
        {
            // "Not initialized yet; the call failed."
            Loger.LogWarning("[Nimbra]还没有初始化完成，调用失败！");
        }
        return IsInited;
    }
}
