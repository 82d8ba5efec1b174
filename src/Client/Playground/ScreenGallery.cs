using Client.App;
using Client.Data;
using Client.Net;
using Client.Script;
using Client.Sdk;
using Client.Ui;

namespace Client.Playground;

/// <summary>Scenes that show the game's screens, driven by scripts in content/lua/playground.</summary>
internal static class ScreenGallery
{
    [PlaygroundScene("screens", "Start, mode menu, settings, dialogs, toasts and loading, without a game behind them.")]
    private static void Build() => Build("screens");

    [PlaygroundScene("adverts", "A demo ad provider: an ad for three seconds, and one coin as a reward.")]
    private static void BuildAdverts()
    {
        Build("adverts");
        DemoAdverts.AddTo((DesktopPlatform)IPlatformLibrary.Live);
        // Scripts only get answers from the platform library after this.
        SDKButtJoint.Instance.Init("1", "Playground", "1", "1", "");
    }

    [PlaygroundScene("helpers", "Script functions for screens: numbers, fades, movement, grey images, taps.")]
    private static void BuildHelpers()
    {
        Build("helpers");
        Template.Load("UI/helpers.template").Instantiate().name = "Helpers";
    }

    private static void Build(string script)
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

        protected override void Start() => Invoke(nameof(Open), 0.1f);

        private void Open()
        {
            LuaMgr.TryEvalLuaScript($"require 'playground/{Script}'");
        }
    }
}
