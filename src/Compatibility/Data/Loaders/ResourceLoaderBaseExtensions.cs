namespace Client.Data;

/// <summary>Members of <see cref="ResourceLoaderBase"/> that only other people's scripts use.</summary>
public static class ResourceLoaderBaseExtensions
{
    /// <summary>The folder of packed bundles, for scripts. The game's own bundles are ordinary folders.</summary>
    public const string AssetBundlePreName = "AssetBundles/";

    /// <summary>For lists of dependencies between bundles. The game's own bundles have none: each is complete.</summary>
    public static string? DEP_AB_STREAM_FULL_PATH { get; set; }

    public static string? DEP_AB_WEITEABLE_FULL_PATH { get; set; }

    /// <summary>Does nothing, since no bundle depends on others.</summary>
    public static object? CheckDeps(this ResourceLoaderBase _, string relativePath) => null;

    /// <summary>Reads all templates of a bundle ahead of use.</summary>
    public static void PreLoadAssetBundle(this ResourceLoaderBase loader, string _ab_name)
    {
        for (var steps = loader.PreLoadOverFrames(_ab_name); steps.MoveNext();)
        {
        }
    }

    public static void ForceUnloadAssetBundle(this ResourceLoaderBase loader, string name) => loader.UnloadAssetBundle(name, true);
}
