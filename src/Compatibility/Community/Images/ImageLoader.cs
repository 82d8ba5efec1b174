using System.Collections;
using EngineApi.UI;

namespace Client.Community;

/// <summary>Downloads an image and shows it on the image component of its object.</summary>
public sealed class ImageLoader : ScriptBehaviour
{
    private const float TimeoutSeconds = 30;
    private const int MaxConcurrentDownloads = 4;

    /// <summary>Hardly any image that plug-ins can show is larger.</summary>
    private const int MaxFileBytes = 16 << 20;

    private static int s_running;

    /// <param name="cachePath">Where the file is stored for the plug-in; empty to not store it.</param>
    /// <param name="done">Only called if the download is an image.</param>
    public void LoadImage(string url, string? cachePath, Action? done) => StartCoroutine(DownloadImage(url, cachePath, done));

    /// <summary>Downloads a file and uses it, or logs why it can't. Files may be large, so a download counts as running until its file was used.</summary>
    internal static IEnumerator Fetch(string url, string? cachePath, Func<byte[], IEnumerator?> use)
    {
        while (s_running >= MaxConcurrentDownloads)
        {
            yield return null;
        }
        s_running++;
        using var download = new FileDownload(url, MaxFileBytes);
        try
        {
            var end = Time.unscaledTime + TimeoutSeconds;
            yield return new WaitUntil(() => download.IsDone || Time.unscaledTime > end);
            if (download.Bytes is not { } file)
            {
                Loger.Log($"Download Error:{download.Error}", LogType.Log);
                yield break;
            }
            SaveToCache(file, cachePath);
            yield return use(file);
        }
        finally
        {
            s_running--;
        }
    }

    private IEnumerator DownloadImage(string url, string? cachePath, Action? done) => Fetch(url, cachePath, file =>
    {
        if (PluginImages.Read(file) is not { } texture)
        {
            Loger.Log($"{url} is not an image", LogType.Log);
            return null;
        }
        if (GetComponent<Image>() is { } image)
        {
            image.sprite = Sprite.Create(texture, new Rect(0, 0, texture.width, texture.height), Vector2.zero);
        }
        done?.Invoke();
        return null;
    });

    private static void SaveToCache(byte[] file, string? cachePath)
    {
        if (string.IsNullOrEmpty(cachePath))
        {
            return;
        }
        try
        {
            PluginFolders.CheckQuota(file.Length);
            AtomicFile.Write(PluginFolders.GetCheckedPath(cachePath), file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // In English: "Error while caching the file".
            Loger.Log("缓存文件出错" + e.Message, LogType.Log);
        }
    }
}
