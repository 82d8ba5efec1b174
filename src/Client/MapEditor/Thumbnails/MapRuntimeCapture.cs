using System.Collections;
using System.Globalization;
using Client.Core;
using Client.Data;
using Client.Maps;
using Client.Net;
using Client.Ui;

namespace Client.MapEditor;

/// <summary>
/// Provides previews of maps: from the cache, or newly rendered, one after another. Each queued request is answered once, with null if there is no preview.
/// Cleared requests get no answer.
/// </summary>
public sealed class MapRuntimeCapture : SceneSingleton<MapRuntimeCapture>
{
    /// <summary>The maximum width and height of a preview, in pixels.</summary>
    private const int MaxSideLength = 4096;

    /// <summary>Real seconds after which a slow download is given up, so that other requests don't wait for it.</summary>
    private const float DownloadTimeout = 10;

    /// <summary>Older cached previews of large maps may show an empty part of the map.</summary>
    private static readonly DateTime s_fullPreviewsSince = new(2026, 12, 28, 12, 0, 0, DateTimeKind.Utc);

    private static readonly Queue<PreviewRequest> s_previewRequests = new();

    /// <summary>Requests that the cache can't answer. Getting their maps may take a while, and cached previews don't wait for that.</summary>
    private static readonly Queue<PreviewRequest> s_missing = new();

    private bool _isReading;
    private bool _isRendering;

    /// <param name="File">The preview's file in the cache; empty for previews that are never stored.</param>
    /// <param name="FindMap">Calls back once, now or later, with the map as JSON, or null if there is none.</param>
    /// <param name="MayBeOutdated">Whether the map may have changed since the preview was stored, because the file name doesn't contain the map's version. The
    /// stored preview isn't used then.</param>
    private sealed record PreviewRequest(string File, Action<Action<string?>> FindMap, Action<Texture2D?>? Reply, int Width, int Height,
        bool ShowWeapon = false, bool IsOwn = false, bool MayBeOutdated = false);

    /// <summary>
    /// Requests the preview of a published map. If the id belongs to one state of the map (<see cref="MapIds"/>), the preview is rendered once;
    /// if it is the map's number, each time.
    /// </summary>
    public static void AsyncGetSpriteMapCapture(string? uuid, Action<Texture2D?>? callback, int width, int height, bool showWeapon) =>
        Add(uuid, new($"{uuid}_{width}_{height}{(showWeapon ? "_weapon" : "")}.jpg", done => Download(uuid!, done), callback, width, height, showWeapon,
            MayBeOutdated: !long.TryParse(uuid, CultureInfo.InvariantCulture, out var map) || MapIds.GetMapNumber(map) == map));

    /// <summary>Requests the preview of one of the player's own maps.</summary>
    public static void AsyncGetSpriteMapCaptureLocalMapTmp(string? uuid, Action<Texture2D?>? callback, int width, int height) =>
        Add(uuid, new($"tmp{uuid}_{width}_{height}.jpg", done => done(LocalMaps.Find(uuid, out _)?.Read()), callback, width, height, IsOwn: true));

    /// <summary>Requests the preview of the copy of a map that a server keeps at this address: the map itself may have changed or been deleted.</summary>
    public static void AsyncGetSpriteMapCaptureCopy(string url, Action<Texture2D?>? callback, int width, int height) =>
        Add("copy", new("", done => IMapServer.Live.Download(url, (json, _) => done(json)), callback, width, height));

    /// <summary>Requests the preview of the map in the editor as it is now.</summary>
    public static void AsyncGetSpriteMapCaptureCurrentEditMap(Action<Texture2D?>? callback, int width, int height)
    {
        if (MapObjectRoot.ins is { } root)
        {
            root.SerializeToJson();
            AsyncTryGetSpriteMapCaptureCurrentEditMap(callback, width, height);
        }
    }

    /// <summary>Requests the preview of the map as the editor has written it last. This also works during test play.</summary>
    public static void AsyncTryGetSpriteMapCaptureCurrentEditMap(Action<Texture2D?>? callback, int width, int height)
    {
        if (MapObjectRoot.record_json is { Length: > 0 } json)
        {
            Add("edited", new("", done => done(json), callback, width, height, IsOwn: true));
        }
    }

    /// <summary>Forgets all requests but those that are being answered.</summary>
    public static void ClearAll()
    {
        s_previewRequests.Clear();
        s_missing.Clear();
    }

    protected override void Update()
    {
        if (!_isReading && s_previewRequests.TryDequeue(out var previewRequest))
        {
            _isReading = true;
            StartCoroutine(ReadStored(previewRequest));
        }
        if (!_isRendering && s_missing.TryDequeue(out previewRequest))
        {
            _isRendering = true;
            StartCoroutine(Render(previewRequest));
        }
    }

    private static void Add(string? id, PreviewRequest previewRequest)
    {
        // The id may be a part of the file's name. For requests without a file, any valid id will do.
        if (previewRequest.Width is < 1 or > MaxSideLength || previewRequest.Height is < 1 or > MaxSideLength || !LocalMaps.IsId(id))
        {
            previewRequest.Reply?.Invoke(null);
            return;
        }
        s_previewRequests.Enqueue(previewRequest);
        if (ins is null)
        {
            UIMgr.EnsureInstance().gameObject.AddComponent<MapRuntimeCapture>();
        }
    }

    private static void Download(string id, Action<string?> done) =>
        ins!.StartCoroutine(MapHttpTask.Download(id, json => done(json), () => done(null), isQuiet: true));

    private static IEnumerator Load(PreviewRequest previewRequest, Action<Texture2D> found)
    {
        var store = LocalStorageMapCaptureImage.ins;
        if (previewRequest.File.Length == 0 || previewRequest.MayBeOutdated || File.GetLastWriteTimeUtc(GetPath(previewRequest)) < s_fullPreviewsSince
            || store.LoadFromDisk(previewRequest.File) is not { } file)
        {
            yield break;
        }
        yield return file;
        var preview = new Texture2D(previewRequest.Width, previewRequest.Height);
        if (file.bytes is { } bytes && preview.LoadImage(bytes))
        {
            found(preview);
            yield break;
        }
        DestroyImmediate(preview);
        store.DeleteFiles(previewRequest.File, "");
    }

    private static void Complete(PreviewRequest previewRequest, Texture2D? preview)
    {
        if (previewRequest.Reply is { } reply)
        {
            reply(preview);
        }
        else
        {
            Destroy(preview);
        }
    }

    private IEnumerator ReadStored(PreviewRequest previewRequest)
    {
        Texture2D? preview = null;
        yield return Load(previewRequest, found => preview = found);
        _isReading = false;
        if (preview is null)
        {
            s_missing.Enqueue(previewRequest);
        }
        else
        {
            Complete(previewRequest, preview);
        }
    }

    private IEnumerator Render(PreviewRequest previewRequest)
    {
        Texture2D? preview = null;
        // Another request may have rendered the same preview meanwhile.
        yield return Load(previewRequest, found => preview = found);
        if (preview is null)
        {
            var (json, hasCalledBack, start) = (default(string), false, Time.realtimeSinceStartup);
            previewRequest.FindMap(found => (json, hasCalledBack) = (found, true));
            while (!hasCalledBack && Time.realtimeSinceStartup - start < DownloadTimeout)
            {
                yield return null;
            }
            if (Serializable.Map.IsMapJson(json))
            {
                var renderer = new MapThumbnailRenderer(previewRequest.Width, previewRequest.Height, previewRequest.ShowWeapon, previewRequest.IsOwn);
                // A coroutine of its own: if it fails, this one still answers the request and goes on with the next.
                yield return StartCoroutine(renderer.Render(json!));
                preview = renderer.Result;
                Save(previewRequest, preview);
            }
        }
        _isRendering = false;
        Complete(previewRequest, preview);
    }

    private static string GetPath(PreviewRequest previewRequest) => Path.Combine(LocalStorageMapCaptureImage.ins.GetRootDirectory(), previewRequest.File);

    private static void Save(PreviewRequest previewRequest, Texture2D? preview)
    {
        if (preview is not null && previewRequest.File.Length > 0)
        {
            LocalStorageBase.Try(() => AtomicFile.Write(GetPath(previewRequest), preview.EncodeToJPG()));
        }
    }
}
