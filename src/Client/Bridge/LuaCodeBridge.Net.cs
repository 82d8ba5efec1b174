using Client.Net;
using Client.Script;

namespace Client.Bridge;

// Updates, the gateway, chat. Answers to requests are passed to the scripts' global functions, with the id that the script has given the request.
public sealed partial class LuaCodeBridge
{
    private static Patcher? CurrentPatcher => Patcher.ins is { useLebian: false } patcher ? patcher : null;

    public static void PatcherStartInstallerDownload() => CurrentPatcher?.StartInstallerDownload();

    public static void PatcherLuaResponseOK() => Patcher.ins?.LuaResponseOK();

    /// <summary>For the server's operator: an update that this client doesn't use, since the game had crashed with it; otherwise empty.</summary>
    public static string UpdateLeftBehind() => UpdateSelection.SkippedUpdate;

    /// <summary>Sends a request. The scripts' function gets the answer, or nil if none came.</summary>
    public static void SendRequestJsonJsonNIL(int id, string service, string method, string json) => SendRequest(id, service, method, json, null);

    public static bool RpcClientIsConnected() => RpcClient.ins.IsConnected();

    public static void RpcClientSetTrustMeString(string str) => RpcClient.ins.SetTrustMe(str);

    public static void RpcClientTryDisconnected() => RpcClient.ins.Disconnect(false);

    public static void TryCheckGatewayStatus() => GatewayServer.ins?.CheckStatus();

    /// <summary>Switches to a server that the player has named. The connection to the last one ends, however new it is.</summary>
    public static void ChangeServer(string address)
    {
        ServerAddress.Chosen = address;
        RpcClient.ins.Disconnect(true);
        GatewayServer.ins?.Disable = false;
        TryCheckGatewayStatus();
    }

    /// <summary>Stops looking for the gateway until the program starts again, or is told to look again.</summary>
    public static void GatewayServerDisable(bool isDisabled = true) => GatewayServer.ins?.Disable = isDisabled;

    /// <summary>Does nothing if the address is in use already; an empty one ends the connection.</summary>
    public static void ConnectChatServer(string ip, int port) => ChatServerMgr.ins?.Connect(ip, port);

    public static void SendToChatServer(string msg) => ChatServerMgr.ins?.Send(msg);

    /// <summary>The result is an event of the group "chat".</summary>
    public static void AiChatMsgCheck(string aiMsgUrl, string msg) => MsgAICheck.ins?.ChatMsgCheck(aiMsgUrl, msg);

    private static void SendRequest(int id, string service, string method, string json, string? failure) =>
        RpcClient.ins.SendRequest(service, method, json, response =>
        LuaMgr.ins?.CallRpcResponse(id, response is { ok: true, protocol: { } body } ? body.Json : failure));
}
