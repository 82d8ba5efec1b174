namespace EngineApi;

/// <summary>Loads and unloads scenes by name. Changes take effect together at the end of the frame.</summary>
public static class SceneManager
{
    private static readonly List<string> s_registeredNames = [];
    private static readonly Dictionary<string, Action> s_builders = [];

    /// <summary>Raised after all objects of a new scene are created, before their first frame.</summary>
    public static event Action<Scene, LoadSceneMode>? sceneLoaded;

    public static event Action<Scene>? sceneUnloaded;

    public static Scene activeScene => Engine.current.scenes.active;

    public static int sceneCount => Engine.current.scenes.loaded.Count;

    public static Scene GetSceneAt(int index) => Engine.current.scenes.loaded[index];

    /// <summary>The oldest loaded scene of this name.</summary>
    public static Scene? GetSceneByName(string name) => Engine.current.scenes.loaded.Find(scene => scene.name == name);

    public static void SetActiveScene(Scene scene) => Engine.current.scenes.active = scene;

    /// <summary>Registers a scene that is built by code. Scenes in files under "scenes/" need no registration.</summary>
    public static void Register(string name, Action build)
    {
        if (s_builders.TryAdd(name, build))
        {
            s_registeredNames.Add(name);
        }
        else
        {
            s_builders[name] = build;
        }
    }

    /// <summary>The scenes that are built by code, in the order of their registration.</summary>
    public static IReadOnlyList<string> names => s_registeredNames;

    public static void LoadScene(string name, LoadSceneMode mode = LoadSceneMode.Single) => LoadSceneAsync(name, mode);

    public static void LoadScene(int index, LoadSceneMode mode = LoadSceneMode.Single) => LoadSceneAsync(s_registeredNames[index], mode);

    public static AsyncOperation LoadSceneAsync(string name, LoadSceneMode mode = LoadSceneMode.Single) =>
        Engine.current.scenes.Load(name, mode);

    /// <summary>Unloads one scene: of several with the same name the oldest.</summary>
    public static AsyncOperation UnloadSceneAsync(string name)
    {
        if (GetSceneByName(name) is { } scene)
        {
            return UnloadSceneAsync(scene);
        }
        Debug.LogWarning($"Scene {name} isn't loaded.");
        return AsyncOperation.Done();
    }

    public static AsyncOperation UnloadSceneAsync(Scene scene) => Engine.current.scenes.Unload(scene);

    public static void MoveToScene(GameObject root, Scene scene)
    {
        root.transform.DetachFromParent();
        root.transform.AttachToParent(null, scene);
        root.RefreshActiveTree();
    }

    internal static int IndexOf(string name) => s_registeredNames.IndexOf(name);

    internal static Action? FindBuilder(string name) =>
        s_builders.GetValueOrDefault(name) ?? (Template.Exists($"scenes/{name}.scene") ? () => Template.Load($"scenes/{name}.scene").Build() : null);

    internal static void RaiseLoaded(Scene scene, LoadSceneMode mode) => SafeInvoker.CallAll(sceneLoaded, scene, mode);

    internal static void RaiseUnloaded(Scene scene) => SafeInvoker.CallAll(sceneUnloaded, scene);

    internal static void ClearListeners()
    {
        sceneLoaded = null;
        sceneUnloaded = null;
    }
}
