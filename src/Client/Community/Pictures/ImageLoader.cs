using System.Collections;
using Client.Net;
using EngineApi.UI;

namespace Client.Community;

/// <summary>Fetches a picture and shows it on the image beside it.</summary>
[Spare]
public sealed class ImageLoader : ScriptBehaviour
{
    private const float Seconds = 30;
    private const int MostAtOnce = 4;

    private static readonly List<WebRequest> s_requests = [];

    /// <param name="cachePath">The file is kept there for the plug-in; empty for not at all.</param>
    /// <param name="done">Not called when there is no picture.</param>
    public void LoadImage(string url, string? cachePath, Action? done) => StartCoroutine(DownloadImage(url, cachePath, done));

    /// <summary>Null, and a line in the log, when none comes.</summary>
    internal static IEnumerator Fetch(string url, string? cachePath, Action<byte[]> done)
    {
        while (s_requests.RemoveAll(static known => known.isDone) >= 0 && s_requests.Count >= MostAtOnce)
        {
            yield return null;
        }
        var request = WebRequest.Get(url, Seconds);
        s_requests.Add(request);
        yield return request;
        if (!request.isOk)
        {
            Loger.Log($"Download Error:{(request.error.Length > 0 ? request.error : request.code)}", LogType.Log);
            yield break;
        }
        Keep(request.bytes, cachePath);
        done(request.bytes);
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
