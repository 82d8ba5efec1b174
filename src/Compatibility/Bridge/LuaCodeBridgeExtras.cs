using System.Diagnostics;
using Client.Core;
using Client.Script;

namespace Client.Bridge;

/// <summary>Functions that scripts find in <see cref="LuaCodeBridge"/>, but that only other people's scripts call.</summary>
public static partial class LuaCodeBridgeExtras
{
    private static readonly Stopwatch s_watch = new();

    /// <summary>Means nothing to the client: only scripts read and write it.</summary>
    public static byte is_toutiao = 5;

    /// <summary>Does nothing, and is kept for scripts that call it.</summary>
    public static void EventsFire(string ns, string event_name)
    {
    }

    /// <summary>Also true for a destroyed object, which Lua itself can't detect.</summary>
    public static bool IsNativeNil(object? user_data) => user_data is null || user_data is Object value && value == null;

    public static void CallVoidFuncVoid(VoidFuncVoid? cb) => cb?.Invoke();

    /// <summary>False if there is no callback or it has failed; the error isn't logged.</summary>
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

    public static void GStartStopWatch() => s_watch.Restart();

    /// <summary>Milliseconds; the watch runs on.</summary>
    public static double GStopStopWatch() => s_watch.Elapsed.TotalMilliseconds;

    public static object StartStopWatch() => Stopwatch.StartNew();

    /// <summary>Milliseconds since it was started; it runs on.</summary>
    public static double StopStopWatch(object? userdata) => userdata is null ? 0 : ((Stopwatch)userdata).Elapsed.TotalMilliseconds;

    public static List<string> NewListString() => [];

    public static string[] StringSplit(string str, char split) => str.Split(split);

    /// <summary>From min to below max.</summary>
    public static int GetOneRandom(int min, int max) => Random.Range(min, max);

    /// <summary>An error in the script is logged, not raised.</summary>
    public static void EvalLuaScript(string lua) => LuaMgr.TryEvalLuaScript(lua);
}
