/*
 * Tests the component that runs the game's Lua scripts, from its start to its destruction and a
 * second start. The constructor creates it and lets a frame pass, so each test begins with the
 * game's scripts loaded. Tests register Lua handlers that note what they get in globals such as
 * `heard`, raise events from C# or Lua, and read the notes back through the Eval helper.
 * Base.Events is shared static state, so Dispose destroys it after each test.
 */
using Client.Core;
using Client.Data;
using Client.Maps;
using Client.Net;
using Client.Script;
using EngineApi.Lua;

namespace Client.Tests.Script;

public sealed class LuaMgrTests : GameTest
{
    private readonly LuaMgr _scripts;

    public LuaMgrTests()
    {
        _scripts = new GameObject("Managers").AddComponent<LuaMgr>();
        Game.RunFrames();
    }

    public override void Dispose()
    {
        base.Dispose();
        // Handlers registered by one test would otherwise still be there in the next, where their
        // LuaMgr is gone.
        Base.Events.DestroyInstance();
    }

    /// <summary>
    /// Takes an expression, not statements, and returns its value as Lua's tostring shows it,
    /// passed through the global `result`. The inner parentheses cut several results down to the
    /// first, so nil arrives as "nil" and a failed pcall as "false".
    /// </summary>
    private string Eval(string expression)
    {
        _scripts.Eval($"result = tostring(({expression}))");
        return _scripts.luaState!.Get<string>("result")!;
    }

    [Fact]
    public void GameScriptsStartWithoutErrors()
    {
        // The constructor has already run the scripts, so their effects are checked here without a
        // further step.
        Assert.Equal(0, Debug.errorCount);
        Assert.Equal(1, Preferences.GetInt("music_on"));
        Assert.NotNull(GameConfig.instance.GetComponentConfig(10004));
    }

    [Fact]
    public void LowMemoryCollectsScriptGarbage()
    {
        ResourcesMgr.EnsureLoaders();
        Game.RunFrames();
        // The table holds its value weakly, and nothing else refers to it, so `next(waste)`
        // becomes nil only once the garbage collector has run. The handler looks during the event
        // itself, so the collection has to come before it.
        _scripts.Eval("""
            waste = setmetatable({ {} }, { __mode = 'v' })
            Events.add('Host', 'ON_LOW_MEMEORY', function() heard = next(waste) == nil end)
            """);
        Application.RaiseLowMemory();
        Assert.Equal("true", Eval("heard"));
    }

    [Fact]
    public void EventsArePassedBothWays()
    {
        // The second HP handler fails on purpose. The events after it must still arrive.
        _scripts.Eval("""
            heard = {}
            local function note(...) heard[#heard + 1] = table.concat({ ... }, ',') end
            Events.add('Battle', 'HP', note)
            Events.add('Battle', 'HP', function() error('one bad handler') end)
            Events.add('Host', 'NONE_BATTLE_HEART_BEAT', note)
            Events.add('Host', 'ON_RPC_RESPONSE_JSON_PB', function(id, bytes) note(id, type(bytes), bytes) end)
            Events.add('Host', '__CALL_LUA_RPC__PB', function(id, service, method, bytes) note(id, service, method, type(bytes), bytes.Length) end)
            """);
        _scripts.CallGlobalEvent("Battle", "HP", 3, 1.5f, "x");
        Base.Events.ins.FireLua("Battle", "HP", 4);
        _scripts.CallNONE_BATTLE_HEART_BEAT(2);
        _scripts.CallRpcResponsePB(7, "ab"u8.ToArray());
        _scripts.CallRpcResponsePB(8, null);
        _scripts.CallRpcRequestPB(9, "s", "m", [1, 2, 3]);
        // The bytes of a response arrive as a Lua string, and null as nil, which ends the list
        // after "8,nil". The bytes of a request arrive as userdata with a Length.
        Assert.Equal("3,1.5,x 4 2 7,string,ab 8,nil 9,s,m,userdata,3", Eval("table.concat(heard, ' ')"));

        object? got = null;
        Base.Events.ins.Add("Lua", "Test", value => (got = value) is not null);
        _scripts.Eval("CS.LuaMgr.ins:EventsFireCS1('Lua', 'Test', true, 5)");
        // A Lua number without a declared target type arrives in C# as a double, hence 5.0 and not
        // 5.
        Assert.Equal(5.0, got);
    }

    /// <summary>The event's group decides whether scripts receive it through CALL_GLOBAL_EVENT or through their event table.</summary>
    [Fact]
    public void EventsReachGlobalFunctionOrEventTable()
    {
        // `note` records the channel, the number of arguments, the type of the first and the text
        // of the last one. The extra parentheses around `select` keep just one value.
        _scripts.Eval("""
            heard = {}
            local function note(channel) return function(...)
              heard[#heard + 1] = table.concat({ channel, select('#', ...), type(...), tostring((select(select('#', ...), ...))) }, ' ')
            end end
            function CALL_GLOBAL_EVENT(_, _, ...) note 'global' (...) end
            Events.add('uib', 'X', note 'table')
            """);
        Base.Events.ins.FireLua("SDK", "X", 5);
        // Seventeen arguments check that long lists aren't cut. 1L << 62 must be printed digit by
        // digit; as a floating-point number it would appear with an exponent.
        Base.Events.ins.FireLua("uib", "X", [.. Enumerable.Range(1, 16).Cast<object>(), 1L << 62]);
        Assert.Empty(Errors);
        // A PlainText reaches the script as its text, but is also reported as an error, so Errors
        // goes from empty to one entry.
        Base.Events.ins.FireLua("uib", "X", new PlainText("Ann"));
        Assert.Single(Errors);
        // A Lua table is spread into separate arguments: the handler gets two, and the last is
        // 'b'.
        _scripts.Eval("CS.LuaMgr.TryFireLua('uib', 'X', { 'a', 'b' })");
        Assert.Equal("global 1 number 5|table 17 number 4611686018427387904|table 1 string Ann|table 2 string b", Eval("table.concat(heard, '|')"));
    }

    [Fact]
    public void PanelsAreCreatedFromPrototypes()
    {
        // Both panels come from one prototype but must not share state: `shown`, set on the first,
        // isn't visible in the second. Shop is registered as a panel, so asking for a component of
        // that name gives null, like an unknown name.
        _scripts.Eval("local Shop = Panel 'Shop' function Shop:OnShow() self.shown = true end");
        using var panel = _scripts.NewUIPanelTable("Shop")!;
        panel.TryInvoke("OnShow");
        using var other = _scripts.NewUIPanelTable("Shop")!;
        Assert.Equal((true, false, "Shop"), (panel.Get<bool>("shown"), other.Get<bool>("shown"), other.Get<string>("name")));
        Assert.Null(_scripts.NewUIPanelTable("None"));
        Assert.Null(_scripts.NewUIComponenTable("Shop"));
    }

    [Fact]
    public void ScriptsReceiveSceneAndQuitEvents()
    {
        SceneManager.Register("somewhere", static () => { });
        // The QUIT handler calls back into the same LuaMgr while it is being destroyed, so the Lua
        // state has to be closed only after this event.
        _scripts.Eval("Events.add('Scene', 'LOADED', function(index) last = index end) Events.add('Game', 'QUIT', function() CS.LuaMgr.ins:Eval('CS.Utils.ServerTime = 77') end)");
        Game.Load("somewhere");
        Assert.Equal("-1", Eval("last"));
        Object.DestroyImmediate(_scripts.gameObject);
        Assert.Equal(77, Utils.ServerTime);
        Utils.ServerTime = 0;
        Assert.Null(IScriptHost.Live);
        Assert.Null(ScriptClient.GetMainState());
        // A call after the destruction must be ignored without an exception.
        _scripts.CallGlobalEvent("x", "y");

        // Static references to the old instance must not keep a new LuaMgr from starting.
        var next = new GameObject("Managers").AddComponent<LuaMgr>();
        Game.RunFrames();
        Assert.NotNull(next.luaState);
    }

    [Fact]
    public void HeartbeatCanBeStoppedAndResumed()
    {
        new GameObject("Program").AddComponent<MainThread>();
        // With an interval of 1 second, 2.5 seconds give two beats. The 2 seconds after the stop
        // add none, and the resumed heartbeat must come at once, without a new interval.
        _scripts.Eval("beats = 0 Events.add('Host', 'NONE_BATTLE_HEART_BEAT', function() beats = beats + 1 end) CS.LuaCodeBridge.MainThreadStartHeartBeat(1)");
        Game.Run(2.5f);
        _scripts.Eval("CS.LuaCodeBridge.MainThreadStopHeartBeat()");
        Game.Run(2);
        Assert.Equal("2", Eval("beats"));
        _scripts.Eval("CS.LuaCodeBridge.MainThreadResumeHeartBeat()");
        Game.RunFrames();
        Assert.Equal("3", Eval("beats"));
    }

    /// <summary>
    /// The bit functions keep 31 bits: NOT(0) is 2^31 - 1, and -8 shifted right is -4, which
    /// becomes 2^31 - 4 = 2147483644. LuaDecimal counts digits from the right, starting at 0: digit
    /// 1 of 12345 is 4, digit 9 is 0, and digit 0 of -12345 is -5, which together make "40-5".
    /// Arrays are indexed from 0, so 'a,,b' has its empty part at 1 and 'b' at 2.
    /// </summary>
    [Theory]
    [InlineData("CS.LuaBits.NOT(0)", "2147483647")]
    [InlineData("CS.LuaBits.SHIFTL(1, 31) + CS.LuaBits.SHIFTL(1, 32)", "1")]
    [InlineData("CS.LuaBits.SHIFTR(-8, 1)", "2147483644")]
    [InlineData("CS.LuaDecimal.Get(12345, 1) .. CS.LuaDecimal.Get(12345, 9) .. CS.LuaDecimal.Get(-12345, 0)", "40-5")]
    [InlineData("CS.LuaDecimal.Set(12345, 1, 9)", "12395")]
    [InlineData("CS.LuaCodeBridge.is_toutiao", "5")]
    [InlineData("CS.LuaCodeBridge.TryCallVoidFuncVoid(nil)", "false")]
    [InlineData("CS.LuaCodeBridge.TryCallVoidFuncVoid(function() error('x') end)", "false")]
    [InlineData("CS.LuaCodeBridge.StringSplit('a,,b', ',').Length", "3")]
    [InlineData("CS.LuaCodeBridge.StringSplit('a,,b', ',')[2]", "b")]
    [InlineData("CS.LuaCodeBridge.GetOneRandom(3, 3)", "3")]
    [InlineData("CS.LuaCodeBridge.StopStopWatch(nil)", "0")]
    [InlineData("CS.LuaCodeBridge.StopStopWatch(CS.LuaCodeBridge.StartStopWatch()) >= 0", "true")]
    [InlineData("CS.LuaCodeBridge.EvalLuaScript('this is no Lua')", "nil")]
    [InlineData("pcall(CS.LuaCodeBridge.GetSubString, 'x')", "false")]
    [InlineData("pcall(function() return CS.LuaCodeBridge.IsMusicOn end)", "false")]
    [InlineData("CS.LuaCodeBridge.GetInstance():EncodeCRC32('x')", "0")]
    [InlineData("CS.LuaCodeBridge.IsNativeNil(nil)", "true")]
    [InlineData("BoolFuncVoid(function() return false end)()", "false")]
    [InlineData("LongPressEvent.UIDelegate(function() end) ~= nil", "true")]
    [InlineData("Singleton_Timers.GetInstance() == CS.Timers.ins", "true")]
    [InlineData("EngineApi.KeyCode.Space > 0 and EngineApi.UI.Text ~= nil and require('EngineApi.Rigidbody') == EngineApi.Rigidbody", "true")]
    [InlineData("CS.Utils.Create('Timers').Name ~= nil", "true")]
    [InlineData("System.DateTime.New(2020, 1, 2):ToString('yyyy-MM') .. EngineApi.Vector2.New(1, 2):ToString()", "2020-01(1, 2)")]
    [InlineData("select(2, pcall(function() EngineApi.GameObject.New('x'):AddComponent('Nope') end)):match('Nope')", "Nope")]
    public void BoundFunctionsReturnExpectedValues(string expression, string expected) => Assert.Equal(expected, Eval(expression));

    /// <summary>
    /// The message has to contain the chunk and line, "eval:1", besides the method, so that the
    /// author of a script finds the call.
    /// </summary>
    [Fact]
    public void ErrorOfInvalidCallContainsMethodName() => Assert.Contains("eval:1: invalid arguments to method: LuaCodeBridge.GetSubString",
        Assert.Throws<LuaException>(() => _scripts.Eval("CS.LuaCodeBridge.GetSubString()")).Message);
}
