using System.Security.Cryptography;
using System.Text;
using Client.Core;
using Client.Data;

namespace Client.Maps;

public enum PublishResult
{
    Done = 0,
    Failed = 1,
    Empty = 2,
}

/// <summary>Publishes, backs up and downloads maps. To publish one, the server first assigns an id, then receives the map under it.</summary>
public static class Publishing
{
    /// <summary>The script function that is called for every published map; the scripts decide whether to delete the local one.</summary>
    private const string PublishedCallback = "_____DeleteOneLocalMap";

    /// <summary>The reason if the server hasn't answered. All other reasons come from the server.</summary>
    private const string NoReplyReason = "silence";

    /// <summary>Requests are repeated because the map may already be public when only the server's reply was lost.</summary>
    private const int MaxRetries = 10;
    private const float RetryInterval = 3;

    private const string SecretPreferenceKey = "map_secret";

    /// <param name="mapId">The map's id on this machine.</param>
    /// <param name="isForGallery">Whether the player publishes it for the public gallery.</param>
    /// <param name="isOfficial">Whether the map then counts as one of the game's own; only the server's operator may do that.</param>
    /// <param name="reply">Receives the public id, or the reason for a failure, if one is known.</param>
    public static void Publish(string? json, string mapId, bool isForGallery, bool isOfficial, Action<PublishResult, string?> reply)
    {
        if (json is null)
        {
            reply(PublishResult.Failed, null);
            return;
        }
        var map = Serializable.Map.FromJson(json);
        if (map?.HasContent != true)
        {
            reply(PublishResult.Empty, null);
            return;
        }
        if (MapValidator.GetPublishError(map).Length > 0)
        {
            reply(PublishResult.Failed, null);
            return;
        }
        var player = StaticData.uuid ?? "";
        SendWithRetries(onReply => IMapServer.Live.RequestMapId(player, GetKey(mapId), onReply), "id", reply, id =>
        {
            var upload = new MapUpload { Data = json, Uuid = id, Creator = player, Name = map.name, Brief = map.brief, Ugc = isForGallery ? 1 : 0 };
            SendWithRetries(onReply => IMapServer.Live.Send(isOfficial ? "upload_map_info_inner" : "upload_map_info", upload, onReply), "ret", reply, _ =>
            {
                IScriptHost.Live?.CallGlobalFunction(PublishedCallback, mapId);
                reply(PublishResult.Done, id);
            });
        });
    }

    /// <summary>
    /// The secret key of one of the player's maps. A client that proves to a server that it has the key may change the map there with any account, since each
    /// running instance of the game has its own account.
    /// </summary>
    public static string GetKey(string mapId)
    {
        if (!Preferences.HasKey(SecretPreferenceKey))
        {
            // Saving also reads the changes of other instances of the game: one may have created the secret since this one started.
            Preferences.Save();
        }
        if (!Preferences.HasKey(SecretPreferenceKey))
        {
            Preferences.SetString(SecretPreferenceKey, RandomNumberGenerator.GetHexString(32, true));
            Preferences.Save();
        }
        return Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"{Preferences.GetString(SecretPreferenceKey)} {mapId}")));
    }

    /// <summary>Why one of the player's maps can't be published, as a text for the player; empty if it can, or if there is no such map.</summary>
    public static string GetProblem(string? mapId) => GetProblem(Serializable.Map.FromJson(LocalMaps.Find(mapId, out _)?.Read()));

    internal static string GetProblem(Serializable.Map? map) =>
        map is null ? ""
        : map.HasContent ? MapValidator.GetPublishError(map)
        : Language.Translate("There is nothing on this map yet");

    /// <param name="send">Sends the request; called again for each attempt.</param>
    /// <param name="replyKey">The member of a reply that tells whether the server accepts the request.</param>
    private static void SendWithRetries(
        Action<Action<string?>> send, string replyKey, Action<PublishResult, string?> fail, Action<string> onSuccess, int retriesLeft = MaxRetries) =>
        send(text =>
        {
            var answer = Json.Decode(text);
            if ((replyKey, answer[replyKey]) is ("id", { Length: > 0 }) or ("ret", "ok"))
            {
                onSuccess(answer[replyKey]);
            }
            // After a lost reply, a rejection without a reason may only mean that the new connection hasn't logged in yet.
            else if (retriesLeft == 0 || text is not null && (retriesLeft == MaxRetries || answer["why"] is { Length: > 0 }))
            {
                var reason = text is null ? NoReplyReason
                    : answer["why"] is { Length: > 0 } why ? why
                    : null;
                fail(PublishResult.Failed, reason);
            }
            else
            {
                Timers.ins.SetTimeoutSteady(RetryInterval, () => SendWithRetries(send, replyKey, fail, onSuccess, retriesLeft - 1));
            }
        });

    /// <summary>Stores a copy of a map on the server. If there is no such map, nothing is sent, so that the server's copy stays.</summary>
    public static void RequestUploadCloudMap(string? mapId, Action<string> reply)
    {
        if (LocalMaps.Find(mapId, out _)?.Read() is not { } json)
        {
            reply("");
            return;
        }
        IMapServer.Live.Send("request_map_cloud_upload", new MapUpload { Data = json, Uuid = mapId!, Creator = StaticData.uuid ?? "" },
            answer => reply(answer ?? ""));
    }

    /// <summary>
    /// Downloads a map into the player's own maps. Replies "ok", "" with the status 404 or if nothing could be requested, "1" if there is no answer or it
    /// isn't a map, or "2" if the map can't be saved; and the HTTP status.
    /// </summary>
    public static void StartDownloadToLocalMapFile(string? url, string? save_name, Action<string, int>? reply)
    {
        if (string.IsNullOrEmpty(url) || string.IsNullOrEmpty(save_name) || reply is null)
        {
            return;
        }
        IMapServer.Live.Download(url, (text, status) => reply(Store(text, status), status));

        string Store(string? text, int status)
        {
            if (text is null || status == 404)
            {
                return "";
            }
            if (!Serializable.Map.IsMapJson(text))
            {
                return "1";
            }
            // The server's file name begins with the player's id on that server.
            var file = save_name.IndexOf('_') is > 0 and var end ? LocalStorageMapTmp.ins.OwnerId + save_name[end..] : save_name;
            if (SafePath.Combine(LocalStorageMapTmp.ins.GetRootDirectory(), file) is not { } path || !KeepLocalChanges(new MapFile(path), text)
                || !new MapFile(path).Write(text))
            {
                return "2";
            }
            if (save_name.Split('_', '.') is [_, { Length: > 0 } id, ..])
            {
                LocalMaps.DeletePreviews(id);
            }
            return "ok";
        }
    }

    /// <summary>Keeps the player's version as a separate map if it differs from the downloaded one. False if that fails.</summary>
    private static bool KeepLocalChanges(MapFile file, string newJson) =>
        file.Read() is not { } localJson || localJson == newJson
            // Names that end with _1 are those of maps for the public gallery.
            || LocalMaps.GetFile(LocalMaps.NewId(), file.Path.EndsWith("_1.json", StringComparison.Ordinal)).Write(localJson);
}
