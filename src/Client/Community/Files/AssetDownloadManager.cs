using System.Security.Cryptography;
using EngineApi.Lua;

namespace Client.Community;

/// <summary>Receives the progress of a download, 0 to 1.</summary>
public delegate void AssetDownloadProgressBack(float progress);

/// <summary>
/// Downloads files for plug-ins, a few at a time. Each is tried several times at the first host, then at the second. Its result is reported once.
/// </summary>
public sealed class AssetDownloadManager : ScriptBehaviour
{
    private const float CheckInterval = 0.125f;
    private const float ProgressLogInterval = 5;

    /// <summary>The limit for all instances together, since each file is kept in memory until it is complete.</summary>
    private const int MaxConcurrentDownloads = 4;

    /// <summary>Seconds between two attempts.</summary>
    private const float RetryDelay = 0.5f;

    private sealed class Item(string url, string savePath, string? md5, AssetDownloadProgressBack? progress, Action<bool>? finished)
    {
        public string Url { get; set; } = url;

        public string SavePath { get; } = savePath;

        public string? Md5 { get; } = md5;

        public AssetDownloadProgressBack? Progress { get; } = progress;

        public Action<bool>? Finished { get; } = finished;

        public int Attempts { get; set; }

        public bool IsAtSecondHost { get; set; }

        public FileDownload? Download { get; set; }

        public double NextCheckAt { get; set; }

        public float LastProgress { get; set; }

        /// <summary>Counted from the start of the attempt or, with <see cref="Config.AssetDownloadTimeOutState"/>, from its last progress.</summary>
        public float SecondsTowardsTimeout { get; set; }

        /// <summary>Seconds since the progress was logged.</summary>
        public float SecondsSinceProgressLog { get; set; }
    }

    private static int s_activeCount;

    private readonly Queue<Item> _waiting = [];
    private readonly List<Item> _active = [];

    /// <summary>The game doesn't use this property and the next one: plug-ins store values in them.</summary>
    public LuaCallback? OnFinishLuaCallback { get; set; } = new();

    public string? _ServerURL { get; set; } = "";

    /// <summary>Creates an instance that outlives scenes.</summary>
    public static AssetDownloadManager Create()
    {
        var holder = new GameObject(nameof(AssetDownloadManager));
        DontDestroyOnLoad(holder);
        return holder.AddComponent<AssetDownloadManager>();
    }

    /// <summary>Cancels the downloads. Those that haven't finished get no callback.</summary>
    public static void Remove(AssetDownloadManager? downloader)
    {
        if (downloader != null)
        {
            Destroy(downloader.gameObject);
        }
    }

    public static string GetMd5(string path)
    {
        using var file = File.OpenRead(PluginFolders.GetCheckedPath(path));
        return Convert.ToHexStringLower(MD5.HashData(file));
    }

    public void DownloadAsset(string? url, string? savePath, string? md5, AssetDownloadProgressBack? progress, Action<bool>? finished) =>
        RequestLoad(url, savePath, md5, progress, finished);

    /// <param name="md5">Null accepts any file, also an existing one.</param>
    /// <param name="finished">May be called at once. Never called without a URL or path, or if the same download is already under way.</param>
    public void RequestLoad(string? url, string? savePath, string? md5, AssetDownloadProgressBack? progress, Action<bool>? finished)
    {
        if (string.IsNullOrEmpty(url) || string.IsNullOrEmpty(savePath))
        {
            return;
        }
        savePath = PluginFolders.GetCheckedPath(savePath);
        if (File.Exists(savePath))
        {
            // "The file already exists."
            Loger.Log(" 下载 文件已经存在  " + savePath, LogType.Log);
            if (md5 is null || string.Equals(md5, GetMd5(savePath), StringComparison.OrdinalIgnoreCase))
            {
                // "The local file has the same MD5; no download is needed."
                Loger.Log("要下载的文件 MD5 与本地文件相同  无需下载" + savePath, LogType.Log);
                finished?.Invoke(true);
                return;
            }
            File.Delete(savePath);
        }
        if (_waiting.Concat(_active).Any(known => known.Url == url && known.SavePath == savePath))
        {
            // "The file is already in the list of downloads."
            Loger.Log("要下载的文件 已在下载列表  无需再次下载 " + url, LogType.Log);
            return;
        }
        _waiting.Enqueue(new Item(url, savePath, md5, progress, finished));
    }

    [LuaName("Update")]
    public void UpdateDownloads()
    {
        // The setting is one less than the number of downloads that may run at a time.
        if (_active.Count <= Config.AssetDownloadParallelNum && s_activeCount < MaxConcurrentDownloads && _waiting.TryDequeue(out var next))
        {
            s_activeCount++;
            _active.Add(next);
        }
        foreach (var item in _active.ToArray())
        {
            if (Time.unscaledTime >= item.NextCheckAt && UpdateItem(item) is { } isOk)
            {
                s_activeCount--;
                _active.Remove(item);
                item.Finished?.Invoke(isOk);
                return;
            }
        }
    }

    protected override void Update()
    {
        if (_active.Count > 0 || _waiting.Count > 0)
        {
            UpdateDownloads();
        }
    }

    protected override void OnDestroy()
    {
        _active.ForEach(static item => item.Download?.Dispose());
        s_activeCount -= _active.Count;
        _active.Clear();
        _waiting.Clear();
    }

    /// <summary>Whether the download has succeeded; null until that is decided.</summary>
    private static bool? UpdateItem(Item item)
    {
        item.NextCheckAt = Time.unscaledTime + CheckInterval;
        if (item.Download is not { } download)
        {
            return StartAttempt(item) ? null : false;
        }
        // Read before the progress: if the download ended in between, its full progress would never be reported.
        var isDone = download.IsDone;
        item.Progress?.Invoke(download.Progress);
        item.SecondsSinceProgressLog += CheckInterval;
        if (item.SecondsSinceProgressLog > ProgressLogInterval)
        {
            // "Progress."
            Loger.Log($"URL = {item.Url} 进度 = {download.Progress}", LogType.Log);
            item.SecondsSinceProgressLog = 0;
        }
        if (!isDone)
        {
            item.SecondsTowardsTimeout = Config.AssetDownloadTimeOutState && download.Progress != item.LastProgress ? 0
                : item.SecondsTowardsTimeout + CheckInterval;
            item.LastProgress = download.Progress;
            if (item.SecondsTowardsTimeout < Config.AssetDownloadTimeOutValue)
            {
                return null;
            }
            // "The download timed out."
            Loger.LogError($"下载链接超时 ： {item.SavePath}  url: {item.Url}");
        }
        if (!isDone || download.Bytes is null)
        {
            Loger.LogError($"AssetDownload Error {download.Error}  url = {item.Url}");
        }
        else if (Save(item, download.Bytes))
        {
            return true;
        }
        download.Dispose();
        item.Download = null;
        item.NextCheckAt = Time.unscaledTime + RetryDelay;
        return null;
    }

    /// <summary>Begins the next attempt; false if there is no host left to try.</summary>
    private static bool StartAttempt(Item item)
    {
        if (item.Attempts >= Config.AssetDownloadAUTO_RETRY_COUNT)
        {
            var (first, second) = (Config.AssetDownloadCDNUrl_1, Config.AssetDownloadCDNUrl_2);
            if (item.IsAtSecondHost || string.IsNullOrEmpty(first) || string.IsNullOrEmpty(second) || !item.Url.Contains(first))
            {
                // "The download failed from both hosts."
                Loger.LogError($"资源下载两次 CDN 地址都失败  {item.SavePath}  url :{item.Url}");
                return false;
            }
            (item.Url, item.IsAtSecondHost, item.Attempts) = (item.Url.Replace(first, second), true, 0);
            // "The download failed three times; trying the other host."
            Loger.LogError($"资源下载3次失败 尝试替换 CDN 地址 重新下载 {item.SavePath}  url :{item.Url}");
        }
        item.Attempts++;
        (item.LastProgress, item.SecondsTowardsTimeout, item.SecondsSinceProgressLog) = (0, 0, 0);
        item.Download = new FileDownload(item.Url);
        return true;
    }

    private static bool Save(Item item, byte[] bytes)
    {
        if (item.Md5 is not null && !string.Equals(item.Md5, Convert.ToHexStringLower(MD5.HashData(bytes)), StringComparison.OrdinalIgnoreCase))
        {
            // "The download failed: the file's MD5 doesn't match. Trying again."
            Loger.LogError("下载失败 服务器文件md5码 不匹配  即将再次下载 " + item.SavePath);
            return false;
        }
        try
        {
            PluginFolders.CheckQuota(bytes.Length);
            AtomicFile.Write(item.SavePath, bytes);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Loger.LogError(e);
            return false;
        }
    }
}
