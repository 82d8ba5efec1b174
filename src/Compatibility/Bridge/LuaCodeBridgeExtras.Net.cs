using Client.Net;
using Client.Script;
using Google.Protobuf;

namespace Client.Bridge;

// Updates and the gateway. Responses are passed to global functions of the scripts, with the id that the script gave the request.
public static partial class LuaCodeBridgeExtras
{
    public static void PatcherCheckVersion(bool run_background) => LuaCodeBridge.CurrentPatcher?.CheckVersion(run_background);

    public static void PatcherCheckFile(bool check_md5) => LuaCodeBridge.CurrentPatcher?.CheckFileVersionList(check_md5);

    /// <param name="url_pre">The beginning of the download addresses. The patcher knows it, so any text that isn't empty will do.</param>
    public static bool PatcherStartUpdate(string url_pre) => LuaCodeBridge.CurrentPatcher?.StartUpdate(url_pre) ?? false;

    public static void PatcherRepairClient() => LuaCodeBridge.CurrentPatcher?.RepairClient(quiet: false);

    /// <summary>ON_RPC_RESPONSE_JSON_JSON(id, text) gets the response, or an empty text if there was none.</summary>
    public static void SendRequestJsonJson(int id, string service, string method, string json) =>
        LuaCodeBridge.SendRequest(id, service, method, json, "");

    /// <summary>ON_RPC_RESPONSE_JSON_PB(id, bytes) gets the response, or only the id if there was none.</summary>
    public static void SendRequestPB(int id, string service, string method, string json) => RpcClient.ins.SendRequest(service, method, json, answer =>
        LuaMgr.ins?.CallRpcResponsePB(id, answer is { ok: true, protocol: { HasPb: true } body } ? body.Pb.ToByteArray() : null));

    public static void SendResponseJson(int id, string json) =>
        RpcClient.ins.SendResponse((uint)id, new Protocol { Type = 1, Json = json }.ToByteArray());

    /// <summary>The average response time of the latest requests in milliseconds; -1 while there is no connection.</summary>
    public static int GetRpcRTT() => LuaCodeBridge.RpcClientIsConnected() ? AverageTimeSpan.GetRecentAverageTimeSpan() : -1;
}
