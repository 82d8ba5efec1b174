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
    public static IEnumerator Download(string name, VoidFuncString? ok, VoidFuncVoid? error, bool ignore_error)
    {
        var fetch = new Fetch(name);
        yield return fetch.Run();
        if (fetch.Map is { } map)
        {
            ok?.Invoke(map);
            yield break;
        }
        fetch.TellFailure(ignore_error);
        error?.Invoke();
    }

    /// <summary>A task after which the map lies in the store, or it was said that it is missing.</summary>
    public static IEnumerator AddDownloadTask(string uuid)
    {
        var fetch = new Fetch(uuid);
        yield return fetch.Run();
        if (fetch.Map is null)
        {
            fetch.TellFailure(false);
        }
    }

    /// <summary>Ahead of time; a map that is on its way isn't asked for again.</summary>
    public void TryDownloadOnly(string uuid, VoidFuncVoid? cb_ok = null, VoidFuncVoid? cb_error = null)
    {
        if (!string.IsNullOrEmpty(uuid) && _runningTask.Add(uuid))
        {
            StartCoroutine(Ahead(uuid, cb_ok, cb_error));
        }
    }

    private IEnumerator Ahead(string uuid, VoidFuncVoid? cb_ok, VoidFuncVoid? cb_error)
    {
        var fetch = new Fetch(uuid);
        yield return fetch.Run();
        _runningTask.Remove(uuid);
        if (fetch.Map is not null)
        {
            cb_ok?.Invoke();
            yield break;
        }
        fetch.TellFailure(true);
        cb_error?.Invoke();
    }

    private sealed class Fetch(string id)
    {
        private readonly SocketClient? _room = BattleServer.ins?.Line;

        private string FileName => id + ".json";

        /// <summary>The document, once it is in the store.</summary>
        public string? Map { get; private set; }

        /// <summary>A match that has begun since then needs other maps, and isn't lost without this one.</summary>
        public void TellFailure(bool isQuiet)
        {
            if (ReferenceEquals(_room, BattleServer.ins?.Line))
            {
                Guard.CallAll(Failed, id, isQuiet);
            }
        }

        public IEnumerator Run()
        {
            if (id.Length == 0 || id.AsSpan().ContainsAny('/', '\\', '\0') || id.Trim('.').Length == 0)
            {
                yield break;
            }
            _ = long.TryParse(id, NumberStyles.None, CultureInfo.InvariantCulture, out var wanted);
            var kept = Serializable.LoadFromFileEx(FileName);
            var state = Serializable.Map.IsMapJson(kept) ? MapState.Of(wanted, kept) : 0;
            if (state > 0 && state == wanted)
            {
                Map = kept;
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
                    Map = Serializable.SaveToFile(FileName, text) ? text : null;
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
                    Map = kept;
                    yield break;
                }
            }
        }
    }
}
