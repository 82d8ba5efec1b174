/*
 * Registers the map calls that clients make through the gateway and turns each outcome into the
 * reply the client reads: key-value text for the older style of call, JSON for list, claim and
 * remove. Storage, quota, text filtering and map validation are passed in, so the code here mainly
 * checks who is asking and translates ids and results. An upload passes its validator before
 * Publish or Backup stores it, and publishing needs a numeric id such as ReserveId hands out. The
 * only state kept between calls is the connection's queue of recently shown maps.
 */
using System.Globalization;
using System.Text.Json;

namespace Server;

/// <summary>Publishing, backing up, finding and rating maps.</summary>
internal sealed class MapMethods(Maps maps, Quota uploads, TextFilter textFilter, Func<string, bool> isValidMap, Func<GatewayConnection, string> webAddress)
{
    private const int MaxRecentlyShown = 10;

    public void AddTo(MethodTable methodTable)
    {
        methodTable.AddKeyValueText("map.upload_map", ReserveId);
        methodTable.AddUpload(
            "map.upload_map_info", ValidateUpload, (connection, map) => KeyValueResponses.FromResult(Publish(connection, map, official: false)));
        // The IsLocal check comes before Publish, so a remote connection gets the failure reply
        // and nothing is stored as official.
        methodTable.AddUpload(
            "map.upload_map_info_inner", ValidateUpload, (connection, map) =>
                KeyValueResponses.FromResult(connection.IsLocal && Publish(connection, map, official: true)));
        methodTable.AddUpload("map.request_map_cloud_upload", ValidateBackup, Backup);
        // The reply repeats the uuid exactly as the client sent it, not the map number it was
        // translated to, because during a match the client may have asked with a revision id.
        methodTable.AddKeyValueText("map.map_info_public", (_, body) =>
            maps.Find(GetMapId(body)) is { } map ? $"ret:ok,uuid:{body.GetLong("uuid")},like:{map.Like},hate:{map.Hate}," : KeyValueResponses.Failed,
            needsLogin: false);
        methodTable.AddKeyValueText("map.request_map_info_like", (connection, body) => Vote(connection, body, likes: true));
        methodTable.AddKeyValueText("rpc.request_map_info_hate", (connection, body) => Vote(connection, body, likes: false));
        methodTable.AddKeyValueText("map.map_info_gallery_one", (connection, _) => GetRandomMap(connection), needsLogin: false);
        // Lists the maps of the player named in the request, who needn't be the one asking. Ids 5
        // and 8 give "5,8,"; a player without maps gets an empty text.
        methodTable.AddKeyValueText(
            "map.map_info_my_gallery_all", (_, body) => string.Concat(maps.GetIds(body.GetLong("uuid")).Select(static id => $"{id},")), needsLogin: false);
        methodTable.AddKeyValueText("battle.parkour_result", SaveRaceScore);
        methodTable.AddJson<MapListRequest>("map.list", List);
        // The proof in Key is turned into the map's key for this connection first; when Claim
        // refuses, the client gets "gone".
        methodTable.AddJson<ClaimMapRequest>(
            "map.claim", (connection, request) =>
                maps.Claim(request.Id, connection.Uuid, GetMapKey(connection, request.Key)) ? new Nothing() : new ErrorResponse("gone"));
        methodTable.AddJson<RemoveMapRequest>("map.remove", (connection, request) => Remove(connection, request) ? new Nothing() : new ErrorResponse("gone"));
    }

    private static bool IsSender(GatewayConnection connection, HashTable body, string key) => body.GetLong(key) == connection.Uuid;

    /// <summary>
    /// The public key that identifies a map, proved like that of an account (<see cref="SignedChallenge"/>). Empty unless the proof was made for this
    /// connection, so that an intercepted one is useless.
    /// </summary>
    private static string GetMapKey(GatewayConnection connection, string? proof) =>
        SignedChallenge.Read(proof, connection.Challenge, connection.Route.ToString()) is { } signed ? Convert.ToHexStringLower(signed.Key) : "";

    /// <summary>The number of a map. During a match, clients send the id of a revision instead (<see cref="MapIds"/>).</summary>
    private static long GetMapId(HashTable body, string key = "uuid") => MapIds.GetMapNumber(body.GetLong(key));

    /// <summary>
    /// Compared as text, so the creator must be written in plain decimal form: "007" doesn't match
    /// player 7.
    /// </summary>
    private static bool IsSender(GatewayConnection connection, MapUpload map) => map.Creator == connection.Uuid.ToString(CultureInfo.InvariantCulture);

    // The ids become file names on the clients.
    private static bool IsValidLocalMapId(string id) => id.Length is > 0 and <= 40 && id.All(char.IsAsciiLetterOrDigit);

    /// <summary>
    /// The map check comes last, after the quota has been charged, so a map that fails it still
    /// uses up one upload.
    /// </summary>
    private MapUpload? ValidateUpload(GatewayConnection connection, MapUpload map) => TryAcceptUpload(connection, map) && isValidMap(map.Data) ? map : null;

    /// <summary>
    /// The order matters: an upload in another player's name costs no quota, while one whose data
    /// isn't a document does.
    /// </summary>
    private bool TryAcceptUpload(GatewayConnection connection, MapUpload map) =>
        IsSender(connection, map) && uploads.TryTake(connection.Identity) && Maps.IsDocument(map.Data);

    /// <summary>A backup may be unplayable, since only its owner gets it, but not empty: it replaces the previous one, which may be needed.</summary>
    private MapUpload? ValidateBackup(GatewayConnection connection, MapUpload map)
    {
        // The id is checked first, so a malformed one is refused without using up quota.
        if (!IsValidLocalMapId(map.Uuid) || !TryAcceptUpload(connection, map))
        {
            return null;
        }
        // Relies on the Maps.IsDocument check in TryAcceptUpload, since Parse throws on malformed
        // text. Name and brief come from the document itself and replace those in the upload; a
        // missing or non-text value becomes empty.
        using var document = JsonDocument.Parse(map.Data);
        (map.Name, map.Brief) = (TextOf("name"), TextOf("brief"));
        return map;

        string TextOf(string name) =>
            document.RootElement.TryGetProperty(name, out var text) && text.ValueKind == JsonValueKind.String ? text.GetString()! : "";
    }

    /// <summary>
    /// Draws on the same quota as the uploads, so reserving an id and then publishing under it
    /// takes from it twice.
    /// </summary>
    private string ReserveId(GatewayConnection connection, HashTable body)
    {
        if (!IsSender(connection, body, "uuid") || !uploads.TryTake(connection.Identity))
        {
            return KeyValueResponses.Failed;
        }
        // A null id means that Reserve refused, which the client is told as an exceeded quota
        // rather than a plain failure.
        return maps.Reserve(connection.Identity, GetMapKey(connection, body["key"])) is { } id ? $"id:{id}," : KeyValueResponses.QuotaExceeded;
    }

    // Ugc tells whether the player publishes the map for the gallery.
    private bool Publish(GatewayConnection connection, MapUpload map, bool official) =>
        long.TryParse(map.Uuid, NumberStyles.None, CultureInfo.InvariantCulture, out var id)
        && maps.Publish(id, connection.Uuid, textFilter.Clean(map.Name, TextFilter.MaxNameLength), textFilter.Clean(map.Brief, TextFilter.MaxDescriptionLength),
            map.Ugc == 1, official, map.Data);

    private string Backup(GatewayConnection connection, MapUpload map) =>
        maps.Backup(connection.Identity, map.Uuid, textFilter.Clean(map.Name, TextFilter.MaxNameLength),
            textFilter.Clean(map.Brief, TextFilter.MaxDescriptionLength), map.Data)
            ? $"ret:ok,time:{maps.Now}," : KeyValueResponses.QuotaExceeded;

    /// <summary>
    /// The voter must be the connection's own player, and a revision id sent during a match counts
    /// for the map it belongs to.
    /// </summary>
    private string Vote(GatewayConnection connection, HashTable body, bool likes) =>
        KeyValueResponses.FromResult(IsSender(connection, body, "who") && maps.Vote(connection.Identity, GetMapId(body), likes));

    private string GetRandomMap(GatewayConnection connection)
    {
        if (maps.GetRandom(connection.RecentlyShownMaps) is not { } map)
        {
            return "msg:none,";
        }
        connection.RecentlyShownMaps.Enqueue(long.Parse(map.Id, CultureInfo.InvariantCulture));
        // Each call adds one id, so removing one is enough: with ten queued, the new one makes
        // eleven and the oldest leaves.
        if (connection.RecentlyShownMaps.Count > MaxRecentlyShown)
        {
            connection.RecentlyShownMaps.Dequeue();
        }
        return $"ret:ok,uuid:{map.Id},like:{map.Like},";
    }

    /// <summary>
    /// Scores are clamped before they are stored: -5 becomes 0 and 2,000,000 becomes 1,000,000.
    /// </summary>
    private string SaveRaceScore(GatewayConnection connection, HashTable body)
    {
        var map = GetMapId(body, "map_id");
        if (!IsSender(connection, body, "uuid") || !maps.Exists(map))
        {
            return KeyValueResponses.Failed;
        }
        // The field "time" contains the total score.
        maps.SaveRaceScore(connection.Uuid, map, Math.Clamp(body.GetInt("time"), 0, 1_000_000));
        return KeyValueResponses.Ok;
    }

    /// <summary>
    /// A key takes precedence over Cloud and the id, and Cloud over a published map. Without
    /// either, an id that is missing or not a number removes nothing and returns false.
    /// </summary>
    private bool Remove(GatewayConnection connection, RemoveMapRequest request) =>
        request.Key is { } proof ? maps.Remove(GetMapKey(connection, proof), connection.Uuid)
        : request.Cloud ? maps.RemoveBackup(connection.Uuid, request.Id ?? "")
        : long.TryParse(request.Id, CultureInfo.InvariantCulture, out var id) && maps.Remove(id, connection.Uuid);

    private object List(GatewayConnection connection, MapListRequest request)
    {
        // A negative page becomes the first one, 0.
        var page = Math.Clamp(request.Page, 0, 1000);
        var rows = request.Kind switch
        {
            "mine" => maps.ListByCreator(connection.Uuid, page),
            "cloud" => maps.ListBackups(connection.Uuid, page, webAddress(connection)),
            _ => maps.List(request.Kind, page),
        };
        // A row beyond PageSize is never sent; it only tells the client that there is another
        // page. Names and briefs are masked on every listing, on top of the cleaning done when
        // they were stored.
        return new
        {
            Rows = rows.Take(Maps.PageSize).Select(row => row with { Name = textFilter.MaskWords(row.Name), Brief = textFilter.MaskWords(row.Brief) }),
            More = rows.Count > Maps.PageSize,
        };
    }

    private sealed record MapListRequest(string Kind, int Page);

    /// <param name="Key">A proof that the sender has the map's key.</param>
    private sealed record ClaimMapRequest(long Id, string? Key);

    /// <param name="Key">In place of the id: a proof that the sender has the map's key.</param>
    private sealed record RemoveMapRequest(string? Id, bool Cloud, string? Key);
}
