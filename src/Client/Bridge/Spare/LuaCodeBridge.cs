using System.Diagnostics;
using Client.Core;
using Client.Script;

namespace Client.Bridge;

public sealed partial class LuaCodeBridge
{
    private static readonly Stopwatch Watch = new();

    /// <summary>A value that only scripts use.</summary>
    [Spare] public static byte is_toutiao = 5;

    [Spare]
    public static void EventsFire(string ns, string event_name)
    {
    }

    /// <summary>Also true for an object that has been destroyed, which Lua itself can't see.</summary>
    [Spare] public static bool IsNativeNil(object? user_data) => user_data is null || user_data is Object thing && thing == null;

    [Spare] public static void CallVoidFuncVoid(VoidFuncVoid? cb) => cb?.Invoke();

    /// <summary>False if there is no callback or it has failed; the error isn't logged.</summary>
    [Spare]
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

    [Spare] public static void GStartStopWatch() => Watch.Restart();

    /// <summary>Milliseconds; the watch runs on.</summary>
    [Spare] public static double GStopStopWatch() => Watch.Elapsed.TotalMilliseconds;

    [Spare] public static object StartStopWatch() => Stopwatch.StartNew();

    /// <summary>Milliseconds since it was started; it runs on.</summary>
    [Spare] public static double StopStopWatch(object? userdata) => userdata is null ? 0 : ((Stopwatch)userdata).Elapsed.TotalMilliseconds;

    [Spare] public static List<string> NewListString() => [];

    [Spare] public static string[] StringSplit(string str, char split) => str.Split(split);

    /// <summary>From min to below max.</summary>
    [Spare] public static int GetOneRandom(int min, int max) => Random.Range(min, max);

    /// <summary>An error in the text is logged, not raised.</summary>
    [Spare] public static void EvalLuaScript(string lua) => LuaMgr.TryEvalLuaScript(lua);
}
