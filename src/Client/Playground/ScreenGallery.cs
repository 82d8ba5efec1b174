using Client.Core;
using Client.Data;
using Client.Script;
using Client.Ui;

namespace Client.Playground;

/// <summary>A walk through the screens: content/lua/playground/screens.lua.</summary>
internal static class ScreenGallery
{
    [PlaygroundScene("screens", "start, mode menu, settings, dialogs, toasts and loading, without a game behind them")]
    private static void Build()
    {
        ResourcesMgr.Ensure();
        new GameObject("Scripts").AddComponent<LuaMgr>();
        new GameObject("Program").AddComponent<GameObjectSingleton>();
        UIMgr.Ensure();
        TitleScene.Build();
        new GameObject("Opener").AddComponent<Opener>();
    }

    private sealed class Opener : ScriptBehaviour
    {
        protected override void Start() => Invoke(nameof(Open), 0.1f);

        private void Open()
        {
            LuaMgr.TryEvalLuaScript("require 'playground/screens'");
        }
    }
}
