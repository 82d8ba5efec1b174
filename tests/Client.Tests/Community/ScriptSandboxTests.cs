/*
 * Runs short Lua scripts as a plug-in and checks, from the plug-in's side and from the game's,
 * what they can reach, change and use up. xUnit creates the class anew for each test case, so the
 * constructor builds a small scene with a script host in a temporary folder, and Dispose puts the
 * static settings back. Run and Evaluate both use the current LuaManager.scriptHost, so global Lua
 * variables set by one call are visible to the next, while locals are not. A test that needs
 * another time limit sets LuaManager.StartupTimeLimit first and then calls LuaManager.Initialize
 * again.
 */
using System.IO.Compression;
using Client.Community;
using Client.Core;
using Client.Script;
using EngineApi.Lua;

namespace Client.Tests.Community;

/// <summary>What plug-ins can do in their sandbox, and what it prevents.</summary>
public sealed class ScriptSandboxTests : GameTest
{
    /// <summary>
    /// Stands in for the player's data folder. Dispose deletes it with everything in it, so nothing
    /// may be kept here beyond one test case.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("plugin-").FullName;
    /// <summary>
    /// Field initializers run before the constructors, so this and the next field hold the values
    /// from before the test changes them. Dispose depends on that to restore them.
    /// </summary>
    private readonly string _dataPath = Application.persistentDataPath;
    private readonly TimeSpan _startupTimeLimit = LuaManager.StartupTimeLimit;

    public ScriptSandboxTests()
    {
        // The path is changed before Config.Reset, and Dispose restores it in the same order, so
        // that Config starts over with the path that is then valid.
        Application.persistentDataPath = _folder;
        Config.Reset();
        // LuaMgr runs the game's own scripts, LuaManager those of plug-ins.
        new GameObject("Program").AddComponent<LuaMgr>();
        // The names matter: test scripts look up 'Canvas/Root'. Only Root is handed to plug-ins,
        // and its parent, the canvas, serves as an object of the game that they must not get hold
        // of.
        var canvas = new GameObject("Canvas", typeof(Canvas));
        var root = new GameObject("Root", typeof(RectTransform)).transform;
        root.SetParent(canvas.transform, false);
        LuaManager.UiRoot = root;
        // A shorter limit, since endless scripts run until they reach it.
        LuaManager.StartupTimeLimit = TimeSpan.FromSeconds(0.08);
        // Comes after UiRoot and the time limit have been set, because the script host is created
        // with them in place.
        LuaManager.Initialize();
        // A file outside of the plug-in's folders. Tests try to delete or overwrite it through
        // relative paths and then check that it still exists or still contains this text.
        File.WriteAllText(Path.Combine(_folder, "account.key"), "secret");
    }

    public override void Dispose()
    {
        // Reset also removes the plug-in's objects beneath UiRoot, so the root is cleared only
        // afterwards.
        LuaManager.Reset();
        LuaManager.UiRoot = null;
        LuaManager.StartupTimeLimit = _startupTimeLimit;
        Application.persistentDataPath = _dataPath;
        Config.Reset();
        // Only now, when the data path no longer points to this folder. The second argument
        // deletes its contents, too.
        Directory.Delete(_folder, true);
        base.Dispose();
    }

    /// <summary>
    /// Each expression yields one string. Refused access shows up as nil, or as false from pcall,
    /// whose error message tostring ignores as a further argument. Results are joined without a
    /// separator: four missing functions give "nilnilnilnil". Deleting a file that doesn't exist
    /// gives true, so false from DeleteFile means that the path was refused. "1Root" means that a
    /// search for all transforms finds Root alone, although Canvas and Program have one, too.
    /// </summary>
    [Theory]
    // Files, processes, native code, the network except through the plug-in service.
    [InlineData("tostring(io) .. tostring(os.execute) .. tostring(package) .. tostring(debug.getregistry)", "nilnilnilnil")]
    [InlineData("select(2, pcall(require, 'ffi')):match 'ffi' and 'no'", "no")]
    [InlineData("tostring(pcall(require, 'socket.core'))", "false")]
    [InlineData("tostring(nimbra.FileHelper.DeleteFile(nimbra.Config.DataPath .. '../account.key'))", "false")]
    [InlineData("tostring(nimbra.FileHelper.DeleteFile(nimbra.Config.DataPath .. 'nowhere/none.txt'))", "true")]
    [InlineData("tostring(nimbra.FileHelper.DeleteDir(nimbra.Config.PatchPath))", "false")]
    [InlineData("tostring(nimbra.FileHelper.CreateDir(nimbra.Config.CachePath))", "true")]
    [InlineData("tostring(nimbra.FileHelper.CreateDir(nimbra.Config.CachePath .. '..'))", "false")]
    [InlineData("tostring(nimbra.FileHelper.CreateDir(nimbra.Config.CachePath .. ('a/'):rep(1000)))", "false")]
    [InlineData("tostring(pcall(nimbra.AssetDownloadManager.GetMd5, '/etc/passwd'))", "false")]
    [InlineData("tostring(pcall(require, '..account'))", "false")]
    // The game's objects and types.
    [InlineData("tostring(E.GameObject.Find 'Program')", "nil")]
    [InlineData("tostring(E.GameObject.Find('Canvas/Root').transform.parent)", "nil")]
    [InlineData("tostring(E.GameObject.Find('Canvas/Root'):GetComponentInParent(E.Canvas))", "nil")]
    [InlineData("E.Object.FindObjectsOfType(E.Transform).Length .. E.Object.FindObjectOfType(E.Transform).name", "1Root")]
    [InlineData("tostring(pcall(E.GameObject('x').AddComponent, E.GameObject 'x', 'LuaMgr'))", "false")]
    [InlineData("tostring(CS) .. tostring(E.Preferences) .. tostring(E.SceneManager)", "nilnilnil")]
    // Functions that it was never given, through whatever still references them.
    [InlineData("tostring(debug.getinfo(1, 'f').func) .. tostring(debug.getinfo(load).func) .. tostring(require 'string' == string)", "nilniltrue")]
    [InlineData("tostring(getmetatable('')) .. tostring(getmetatable(E.GameObject 'x')) .. tostring(('').dump)", "falsefalsenil")]
    [InlineData("tostring(load(string.char(27) .. 'LJ')) .. tostring(getfenv) .. tostring(newproxy)", "nilnilnil")]
    [InlineData("tostring(json.new) .. tostring(json.encode_max_depth)", "nilnil")]
    // Members that aren't listed, through messages, timed calls and coroutines.
    [InlineData("(function() local link = nimbra.NimbraSocket.CreateSocket() link.ConnectIp = 'x' link.gameObject:SendMessage('Drop') link:Invoke('Fail', 0) return tostring(pcall(link.StartCoroutine, link, 'Update')) end)()", "false")]
    [InlineData("(function() E.GameObject.Find('Canvas/Root').transform:SendMessageUpwards('Hear', 'x') return 'quiet' end)()", "quiet")]
    // What the plug-in shares with the game: assets, settings, memory.
    [InlineData("tostring(pcall(E.Object.Destroy, E.Font.standard, 0))", "false")]
    [InlineData("tostring(pcall(function() E.Font.standard.name = 'mine' end))", "false")]
    [InlineData("tostring(pcall(function() E.Application.version = '9' end))", "false")]
    [InlineData("tostring(pcall(E.Texture2D, 30000, 30000))", "false")]
    public void SandboxBlocksAccess(string expression, string expected)
    {
        Assert.Equal(expected, Evaluate(expression));
        // Checked after every case, because a returned "false" alone wouldn't prove that the file
        // was left alone.
        Assert.True(File.Exists(Path.Combine(_folder, "account.key")));
    }

    /// <summary>A setting that would affect the game is the plug-in's own copy, or can't be changed.</summary>
    [Theory]
    [InlineData("E.Time.timeScale, E.Time.deltaTime > -1", "E.Time.timeScale = 0", "0true")]
    [InlineData("E.Screen.fullScreen, E.Screen.fullScreenMode, E.Screen.width", "E.Screen.fullScreen = true E.Screen.SetResolution(9, 9, 1, 60)", "true31136")]
    [InlineData("pcall(E.Screen.SetResolution, 9, 9)", "", "false")]
    [InlineData("pcall(function() nimbra.Config.LogConfig = { { ip = '1.2.3.4', port = 5 } } end)", "", "false")]
    [InlineData("shape.name, shape:GetComponents(E.Component).Length, shape.scene.name ~= nil", "shape = E.GameObject.CreatePrimitive(0)", "Sphere1true")]
    [InlineData("E.GameObject 'x':AddComponent()", "", "nil")]
    [InlineData("list.Capacity, pcall(function() list.Capacity = 0 end)", "list = ListInt() list:Add(1) list.Capacity = 2e9", "65536false")]
    [InlineData("pcall(list.Sort, list, nil)", "list = ListInt() list:Add(2) list:Add(1)", "false")]
    [InlineData("system.pixelDragThreshold, system.sendNavigationEvents, system:IsActive(), system == E.EventSystems.EventSystem.current",
        "system = E.EventSystems.EventSystem.current system.pixelDragThreshold, system.sendNavigationEvents = 99, false", "99falsetruetrue")]
    [InlineData("system.firstSelectedGameObject.name, system.currentInputModule ~= nil, system.transform.parent",
        "system = E.EventSystems.EventSystem.current system.firstSelectedGameObject = E.GameObject 'a' system:UpdateModules()", "atruenil")]
    [InlineData("E.EventSystems.EventSystem.current.enabled", "local s = E.EventSystems.EventSystem s.current.enabled = false E.Object.DestroyImmediate(s.current.gameObject)", "true")]
    [InlineData("text.canvasRenderer.gameObject == text.gameObject, pcall(function() return text.cachedTextGenerator.Populate end)",
        "text = E.GameObject('t', E.RectTransform):AddComponent(E.UI.Text) text:GetGenerationSettings(E.Vector2(1, 1))", "truefalse")]
    [InlineData("E.Event.GetEventCount(), E.Event.PopEvent(E.Event())", "", "0false")]
    public void PluginCallsLeaveGlobalSettingsUnchanged(string expression, string script, string expected)
    {
        // The game's own event system. Scripts that change, disable or destroy EventSystem.current
        // must not affect this object, which is verified at the end.
        var system = new GameObject("Events").AddComponent<EngineApi.EventSystems.EventSystem>();
        // Gives the game key events before the script runs. The case with GetEventCount then
        // expects 0 for the plug-in, so it doesn't see what the player typed into the game.
        Game.input.Type("secret");
        Game.RunFrames();
        Run(script);

        // Turns any number of results into one string. select('#') counts nil results as well,
        // where the length of the table could end at the first gap. For true, 3 and 1136 the
        // string is "true31136". Only the start is compared, since a failed pcall as the last
        // expression adds its error message after "false".
        Assert.StartsWith(expected, Evaluate(
            $"(function(...) local all = {{ ... }} for i = 1, select('#', ...) do all[i] = tostring(all[i]) end return table.concat(all) end)({expression})"));
        // The game's side of the same settings. For example, the first case sets timeScale to 0
        // and reads 0 back, while the game's value is still 1.
        Assert.Equal((1, 1136, false), (Time.timeScale, Screen.width, Screen.fullScreen));
        // One case reads 99 and false from the plug-in's event system after assigning them. The
        // game's keeps 10 and true.
        Assert.Equal((10, true, true), (system.pixelDragThreshold, system.sendNavigationEvents, system.isActiveAndEnabled));
        // Also holds after the script has called DestroyImmediate on the object of what it sees as
        // the current event system.
        Assert.Same(system, EngineApi.EventSystems.EventSystem.current);
    }

    /// <summary>Structs are copies until the plug-in assigns them back. Objects, such as a dropdown's options, change at once.</summary>
    [Theory]
    [InlineData(nameof(EngineApi.UI.Button), "local c = one.colors c.colorMultiplier = 3 before = one.colors.colorMultiplier one.colors = c", "before, one.colors.colorMultiplier", "13")]
    [InlineData(nameof(EngineApi.UI.Button), "local n = E.UI.Navigation() n.mode, n.selectOnUp = 4, one one.navigation = n", "one:FindSelectableOnUp() == one, one.navigation.mode", "true4")]
    [InlineData(nameof(EngineApi.UI.Button), "one.animationTriggers.pressedTrigger = 'Hop'", "one.animationTriggers.pressedTrigger, one.spriteState.pressedSprite", "Hopnil")]
    [InlineData(nameof(EngineApi.UI.Button), "all = E.UI.Selectable.allSelectables", "#all, all:getItem(0) == one", "1true")]
    [InlineData(nameof(EngineApi.UI.Button), "one.gameObject:AddComponent(E.UI.Image) own = one.image one.image = nil", "own ~= nil, one.targetGraphic", "truenil")]
    [InlineData(nameof(EngineApi.UI.Slider), "function add_nothing(event) return (pcall(event.AddListener, event, nil)) end",
        "add_nothing(one.onValueChanged), add_nothing(E.Events.EngineEvent())", "falsetrue")]
    [InlineData(nameof(EngineApi.UI.GridLayoutGroup), "one.padding.left = 5", "one.padding.left, one.padding.horizontal", "55")]
    [InlineData(nameof(EngineApi.UI.Dropdown), "one.options:Add(E.UI.Dropdown.OptionData 'hat') for i, o in pairs(one.options) do text = i .. o.text end", "text, #one.options", "0hat1")]
    [InlineData(nameof(EngineApi.UI.ToggleGroup), "t = add(E.UI.Toggle) t.group, t.isOn = one, true", "#one:ActiveToggles(), one:ActiveToggles():getItem(0) == t", "1true")]
    [InlineData(nameof(EngineApi.UI.Text), "one.fontSize = 9 s = one:GetGenerationSettings(E.Vector2(7, 8)) s.fontSize = 10", "one.fontSize, s.fontSize, s.generationExtents.x, #one.cachedTextGenerator.lines", "91070")]
    public void ControlsExposeUsableMembers(string kind, string script, string expression, string expected)
    {
        // A control that belongs to the game. The case with allSelectables expects a count of 1,
        // the plug-in's own button, so this one must not be listed.
        new GameObject("The game's").AddComponent<EngineApi.UI.Button>();
        // The control under test is the global variable "one", as the expression is evaluated in a
        // separate call. In the first case, "before" is read after the copy was changed but not
        // yet assigned, so it is still 1; after the assignment the multiplier is 3, which gives
        // "13".
        Run($"function add(kind) return E.GameObject('x', E.RectTransform):AddComponent(kind) end one = add(E.UI.{kind}) {script}");
        // Joins the results as in the test above, but compares the whole string. So a pcall in
        // these cases has to be in parentheses, as in add_nothing, which keep its first result and
        // drop the error message.
        Assert.Equal(expected, Evaluate(
            $"(function(...) local all = {{ ... }} for i = 1, select('#', ...) do all[i] = tostring(all[i]) end return table.concat(all) end)({expression})"));
    }

    /// <summary>
    /// These would run for ever or far beyond the limit, each in a way that needs its own
    /// protection: loops that catch the error with pcall and go on, tail calls that never fill the
    /// stack, callbacks, finalizing and loading code, growing memory, and single native calls that
    /// take very long. For example, forty times 'a?' before forty times 'a' makes a backtracking
    /// matcher try up to 2^40 combinations, and AddRange of a list to itself doubles its length
    /// each time.
    /// </summary>
    [Theory]
    [InlineData("while true do end")]
    [InlineData("for i = 1, 1e15 do end")]
    [InlineData("while true do pcall(function() while true do end end) end")]
    [InlineData("local function f() return f() end f()")]
    [InlineData("while true do pcall(nimbra.EncryptHelper.GenerateRSAKeys) end")]
    [InlineData("while true do pcall(E.GameObject, 'x') end")]
    [InlineData("local l = ListInt() l:Add(1) while true do pcall(function() l:ForEach(function() while true do end end) end) end")]
    [InlineData("local t = {} for i = 1, 1e9 do t[i] = ('x'):rep(1000) .. i end")]
    [InlineData("while true do collectgarbage() end")]
    [InlineData("local l = ListInt() l:Add(1) while true do l:AddRange(l) end")]
    [InlineData("local b = E.GameObject('b', E.RectTransform):AddComponent(E.UI.Button) b.onClick:AddListener(function() b.onClick:Invoke() b.onClick:Invoke() end) b.onClick:Invoke()")]
    [InlineData("local s = ('1'):rep(4e6) while true do tonumber(s) end")]
    [InlineData("kept = {} for i = 1, 1e9 do local l = ListInt() for k = 0, 1e5 do l:Add(k) end kept[i] = nimbra.LuaInterface.AddCacheObject(l) end")]
    [InlineData("while true do pcall(E.GameObject, ('x'):rep(1e6)) end")]
    [InlineData("kept = {} for i = 1, 1e9 do kept[i] = ListInt() kept[i].Capacity = 65536 E.GameObject 'x'.transform.hierarchyCapacity = 65536 end")]
    [InlineData("while true do (('a'):rep(1e5)):find('a*b') end")]
    [InlineData("load(function() while true do end end) while true do end")]
    [InlineData("xpcall(function() while true do end end, function() while true do end end)")]
    [InlineData("while true do load('local a return ' .. ('a and '):rep(4e5) .. 'a') end")]
    [InlineData("(('a'):rep(40)):find(('a?'):rep(40) .. ('a'):rep(40))")]
    [InlineData("(('a'):rep(5000)):gsub('.-.-.-.-.-b', '')")]
    // The native table.sort takes the median of the first, middle and last value as its pivot: here that is always the second smallest of the rest.
    [InlineData("local n, v, at, t = 1e5, 0, {}, {} for i = 1, n do at[i] = i end for l = 1, n - 4, 2 do local m = math.floor((l + n) / 2) t[at[l]], t[at[m]], v = v, v + 1, v + 2 at[m], at[n - 1] = at[n - 1], at[l + 1] end for i = 1, n do t[i] = t[i] or n + i end table.sort(t)")]
    public void ExcessiveScriptsAreStopped(string script)
    {
        // The stop has to reach the C# caller as an exception, even where the script wraps
        // everything in pcall.
        Assert.Throws<LuaException>(() => Run(script));

        // Tells a stop by the sandbox from an ordinary Lua error, which would throw as well.
        // Exactly one also means that the script didn't go on after it and had to be stopped
        // again.
        Assert.Equal(1, LuaManager.scriptHost!.StopCount);
        // The same host has to remain usable after the stop, without another Initialize.
        Assert.Equal("4", Evaluate("2 + 2"));
    }

    /// <summary>Without limits, many of these would allocate gigabytes or overflow the native stack.</summary>
    [Theory]
    [InlineData("local s = ('x'):rep(2e7) s = s .. s .. s .. s")]
    [InlineData("local t, s = {}, ('x'):rep(1e6) for i = 1, 5000 do t[i] = s end table.concat(t)")]
    [InlineData("local t, s = {}, ('x'):rep(1e6) for i = 1, 5000 do t[i] = s end json.encode(t)")]
    [InlineData("local t = {} for i = 1, 1e5 do t = { t } end json.encode(t)")]
    [InlineData("json.decode(('['):rep(1e6))")]
    [InlineData("local r = E.GameObject('a', E.RectTransform).transform for i = 1, 5000 do nimbra.NimbraTween.DOAnchorPos(r, E.Vector2(i, 1), 1000, '') end")]
    [InlineData("local w = E.GameObject('a'):AddComponent(nimbra.NimbraWatch) for i = 1, 5000 do w:InvokeRepeating('WatchScreen', 0, 1e-9) end")]
    [InlineData("return #(E.GameObject 'a' .. ('x'):rep(33554390))")]
    [InlineData("E.Object.FindObjectOfType(('x'):rep(33554390))")]
    [InlineData("local t t = setmetatable({}, { __tostring = function() return ('%s'):format(t) end }) tostring(t)")]
    [InlineData("local function f() local r = ('x'):gsub('x', f) return r end f()")]
    [InlineData("local t = E.GameObject('a', E.RectTransform).transform for i = 1, 9000 do local n = E.GameObject('a', E.RectTransform).transform n:SetParent(t, false) t = n end")]
    [InlineData("E.GameObject('a', E.RectTransform):AddComponent(E.UI.Text).text = ('x'):rep(1e5)")]
    [InlineData("local t, r = {}, {} for i = 1, 2e5 do t[i] = r end nimbra.LuaInterface.CSharpCallLuaWithDic('x', t)")]
    [InlineData("local t, r = {}, {} for i = 1, 9e4 do t[i] = r end kept = {} for i = 1, 100 do kept[i] = nimbra.LuaInterface.CSharpCallLuaWithDic('x', t) end")]
    [InlineData("function Echo(_, text) return text end nimbra.LuaInterface.luaCallback.funcName = 'Echo' local r for i = 1, 30 do r = nimbra.LuaInterface.CSharpCallLuaWithDic('x', { a = r or 1, b = r or 1 }) end")]
    [InlineData("function Echo() return text end bridge.luaCallback.funcName, text = 'Echo', '{}' r = bridge.CSharpCallLuaWithDic('x', nil) for i = 1, 1500 do text = ('{\"a\":'):rep(60) .. '\"nimbraengineobject:' .. bridge.AddCacheObject(r) .. '\"' .. ('}'):rep(60) r = bridge.CSharpCallLuaWithDic('x', nil) end bridge.CSharpCallLuaWithDic('x', r)")]
    [InlineData("function Echo() return text end bridge.luaCallback.funcName, text = 'Echo', '{}' r = bridge.CSharpCallLuaWithDic('x', nil) for i = 1, 40 do text = ('{\"a\":\"nimbraengineobject:%d\",\"b\":\"nimbraengineobject:%d\"}'):format(bridge.AddCacheObject(r), bridge.AddCacheObject(r)) r = bridge.CSharpCallLuaWithDic('x', nil) end bridge.CSharpCallLuaWithDic('x', r)")]
    [InlineData("E.GameObject 'a':SendMessage(('x'):rep(2e6))")]
    [InlineData("E.GameObject('a', E.RectTransform).transform.sizeDelta = E.Vector2(1e300, 0)")]
    [InlineData("nimbra.EncryptHelper.RSAEncrypt(('<a>'):rep(1e5), 'x')")]
    public void DangerousCallsThrow(string script)
    {
        // Unlike above, StopCount isn't checked, since a call may also refuse its arguments with
        // an ordinary error. The scripts themselves are cheap and only their processing is not:
        // 5000 references to one string of 1e6 characters would be joined to 5e9 characters, and
        // putting a result into two fields 30 times in a row would double it to 2^30 copies.
        Assert.Throws<LuaException>(() => Run(script));
        // Waits until the plug-in has some time again: on a slow machine the first script may have used up all of it.
        Thread.Sleep(250);
        // The error handler fails by calling itself through another xpcall, so handlers nest until
        // a stack limit ends them. The outermost xpcall has to catch that: Run must return
        // normally here, and the host must still calculate afterwards.
        Run("local function h() xpcall(error, h) end xpcall(error, h)");
        Assert.Equal("4", Evaluate("2 + 2"));
    }

    /// <summary>The host's code can't survive a Lua error. So its own allocations succeed even in a full memory; the script is stopped afterwards.</summary>
    [Theory]
    [InlineData("local event = E.Events.EngineEvent() for i = 1, 2.7e5 do event:RemoveListener(function() return i end) end")]
    // Until Lua's table of strings can't grow any more.
    [InlineData("kept = {} for i = 1, 64 do local t = {} kept[i] = t for k = 1, 16384 do t[k] = i * 16384 + k .. '' end end")]
    public void HostSurvivesFullLuaMemory(string script)
    {
        // A long limit, so that the script fills the memory before its time is up. Initialize then
        // creates the host with it.
        LuaManager.StartupTimeLimit = TimeSpan.FromMinutes(1);
        LuaManager.Initialize();
        // Whether the script fails is left open. The second case creates 64 * 16384 = 1,048,576
        // different strings, unless it is stopped before.
        _ = Record.Exception(() => Run(script));
        // Lua stores equal strings only once, so the number makes each text new and forces an
        // allocation. An exception in this loop fails the test.
        for (var i = 0; i < 1000; i++)
        {
            LuaManager.scriptHost!.SetGlobal("news", $"from the host: {i}");
        }
        // This call may still fail, as the script is stopped for the memory in use. The next one,
        // outside of Record.Exception, has to succeed, which shows that the host recovers once the
        // tables are released.
        _ = Record.Exception(() => Run("kept = nil"));
        Run("kept = nil");
    }

    /// <summary>Calls each function with up to three extreme arguments. Native code can't be interrupted: it has to return by itself.</summary>
    [Fact]
    public void LibraryFunctionsReturnInTime()
    {
        // Each line of the resource is a library, a colon and function names separated by spaces.
        // "string: find" becomes "string.find", and ": error", without a library, becomes "error".
        // Names from "require cjson" get the prefix "json", the global variable that
        // EncodeWithAliases sets.
        var functions = TypeAssemblies.ReadResources("PluginLibraries.txt").First().Text.Split('\n')
            .Select(static line => line.Split(':')).SelectMany(static line => line[^1].Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .Select(name => line[0] switch { "" => name, "require cjson" => "json." + name, var library => $"{library}.{name}" }));
        // The short limit of the constructor would be too tight for building the large values
        // below. It takes effect with the Initialize in the loop, which the first pass reaches
        // because call is still null.
        LuaManager.StartupTimeLimit = _startupTimeLimit;
        LuaFunction? call = null;
        foreach (var function in functions)
        {
            // The number holds three octal digits, one per argument, where 0 stands for none. For
            // example, 83 = 3 + 2 * 8 + 1 * 64 calls the function with values 3, 2 and 1: 0/0,
            // 2^31 - 1 and -2^31. A 0 before a later argument passes nil, as in 64, which gives
            // nil, nil, -2^31.
            for (var i = 1; i < 8 * 8 * 8; i++)
            {
                // A host that had to stop a call is replaced, so that used-up time or memory
                // doesn't influence the next measurement. The Lua function in call belongs to the
                // old host and has to be fetched again with it.
                if (call is null || LuaManager.scriptHost!.StopCount > 0)
                {
                    LuaManager.Initialize();
                    Run("""
                        local list = {} for i = 1, 1e5 do list[i] = i end
                        local values = { -2^31, 2^31 - 1, 0/0, ('x'):rep(1e5), '%-99.99f%99s', list, function(...) return ... end }
                        function call(f, i)
                          local a, b, c = i % 8, math.floor(i / 8) % 8, math.floor(i / 64)
                          if c > 0 then f(values[a], values[b], values[c]) elseif b > 0 then f(values[a], values[b]) else f(values[a]) end
                        end
                        """);
                    call = LuaManager.scriptHost!.GetFunction("call")!;
                }
                using var called = LuaManager.scriptHost!.GetFunction(function);
                var startedAt = ThreadClock.now;
                // Most such arguments are invalid, so errors are expected and ignored. Only the
                // time counts.
                _ = Record.Exception(() => call.Call(called, i));
                // The clock counts nanoseconds, so this allows five seconds. The message contains
                // the number from which the arguments can be worked out again.
                Assert.True(ThreadClock.now - startedAt < 5_000_000_000, $"{function}, {i}");
            }
        }
    }

    /// <summary>Only a little unused time may add up, or all of it could be spent in one long frame.</summary>
    [Theory]
    [InlineData(10, false)]
    [InlineData(34, true)]
    public void TimeBudgetIsSpreadOverFrames(int milliseconds, bool isStopped)
    {
        // Both cases are busy for one seventh of the time, m of every 7 * m milliseconds, which is
        // below the share of 0.2. They differ only in the length of one stretch: 10 ms has to fit
        // into a slice, 34 ms must not.
        var timeLimit = TimeSpan.FromMilliseconds(10);
        var budget = new LuaBudget(new("", static _ => true) { StartupTimeLimit = timeLimit, TimeShare = 0.2, MaxHostBytes = 1 << 30 });
        // Idle for 200 ms. A fifth of that would be 40 ms, enough for a stretch of 34 ms if unused
        // time could add up without a limit.
        Thread.Sleep(20 * timeLimit);
        var wasStopped = false;
        for (var i = 0; i < 5; i++)
        {
            var startedAt = ThreadClock.now;
            // BeginTimeSlice returns the nanoseconds that are available. The |= calls it in each
            // round, even after a shortage, and remembers if any slice was too short.
            wasStopped |= budget.BeginTimeSlice() < milliseconds * 1_000_000;
            // Spins instead of sleeping, so that the slice is really spent on work.
            while (ThreadClock.now - startedAt < milliseconds * 1_000_000)
            {
            }
            budget.EndTimeSlice(wasStopped: false);
            Thread.Sleep(milliseconds * 6);
        }
        Assert.Equal(isStopped, wasStopped);
    }

    /// <summary>Native memory, which Lua's own limits don't include.</summary>
    [Fact]
    public void LongJsonDoesntLeakMemory()
    {
        static long Size()
        {
            // Removes unreachable managed objects first, so that they blur the comparison less.
            GC.Collect();
            using var process = System.Diagnostics.Process.GetCurrentProcess();
            return process.PrivateMemorySize64;
        }
        LuaManager.StartupTimeLimit = TimeSpan.FromMinutes(1);
        LuaManager.Initialize();
        // A long text, and a list that needs a larger block of memory than scripts may allocate.
        static void Read() => Run("pcall(json.decode, '[\"' .. ('a'):rep(5e6) .. '\",' .. ('0,'):rep(1.1e6) .. '0]') collectgarbage()");
        // The first run isn't measured. Memory that is allocated once and then kept, such as a
        // grown heap, becomes part of the baseline.
        Read();
        var before = Size();
        for (var i = 0; i < 10; i++)
        {
            Read();
        }
        // Ten runs that each lost the text of 5e6 characters would add about 50 MB, above this
        // limit of 35 MiB. There is no lower limit, as the process may also give memory back.
        Assert.InRange(Size() - before, long.MinValue, 35 << 20);
    }

    [Fact]
    public void ClicksPassThroughClosedPlugin()
    {
        var system = new GameObject("Events").AddComponent<EngineApi.EventSystems.EventSystem>();
        GameObject.Find("Canvas")!.AddComponent<EngineApi.UI.GraphicRaycaster>();
        // Creates two images that cover the pointer position: one on the plug-in's own object and
        // one that it adds to Root, which belongs to the game. Both have to be ignored while the
        // panel is closed.
        Run("""
            local sheet = E.GameObject('sheet', E.RectTransform)
            sheet.transform:SetParent(E.GameObject.Find('Canvas/Root').transform, false)
            sheet.transform.sizeDelta = E.Vector2(9999, 9999)
            sheet:AddComponent(E.UI.Image)
            -- On the game's own object.
            E.GameObject.Find('Canvas/Root'):AddComponent(E.UI.Image).rectTransform.sizeDelta = E.Vector2(9999, 9999)
            """);
        Game.RunFrames(2);
        var hits = new List<EngineApi.EventSystems.RaycastResult>();
        // The same objects are tested closed and then open. The second pass shows that the images
        // can be hit at all, so the 0 of the first one comes from IsPanelOpen.
        foreach (var isOpen in (bool[])[false, true])
        {
            LuaManager.IsPanelOpen = isOpen;
            system.RaycastAll(new EngineApi.EventSystems.PointerEventData(system) { position = new Vector2(100, 100) }, hits);
            Assert.Equal(isOpen ? 2 : 0, hits.Count);
        }
    }

    [Fact]
    public void SmallHostObjectsCountAsMemory()
    {
        using var lua = new LuaState(LuaManager.Types);
        // A separate state, since this needs a lower memory limit than the host's. A million lists
        // in 4 MiB leave about 4 bytes for each, less than any object takes. The generous time
        // settings ensure that the memory runs out first.
        lua.EnterSandbox(new(": error\nstring: find", static _ => true) { StartupTimeLimit = TimeSpan.FromSeconds(60), TimeShare = 1, MaxHostBytes = 4 << 20 });
        var error = Assert.Throws<LuaException>(() => lua.Run("kept = {} for i = 1, 1e6 do kept[i] = ListInt() end"));
        // The text tells this error from a stop because of the time, which would be a LuaException
        // as well.
        Assert.Contains("not enough memory", error.Message);
    }

    /// <summary>What the plug-in leaves behind is processed in the game's own frames, outside of the plug-in's calls.</summary>
    [Theory]
    [InlineData("local i = new(E.UI.Image) for k = 1, 30 do i.gameObject:AddComponent(E.UI.Outline) end")]
    [InlineData("for k = 1, 2000 do local i = new(E.UI.Image) for k = 1, 5 do i.gameObject:AddComponent(E.UI.Outline) end end")]
    [InlineData("local t = new(E.UI.Text) t.text = 'x' E.Object.DestroyImmediate(t.canvasRenderer) t.text = 'y'")]
    [InlineData("local i = new(E.UI.Image) i.type = 2 i.rectTransform.sizeDelta = E.Vector2(1e12, 0)")]
    [InlineData("local l = new(nimbra.LoopVerticalScrollRect) l.content = new(E.RectTransform) new(E.RectTransform):SetParent(l.content, false) l.totalCount = -1 l:RefillCells(0, false) l.transform.sizeDelta = E.Vector2(1, 1e12)")]
    [InlineData("local t = new(E.UI.Text) t.text, t.resizeTextForBestFit, t.resizeTextMaxSize, t.rectTransform.sizeDelta = 'x', true, 2147483647, E.Vector2(1e38, 1e38)")]
    [InlineData("local t, s = new(E.UI.Text), '' for i = 0, 6000 do s = s .. string.char(228 + math.floor(i / 4096), 128 + math.floor(i / 64) % 64, 128 + i % 64) end t.text, t.fontSize, t.rectTransform.sizeDelta = s, 400, E.Vector2(1e6, 1e6)")]
    public void GameSurvivesExtremeObjects(string script)
    {
        LuaManager.StartupTimeLimit = _startupTimeLimit;
        LuaManager.Initialize();
        // With the panel open, the objects are treated like those of a plug-in in use.
        LuaManager.IsPanelOpen = true;
        // The helper places each object beneath Root, where the game processes it. It tries
        // GetComponent first, because a RectTransform is already there and other components may
        // have been added along with it. The script is appended instead of interpolated, and it
        // must not fail itself.
        Run("function new(kind) local made = E.GameObject('x', E.RectTransform) made.transform:SetParent(E.GameObject.Find('Canvas/Root').transform, false) return made:GetComponent(kind) or made:AddComponent(kind) end " + script);
        Game.RunFrames(3);
        // Run has already returned, so an exception in these frames wouldn't reach the script or
        // this test. It would only show up in the errors collected by the base class.
        Assert.Empty(Errors);
    }

    /// <summary>The pointer is where the objects are created, so that raycasts take time, too.</summary>
    [Theory]
    [InlineData("local top = place for i = 1, 100 do top = add(E.UI.Mask, top) top.gameObject:AddComponent(E.UI.Image) end for i = 1, 500 do add(E.UI.Image, top) end")]
    [InlineData("for i = 1, 500 do local text = add(E.UI.Text, place).gameObject:GetComponent(E.UI.Text) text.gameObject:SetActive(false) nimbra.NimbraTween.DOText(text, ('x'):rep(2000), 1e6, false, 1, '', '') end")]
    [InlineData("local rows = add(E.UI.VerticalLayoutGroup, place) for i = 1, 30 do local row = add(E.UI.HorizontalLayoutGroup, rows) for k = 1, 30 do add(E.UI.Text, row).gameObject:GetComponent(E.UI.Text).text = 'x' end end nimbra.NimbraTween.DOSizeDelta(rows, E.Vector2(900, 900), 1e6, false, '')")]
    public void EngineWorkCountsAsPluginTime(string script)
    {
        var system = new GameObject("Events").AddComponent<EngineApi.EventSystems.EventSystem>();
        GameObject.Find("Canvas")!.AddComponent<EngineApi.UI.GraphicRaycaster>();
        // The panel is open so that the raycasts below find the plug-in's objects.
        LuaManager.IsPanelOpen = true;
        Run($"place = E.GameObject.Find('Canvas/Root').transform function add(kind, to) local made = E.GameObject('x', E.RectTransform) made:AddComponent(kind) made.transform:SetParent(to, false) return made.transform end {script}");
        // The scripts have ended by now and leave only objects and animations behind. StopCount
        // can still rise only if the work of the frames and raycasts on these objects is charged
        // to the plug-in.
        RunUntil(() =>
        {
            system.RaycastAll(new EngineApi.EventSystems.PointerEventData(system) { position = GameObject.Find("Canvas/Root")!.transform.position }, []);
            return LuaManager.scriptHost!.StopCount > 0;
        }, 60);
    }

    [Fact]
    public void LogOutputIsLimited()
    {
        var received = 0L;
        // A named function, so that the handler can be removed again below. The event is static
        // and would otherwise keep calling it in later tests.
        void OnLog(string text, string stack, LogType type) => received += text.Length;
        Debug.logMessageReceived += OnLog;
        Run("for i = 1, 1000 do print(('x'):rep(1e4)) end");
        Debug.logMessageReceived -= OnLog;
        // The script prints 1000 * 1e4 = 1e7 characters. At most a tenth of that may arrive, but
        // at least 1e5, so that normal output isn't lost along with the excess.
        Assert.InRange(received, 1e5, 1e6);
    }

    /// <summary>The text is long enough for the slower, safe implementation. The native one, in a plain Lua state, gives the right results.</summary>
    [Theory]
    [InlineData("find('%s+(%a-)%s+(%d*)$')")]
    [InlineData("match('^%s*(.-)%s*$')")]
    [InlineData("match('()[^%s,]+,%s*(%w*)%s*()')")]
    [InlineData("match('(%w)%w*%1.-%b()%s*%f[%w]%w+')")]
    [InlineData("gsub('%s*(%w+)%s*,?%s*', '%1-')")]
    [InlineData("gsub('x*y*z*', '.')")]
    [InlineData("gsub('(%a+)%s*(%a*)%s*', { one = 'ONE' }, 3)")]
    [InlineData("gmatch('%s*(%a+)%s*(%d*)')()")]
    public void SafePatternMatchingGivesSameResults(string call)
    {
        // The text has 40 characters, repeated to 800. The results are joined with '|', so that a
        // different division into captures can't give the same string.
        var expression = $"(function(...) local t = {{ ... }} for i = 1, #t do t[i] = tostring(t[i]) end return table.concat(t, '|') end)((('  one, two (three) noon (4) and so on 55'):rep(20)):{call})";
        // This state never enters the sandbox, so it keeps Lua's native pattern functions and
        // supplies the expected results.
        using var unlimited = new LuaState(new LuaTypes(LuaDialect.PlugIn));

        Assert.Equal(unlimited.Evaluate<string>(System.Text.Encoding.UTF8.GetBytes("return " + expression), "test"), Evaluate(expression));
    }

    [Fact]
    public void TemplatesAndArchivesAreRestricted()
    {
        // File names are appended directly, so this path has to end with a separator.
        var patch = Config.PatchPath;
        Directory.CreateDirectory(patch + "bundle");
        // Uses only what a plug-in's template may contain, including one of the game's templates.
        // It proves that the refusals below don't simply come from templates failing to load in
        // general.
        File.WriteAllText(patch + "bundle/good.template", "object A\n  + Image\n  + Language\n  use UI/button.template\n");
        File.WriteAllText(patch + "bundle/bad.template", "object A\n  + LuaMgr\n");
        File.WriteAllText(patch + "bundle/worse.template", "object A\n  use UI/Root.template\n");
        // Index counts from 0, so i + 2 gives the files bad2 to bad6. The first hides a component
        // behind a lone carriage return, and the third, bad4, uses itself and would never end.
        foreach (var (i, lines) in new[]
        {
            "+ Image\r  + LuaMgr", "+ PrefabConfig\n    links:\n      - first\n        target: UI/Panel/Shop/Shop.template", "use bad4.template", "+ Animator\n    controller: x",
            "+ Image\n    material: UI/x.mat",
        }.Index())
        {
            File.WriteAllText($"{patch}bundle/bad{i + 2}.template", $"object A\n  {lines}\n");
        }
        // Loading the first template takes longer than the short limit.
        LuaManager.StartupTimeLimit = _startupTimeLimit;
        LuaManager.Initialize();
        Run("bundle = nimbra.AssetBundle.LoadFromFile(nimbra.Config.PatchPath .. 'bundle')");
        Assert.Equal("A", Evaluate("E.Object.Instantiate(bundle:LoadAsset 'good.template', E.GameObject.Find('Canvas/Root').transform, false):GetComponent(E.UI.Image).gameObject.name:sub(1, 1)"));
        Assert.Equal(
            "falsefalse", Evaluate("tostring(pcall(bundle.LoadAsset, bundle, 'bad.template')) .. tostring(pcall(bundle.LoadAsset, bundle, 'worse.template'))"));

        // Collects the numbers of the templates that do load, so a failure shows which ones: "35"
        // would mean bad3 and bad5.
        Assert.Equal("", Evaluate("(function() local through = '' for i = 2, 6 do if pcall(bundle.LoadAsset, bundle, 'bad' .. i .. '.template') then through = through .. i end end return through end)()"));

        // Event listeners stored in a template have the same restrictions as scripts, even if the player triggers them.
        File.WriteAllText(patch + "bundle/button.template", """
            object A
              + Image
              + Button
                onClick:
                  calls:
                    -
                      target: @/
                      method: SetActive
                      argument: false
              + NimbraSocket
              object B
                + Button
                  onClick:
                    calls:
                      -
                        target: @/
                        method: OnTransformParentChanged
              object Circle
                + Button
                  onClick:
                    calls:
                      -
                        target: @/Circle
                        method: OnSubmit
                      -
                        target: @/Circle
                        method: OnSubmit
            """);
        Run("a = E.Object.Instantiate(bundle:LoadAsset 'button.template', E.GameObject.Find('Canvas/Root').transform, false)");
        // Instantiate adds the new object as the last child of Root, after the one made from
        // good.template above.
        var made = LuaManager.UiRoot!.GetChild(LuaManager.UiRoot.childCount - 1);
        // Each click on this button clicks it again, until the sandbox stops that.
        made.Find("Circle")!.GetComponent<EngineApi.UI.Button>()!.onClick!.Invoke();
        // Clears what the endless clicking has counted up, so that the next click is judged by
        // itself.
        LuaManager.scriptHost!.ResetSandboxCounters();
        made.GetComponent<EngineApi.UI.Button>()!.onClick!.Invoke();
        // The listener has switched off its own object. So stored listeners do work as long as
        // they call permitted methods.
        Assert.False(made.gameObject.activeSelf);

        // The block ends before the file is extracted, because a zip archive is only complete once
        // it has been disposed.
        using (var archive = ZipFile.Open(patch + "a.zip", ZipArchiveMode.Create))
        {
            // Disposed before the next entry is opened, since an archive in Create mode allows
            // only one open entry at a time.
            using (var outside = new StreamWriter(archive.CreateEntry("../../account.key").Open()))
            {
                outside.Write("mine");
            }
            using var inside = new StreamWriter(archive.CreateEntry("sub/new.lua").Open());
            inside.Write("new");
        }
        using (var archive = ZipFile.Open(patch + "c.zip", ZipArchiveMode.Create))
        {
            // Each entry lies 1000 folders deep, and the number in front keeps them separate.
            // Extracting them would create about 100,000 folders from a small file, so the whole
            // archive has to be refused.
            for (var i = 0; i < 100; i++)
            {
                archive.CreateEntry($"{i}/{string.Concat(Enumerable.Repeat("a/", 1000))}b");
            }
        }
        Assert.False(FileHelper.ExtractFile(patch + "c.zip", patch + "deep"));
        Directory.CreateDirectory(patch + "target");
        File.WriteAllText(patch + "target/old.lua", "old");
        File.WriteAllText(patch + "b.zip", "no archive");

        // Has to run before the successful extraction: a file that is no archive must leave the
        // existing contents of the target as they are.
        Assert.False(FileHelper.ExtractFile(patch + "b.zip", patch + "target"));
        Assert.True(File.Exists(patch + "target/old.lua"));
        Assert.True(FileHelper.ExtractFile(patch + "a.zip", patch + "target/"));
        // A successful extraction replaces the folder, so old.lua is gone. The entry that leads
        // out of the target is left out without making the call fail.
        Assert.Equal([Path.Combine(patch, "target/sub/new.lua")], Directory.GetFiles(patch + "target", "*", SearchOption.AllDirectories));
        Assert.Equal("secret", File.ReadAllText(Path.Combine(_folder, "account.key")));
    }

    [Fact]
    public void SelectionAndKeysAreLimitedToOwnControls()
    {
        var system = new GameObject("Events").AddComponent<EngineApi.EventSystems.EventSystem>();
        var chat = new GameObject("Chat");
        system.SetSelectedGameObject(chat);
        // The plug-in tries to clear a selection that belongs to the game. It must neither change
        // it nor, as the following lines check, see that something is selected.
        Run("system = E.EventSystems.EventSystem.current system:SetSelectedGameObject(nil)");
        Assert.Same(chat, system.currentSelectedGameObject);
        Assert.Equal("nil", Evaluate("tostring(system.currentSelectedGameObject)"));

        // Without an open panel, the plug-in gets no keys.
        Run("system:SetSelectedGameObject(E.GameObject 'mine')");
        Assert.Same(chat, system.currentSelectedGameObject);
        LuaManager.IsPanelOpen = true;
        Run("system:SetSelectedGameObject(E.GameObject 'mine')");
        Assert.Equal("mine", Evaluate("system.currentSelectedGameObject.name"));
        Game.input.Type("b");
        Game.RunFrames();
        // 98 is the character code of the typed "b". Keys arrive now because the panel is open and
        // the plug-in's own object is selected.
        Assert.Equal("true98", Evaluate("(function() local key = E.Event() return tostring(E.Event.PopEvent(key)) .. key.character end)()"));
        // The same call that had no effect on the game's selection is allowed here, as the
        // selected object is the plug-in's own.
        Run("system:SetSelectedGameObject(nil)");
        Assert.Null(system.currentSelectedGameObject);

        Run("field = E.GameObject('field', E.RectTransform):AddComponent(E.UI.InputField) key = E.Event() key.character = 97 field:ProcessEvent(key)");
        Assert.Equal("a", Evaluate("field.text"));
        // Plug-ins can't read what the player has copied elsewhere.
        Clipboard.text = "password";
        Run("for _, key in ipairs { '^v', '^a', '^c' } do field:ProcessEvent(E.Event.KeyboardEvent(key)) end");
        // Pasting would have changed the field's text, and copying it would have replaced the
        // clipboard with "a". Both have to stay as they were.
        Assert.Equal(("a", "password"), (Evaluate("field.text"), Clipboard.text));
        Run("canvas = E.GameObject('c'):AddComponent(E.Canvas) canvas.renderMode = 2");
        Assert.Equal("2true", Evaluate("canvas.renderMode .. tostring(canvas.rootCanvas == canvas)"));
    }

    [Fact]
    public void CountingTextEndsAtTarget()
    {
        // The range is 4,294,967,295, more than a 32-bit integer can hold, so a difference
        // calculated in that type would overflow. The text has to show the start value at once and
        // end exactly at the target.
        Run("text = E.GameObject('t', E.RectTransform):AddComponent(E.UI.Text) nimbra.NimbraTween.DOCounter(text, -2147483648, 2147483647, 0.1, true, nil, '')");
        Assert.Equal("-2,147,483,648", Evaluate("text.text"));
        RunUntil(static () => Evaluate("text.text") == "2,147,483,647", 30);
    }

    [Fact]
    public void KeyboardFocusReturnsToGame()
    {
        new GameObject("Events").AddComponent<EngineApi.EventSystems.EventSystem>();
        var closeRequests = 0;
        // Counts the requests and always returns true, as the count is at least 1 after the
        // increment.
        new GameObject("panel", typeof(Canvas)).AddComponent<EngineApi.UI.PopUp>().onCloseRequested = () => ++closeRequests > 0;
        LuaManager.IsPanelOpen = true;
        // A field that activates itself again whenever editing ends, and so would keep the
        // keyboard for ever if it were allowed to.
        Run("field = E.GameObject('field', E.RectTransform):AddComponent(E.UI.InputField) field.onEndEdit:AddListener(function() field:ActivateInputField() end) field:ActivateInputField()");
        // The first Escape ends the editing, the second has to reach the game's panel, hence one
        // request in total. Frames run after both press and release, so that each round counts as
        // a new key press.
        for (var i = 0; i < 2; i++)
        {
            Game.input.Press(KeyCode.Escape);
            Game.RunFrames();
            Game.input.Release(KeyCode.Escape);
            Game.RunFrames();
        }
        Assert.Equal(1, closeRequests);

        LuaManager.IsPanelOpen = false;
        Run("field:ActivateInputField()");
        Assert.Null(EngineApi.UI.InputField.focused);
    }

    [Fact]
    public void ResetDestroysPluginObjects()
    {
        // One object without a parent and one beneath Root, since Reset has to find both kinds.
        Run("E.GameObject 'left behind' box = E.GameObject 'box' box.transform:SetParent(E.GameObject.Find('Canvas/Root').transform, false)");
        // The game's own code doesn't find it by its name.
        Assert.Null(GameObject.Find("left behind"));
        LuaManager.Reset();

        // Searches all transforms by name. GameObject.Find wouldn't prove anything here, as it
        // didn't find the object even before the reset.
        Assert.DoesNotContain(Object.FindObjectsOfType<Transform>(), static transform => transform.name == "left behind");
        Assert.Equal(0, LuaManager.UiRoot!.childCount);
        Assert.NotNull(GameObject.Find("Program"));
    }

    /// <summary>
    /// Takes one Lua expression and returns its value as text. Numbers are converted, so 2 + 2
    /// gives "4"; for booleans and nil the tests call tostring in the expression. Lua errors are
    /// thrown as LuaException.
    /// </summary>
    private static string? Evaluate(string expression) => LuaManager.scriptHost!.Evaluate<string>(EncodeWithAliases($"return {expression}"), "test");

    /// <summary>
    /// Takes statements and ignores what they return. Only global variables remain for later calls.
    /// </summary>
    private static void Run(string script) => LuaManager.scriptHost!.Evaluate<object>(EncodeWithAliases(script), "test");

    /// <summary>
    /// Sets the short names as globals before every script, so they are there after Initialize has
    /// created a new host and even if an earlier script overwrote them. The script follows on the
    /// same line, after a semicolon, and is passed as UTF-8 because Lua strings consist of bytes.
    /// </summary>
    private static byte[] EncodeWithAliases(string script) =>
        System.Text.Encoding.UTF8.GetBytes($"nimbra, E, json = com.kolvex.nimbra, EngineApi, require 'cjson'; bridge = nimbra.LuaInterface; {script}");
}
