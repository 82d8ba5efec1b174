using System.Collections;

namespace Client.Data;

/// <summary>
/// Loads one kind of asset by the names that scripts and maps know: a folder ("bundle") that is unloaded as a whole, and the path of a file in it,
/// including the folder. Both are relative to the loader's folder in the content; files of updates take precedence over the game's own.
/// </summary>
public abstract class ResourceLoaderBase : ScriptBehaviour
{
    /// <summary>The prefix of content paths in log messages.</summary>
    public const string AssetPreName = "Content/";

    /// <summary>Below the writable folder: files that updates have brought.</summary>
    public const string PatchPath = "Patch3/";

    private readonly Dictionary<string, Dictionary<(Type, string), Object>> _bundles = [];

    public static string WriteablePath => Application.persistentDataPath + "/";

    public static string PackagedAssetsPath => Application.dataPath + "/";

    /// <summary>The folder of the update in use, below <see cref="PatchPath"/>; empty without one.</summary>
    internal static string PatchInUse { get; set; } = "";

    /// <summary>Files of updates, which take precedence over those in <see cref="PackagedAssetsPath"/>.</summary>
    public static string PatchedAssetsPath => Path.Combine(WriteablePath + PatchPath, PatchInUse, "Content");

    public virtual string GetAssetPathPreName() => "";

    /// <summary>Unloads everything at the end of the loader's life.</summary>
    public virtual void Destroy() => RemoveAllAssetbundles(true);

    /// <summary>Releases all loaded assets; those that are still in use stay alive through their users.</summary>
    public virtual void UnloadUnusedAssets() => RemoveAllAssetbundles(false);

    /// <summary>Loaders can override it to load frequently used assets ahead of use.</summary>
    public virtual void LazyInit()
    {
    }

    /// <summary>A coroutine that reads all templates of a bundle ahead of use, one in each frame, so that no frame takes long.</summary>
    public IEnumerator PreLoadOverFrames(string bundle)
    {
        foreach (var path in ContentFiles.List(GetAssetPathPreName() + bundle, ".template"))
        {
            Load<GameObject>(bundle, path[GetAssetPathPreName().Length..]);
            yield return new WaitForEndOfFrame();
        }
    }

    public virtual void Unload(bool force) => RemoveAllAssetbundles(force);

    /// <summary>Unloads all bundles; with force, it also destroys assets that are still in use.</summary>
    public virtual void RemoveAllAssetbundles(bool force)
    {
        foreach (var name in _bundles.Keys.ToArray())
        {
            UnloadAssetBundle(name, force);
        }
    }

    /// <summary>A coroutine for the end of a scene.</summary>
    public virtual IEnumerator UnloadScene()
    {
        RemoveAllAssetbundles(true);
        yield return null;
    }

    public void UnloadAssetBundle(string name) => UnloadAssetBundle(name, false);

    public void UnloadAssetBundle(string name, bool force)
    {
        if (_bundles.Remove(name.ToLowerInvariant(), out var assets) && force)
        {
            foreach (var asset in assets.Values)
            {
                DestroyImmediate(asset);
            }
        }
    }

    /// <summary>Null, with a line in the log unless errors are ignored, when there is no such asset.</summary>
    public T? Load<T>(string _ab_name, string _asset_name, bool ignore_error = false) where T : Object
    {
        var bundle = _ab_name.ToLowerInvariant();
        if (_bundles.TryGetValue(bundle, out var assets) && assets.TryGetValue((typeof(T), _asset_name), out var known) && known != null)
        {
            return (T)known;
        }
        var path = GetAssetPathPreName() + _asset_name;
        if (!ContentFiles.Exists(path))
        {
            if (!ignore_error)
            {
                Debug.LogError("can not find asset " + AssetPreName + path);
            }
            return null;
        }
        var asset = typeof(T) == typeof(GameObject) ? Template.Load(path).prototype as T : Assets.Load<T>(path);
        if (asset != null)
        {
            if (assets is null)
            {
                _bundles[bundle] = assets = [];
            }
            assets[(typeof(T), _asset_name)] = asset;
        }
        return asset;
    }

    /// <summary>A copy of a template in the scene.</summary>
    public T? LoadAndInstantiate<T>(string folder, string asset_name, Transform? parent = null, bool world_position_stay = false) where T : Object =>
        Load<T>(folder, asset_name) is { } template ? Instantiate(template, parent, world_position_stay) : null;

    protected override void OnDestroy() => Destroy();
}
