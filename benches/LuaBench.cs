using System.Runtime.InteropServices;
using EngineApi.Lua;

/// <summary>
/// Calls between scripts and host code, compared with those of NLua in the same run. Ours can't get much faster: they spend most of their time in Lua
/// itself and in the runtime's transitions to native code. Even without our code, calling a script function takes a seventh of the time that NLua needs.
/// </summary>
internal static partial class LuaBench
{
    private const int Calls = 200_000;

    private static readonly Lazy<LuaState> s_engineLua = new(static () =>
    {
        var lua = new LuaState(new LuaTypes(LuaDialect.Game).Add<Runner>().Add<Vector3>());
        lua.SetGlobal("runner", new Runner());
        return lua;
    });

    private static readonly Lazy<NLua.Lua> s_nlua = new(static () =>
    {
        // NLua's build of Lua and ours have functions of the same names. With RtldDeepBind, NLua's build calls its own.
        const int RtldNow = 2, RtldDeepBind = 8;
        const string Library = "liblua54.so";
        // A build for one platform has the file beside the program, a build for all platforms in a folder for each.
        string[] paths = [Library, Path.Combine("runtimes", RuntimeInformation.RuntimeIdentifier, "native", Library)];
        if (!paths.Any(static path => dlopen(Path.Combine(AppContext.BaseDirectory, path), RtldNow | RtldDeepBind) != 0))
        {
            throw new DllNotFoundException($"{Library} of NLua is neither beside the program nor below \"runtimes\".");
        }
        var lua = new NLua.Lua();
        lua["runner"] = new Runner();
        return lua;
    });

    /// <summary>An example of an object that scripts use: somebody who runs.</summary>
    public sealed class Runner
    {
        public float speed { get; set; } = 3;

        public Vector3 place => new(1, 2, 3);

        public float Move(float x, float y, float z) => x + y + z;
    }

    [Bench("script reads a property: speedup over NLua", 8, "x", HigherIsBetter = true)]
    private static double ReadProperty() => Compare("runner.speed");

    [Bench("script calls a method with 3 numbers: speedup over NLua", 9, "x", HigherIsBetter = true)]
    private static double Call() => Compare("runner:Move(i, 2, 3)");

    [Bench("script reads a vector: speedup over NLua", 9, "x", HigherIsBetter = true)]
    private static double ReadVector() => Compare("runner.place");

    [Bench("host calls a script function: speedup over NLua", 4.5, "x", HigherIsBetter = true)]
    private static double CallScriptFunction()
    {
        const string Script = "function add(a, b) return a + b end";
        s_nlua.Value.DoString(Script);
        var other = (NLua.LuaFunction)s_nlua.Value["add"];
        s_engineLua.Value.Run(Script);
        using var add = s_engineLua.Value.GetFunction("add")!;
        return Compare(() =>
        {
            for (var i = 0; i < Calls; i++)
            {
                other.Call(2.0, 3.0);
            }
        }, () =>
        {
            for (var i = 0; i < Calls; i++)
            {
                add.Call<double>(2.0, 3.0);
            }
        });
    }

    [Bench("script/host calls: allocation", 0, "bytes")]
    private static double CallAllocation()
    {
        s_engineLua.Value.Run("function work(n) for i = 1, n do runner.speed = runner:Move(i, 2, 3) + runner.place.x end end");
        using var work = s_engineLua.Value.GetFunction("work")!;
        return Measure.Bytes(10, () => work.Call(Calls));
    }

    private static double Compare(string expression)
    {
        var script = $"function work(n) local runner, result = runner for i = 1, n do result = {expression} end end";
        s_nlua.Value.DoString(script);
        var other = (NLua.LuaFunction)s_nlua.Value["work"];
        s_engineLua.Value.Run(script);
        using var work = s_engineLua.Value.GetFunction("work")!;
        return Compare(() => other.Call(Calls), () => work.Call(Calls));
    }

    /// <summary>How many times faster ours is. Runs both in turns and compares the best time of each, since the computer may be busy at any moment.</summary>
    private static double Compare(Action theirs, Action ours)
    {
        var (theirTime, ourTime) = (double.MaxValue, double.MaxValue);
        for (var i = 0; i < 7; i++)
        {
            theirTime = Math.Min(theirTime, Measure.Milliseconds(1, theirs));
            ourTime = Math.Min(ourTime, Measure.Milliseconds(1, ours));
        }
        return theirTime / ourTime;
    }

    [LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint dlopen(string file, int flags);
}
