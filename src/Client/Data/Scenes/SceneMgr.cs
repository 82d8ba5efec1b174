namespace Client.Data;

/// <summary>Changes scenes by name, or by the number in the scene table.</summary>
public static class SceneMgr
{
    public static void LoadLevel(string name) => LoadLevelAsync(name);

    public static AsyncOperation LoadLevelAsync(string name) => SceneManager.LoadSceneAsync(name);

    public static void LoadLevelAdditive(string name) => LoadLevelAdditiveAsync(name);

    public static AsyncOperation LoadLevelAdditiveAsync(string name) => SceneManager.LoadSceneAsync(name, LoadSceneMode.Additive);

    public static AsyncOperation UnloadLevel(string name) => SceneManager.UnloadSceneAsync(name);

    public static void LoadLevel(int index) => LoadLevelAsync(index);

    /// <summary>Null for a number that isn't in the table. For such a number, the other methods do nothing.</summary>
    public static AsyncOperation? LoadLevelAsync(int index) => GetSceneName(index) is { } name ? LoadLevelAsync(name) : null;

    public static void LoadLevelAdditive(int index) => LoadLevelAdditiveAsync(index);

    public static AsyncOperation? LoadLevelAdditiveAsync(int index) => GetSceneName(index) is { } name ? LoadLevelAdditiveAsync(name) : null;

    public static AsyncOperation? UnloadLevel(int index) => GetSceneName(index) is { } name ? UnloadLevel(name) : null;

    private static string? GetSceneName(int index)
    {
        var loader = ConfigLoader.ins;
        var name = loader == null ? null : loader.GetConfig<ConfigScene>()?.GetSceneName(index);
        if (string.IsNullOrEmpty(name))
        {
            // Means that no scene has this number.
            Debug.LogError("error scene loaded:" + index);
            return null;
        }
        return name;
    }
}
