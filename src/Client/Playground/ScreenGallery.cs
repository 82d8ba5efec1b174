/*
 * Sets up what the screens need without a match, then runs one line of Lua that opens them. Both
 * scenes go through Build(string), which creates the loaders, script manager, UI manager and title
 * scene before the Opener that starts the script.
 */
using Client.App;
using Client.Data;
using Client.Net;
using Client.Script;
using Client.Ui;

namespace Client.Playground;

/// <summary>Scenes that show the game's screens, driven by scripts in content/lua/playground.</summary>
internal static class ScreenGallery
{
    [PlaygroundScene("screens", "Start, mode menu, settings, dialogs, toasts and loading, without a game behind them.")]
    private static void Build() => Build("require 'playground/screens'");

    [PlaygroundScene("helpers", "Script functions for screens: numbers, fades, movement, grey images, taps.")]
    private static void BuildHelpers()
    {
        Build("require 'playground/helpers'");
        // Instantiated after Build but still before the script runs, because the Opener waits
        // first.
        Template.Load("UI/helpers.template").Instantiate().name = "Helpers";
    }

    internal static void Build(string script)
    {
        ResourcesMgr.EnsureLoaders();
        new GameObject("Scripts").AddComponent<LuaMgr>();
        new GameObject("Program", typeof(MainThread)).AddComponent<GameObjectSingleton>();
        UIMgr.EnsureInstance();
        TitleScene.Build();
        new GameObject("Opener").AddComponent<Opener>().Script = script;
    }

    private sealed class Opener : ScriptBehaviour
    {
        public string Script { get; set; } = "";

        /// <summary>
        /// Build sets Script right after adding the component, so it is there before Start. Invoke
        /// finds Open by its name.
        /// </summary>
        protected override void Start() => Invoke(nameof(Open), 0.1f);

        private void Open() => LuaMgr.TryEvalLuaScript(Script);
    }
}
