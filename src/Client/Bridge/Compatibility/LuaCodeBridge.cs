using System.Diagnostics;
using Client.Core;
using Client.Script;

namespace Client.Bridge;

public sealed partial class LuaCodeBridge
{
    private static readonly Stopwatch Watch = new();

    /// <summary>Means nothing to the client: only scripts read and write it.</summary>
    [CompatibilityOnly] public static byte is_toutiao = 5;

    /// <summary>Does nothing, and is kept for scripts that call it.</summary>
    [CompatibilityOnly]
    public static void EventsFire(string ns, string event_name)
    {
    }

    /// <summary>Also true for a destroyed object, which Lua itself can't detect.</summary>
    [CompatibilityOnly] public static bool IsNativeNil(object? user_data) => user_data is null || user_data is Object value && value == null;

    [CompatibilityOnly] public static void CallVoidFuncVoid(VoidFuncVoid? cb) => cb?.Invoke();

    /// <summary>False if there is no callback or it has failed; the error isn't logged.</summary>
    [CompatibilityOnly]
    public static bool TryCallVoidFuncVoid(VoidFuncVoid? cb)
    {
        try
        {
            cb!();
            return true;
        }
        catch (Exception)
        {
            return false;
        }
    }

    [CompatibilityOnly] public static void GStartStopWatch() => Watch.Restart();

    /// <summary>Milliseconds; the watch runs on.</summary>
    [CompatibilityOnly] public static double GStopStopWatch() => Watch.Elapsed.TotalMilliseconds;

    [CompatibilityOnly] public static object StartStopWatch() => Stopwatch.StartNew();

    /// <summary>Milliseconds since it was started; it runs on.</summary>
    [CompatibilityOnly] public static double StopStopWatch(object? userdata) => userdata is null ? 0 : ((Stopwatch)userdata).Elapsed.TotalMilliseconds;

    [CompatibilityOnly] public static List<string> NewListString() => [];

    [CompatibilityOnly] public static string[] StringSplit(string str, char split) => str.Split(split);

    /// <summary>From min to below max.</summary>
    [CompatibilityOnly] public static int GetOneRandom(int min, int max) => Random.Range(min, max);

    /// <summary>An error in the script is logged, not raised.</summary>
    [CompatibilityOnly] public static void EvalLuaScript(string lua) => LuaMgr.TryEvalLuaScript(lua);
}
