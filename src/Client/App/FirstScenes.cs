/*
 * Registers a builder for each scene, which creates the services object with the scene's own
 * component on it, then builds the title.
 */
using Client.Data;
using Client.Ui;

namespace Client.App;

/// <summary>The scenes before the home hub: all stand on the title's island.</summary>
internal static class FirstScenes
{
    public const string First = "FirstScene";

    public static void Register()
    {
        SceneManager.Register(First, static () =>
        {
            Build<SceneFirstSceneIns>();
            var film = new GameObject("Splash").AddComponent<SplashFilm>();
            (film.destroy, film.jump_sec) = (3.1f, 2.6f);
        });
        SceneManager.Register("HotUpdate", Build<SceneHotUpdateIns>);
    }

    private static void Build<T>() where T : Component
    {
        // GameServices is added before T, so its Awake has ensured the persistent objects by the
        // time T awakes.
        new GameObject("Services").AddComponent<GameServices>().gameObject.AddComponent<T>();
        TitleScene.Build();
    }
}
