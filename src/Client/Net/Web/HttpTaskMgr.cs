using System.Collections;
using Client.Core;
using Client.Data;
using Client.Maps;
using EngineApi.Lua;

namespace Client.Net;

/// <summary>Downloads texts, images and maps for scripts and screens. Each callback is called at most once, on the main thread.</summary>
public sealed class HttpTaskMgr : SceneSingleton<HttpTaskMgr>
{
    private static readonly Vector2 s_center = new(0.5f, 0.5f);

    private bool _isBusy;

    /// <summary>Has no effect, and is kept for scripts that set it.</summary>
    public bool useMultiThread;

    /// <summary>Requests that are sent one after the other.</summary>
    [NotCloned] public Queue<HttpTask> _queue { get; } = [];

    /// <summary>Queues a request; the text is empty when it fails.</summary>
    public void AddTask(string url, VoidFuncString cb) =>
        AddTask2(url.StartsWith("http", StringComparison.Ordinal) ? url : "http://" + url, (text, _) => cb(text));

    /// <summary>Queues a request to exactly this address; the callback also gets the HTTP status, 0 without a response.</summary>
    public void AddTask2(string url, VoidFunc2<string, int> cb) => _queue.Enqueue(new(url, cb));

    /// <summary>Sends a request at once, in parallel to all others; the text is empty when it fails.</summary>
    public void AddTaskMulti(string url, VoidFuncString cb)
    {
        if (!string.IsNullOrEmpty(url) && cb is not null)
        {
            StartCoroutine(FetchText(AddScheme(url), cb));
        }
    }

    /// <summary>Gets an image from the cache, or downloads it. If the download fails, the function is called without arguments.</summary>
    public void AddTaskMultiSprite(string url, string fileName, LuaFunction? cb) => FetchSpriteInNextFrame(url, fileName, WrapCallback(cb));

    /// <summary>For the game's own code: the callback is only called after a success.</summary>
    [LuaHide]
    public void AddTaskMultiSprite(string url, string fileName, Action<Sprite> cb) => FetchSpriteInNextFrame(url, fileName, sprite =>
    {
        if (sprite is not null)
        {
            cb(sprite);
        }
    });

    /// <summary>For a cached image, the callback is called before this returns. Width and height must be above 0, but have no other effect.</summary>
    public void AddTaskMultiSpriteSync(string url, string fileName, int width, int height, LuaFunction? cb)
    {
        if (width > 0 && height > 0)
        {
            FetchSprite(url, fileName, WrapCallback(cb));
        }
    }

    /// <summary>Downloads a map and saves it; the callback gets its id, or an empty text when that fails.</summary>
    public void DownLoadMap(string mapId, VoidFuncString cb)
    {
        if (!string.IsNullOrEmpty(mapId) && cb is not null)
        {
            StartCoroutine(MapHttpTask.Download(mapId, json => cb(Serializable.Map.IsMapJson(json) ? mapId : ""), () => cb(""), isQuiet: true));
        }
    }

    protected override void Update()
    {
        if (!_isBusy && _queue.TryDequeue(out var task))
        {
            _isBusy = true;
            StartCoroutine(Run(task));
        }
    }

    private static string AddScheme(string url) =>
        url.StartsWith("https://", StringComparison.Ordinal) || url.StartsWith("http://", StringComparison.Ordinal) ? url : "http://" + url;

    /// <summary>Releases the function after its only call.</summary>
    private static Action<Sprite?>? WrapCallback(LuaFunction? cb) => cb is null ? null : sprite =>
    {
        using (cb)
        {
            cb.TryCall(sprite is null ? [] : [LuaArgument.Of(sprite)]);
        }
    };

    private static IEnumerator FetchText(string url, VoidFuncString cb)
    {
        var request = WebRequest.Get(url);
        yield return request;
        SafeInvoker.Call(() => cb(request.isOk ? request.text : ""));
    }

    private IEnumerator Run(HttpTask task)
    {
        var request = WebRequest.Get(task.url);
        yield return request;
        _isBusy = false;
        SafeInvoker.Call(() => task.cb(request.isOk ? request.text : "", request.code));
    }

    /// <summary>Even for a cached image, the callback isn't called at once, but after the caller's own work.</summary>
    private void FetchSpriteInNextFrame(string url, string fileName, Action<Sprite?>? cb)
    {
        StartCoroutine(Wait());

        IEnumerator Wait()
        {
            yield return null;
            FetchSprite(url, fileName, cb);
        }
    }

    private void FetchSprite(string url, string fileName, Action<Sprite?>? cb)
    {
        // Only plain names, since all files are in one folder.
        if (cb is null || string.IsNullOrEmpty(url)
            || string.IsNullOrEmpty(fileName) || fileName.AsSpan().ContainsAny('/', '\\', '\0') || fileName.Trim('.').Length == 0)
        {
            return;
        }
        byte[]? cached = null;
        LocalStorageBase.Try(() => cached = LocalStorageImage.ins.LoadBytesFromDisk(fileName));
        if (cached is not null && CreateSprite(cached) is { } sprite)
        {
            // The cache deletes the oldest files first.
            LocalStorageBase.Try(() => File.SetLastWriteTimeUtc(LocalStorageImage.ins.GetLocalPathIfExist(fileName)!, DateTime.UtcNow));
            SafeInvoker.Call(() => cb(sprite));
            return;
        }
        StartCoroutine(DownloadSprite(AddScheme(url), fileName, cb));
    }

    private static IEnumerator DownloadSprite(string url, string fileName, Action<Sprite?> cb)
    {
        var request = WebRequest.Get(url);
        yield return request;
        var sprite = request.isOk ? CreateSprite(request.bytes) : null;
        if (sprite is not null)
        {
            var isPng = fileName.EndsWith(".png", StringComparison.Ordinal);
            LocalStorageBase.Try(() => AtomicFile.Write(Path.Combine(LocalStorageImage.ins.GetRootDirectory(), fileName),
                isPng ? sprite.texture.EncodeToPNG() : sprite.texture.EncodeToJPG()));
        }
        SafeInvoker.Call(() => cb(sprite));
    }

    private static Sprite? CreateSprite(byte[] file)
    {
        var texture = new Texture2D(1, 1);
        return texture.LoadImage(file) ? Sprite.Create(texture, new Rect(0, 0, texture.width, texture.height), s_center) : null;
    }
}

/// <summary>A queued request for a text.</summary>
public sealed record HttpTask(string url, VoidFunc2<string, int> cb);
