namespace Client.Community;

/// <summary>Downloads the newest version of the plug-in before the plug-in starts. If this fails, the installed version starts.</summary>
internal static class PluginUpdate
{
    private static string PluginFolder => Config.PatchPath + "nimbra";

    /// <summary>The previous plug-in, in case the new one doesn't start.</summary>
    private static string PreviousPluginFolder => Config.PatchPath + "nimbra_last";

    private static string VersionFile => Config.DataPath + "plugin.txt";

    /// <summary>Identifies the newest version in <see cref="PluginCrashHistory"/>: the server's host and the version number.</summary>
    public static string NewestPluginName => $"{new Uri(Config.PluginUrl).Host} {Config.PluginConfig?.GetValueOrDefault("version")}";

    /// <param name="force">Downloads the plug-in even if the version is the same, since its files may be damaged.</param>
    public static void StartDownload(bool force, Action done)
    {
        if (!Config.IsOpenUpdate)
        {
            done();
            return;
        }
        try
        {
            var version = Config.PluginConfig!["version"]?.ToString() ?? "";
            if (!force && version == Config.GetFileContent(VersionFile))
            {
                done();
                return;
            }
            var packages = (Dictionary<string, object?>)Config.PluginConfig["resource"]!;
            var package = (Dictionary<string, object?>)packages[DeviceMess.IsArch64() ? "lua_64" : "lua_32"]!;
            Download((string)package["url"]!, (string)package["md5"]!, version, !force, done);
        }
        catch (Exception e) when (e is KeyNotFoundException or InvalidCastException or NullReferenceException or IOException or UnauthorizedAccessException)
        {
            // The server's description of the plug-in may be wrong.
            Loger.LogError(e);
            done();
        }
    }

    /// <summary>
    /// Restores the previous plug-in after the new one has failed to start. The next start downloads the failed version again only if it comes from this
    /// computer, as it does while the player has entered no host for plug-ins: its developer wants to see the error each time.
    /// </summary>
    /// <returns>False if there is no previous plug-in, or it couldn't be restored.</returns>
    public static bool RollBack()
    {
        if (!Directory.Exists(PreviousPluginFolder) || !FileHelper.TryOrLog(static () => Move(PreviousPluginFolder, PluginFolder)))
        {
            return false;
        }
        Debug.LogWarning("The new version of the plug-in failed to start, so the previous one was restored.");
        if (PluginHosts.Chosen.Length == 0)
        {
            FileHelper.TryOrLog(static () => File.Delete(VersionFile));
        }
        return true;
    }

    private static void Move(string from, string to)
    {
        if (Directory.Exists(from))
        {
            FileHelper.DeleteDir(to);
            Directory.Move(from, to);
        }
    }

    private static void Download(string url, string md5, string version, bool backsUpInstalled, Action done)
    {
        if (!PluginHosts.IsSafe(url))
        {
            Loger.LogError($"Refused to download {url}: plug-ins require HTTPS.");
            done();
            return;
        }
        var downloader = AssetDownloadManager.Create();
        var file = Config.CachePath + "nimbra_lua.zip";
        // The installed plug-in could block its successor with a folder of this name.
        if (Directory.Exists(file))
        {
            FileHelper.DeleteDir(file);
        }
        downloader.DownloadAsset(url, file, md5, null, isDownloaded =>
        {
            AssetDownloadManager.Remove(downloader);
            using var work = PluginCrashHistory.MarkRiskyWork();
            var newFolder = PluginFolder + "_new";
            if (isDownloaded && FileHelper.ExtractFile(file, newFolder))
            {
                FileHelper.TryOrLog(() => Install(newFolder, version, backsUpInstalled));
            }
            done();
        });
    }

    private static void Install(string newFolder, string version, bool backsUpInstalled)
    {
        if (backsUpInstalled)
        {
            Move(PluginFolder, PreviousPluginFolder);
        }
        Move(newFolder, PluginFolder);
        AtomicFile.Write(VersionFile, version);
    }
}
