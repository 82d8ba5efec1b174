using Client.Data;
using Client.Maps;

namespace Client.Net;

/// <summary>Functions of <see cref="Patcher"/> that only other people's scripts call.</summary>
public static class PatcherExtensions
{
    /// <summary>Whether a change of this file requires a restart. Only for scripts: the game itself restarts for every update.</summary>
    public static bool ForceCheckMD5(string? path) =>
        path is not null && new[] { "/lua/lua", "fsfirm", "AssetBundles/AssetBundles", "/engine/" }.Any(part => path.Contains(part, StringComparison.Ordinal));

    /// <summary>Sets <see cref="Patcher.LastErrorStr"/> to the text, or to nothing after a connection error.</summary>
    public static void MakeLastError(int code, string text) => Patcher.LastErrorStr = code == 2 ? "" : text;

    /// <summary>The first two numbers of the version.</summary>
    public static string GetVersionWebPre() => ClientVersions.Current is { } version ? $"{version.MainVersion}.{version.SubVersion}" : "x.x";

    public static void GotoInstallURL(this Patcher _, string address)
    {
        Application.OpenURL(address);
        Application.Quit();
    }

    public static void CheckSaveVersionInfo(this Patcher _) => ClientVersions.Save();

    /// <summary>Removes all updates and caches. The player's maps and settings stay.</summary>
    public static void RepairClient(this Patcher _, bool quiet)
    {
        LocalStorageMgr.DeleteCacheRootDirectory();
        LocalCacheMgr.DeleteRootDirectory();
        if (!quiet)
        {
            Patcher.FireEvent("RepairClientDone");
        }
        UpdateSelection.Reset();
        DevConfig.WillRebotClient |= UpdateSelection.Current is not null;
    }
}
