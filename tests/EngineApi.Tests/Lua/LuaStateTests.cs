/*
 * Runs scripts in a LuaState and checks both directions of traffic: host code calling functions
 * and tables, and scripts using the host object published as the global s. xUnit builds a new
 * instance of the class for each test case, so each starts with its own state and its own Subject,
 * while the type registry in s_types is shared. Many tests have few assertions or none, because
 * the check is that Run, Call or Dispose returns without an exception. Others measure memory,
 * logged errors or the address space of the process, so their baselines must be taken before the
 * work they judge.
 */
using EngineApi.Lua;

namespace EngineApi.Tests.Lua;

public sealed class LuaStateTests : IDisposable
{
    /// <summary>
    /// Besides the fixture's state, StateCanBeRecreatedRepeatedly builds a hundred more from this
    /// one registry, so a state must not alter or dispose it.
    /// </summary>
    private static readonly LuaTypes s_types = new LuaTypes(LuaDialect.Game).Add<Subject>("Subject").Add<Vector3>("Vector3");

    /// <summary>
    /// The endless and hoarding scripts in BadScriptsOnlyRaiseErrors end only because the state has
    /// limits. 64 &lt;&lt; 20 is 67,108,864.
    /// </summary>
    private readonly LuaState _lua = new(s_types, 64 << 20, 50_000_000);

    public LuaStateTests() => _lua.SetGlobal("s", new Subject());

    public void Dispose() => _lua.Dispose();

    [Fact]
    public void HostCodeCallsFunctionsAndUsesTables()
    {
        _lua.Run("""
            Panel = { title = 'menu', shown = 0, items = { 1, 2, 3 } }
            function Panel.new(prototype) return setmetatable({}, { __index = prototype }) end
            function Panel:OnShow(by) self.shown = self.shown + by end
            function Panel:Broken() return nil + 1 end
            function join(a, b, c) return a .. '|' .. tostring(b) .. '|' .. c end
            """, "panel.lua");
        using var join = _lua.GetFunction("join")!;
        // Lua's .. rejects booleans, hence tostring for b, while the number 7 is joined as "7".
        // The umlaut checks that text outside ASCII survives the trip both ways.
        Assert.Equal("ä|true|7", join.Call<string>("ä", true, 7));
        using var prototype = _lua.GetTable("Panel")!;
        using var make = prototype.Get<LuaFunction>("new")!;
        // The new table is empty and falls back to prototype through __index, so title is later
        // read from Panel while owner is stored in the panel itself.
        using var panel = make.Call<LuaTable>(prototype)!;
        panel.Set("owner", "me");
        // TryInvoke passes the table as self: OnShow reads 0 from Panel, adds 2 and stores shown =
        // 2 in panel. A missing function such as OnClose gives false.
        Assert.True(panel.TryInvoke("OnShow", 2));
        Assert.False(panel.TryInvoke("OnClose"));
        Assert.Equal((2, "menu", "me", null), (panel.Get<int>("shown"), panel.Get<string>("title"), panel.Get<string>("owner"), panel.Get<string>("x")));
        Assert.Equal([1, 2, 3], _lua.Get<int[]>("Panel.items")!);

        using var broken = panel.Get<LuaFunction>("Broken")!;
        var error = Assert.Throws<LuaException>(() => broken.Call(panel));
        // Broken stands on the fourth line of the script, and the chunk name given to Run becomes
        // the prefix.
        Assert.StartsWith("panel.lua:4: attempt to perform arithmetic on a nil value", error.Message);
        Assert.Contains("panel.lua:4:", error.ScriptTrace);
        // A function that raises an error also gives false, so the result alone doesn't tell a
        // failure from a missing function.
        Assert.False(panel.TryInvoke("Broken"));
    }

    [Fact]
    public void FunctionAcceptsAnyNumberOfArguments()
    {
        _lua.Run("function count(...) return select('#', ...) .. ' ' .. select(select('#', ...) - 1, ...).name end");
        using var count = _lua.GetFunction("count")!;
        foreach (var length in new[] { 2, 14, 15, 200 })
        {
            var values = new LuaArgument[length];
            // The script picks the last but one argument with select, so the object shows that
            // positions are kept, not just the count. With length 2 it is the first argument. The
            // other elements keep their default value.
            values[^2] = LuaArgument.Of(new Subject { name = "last but one" });
            Assert.Equal($"{length} last but one", count.Call<string>(values));
        }
    }

    /// <summary>
    /// Each row pairs a script with a fragment of the expected message. The recursive rows do work
    /// after the inner call, as in 1 + f(), because a plain return f(i + 1) is a tail call that
    /// uses no stack and runs into the time limit instead. The row with pcall in a loop demands
    /// that scripts can't swallow that limit.
    /// </summary>
    [Theory]
    [InlineData("local function f() return 1 + f() end f()", "stack overflow")]
    [InlineData("local function f() return 1 + s:Call(f, 1) end f()", "stack overflow")]
    [InlineData("local function f() s.name = string.rep('x', 100) s.place = s.place return 1 + f() end f()", "stack overflow")]
    [InlineData("local function f() local r = ('x'):gsub('x', f) return r end f()", "stack overflow")]
    [InlineData("local function f() return coroutine.wrap(f)() end f()", "stack overflow")]
    [InlineData("local function f() table.sort({ 3, 2, 1 }, f) end f()", "stack overflow")]
    [InlineData("local l = require 'lpeg' local p p = l.Cmt(1, function() return l.match(p, 'x') end) p:match('x')", "stack overflow")]
    [InlineData("local t = setmetatable({}, { __index = function(t, k) return t[k] .. 'x' end }) s.name = t.x", "stack overflow")]
    [InlineData("local t = { '+=' } t[2] = t s:Listen(t)", "expect valid Delegate")]
    [InlineData("local t = {} for k = 25, 0, -1 do t[2 ^ k] = 1 end s:Sum(t)", "too long")]
    [InlineData("local s = 'x' while true do s = s .. s end", "not enough memory")]
    [InlineData("local t = {} for i = 1, 1e9 do t[i] = { i } end", "not enough memory")]
    [InlineData("hoard = {} for i = 1, 1e9 do hoard[i] = s.place end", "not enough memory")]
    [InlineData("hoard = {} for i = 1, 1e9 do hoard[i] = s:Greet(i .. 'x') end", "not enough memory")]
    [InlineData("while true do end", "time limit exceeded")]
    [InlineData("local i = 0 ::again:: i = i + 1 goto again", "time limit exceeded")]
    [InlineData("local function f(i) return f(i + 1) end f(1)", "time limit exceeded")]
    [InlineData("while true do pcall(function() repeat until false end) end", "time limit exceeded")]
    [InlineData("coroutine.wrap(function() s:Call(function() while true do s.speed = 1 end end, 1) end)()", "time limit exceeded")]
    [InlineData("s:Call(function() coroutine.yield() end, 1)", "yield")]
    [InlineData("local co = coroutine.wrap(function() s:Call(function() error('deep') end, 1) end) co()", "deep")]
    [InlineData("error({})", "table")]
    [InlineData("error(setmetatable({}, { __tostring = function() error('no') end }))", "script error")]
    [InlineData("error(nil)", "nil")]
    [InlineData("loadstring(string.char(27) .. 'LJ')()", "attempt to call a nil value")]
    [InlineData("require 'ffi'", "cannot open ffi")]
    [InlineData("io.open('/etc/passwd')", "global 'io'")]
    [InlineData("os.execute('true')", "field 'execute'")]
    [InlineData("getmetatable(s).__gc(s)", "")]
    public void BadScriptsOnlyRaiseErrors(string script, string message)
    {
        Assert.Contains(message, Assert.Throws<LuaException>(() => _lua.Run(script)).Message);
        // The state must stay usable after the error. Some rows fill the global hoard up to the
        // memory limit, so it is dropped and collected before s is read again.
        _lua.Run("hoard = nil collectgarbage() alive = s.name");
        Assert.NotNull(_lua.Get<string>("alive"));
    }

    [Fact]
    public void ScriptsSurviveHostGarbageCollection()
    {
        // Forces 300 collections from another thread while the loop below creates objects and
        // strings that cross between host and script. The state itself is only used on the test's
        // thread.
        var collecting = Task.Run(static () =>
        {
            for (var i = 0; i < 300; i++)
            {
                GC.Collect(0);
                Thread.SpinWait(3000);
            }
        });
        while (!collecting.IsCompleted)
        {
            _lua.Run("for i = 1, 1000 do local t = { i, s.place, s:Greet(i .. 'x') } end");
        }
    }

    /// <summary>
    /// Within 500 calls, LuaJIT tries to compile the call, and fails. This used to end the program, since there was no script function to exclude from
    /// compilation.
    /// </summary>
    [Fact]
    public void FunctionsEndingInNativeCallsRunRepeatedly()
    {
        // The return is a tail call, so the frame of make is already replaced when setmetatable
        // runs.
        _lua.Run("function make(x) return setmetatable({ x }, {}) end");
        using var make = _lua.GetFunction("make")!;
        for (var i = 0; i < 500; i++)
        {
            make.Call(i);
        }
    }

    /// <summary>Together, these calls take more steps than the limit allows for one.</summary>
    [Fact]
    public void StepLimitAppliesToEachCall()
    {
        for (var i = 0; i < 30; i++)
        {
            // The 30 runs make 30 million iterations, each with at least a comparison and an
            // addition, so the count has to start again with each Run.
            _lua.Run("local i = 0 while i < 1e6 do i = i + 1 end");
        }
    }

    [Fact]
    public void FailingFinalizersAreLogged()
    {
        var messages = new List<string>();
        void OnLog(string text, string stack, LogType type) => messages.Add(text);
        Debug.logMessageReceived += OnLog;
        var errorsBefore = Debug.errorCount;
        // Each proxy gets its own metatable with a failing __gc. The second loop produces garbage
        // so that some finalizers may run in the middle of the script, where their errors must not
        // reach Run.
        _lua.Run("for i = 1, 100 do getmetatable(newproxy(true)).__gc = function() error('in the end') end end for i = 1, 1e5 do s.name = s.name .. '' end");
        _lua.CollectGarbage();
        // The event is static and would otherwise keep calling this handler during later tests.
        Debug.logMessageReceived -= OnLog;
        // All 100 failures are counted, but at most 20 may reach the log as messages, so the two
        // checks together demand that logging is throttled.
        Assert.True(Debug.errorCount - errorsBefore >= 100);
        Assert.InRange(messages.Count(static text => text.Contains("in the end")), 1, 20);
    }

    [Fact]
    public void CallbacksSurviveErrorsAndClosedState()
    {
        _lua.Run("s.heard = function(text) error(text) end");
        var subject = _lua.Get<Subject>("s")!;
        subject.Say("logged, not thrown");
        // The fixture disposes the state again after the test, so a second Dispose must be
        // harmless.
        _lua.Dispose();
        subject.Say("nobody hears");
    }

    [Fact]
    public void CallsFromOtherThreadsAreRejected()
    {
        using var print = _lua.GetFunction("print")!;
        Exception? exception = null;
        // The exception is recorded inside the thread, since an unhandled one there would end the
        // process. Join makes sure it is set before the assertion.
        var thread = new Thread(() => exception = Record.Exception(() => print.Call()));
        thread.Start();
        thread.Join();
        Assert.IsType<InvalidOperationException>(exception);
    }

    [Fact]
    public void RepeatedCallsDontLeakMemory()
    {
        _lua.Run("""
            function work(n)
              for i = 1, n do
                s.speed = s.speed + 0
                s.place = s.place
                s:Divide(i, 3, nil)
              end
              return n
            end
            function back(a) return a end
            """);
        using var function = _lua.GetFunction("work")!;
        using var back = _lua.GetFunction("back")!;
        // A first, smaller run lets one-time allocations happen before the baseline is taken.
        Run(20_000);
        var (memory, allocatedBefore) = (_lua.MemoryInUse, GC.GetAllocatedBytesForCurrentThread());
        Run(300_000);
        // 4096 bytes over 300,000 calls leaves less than a byte for each, so even one small object
        // per call fails the test.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - allocatedBefore, 0, 4096);
        // The lower bound lets memory shrink by any amount; only growth is limited.
        Assert.InRange(_lua.MemoryInUse - memory, -memory, 4096);

        // Covers both directions: one call in which the script uses the host object count times,
        // then count calls from the host. Collecting at the end keeps garbage out of MemoryInUse.
        void Run(int count)
        {
            function.Call(count);
            for (var i = 0; i < count; i++)
            {
                back.Call<int>(i);
            }
            _lua.CollectGarbage();
        }
    }

    /// <summary>
    /// LuaJIT puts its machine code near its library. If it finds no space, as happened at some starts of the program, loops are a thousand times slower.
    /// </summary>
    [Fact]
    public void LuaJitHasFreeAddressSpaceNearby()
    {
        const long JumpRange = 1L << 30;
        // Each line starts with a range such as 7f00-7f80 in hexadecimal, followed by a space.
        var mappings = File.ReadLines("/proc/self/maps").Select(static line => (Range: line.Split(' ')[0].Split('-'), Line: line))
            .Select(static map => (From: Convert.ToInt64(map.Range[0], 16), To: Convert.ToInt64(map.Range[1], 16), map.Line)).ToArray();
        // The library is already loaded, because the constructor has used a state.
        var library = mappings.First(static map => map.Line.Contains("luajit")).From;
        // Clips each mapping to the window of JumpRange on both sides of the library. One from
        // 0.75 to 1.5 GiB above it counts as 0.25 GiB, and one outside gives a negative
        // difference, raised to 0.
        var used = mappings.Sum(map => Math.Max(0, Math.Min(map.To, library + JumpRange) - Math.Max(map.From, library - JumpRange)));
        // The window spans 2 GiB, so at most 1.5 GiB used leaves at least 0.5 GiB free.
        Assert.InRange(used, 0, JumpRange * 3 / 2);
    }

    [Fact]
    public void StateCanBeRecreatedRepeatedly()
    {
        for (var i = 0; i < 100; i++)
        {
            using var lua = new LuaState(s_types);
            lua.SetGlobal("s", new Subject());
            // Leaves a script function in s.heard, so each state is disposed while a host object
            // still holds a callback into it.
            lua.Run("assert(s:Pick('x') == 'text' and s.place.y == 2) s.heard = print");
        }
    }
}
