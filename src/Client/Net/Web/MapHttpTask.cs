using System.Collections;
using System.Globalization;
using Client.Core;
using Client.Maps;

namespace Client.Net;

/// <summary>
/// Downloads players' maps and saves them. Each revision of a map has an id of its own (<see cref="MapIds"/>): a request for that id gets
/// exactly this content, from the disk or a server. A request for the map's number gets the current revision.
/// </summary>
public sealed class MapHttpTask : SceneSingleton<MapHttpTask>
{
    private const int MaxAttempts = 3;
    /// <summary>Part of a map server's response for a missing map; it never stands at the start.</summary>
    private const string NotFoundText = "Document not found";
    private const int MaxErrorPageLength = 150;

    private readonly HashSet<string> _runningDownloads = [];

    /// <summary>A download has failed. The arguments are the map's id, and whether the caller informs the player.</summary>
    public static event Action<string, bool>? Failed;

    /// <summary>A coroutine that ends with one of the two callbacks.</summary>
    public static IEnumerator Download(string id, VoidFuncString? ok, VoidFuncVoid? error, bool isQuiet) =>
        Download(id, ok, error, isQuiet, ended: null);

    /// <summary>A coroutine that ends when the map is saved, or the download has failed.</summary>
    public static IEnumerator AddDownloadTask(string id) => Download(id, null, null, isQuiet: false);

    /// <summary>Downloads a map ahead of time, unless its download is running already.</summary>
    public void TryDownloadOnly(string id, VoidFuncVoid? cb_ok = null, VoidFuncVoid? cb_error = null)
    {
        if (!string.IsNullOrEmpty(id) && _runningDownloads.Add(id))
        {
            StartCoroutine(Download(id, _ => cb_ok?.Invoke(), cb_error, isQuiet: true, () => _runningDownloads.Remove(id)));
        }
    }

    /// <param name="ended">Called before the callbacks: from then on the map can be requested again.</param>
    private static IEnumerator Download(string id, VoidFuncString? ok, VoidFuncVoid? error, bool isQuiet, Action? ended)
    {
        var connection = BattleServer.ins?.Connection;
        string? map = null;
        yield return Fetch(id, found => map = found);
        ended?.Invoke();
        if (map is not null)
        {
            ok?.Invoke(map);
            yield break;
        }
        // A match that was joined since then has other maps, so this failure must not end it.
        if (ReferenceEquals(connection, BattleServer.ins?.Connection))
        {
            SafeInvoker.CallAll(Failed, id, isQuiet);
        }
        error?.Invoke();
    }

    /// <param name="found">Gets the map as JSON, once it is saved.</param>
    private static IEnumerator Fetch(string id, Action<string> found)
    {
        if (id.Length == 0 || id.AsSpan().ContainsAny('/', '\\', '\0') || id.Trim('.').Length == 0)
        {
            yield break;
        }
        _ = long.TryParse(id, NumberStyles.None, CultureInfo.InvariantCulture, out var requestedId);
        var file = id + ".json";
        var cached = Serializable.LoadFromFileEx(file);
        var cachedRevisionId = Serializable.Map.IsMapJson(cached) ? MapIds.GetRevisionId(requestedId, cached) : 0;
        if (cachedRevisionId > 0 && cachedRevisionId == requestedId)
        {
            found(cached);
            yield break;
        }
        // Unless the server has something newer, a number leads to the revision that was downloaded last.
        var isMapNumber = MapIds.GetMapNumber(requestedId) == requestedId;
        var isCached = cachedRevisionId > 0 && isMapNumber;
        var url = Serializable.GetDownloadWWWUrl(id);
        for (var attemptsLeft = MaxAttempts; attemptsLeft > 0; attemptsLeft--)
        {
            var request = isCached ? WebRequest.GetIfChanged(url, MapIds.GetETag(cachedRevisionId)) : WebRequest.Get(url);
            yield return request;
            var text = request.text;
            if (Serializable.Map.IsMapJson(text))
            {
                if (Serializable.SaveToFile(file, text))
                {
                    found(text);
                }
                yield break;
            }
            if (text.Length < MaxErrorPageLength && text.IndexOf(NotFoundText, StringComparison.Ordinal) > 0)
            {
                var report = $"MapHttpTask Fatal error:This Map HasNot exist in web server {id} url={url}";
                if (isMapNumber)
                {
                    // No error: people mistype numbers.
                    Debug.Log(report);
                }
                else
                {
                    Debug.LogError(report);
                }
                yield break;
            }
            if (isCached)
            {
                found(cached);
                yield break;
            }
        }
    }
}
