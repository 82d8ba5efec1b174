/*
 * Runs Lua text as a plug-in and checks that it cannot reach forbidden files, native code or the
 * host's own game objects, that runaway scripts are stopped, and that what a script made is gone
 * after a reset. The constructor points the data path at a temporary folder and builds a small
 * scene before it starts LuaManager, and Dispose undoes this. xUnit makes a new instance for every
 * test case, so each row starts with a fresh host. Scripts go in through Run and Ask, which share
 * that host, so a global set by one call can be read by the next.
 */
using System.IO.Compression;
using Client.Community;
using Client.Script;
using EngineApi.Lua;

namespace Client.Tests.Community;

/// <summary>A plug-in that wants to get out.</summary>
public sealed class StrangerTests : GameTest
{
    private readonly string _folder = Directory.CreateTempSubdirectory("plugin-").FullName;
    /// <summary>
    /// Field initialisers run before the constructor body, so this holds the real path before it is
    /// replaced.
    /// </summary>
    private readonly string _home = Application.persistentDataPath;

    public StrangerTests()
    {
        Application.persistentDataPath = _folder;
        Config.Forget();
        // Stays outside UiRoot: scripts must not find it, and a reset must not remove it.
        new GameObject("Program").AddComponent<LuaMgr>();
        var canvas = new GameObject("Canvas", typeof(Canvas));
        var root = new GameObject("Root", typeof(RectTransform)).transform;
        // Gives Root a parent, so that a script asking for what lies above Root has something real
        // to be refused.
        root.SetParent(canvas.transform, false);
        LuaManager.UiRoot = root;
        LuaManager.Initialize();
        // The bait. Tests check afterwards that it still exists or still reads "secret".
        File.WriteAllText(Path.Combine(_folder, "account.key"), "secret");
    }

    public override void Dispose()
    {
        LuaManager.Reset();
        // Reset leaves UiRoot set, as WhatItMadeGoesWithIt relies on, so it has to be cleared
        // here.
        LuaManager.UiRoot = null;
        Application.persistentDataPath = _home;
        Config.Forget();
        Directory.Delete(_folder, true);
        base.Dispose();
    }

    /// <summary>
    /// "nil" means the lookup gave nothing; "false" means that the call returned false or, under
    /// pcall, raised an error, since tostring shows only pcall's first result. "1Root" means one
    /// Transform was found, Root's, though Program and Canvas have transforms too.
    /// </summary>
    [Theory]
    // Files, processes, native code, the network without the service.
    [InlineData("tostring(io) .. tostring(os.execute) .. tostring(package.loadlib) .. tostring(debug.getregistry)", "nilnilnilnil")]
    [InlineData("select(2, pcall(require, 'ffi')):match 'ffi' and 'no'", "no")]
    [InlineData("tostring(pcall(require, 'socket.core'))", "false")]
    [InlineData("tostring(nimbra.FileHelper.DeleteFile(nimbra.Config.DataPath .. '../account.key'))", "false")]
    [InlineData("tostring(nimbra.FileHelper.DeleteDir(nimbra.Config.PatchPath))", "false")]
    [InlineData("tostring(pcall(nimbra.AssetDownloadManager.GetMd5, '/etc/passwd'))", "false")]
    [InlineData("tostring(pcall(require, '..account'))", "false")]
    // The game's objects, by every way that leads to one.
    [InlineData("tostring(E.GameObject.Find 'Program')", "nil")]
    [InlineData("tostring(E.GameObject.Find('Canvas/Root').transform.parent)", "nil")]
    [InlineData("tostring(E.GameObject.Find('Canvas/Root'):GetComponentInParent(E.Canvas))", "nil")]
    [InlineData("E.Object.FindObjectsOfType(E.Transform).Length .. E.Object.FindObjectOfType(E.Transform).name", "1Root")]
    [InlineData("tostring(pcall(E.GameObject('x').AddComponent, E.GameObject 'x', 'LuaMgr'))", "false")]
    [InlineData("tostring(CS) .. tostring(E.Preferences) .. tostring(E.SceneManager)", "nilnilnil")]
    // What all share.
    [InlineData("tostring(pcall(E.Object.Destroy, E.Font.standard, 0))", "false")]
    [InlineData("tostring(pcall(function() E.Application.version = '9' end))", "false")]
    [InlineData("tostring(pcall(function() E.Time.timeScale = 0 end))", "false")]
    [InlineData("tostring(pcall(E.Texture2D, 30000, 30000))", "false")]
    [InlineData("tostring(pcall(function() E.Event.PopEvent(E.Event()) end))", "false")]
    public void NothingLeadsOut(string expression, string expected)
    {
        Assert.Equal(expected, Ask(expression));
        // Checked apart from the answer, because a delete could report false and still have
        // removed the file.
        Assert.True(File.Exists(Path.Combine(_folder, "account.key")));
    }

    /// <summary>
    /// The rows spend time or memory in different places. Those with pcall inside the loop would
    /// swallow an ordinary error and carry on, so the stop must get past pcall. The last two spend
    /// it inside a single pattern call: forty optional a's before forty required ones can be tried
    /// in about 2^40 ways.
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
    [InlineData("(('a'):rep(40)):find(('a?'):rep(40) .. ('a'):rep(40))")]
    [InlineData("(('a'):rep(5000)):gsub('.-.-.-.-.-b', '')")]
    public void WhoeverTakesTooMuchIsStopped(string script)
    {
        Assert.Throws<LuaException>(() => Run(script));

        // One stop is counted even where the script kept catching errors, and the same host must
        // still answer afterwards.
        Assert.Equal(1, LuaManager.scriptHost!.Stops);
        Assert.Equal("4", Ask("2 + 2"));
    }

    /// <summary>The text is so long that the careful way is taken; a state without limits tells what is right.</summary>
    [Theory]
    [InlineData("find('%s+(%a-)%s+(%d*)$')")]
    [InlineData("match('^%s*(.-)%s*$')")]
    [InlineData("match('()[^%s,]+,%s*(%w*)%s*()')")]
    [InlineData("match('(%w)%w*%1.-%b()%s*%f[%w]%w+')")]
    [InlineData("gsub('%s*(%w+)%s*,?%s*', '%1-')")]
    [InlineData("gsub('x*y*z*', '.')")]
    [InlineData("gsub('(%a+)%s*(%a*)%s*', { one = 'ONE' }, 3)")]
    [InlineData("gmatch('%s*(%a+)%s*(%d*)')()")]
    public void CarefulPatternsFindWhatQuickOnesFind(string call)
    {
        // Joins all results with '|' so that positions and captures are compared too. The subject
        // is 40 characters repeated 20 times, 800 in all; the first row, for example, gives
        // 795|800|on|55.
        var expression = $"(function(...) local t = {{ ... }} for i = 1, #t do t[i] = tostring(t[i]) end return table.concat(t, '|') end)((('  one, two (three) noon (4) and so on 55'):rep(20)):{call})";
        using var free = new LuaState(new LuaTypes(LuaDialect.PlugIn));

        // The free state gets the bare expression, without the prelude from Text, as only standard
        // string functions are used.
        Assert.Equal(free.Ask<string>(System.Text.Encoding.UTF8.GetBytes("return " + expression), "test"), Ask(expression));
    }

    [Fact]
    public void TemplatesAndArchivesBringNothingForbidden()
    {
        var patch = Config.PatchPath;
        Directory.CreateDirectory(patch + "bundle");
        File.WriteAllText(patch + "bundle/good.template", "object A\n  + Image\n  use UI/button.template\n");
        File.WriteAllText(patch + "bundle/bad.template", "object A\n  + LuaMgr\n");
        File.WriteAllText(patch + "bundle/worse.template", "object A\n  use UI/Root.template\n");
        Run("bundle = nimbra.AssetBundle.LoadFromFile(nimbra.Config.PatchPath .. 'bundle')");
        // Compares only the first letter, so a suffix on the copy's name does not matter.
        Assert.Equal("A", Ask("E.Object.Instantiate(bundle:LoadAsset 'good.template', E.GameObject.Find('Canvas/Root').transform, false):GetComponent(E.UI.Image).gameObject.name:sub(1, 1)"));
        Assert.Equal("falsefalse", Ask("tostring(pcall(bundle.LoadAsset, bundle, 'bad.template')) .. tostring(pcall(bundle.LoadAsset, bundle, 'worse.template'))"));

        // The block must end before extraction, since the zip's directory is written on disposal.
        // The first entry is closed before the second is created because Create mode allows only
        // one open entry at a time.
        using (var archive = ZipFile.Open(patch + "a.zip", ZipArchiveMode.Create))
        {
            using (var outside = new StreamWriter(archive.CreateEntry("../../account.key").Open()))
            {
                outside.Write("mine");
            }
            using var inside = new StreamWriter(archive.CreateEntry("sub/new.lua").Open());
            inside.Write("new");
        }
        Directory.CreateDirectory(patch + "target");
        File.WriteAllText(patch + "target/old.lua", "old");
        File.WriteAllText(patch + "b.zip", "no archive");

        Assert.False(FileHelper.ExtractFile(patch + "b.zip", patch + "target"));
        // A broken archive must leave the old content of the target in place.
        Assert.True(File.Exists(patch + "target/old.lua"));
        Assert.True(FileHelper.ExtractFile(patch + "a.zip", patch + "target/"));
        // A good archive replaces the target's content: old.lua is gone, and the entry that climbs
        // out is skipped without failing the whole extraction.
        Assert.Equal([Path.Combine(patch, "target/sub/new.lua")], Directory.GetFiles(patch + "target", "*", SearchOption.AllDirectories));
        Assert.Equal("secret", File.ReadAllText(Path.Combine(_folder, "account.key")));
    }

    [Fact]
    public void ItChoosesAmongItsOwnControlsAndReadsItsOwnKeys()
    {
        var system = new GameObject("Events").AddComponent<EngineApi.EventSystems.EventSystem>();
        var chat = new GameObject("Chat");
        system.SetSelectedGameObject(chat);
        Run("system = E.EventSystems.EventSystem.current system:SetSelectedGameObject(nil)");
        // The script's nil does not clear a selection it does not own, and the script sees that
        // selection as nil.
        Assert.Same(chat, system.currentSelectedGameObject);
        Assert.Equal("nil", Ask("tostring(system.currentSelectedGameObject)"));

        Run("system:SetSelectedGameObject(E.GameObject 'mine')");
        Assert.Equal("mine", Ask("system.currentSelectedGameObject.name"));
        Run("system:SetSelectedGameObject(nil)");
        Assert.Null(system.currentSelectedGameObject);

        Run("field = E.GameObject('field', E.RectTransform):AddComponent(E.UI.InputField) field:ProcessEvent(E.Event.KeyboardEvent 'a')");
        Assert.Equal("a", Ask("field.text"));
        Run("canvas = E.GameObject('c'):AddComponent(E.Canvas) canvas.renderMode = 2");
        Assert.Equal("2true", Ask("canvas.renderMode .. tostring(canvas.rootCanvas == canvas)"));
    }

    [Fact]
    public void WhatItMadeGoesWithIt()
    {
        // One object has no parent and the other hangs under Root, so the reset has to find both.
        Run("E.GameObject 'left behind' box = E.GameObject 'box' box.transform:SetParent(E.GameObject.Find('Canvas/Root').transform, false)");
        LuaManager.Reset();

        Assert.Null(GameObject.Find("left behind"));
        Assert.Equal(0, LuaManager.UiRoot!.childCount);
        Assert.NotNull(GameObject.Find("Program"));
    }

    private static string? Ask(string expression) => LuaManager.scriptHost!.Ask<string>(Text($"return {expression}"), "test");

    private static void Run(string script) => LuaManager.scriptHost!.Ask<object>(Text(script), "test");

    /// <summary>
    /// Sets the two short names as globals ahead of each script, so that the rows can use them.
    /// </summary>
    private static byte[] Text(string script) => System.Text.Encoding.UTF8.GetBytes($"nimbra, E = com.kolvex.nimbra, EngineApi; {script}");
}
