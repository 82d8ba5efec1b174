using System.Globalization;

namespace Client.Community;

/// <summary>Downloads the lists of log servers and gateways, and the record of the newest plug-in. If a download fails, the last copy is used.</summary>
internal sealed class RemoteConfig
{
    private readonly AssetDownloadManager _downloader = AssetDownloadManager.Create();

    public void Fetch(string? appId, Action<bool>? done)
    {
        Config.game_appId = appId;
        void End(bool isOk)
        {
            AssetDownloadManager.Remove(_downloader);
            done?.Invoke(isOk);
        }
        FetchServers(isOk =>
        {
            if (isOk)
            {
                FetchPlugin(End);
            }
            else
            {
                End(false);
            }
        });
    }

    private void FetchServers(Action<bool> done)
    {
        var start = Report.GetMillisecondTime(0);
        Report.Send(1003, "NimReconfigStart");
        FetchJson(Config.ServerUrl, Config.DataPath + Config.ServerFile, isDownloaded => done(TryApply(1004, "NimReconfigError", () =>
        {
            var text = Config.GetFileContent(Config.DataPath + Config.ServerFile);
            var record = ParseObject(text);
            (Config.GateConfig, Config.LogConfig, Config.ServerConfig) = ((record["gateway"] as List<object?>)?.ToArray(), record["tlog"] as List<object?>, text);
            if (isDownloaded && LuaManager.scriptHost is null)
            {
                // Only after a new download, while no plug-in runs: a plug-in could edit the copy on the disk, or choose another host, to open more ports.
                PluginNetwork.AllowPorts((Config.GateConfig ?? []).Concat(Config.LogConfig ?? []).OfType<Dictionary<string, object?>>()
                    .Select(static server => server.GetValueOrDefault("port")).OfType<long>().Select(static port => (int)port));
            }
            Report.ReleaseReports();
            if (isDownloaded)
            {
                Report.Send(1005, "NimReconfigFinish", "NimReconfig_duration", FormatMillisecondsSince(start));
            }
            else
            {
                // The text says that the file can't be parsed, but it couldn't be downloaded.
                Report.Send(1004, "NimReconfigError", "Error_type", "server配置解析失败");
            }
        })));
    }

    private void FetchPlugin(Action<bool> done)
    {
        var start = Report.GetMillisecondTime(0);
        Report.Send(1006, "NimReFrameStart");
        FetchJson(Config.PluginUrl, Config.DataPath + Config.PluginFile, isDownloaded => done(TryApply(1007, "NimReFrameError", () =>
        {
            Config.PluginConfig = ParseObject(Config.GetFileContent(Config.DataPath + Config.PluginFile))["nimbra_plugin"] as Dictionary<string, object?>;
            if (isDownloaded)
            {
                Report.Send(1008, "NimReFrameFinish", "NimReconfig_duration", FormatMillisecondsSince(start));
            }
            else
            {
                // "Error while downloading the framework's settings."
                Report.Send(1007, "NimReFrameError", "Error_type", "下载框架配置文件错误");
            }
        })));
    }

    internal static string FormatMillisecondsSince(long start) => Report.GetMillisecondTime(start).ToString(CultureInfo.InvariantCulture);

    private static Dictionary<string, object?> ParseObject(string text) =>
        PluginJson.Parse(text) as Dictionary<string, object?> ?? throw new InvalidDataException("the response isn't a JSON object");

    private static bool TryApply(int errorId, string errorName, Action apply)
    {
        try
        {
            apply();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException or KeyNotFoundException)
        {
            Report.Send(errorId, errorName, "Error_type", e.ToString());
            Loger.LogError(e);
            return false;
        }
    }

    /// <summary>Downloads a file. The existing copy stays until the new one is complete.</summary>
    private void FetchJson(string url, string path, Action<bool> done)
    {
        var temporaryPath = path + "_tmp";
        // DeleteDir deletes files, too.
        FileHelper.DeleteDir(temporaryPath);
        if (Directory.Exists(path))
        {
            FileHelper.DeleteDir(path);
        }
        _downloader.DownloadAsset(url, temporaryPath, null, null, isDownloaded =>
            done(isDownloaded && FileHelper.TryOrLog(() => AtomicFile.Write(path, File.ReadAllBytes(temporaryPath)))));
    }
}
