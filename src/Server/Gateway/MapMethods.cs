using System.Globalization;
using System.Text.Json;

namespace Server;

/// <summary>Publishing, backing up, finding and rating maps.</summary>
internal sealed class MapMethods(Maps maps, Ration uploads, PlayerTexts texts, Func<string, bool> isMap, Func<GatewayLink, string> webAddress)
{
    private const int Remembered = 10;

    public void AddTo(Methods methods)
    {
        methods.Flat("map.upload_map", Reserve);
        methods.Upload("map.upload_map_info", Read, (link, map) => Flatly.Answer(Publish(link, map, official: false)));
        methods.Upload("map.upload_map_info_inner", Read, (link, map) => Flatly.Answer(link.IsLocal && Publish(link, map, official: true)));
        methods.Upload("map.request_map_cloud_upload", ReadBackup, Backup);
        methods.Flat("map.map_info_public", (_, body) =>
            maps.Find(MapOf(body)) is { } map ? $"ret:ok,uuid:{body.GetLong("uuid")},like:{map.Like},hate:{map.Hate}," : Flatly.No,
            needsLogin: false);
        methods.Flat("map.request_map_info_like", (link, body) => Vote(link, body, likes: true));
        methods.Flat("rpc.request_map_info_hate", (link, body) => Vote(link, body, likes: false));
        methods.Flat("map.map_info_gallery_one", (link, _) => Surprise(link), needsLogin: false);
        methods.Flat("map.map_info_my_gallery_all", (_, body) => string.Concat(maps.IdsOf(body.GetLong("uuid")).Select(static id => $"{id},")), needsLogin: false);
        methods.Flat("battle.parkour_result", SaveRace);
        methods.Json<ListBody>("map.list", List);
        methods.Json<ClaimBody>("map.claim", (link, body) => maps.Claim(body.Id, link.Uuid, KeyOf(link, body.Key)) ? new Nothing() : new Refusal("gone"));
        methods.Json<RemoveBody>("map.remove", (link, body) => Remove(link, body) ? new Nothing() : new Refusal("gone"));
    }

    private static bool IsSender(GatewayLink link, HashTable body, string key) => body.GetLong(key) == link.Uuid;

    /// <summary>The public key that identifies a map. Empty without a proof made for this connection: an overheard one is for another.</summary>
    private static string KeyOf(GatewayLink link, string? proof) =>
        LoginToken.Read(proof, link.Question, link.Route.ToString()) is { } token ? Convert.ToHexStringLower(token.Key) : "";

    /// <summary>During a match, clients ask with the id of a map's state.</summary>
    private static long MapOf(HashTable body, string key = "uuid") => MapState.NumberOf(body.GetLong(key));

    private static bool IsSender(GatewayLink link, MapUpload map) => map.Creator == link.Uuid.ToString(CultureInfo.InvariantCulture);

    // The ids become file names on the clients.
    private static bool IsLocalId(string id) => id.Length is > 0 and <= 40 && id.All(char.IsAsciiLetterOrDigit);

    private MapUpload? Read(GatewayLink link, MapUpload map) => IsDocument(link, map) && isMap(map.Data) ? map : null;

    private bool IsDocument(GatewayLink link, MapUpload map) => IsSender(link, map) && uploads.TryTake(link.Asker) && Maps.IsDocument(map.Data);

    /// <summary>Only the owner gets a backup back, so its content isn't checked. But an empty one would replace a copy that may still be needed.</summary>
    private MapUpload? ReadBackup(GatewayLink link, MapUpload map)
    {
        if (!IsLocalId(map.Uuid) || !IsDocument(link, map))
        {
            return null;
        }
        using var document = JsonDocument.Parse(map.Data);
        (map.Name, map.Brief) = (TextOf("name"), TextOf("brief"));
        return map;

        string TextOf(string name) =>
            document.RootElement.TryGetProperty(name, out var text) && text.ValueKind == JsonValueKind.String ? text.GetString()! : "";
    }

    private string Reserve(GatewayLink link, HashTable body)
    {
        if (!IsSender(link, body, "uuid") || !uploads.TryTake(link.Asker))
        {
            return Flatly.No;
        }
        return maps.Reserve(link.Asker, KeyOf(link, body["key"])) is { } id ? $"id:{id}," : Flatly.Full;
    }

    private bool Publish(GatewayLink link, MapUpload map, bool official) =>
        long.TryParse(map.Uuid, NumberStyles.None, CultureInfo.InvariantCulture, out var id)
        && maps.Publish(id, link.Uuid, texts.Clean(map.Name, PlayerTexts.LongestName), texts.Clean(map.Brief, PlayerTexts.LongestDescription),
            map.Ugc == 1, official, map.Data);

    private string Backup(GatewayLink link, MapUpload map) =>
        maps.Backup(link.Asker, map.Uuid, texts.Clean(map.Name, PlayerTexts.LongestName), texts.Clean(map.Brief, PlayerTexts.LongestDescription), map.Data)
            ? $"ret:ok,time:{maps.Now}," : Flatly.Full;

    private string Vote(GatewayLink link, HashTable body, bool likes) =>
        Flatly.Answer(IsSender(link, body, "who") && maps.Vote(link.Asker, MapOf(body), likes));

    private string Surprise(GatewayLink link)
    {
        if (maps.Any(link.LastShown) is not { } map)
        {
            return "msg:none,";
        }
        link.LastShown.Enqueue(long.Parse(map.Id, CultureInfo.InvariantCulture));
        if (link.LastShown.Count > Remembered)
        {
            link.LastShown.Dequeue();
        }
        return $"ret:ok,uuid:{map.Id},like:{map.Like},";
    }

    private string SaveRace(GatewayLink link, HashTable body)
    {
        var map = MapOf(body, "map_id");
        if (!IsSender(link, body, "uuid") || !maps.Has(map))
        {
            return Flatly.No;
        }
        maps.SaveRace(link.Uuid, map, Math.Clamp(body.GetInt("time"), 0, 1_000_000));
        return Flatly.Ok;
    }

    private bool Remove(GatewayLink link, RemoveBody body) =>
        body.Key is { } proof ? maps.Remove(KeyOf(link, proof), link.Uuid)
        : body.Cloud ? maps.RemoveBackup(link.Uuid, body.Id ?? "")
        : long.TryParse(body.Id, CultureInfo.InvariantCulture, out var id) && maps.Remove(id, link.Uuid);

    private object List(GatewayLink link, ListBody body)
    {
        var page = Math.Clamp(body.Page, 0, 1000);
        var rows = body.Kind switch
        {
            "mine" => maps.ListOf(link.Uuid, page),
            "cloud" => maps.Backups(link.Uuid, page, webAddress(link)),
            _ => maps.List(body.Kind, page),
        };
        return new
        {
            Rows = rows.Take(Maps.PageSize).Select(row => row with { Name = texts.WithMasks(row.Name), Brief = texts.WithMasks(row.Brief) }),
            More = rows.Count > Maps.PageSize,
        };
    }

    private sealed record ListBody(string Kind, int Page);

    /// <param name="Key">A proof that the sender has the map's key.</param>
    private sealed record ClaimBody(long Id, string? Key);

    /// <param name="Key">In place of the id: the proof that somebody has the map's key.</param>
    private sealed record RemoveBody(string? Id, bool Cloud, string? Key);
}
