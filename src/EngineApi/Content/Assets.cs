namespace EngineApi;

/// <summary>Pictures, fonts, sounds and the like, each loaded once and found by its content path.</summary>
public static class Assets
{
    private static readonly Dictionary<Type, Func<string, Object?>> s_loaders = [];
    private static readonly Dictionary<(Type, string), Object?> s_loaded = [];

    /// <summary>Teaches the engine to load one more kind of asset; templates may then name it by its path too.</summary>
    public static void Register<T>(Func<string, T?> load) where T : Object
    {
        s_loaders[typeof(T)] = load;
        TemplateValues.Register<T>(path => path.Length == 0 ? null : Load<T>(path));
    }

    /// <summary>Null, and one line in the log, when there is nothing usable at that path.</summary>
    public static T? Load<T>(string path) where T : Object
    {
        if (!s_loaded.TryGetValue((typeof(T), path), out var asset) || asset is { isDestroyed: true })
        {
            if (!s_loaders.TryGetValue(typeof(T), out var load))
            {
                throw new InvalidOperationException($"Nothing loads a {typeof(T).Name}.");
            }
            asset = load(path);
            if (asset is not null && asset.name.Length == 0)
            {
                asset.name = Path.GetFileNameWithoutExtension(path);
            }
            s_loaded[(typeof(T), path)] = asset;
        }
        return (T?)asset;
    }

    /// <summary>Forgets all assets, so that changed files are read again.</summary>
    public static void ClearCache() => s_loaded.Clear();
}
