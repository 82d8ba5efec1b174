/*
 * Starts the UI with its Lua scripts for the tests that derive from it, and gives them helpers to
 * write, open, operate and read panels. The constructor sets the content roots and registers the
 * component types before it creates the script and screen managers, which work with them. A test
 * writes a template and a script into a temporary folder, opens the panel by name through Screens,
 * sends input with Tap or Click, and reads the result with Find, Text or Value. A panel's files
 * have to be written before it is opened.
 */
using Client.App;
using Client.Data;
using Client.Script;
using Client.Tests.Core;
using Client.Ui;
using EngineApi.UI;

namespace Client.Tests.Ui;

/// <summary>The base of tests that open the game's screens with their scripts, or panels that the test writes itself.</summary>
public abstract class ScreenTest : GameTestWithLongFrames
{
    /// <summary>
    /// Each test case gets a folder of its own, so panels with the same name in different tests
    /// don't collide.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("screens-").FullName;

    protected ScreenTest()
    {
        // Both the temporary folder and the game's content are roots, so a test can open its own
        // panels as well as the real ones.
        ContentFiles.SetRoots(_folder, ContentFiles.FindBasePath());
        // Lets templates name the UI components, such as "+ UILuaPanel".
        ComponentTypes.Register(typeof(UIMgr).Assembly);
        Time.maximumDeltaTime = 0.1f;
        ResourcesMgr.EnsureLoaders();
        new GameObject("Scripts").AddComponent<LuaMgr>();
        new GameObject("Program").AddComponent<GameObjectSingleton>();
        Screens = UIMgr.EnsureInstance();
        Game.RunFrames();
    }

    protected UIMgr Screens { get; }

    public override void Dispose()
    {
        // The game is shut down first, and only then is the folder with its content deleted.
        base.Dispose();
        Directory.Delete(_folder, true);
    }

    /// <param name="template">Lines below the panel's object.</param>
    protected void WritePanel(string name, string template = "+ UILuaPanel", string script = "")
    {
        // Nesting in a template is given by indentation, so each line of the argument is moved in
        // by two spaces to belong to the panel's object. The argument itself starts at column 0.
        Write($"UI/Panel/{name}/{name}.template", $"object {name}\n  anchor: stretch\n  {template.ReplaceLineEndings("\n  ")}\n");
        Write($"lua/ui/panels/{name}.lua", $"local P = Panel '{name}'\n{script}\n");
    }

    protected void WriteComponent(string name, string template, string script = "")
    {
        Write($"UI/Component/{name}/{name}.template", $"object {name}\n  size: 40 20\n  {template.ReplaceLineEndings("\n  ")}\n");
        // The script comes after the line that declares C, so it can add functions to it.
        Write($"lua/ui/components/{name}.lua", $"local C = Component '{name}'\n{script}\n");
    }

    protected void Run(string script) => LuaMgr.ins!.Eval(script);

    /// <summary>The value of a script expression, as text.</summary>
    protected string Value(string expression)
    {
        // The value is passed through a global Lua variable, which a later call overwrites.
        Run($"test_value = tostring({expression})");
        return LuaMgr.ins!.luaState!.Get<string>("test_value")!;
    }

    protected void Tap(KeyCode key)
    {
        Game.input.Press(key);
        Game.input.Release(key);
        Game.RunFrames(3);
    }

    /// <summary>
    /// Clicks the centre of the rectangle rather than the transform's position, which is the pivot
    /// and may lie on an edge. The frames afterwards let the click's handlers run.
    /// </summary>
    protected void Click(Component control)
    {
        var position = ((RectTransform)control.transform).TransformPoint(((RectTransform)control.transform).rect.center);
        Game.input.Click(position);
        Game.RunFrames(3);
    }

    /// <summary>
    /// Looks only among the open panels and throws if none has this name. A wrong path fails with a
    /// null reference.
    /// </summary>
    protected T Find<T>(string panel, string path) where T : Component =>
        Screens.activePanelLst.First(open => open.name == panel).transform.Find(path)!.GetComponent<T>()!;

    protected string Text(string panel, string path) => Find<Text>(panel, path).text;

    private void Write(string path, string text)
    {
        var full = Path.Combine(_folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(full)!);
        File.WriteAllText(full, text);
    }
}
