/*
 * Downloads files for plug-ins and turns them into sprites. LoadImage runs DownloadImage, which
 * has Fetch get the bytes and then decodes them in its callback. Fetch also serves GifImage, and
 * the static s_transfers makes both share one limit on downloads at a time.
 */
using System.Collections;
using EngineApi.UI;

namespace Client.Community;

/// <summary>Fetches a picture and shows it on the image beside it.</summary>
public sealed class ImageLoader : ScriptBehaviour
{
    private const float Seconds = 30;
    private const int MostAtOnce = 4;

    private static readonly List<Transfer> s_transfers = [];

    /// <param name="cachePath">The file is kept there for the plug-in; empty for not at all.</param>
    /// <param name="done">Not called when there is no picture.</param>
    public void LoadImage(string url, string? cachePath, Action? done) => StartCoroutine(DownloadImage(url, cachePath, done));

    /// <summary>Null, and a line in the log, when none comes.</summary>
    internal static IEnumerator Fetch(string url, string? cachePath, Action<byte[]> done)
    {
        // RemoveAll never gives less than 0, so that half is always true and only clears finished
        // transfers before the count. With 4 still running, it tries again next frame.
        while (s_transfers.RemoveAll(static known => known.IsDone) >= 0 && s_transfers.Count >= MostAtOnce)
        {
            yield return null;
        }
        var transfer = new Transfer(url);
        s_transfers.Add(transfer);
        // Set only once a place is free, so waiting for one doesn't use up the 30 seconds.
        var end = Time.unscaledTime + Seconds;
        yield return new WaitUntil(() => transfer.IsDone || Time.unscaledTime > end);
        if (transfer.Bytes is not { } file)
        {
            transfer.Dispose();
            Loger.Log($"Download Error:{transfer.Error}", LogType.Log);
            yield break;
        }
        // Comes before done, so the callback can already find the file at cachePath, unless
        // writing it failed.
        Keep(file, cachePath);
        done(file);
    }

    private IEnumerator DownloadImage(string url, string? cachePath, Action? done) => Fetch(url, cachePath, file =>
    {
        if (PluginPictures.Read(file) is not { } picture)
        {
            Loger.Log($"{url} is no picture", LogType.Log);
            return;
        }
        if (GetComponent<Image>() is { } image)
        {
            image.sprite = Sprite.Create(picture, new Rect(0, 0, picture.width, picture.height), Vector2.zero);
        }
        done?.Invoke();
    });

    private static void Keep(byte[] file, string? cachePath)
    {
        if (string.IsNullOrEmpty(cachePath))
        {
            return;
        }
        // These two exceptions cost only the kept copy: Fetch still goes on to done. Any other
        // ends Fetch before it.
        try
        {
            PluginFolders.CheckRoom(file.Length);
            WholeFile.Write(PluginFolders.Check(cachePath), file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Loger.Log("缓存文件出错" + e.Message, LogType.Log);
        }
    }
}
