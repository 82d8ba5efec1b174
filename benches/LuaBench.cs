using System.Runtime.InteropServices;
using EngineApi.Lua;

/// <summary>Calls between scripts and host code, beside those of a common binding library doing the same in the same run.</summary>
internal static partial class LuaBench
{
    private const int Calls = 200_000;

    private static readonly Lazy<LuaState> s_ours = new(static () =>
    {
        var lua = new LuaState(new LuaTypes(LuaDialect.Game).Add<Runner>().Add<Vector3>());
        lua.SetGlobal("runner", new Runner());
        return lua;
    });

    private static readonly Lazy<NLua.Lua> s_other = new(static () =>
    {
        // Both libraries have functions of the same names; so each keeps its own.
        const int Now = 2, OwnNamesFirst = 8;
        dlopen(Path.Combine(AppContext.BaseDirectory, "runtimes", RuntimeInformation.RuntimeIdentifier, "native", "liblua54.so"), Now | OwnNamesFirst);
        var lua = new NLua.Lua();
        lua["runner"] = new Runner();
        return lua;
    });

    public sealed class Runner
    {
        public float speed { get; set; } = 3;

        public Vector3 place => new(1, 2, 3);

        public float Move(float x, float y, float z) => x + y + z;
    }

    [Bench("script reads a property, times as fast as NLua", 5, "x", MoreIsBetter = true)]
    private static double Read() => Compare("runner.speed");

    [Bench("script calls a method with three numbers, times as fast as NLua", 5, "x", MoreIsBetter = true)]
    private static double Call() => Compare("runner:Move(i, 2, 3)");

    [Bench("script gets a vector, times as fast as NLua", 5, "x", MoreIsBetter = true)]
    private static double Vector() => Compare("runner.place");

    [Bench("host calls a script function, times as fast as NLua", 5, "x", MoreIsBetter = true)]
    private static double Callback()
    {
        const string Script = "function add(a, b) return a + b end";
        s_other.Value.DoString(Script);
        var other = (NLua.LuaFunction)s_other.Value["add"];
        var theirs = Measure.Milliseconds(1, () =>
        {
            for (var i = 0; i < Calls; i++)
            {
                other.Call(2.0, 3.0);
            }
        });
        s_ours.Value.Run(Script);
        using var add = s_ours.Value.GetFunction("add")!;
        return theirs / Measure.Milliseconds(1, () =>
        {
            for (var i = 0; i < Calls; i++)
            {
                add.Call<double>(2.0, 3.0);
            }
        });
    }

    [Bench("garbage of calls between scripts and host", 0, "bytes")]
    private static double Garbage()
    {
        s_ours.Value.Run("function work(n) for i = 1, n do runner.speed = runner:Move(i, 2, 3) + runner.place.x end end");
        using var work = s_ours.Value.GetFunction("work")!;
        return Measure.Bytes(10, () => work.Call(Calls));
    }

    private static double Compare(string expression)
    {
        var script = $"function work(n) local runner, result = runner for i = 1, n do result = {expression} end end";
        s_other.Value.DoString(script);
        var other = (NLua.LuaFunction)s_other.Value["work"];
        var theirs = Measure.Milliseconds(1, () => other.Call(Calls));
        s_ours.Value.Run(script);
        using var work = s_ours.Value.GetFunction("work")!;
        return theirs / Measure.Milliseconds(1, () => work.Call(Calls));
    }

    [LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint dlopen(string file, int flags);
}
