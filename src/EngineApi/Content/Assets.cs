using System.Runtime.CompilerServices;

namespace EngineApi;

/// <summary>Loads textures, fonts, sounds and other assets, each once, by their content path.</summary>
public static class Assets
{
    private static readonly Dictionary<Type, Func<string, Object?>> s_loaders = [];
    private static readonly Dictionary<(Type, string), Object?> s_loaded = [];

    /// <summary>Registers a function that loads another kind of asset; templates can then refer to it by path, too.</summary>
    public static void Register<T>(Func<string, T?> load) where T : Object
    {
        s_loaders[typeof(T)] = load;
        TemplateValues.Register<T>(path => path.Length == 0 ? null : Load<T>(path));
    }

    /// <summary>If there is nothing usable at that path, this is logged, and the result is null or a substitute, such as a checkered texture.</summary>
    public static T? Load<T>(string path) where T : Object => (T?)Load(path, typeof(T));

    /// <summary>Loads an asset whose type is only known at run time, for scripts.</summary>
    public static Object? Load(string path, Type type)
    {
        if (!s_loaded.TryGetValue((type, path), out var asset) || asset is { isDestroyed: true })
        {
            if (!s_loaders.TryGetValue(type, out var load))
            {
                throw new InvalidOperationException($"No loader is registered for {type.Name}.");
            }
            asset = load(path);
            if (asset is not null && asset.name.Length == 0)
            {
                asset.name = Path.GetFileNameWithoutExtension(path);
            }
            s_loaded[(type, path)] = asset;
        }
        return asset;
    }

    /// <summary>Frees the memory of all assets that are no longer used. It takes a moment: call it between scenes.</summary>
    public static void UnloadUnused()
    {
        var loaded = ConvertToWeakReferences();
        GC.Collect();
        foreach (var (key, asset) in loaded)
        {
            if (asset.Target is Object used)
            {
                s_loaded[key] = used;
            }
        }
    }

    /// <summary>Empties the cache, so that changed files are read again.</summary>
    public static void ClearCache()
    {
        s_loaded.Clear();
        Font.ClearCache();
    }

    // A method of its own, so that no reference to an asset is left on the stack.
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static List<((Type, string) Key, WeakReference Asset)> ConvertToWeakReferences()
    {
        var loaded = s_loaded.Where(static entry => entry.Value is not null).Select(static entry => (entry.Key, new WeakReference(entry.Value))).ToList();
        loaded.ForEach(static entry => s_loaded.Remove(entry.Key));
        return loaded;
    }
}
