using System.Globalization;
using System.Text.Json;

namespace Server;

/// <summary>Publishing, backing up, finding and rating maps.</summary>
internal sealed class MapMethods(Maps maps, Quota uploads, PlayerTexts texts, Func<string, bool> isMap, Func<GatewayConnection, string> webAddress)
{
    private const int Remembered = 10;

    public void AddTo(MethodTable methodTable)
    {
        methodTable.Flat("map.upload_map", Reserve);
        methodTable.Upload("map.upload_map_info", Read, (connection, map) => PlainResponses.Answer(Publish(connection, map, official: false)));
        methodTable.Upload(
            "map.upload_map_info_inner", Read, (connection, map) => PlainResponses.Answer(connection.IsLocal && Publish(connection, map, official: true)));
        methodTable.Upload("map.request_map_cloud_upload", ReadBackup, Backup);
        methodTable.Flat("map.map_info_public", (_, body) =>
            maps.Find(MapOf(body)) is { } map ? $"ret:ok,uuid:{body.GetLong("uuid")},like:{map.Like},hate:{map.Hate}," : PlainResponses.No,
            needsLogin: false);
        methodTable.Flat("map.request_map_info_like", (connection, body) => Vote(connection, body, likes: true));
        methodTable.Flat("rpc.request_map_info_hate", (connection, body) => Vote(connection, body, likes: false));
        methodTable.Flat("map.map_info_gallery_one", (connection, _) => Surprise(connection), needsLogin: false);
        methodTable.Flat(
            "map.map_info_my_gallery_all", (_, body) => string.Concat(maps.IdsOf(body.GetLong("uuid")).Select(static id => $"{id},")), needsLogin: false);
        methodTable.Flat("battle.parkour_result", SaveRace);
        methodTable.Json<ListBody>("map.list", List);
        methodTable.Json<ClaimBody>(
            "map.claim", (connection, body) => maps.Claim(body.Id, connection.Uuid, KeyOf(connection, body.Key)) ? new Nothing() : new ErrorResponse("gone"));
        methodTable.Json<RemoveBody>("map.remove", (connection, body) => Remove(connection, body) ? new Nothing() : new ErrorResponse("gone"));
    }

    private static bool IsSender(GatewayConnection connection, HashTable body, string key) => body.GetLong(key) == connection.Uuid;

    /// <summary>The public key that identifies a map. Empty without a proof made for this connection: an overheard one is for another.</summary>
    private static string KeyOf(GatewayConnection connection, string? proof) =>
        LoginToken.Read(proof, connection.Question, connection.Route.ToString()) is { } token ? Convert.ToHexStringLower(token.Key) : "";

    /// <summary>During a match, clients ask with the id of a map's state.</summary>
    private static long MapOf(HashTable body, string key = "uuid") => MapState.GetMapNumber(body.GetLong(key));

    private static bool IsSender(GatewayConnection connection, MapUpload map) => map.Creator == connection.Uuid.ToString(CultureInfo.InvariantCulture);

    // The ids become file names on the clients.
    private static bool IsLocalId(string id) => id.Length is > 0 and <= 40 && id.All(char.IsAsciiLetterOrDigit);

    private MapUpload? Read(GatewayConnection connection, MapUpload map) => IsDocument(connection, map) && isMap(map.Data) ? map : null;

    private bool IsDocument(GatewayConnection connection, MapUpload map) =>
        IsSender(connection, map) && uploads.TryTake(connection.Requester) && Maps.IsDocument(map.Data);

    /// <summary>Only the owner gets a backup back, so its content isn't checked. But an empty one would replace a copy that may still be needed.</summary>
    private MapUpload? ReadBackup(GatewayConnection connection, MapUpload map)
    {
        if (!IsLocalId(map.Uuid) || !IsDocument(connection, map))
        {
            return null;
        }
        using var document = JsonDocument.Parse(map.Data);
        (map.Name, map.Brief) = (TextOf("name"), TextOf("brief"));
        return map;

        string TextOf(string name) =>
            document.RootElement.TryGetProperty(name, out var text) && text.ValueKind == JsonValueKind.String ? text.GetString()! : "";
    }

    private string Reserve(GatewayConnection connection, HashTable body)
    {
        if (!IsSender(connection, body, "uuid") || !uploads.TryTake(connection.Requester))
        {
            return PlainResponses.No;
        }
        return maps.Reserve(connection.Requester, KeyOf(connection, body["key"])) is { } id ? $"id:{id}," : PlainResponses.Full;
    }

    private bool Publish(GatewayConnection connection, MapUpload map, bool official) =>
        long.TryParse(map.Uuid, NumberStyles.None, CultureInfo.InvariantCulture, out var id)
        && maps.Publish(id, connection.Uuid, texts.Clean(map.Name, PlayerTexts.LongestName), texts.Clean(map.Brief, PlayerTexts.LongestDescription),
            map.Ugc == 1, official, map.Data);

    private string Backup(GatewayConnection connection, MapUpload map) =>
        maps.Backup(
            connection.Requester, map.Uuid, texts.Clean(map.Name, PlayerTexts.LongestName), texts.Clean(map.Brief, PlayerTexts.LongestDescription), map.Data)
            ? $"ret:ok,time:{maps.Now}," : PlainResponses.Full;

    private string Vote(GatewayConnection connection, HashTable body, bool likes) =>
        PlainResponses.Answer(IsSender(connection, body, "who") && maps.Vote(connection.Requester, MapOf(body), likes));

    private string Surprise(GatewayConnection connection)
    {
        if (maps.Any(connection.LastShown) is not { } map)
        {
            return "msg:none,";
        }
        connection.LastShown.Enqueue(long.Parse(map.Id, CultureInfo.InvariantCulture));
        if (connection.LastShown.Count > Remembered)
        {
            connection.LastShown.Dequeue();
        }
        return $"ret:ok,uuid:{map.Id},like:{map.Like},";
    }

    private string SaveRace(GatewayConnection connection, HashTable body)
    {
        var map = MapOf(body, "map_id");
        if (!IsSender(connection, body, "uuid") || !maps.Has(map))
        {
            return PlainResponses.No;
        }
        maps.SaveRace(connection.Uuid, map, Math.Clamp(body.GetInt("time"), 0, 1_000_000));
        return PlainResponses.Ok;
    }

    private bool Remove(GatewayConnection connection, RemoveBody body) =>
        body.Key is { } proof ? maps.Remove(KeyOf(connection, proof), connection.Uuid)
        : body.Cloud ? maps.RemoveBackup(connection.Uuid, body.Id ?? "")
        : long.TryParse(body.Id, CultureInfo.InvariantCulture, out var id) && maps.Remove(id, connection.Uuid);

    private object List(GatewayConnection connection, ListBody body)
    {
        var page = Math.Clamp(body.Page, 0, 1000);
        var rows = body.Kind switch
        {
            "mine" => maps.ListOf(connection.Uuid, page),
            "cloud" => maps.Backups(connection.Uuid, page, webAddress(connection)),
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
