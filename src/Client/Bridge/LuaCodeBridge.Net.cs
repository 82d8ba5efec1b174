using Client.Net;
using Client.Script;

namespace Client.Bridge;

// Updates, the gateway, chat. Responses are passed to global functions of the scripts, with the id that the script gave the request.
public sealed partial class LuaCodeBridge
{
    /// <summary>Null when another service brings the updates.</summary>
    internal static Patcher? CurrentPatcher => Patcher.ins is { useLebian: false } patcher ? patcher : null;

    /// <summary>Opens the page from which the player can download a new installer.</summary>
    public static void PatcherStartInstallerDownload() => CurrentPatcher?.StartInstallerDownload();

    /// <summary>Records that the scripts have started.</summary>
    public static void PatcherLuaResponseOK() => Patcher.ins?.LuaResponseOK();

    /// <summary>The update that this client skips because the game crashed with it, or an empty text. The login tells it to the server's operator.</summary>
    public static string GetSkippedUpdate() => UpdateSelection.SkippedUpdate;

    /// <summary>Differs between games whose players would see different fights. The login sends it to the server, which tells those who meet.</summary>
    public static string GetFightDigest() => FightDigest.Current;

    /// <summary>Sends a request. The scripts' function gets the response, or nil if there was none.</summary>
    public static void SendRequestJsonJsonNIL(int id, string service, string method, string json) => SendRequest(id, service, method, json, null);

    public static bool RpcClientIsConnected() => RpcClient.ins.IsConnected();

    /// <summary>Derives the key of all further messages to the server from a text that the server has sent.</summary>
    public static void RpcClientSetTrustMeString(string str) => RpcClient.ins.SetTrustMe(str);

    public static void RpcClientTryDisconnected() => RpcClient.ins.Disconnect(force: false);

    /// <summary>Connects to the gateway, unless there is a connection.</summary>
    public static void TryCheckGatewayStatus() => GatewayServer.ins?.CheckStatus();

    /// <summary>Switches to the server whose address the player has entered, and ends the connection to the previous one.</summary>
    public static void ChangeServer(string address)
    {
        ServerAddress.Chosen = address;
        RpcClient.ins.Disconnect(force: true);
        GatewayServer.ins?.Disable = false;
        TryCheckGatewayStatus();
    }

    /// <summary>Stops connecting to the gateway until the next restart or <see cref="ChangeServer"/>; false allows it again.</summary>
    public static void GatewayServerDisable(bool isDisabled = true) => GatewayServer.ins?.Disable = isDisabled;

    /// <summary>Does nothing if the IP address is the same as in the last call, whatever the port; an empty address ends the connection.</summary>
    public static void ConnectChatServer(string ip, int port) => ChatServerMgr.ins?.Connect(ip, port);

    public static void SendToChatServer(string msg) => ChatServerMgr.ins?.Send(msg);

    /// <summary>The result is an event of the group "chat".</summary>
    public static void AiChatMsgCheck(string aiMsgUrl, string msg) => MsgAICheck.ins?.ChatMsgCheck(aiMsgUrl, msg);

    internal static void SendRequest(int id, string service, string method, string json, string? responseOnFailure) =>
        RpcClient.ins.SendRequest(service, method, json, response =>
        LuaMgr.ins?.CallRpcResponse(id, response is { ok: true, protocol: { } body } ? body.Json : responseOnFailure));
}
