using System.Collections;
using System.Globalization;
using Client.Core;
using Client.Maps;

namespace Client.Net;

/// <summary>
/// Fetches players' maps and keeps them by what is in them. Whoever asks for a state (<see cref="MapState"/>) gets the file that is it, wherever that
/// comes from. Whoever asks for a map by its number gets what is there now.
/// </summary>
public sealed class MapHttpTask : SceneSingleton<MapHttpTask>
{
    private const int Attempts = 3;
    private const string Missing = "Document not found";
    private const int LongestRefusal = 150;

    private readonly HashSet<string> _runningTask = [];

    /// <summary>With the map's id; true when whoever asked tells the player.</summary>
    public static event Action<string, bool>? Failed;

    /// <summary>A task that ends with one of the two calls.</summary>
    public static IEnumerator Download(string name, VoidFuncString? ok, VoidFuncVoid? error, bool ignore_error) =>
        Download(name, ok, error, ignore_error, null);

    /// <summary>A task after which the map lies in the store, or it was said that it is missing.</summary>
    public static IEnumerator AddDownloadTask(string uuid) => Download(uuid, null, null, false);

    /// <summary>Ahead of time; a map that is on its way isn't asked for again.</summary>
    public void TryDownloadOnly(string uuid, VoidFuncVoid? cb_ok = null, VoidFuncVoid? cb_error = null)
    {
        if (!string.IsNullOrEmpty(uuid) && _runningTask.Add(uuid))
        {
            StartCoroutine(Download(uuid, _ => cb_ok?.Invoke(), cb_error, true, () => _runningTask.Remove(uuid)));
        }
    }

    /// <param name="ended">Told before anybody hears how: from then on the map can be asked for again.</param>
    private static IEnumerator Download(string name, VoidFuncString? ok, VoidFuncVoid? error, bool ignore_error, Action? ended)
    {
        var room = BattleServer.ins?.Line;
        string? map = null;
        yield return Fetch(name, found => map = found);
        ended?.Invoke();
        if (map is not null)
        {
            ok?.Invoke(map);
            yield break;
        }
        // A match that has begun since then needs other maps, and isn't lost without this one.
        if (ReferenceEquals(room, BattleServer.ins?.Line))
        {
            Guard.CallAll(Failed, name, ignore_error);
        }
        error?.Invoke();
    }

    /// <param name="found">Gets the document, once it is in the store.</param>
    private static IEnumerator Fetch(string id, Action<string> found)
    {
        if (id.Length == 0 || id.AsSpan().ContainsAny('/', '\\', '\0') || id.Trim('.').Length == 0)
        {
            yield break;
        }
        _ = long.TryParse(id, NumberStyles.None, CultureInfo.InvariantCulture, out var wanted);
        var file = id + ".json";
        var kept = Serializable.LoadFromFileEx(file);
        var state = Serializable.Map.IsMapJson(kept) ? MapState.Of(wanted, kept) : 0;
        if (state > 0 && state == wanted)
        {
            found(kept);
            yield break;
        }
        // As long as nobody says otherwise, a number leads to what was there last.
        var isNumber = MapState.NumberOf(wanted) == wanted;
        var isLast = state > 0 && isNumber;
        var url = Serializable.GetDownloadWWWUrl(id);
        for (var left = Attempts; left > 0; left--)
        {
            var request = isLast ? WebRequest.GetNews(url, MapState.Tag(state)) : WebRequest.Get(url);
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
            if (text.Length < LongestRefusal && text.IndexOf(Missing, StringComparison.Ordinal) > 0)
            {
                var report = $"MapHttpTask Fatal error:This Map HasNot exist in web server {id} url={url}";
                if (isNumber)
                {
                    // People type numbers, and mistype them.
                    Debug.Log(report);
                }
                else
                {
                    Debug.LogError(report);
                }
                yield break;
            }
            if (isLast)
            {
                found(kept);
                yield break;
            }
        }
    }
}
