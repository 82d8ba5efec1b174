namespace EngineApi;

/// <summary>A scene, with its root objects in order.</summary>
public sealed class Scene(string name)
{
    public string name { get; } = name;

    public bool isLoaded { get; internal set; }

    /// <summary>Its index in <see cref="SceneManager.names"/>; -1 if it comes from a file.</summary>
    public int buildIndex => SceneManager.IndexOf(name);

    public int rootCount => roots.Count;

    internal List<Transform> roots { get; } = [];

    public GameObject[] GetRootGameObjects() => [.. roots.Select(root => root.gameObject)];

    internal void Add(Transform root) => roots.Add(root);

    internal void Clear()
    {
        isLoaded = false;
        while (roots.Count > 0)
        {
            roots[^1].gameObject.DestroyNow();
        }
    }
}
