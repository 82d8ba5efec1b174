using System.Collections;
using Client.Data;
using Client.Ui;

namespace Client.App;

/// <summary>The scenes before the hub, which all show the title's island.</summary>
internal static class StartupScenes
{
    public const string FirstScene = "FirstScene";

    public static void Register()
    {
        SceneManager.Register(FirstScene, static () =>
        {
            var film = new GameObject("Splash").AddComponent<SplashFilm>();
            // Seconds: the video's length, and the remaining time from which on players can skip it.
            (film.destroy, film.jump_sec) = (3.3f, 2.8f);
            // Comes first, since an error in the video mustn't keep the rest from loading.
            film.StartCoroutine(LoadBehindIntro());
            film.ShowFirstFrame();
        });
        SceneManager.Register("HotUpdate", Build<SceneHotUpdateIns>);
    }

    /// <summary>Loads scripts and island, which takes a while, once the intro video's first frame is on the screen.</summary>
    private static IEnumerator LoadBehindIntro()
    {
        yield return new WaitForEndOfFrame();
        yield return null;
        Build<SceneFirstSceneIns>();
    }

    private static void Build<T>() where T : Component
    {
        new GameObject("Services").AddComponent<GameServices>().gameObject.AddComponent<T>();
        TitleScene.Build();
    }
}
