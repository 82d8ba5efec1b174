/*
 * Sends map requests through RpcClient and downloads through HttpTaskMgr, reducing each RPC
 * response to its text.
 */
using Client.Maps;
using Client.Sdk;

namespace Client.Net;

/// <summary>Publishes maps on the server, and downloads them.</summary>
public sealed class GatewayMaps : IMapServer
{
    private const string Service = "map";

    /// <summary>
    /// Without a gateway connection, the reply comes before this method returns.
    /// </summary>
    public void RequestMapId(string player, string key, Action<string?> reply) =>
        RpcClient.ins.SendRequest(Service, "upload_map", $"uuid:{player},key:{GuestKeys.Prove(key)},", response => reply(GetText(response)));

    /// <summary>
    /// Goes out as a Protobuf message, unlike the text body of RequestMapId.
    /// </summary>
    public void Send(string method, MapUpload map, Action<string?> reply) =>
        RpcClient.ins.SendRequest(Service, method, map, response => reply(GetText(response)));

    public void Download(string url, Action<string?, int> reply)
    {
        if (HttpTaskMgr.ins is { } web)
        {
            web.AddTask2(url, (text, status) => reply(text, status));
        }
        else
        {
            // Status 0 with null text answers at once, so the caller isn't left waiting.
            reply(null, 0);
        }
    }

    private static string? GetText(RpcRespone response) => response.protocol?.Json;
}
