using Client.Core;
using Client.Data;
using Client.Multiplayer;
using Client.Net;
using Client.Player;
using Server;
using Wire.Battle;

namespace Client.Match;

/// <summary>Connects the match to the room's server, and notifies players when the connection is lost.</summary>
public sealed class ServerConnection : IBattleConnection
{
    private readonly BattleServer _server;

    private ServerConnection(BattleServer server) => _server = server;

    public bool IsNetwork => _server.IsNetwork;

    public bool IsAlone => _server.IsAlone;

    public bool IsHost => _server.IsHost;

    /// <summary>Joins a room on a server.</summary>
    public static void Connect(string ip, int port, string room, int token) => Use(BattleServer.ins!).Connect(ip, port, CreateJoinRequest(room, token));

    /// <summary>Joins a private room inside this process.</summary>
    public static void Connect(InProcessRooms rooms, string room, int token) => Use(BattleServer.ins!).Connect(rooms, CreateJoinRequest(room, token));

    /// <summary>Handles lost connections and missing maps from now on. Can be called repeatedly.</summary>
    public static void SubscribeToConnectionEvents()
    {
        BattleServer.Closed -= ContinueAlone;
        BattleServer.Closed += ContinueAlone;
        BattleServer.Lost -= OnConnectionLost;
        BattleServer.Lost += OnConnectionLost;
        MapHttpTask.Failed -= OnMapDownloadFailed;
        MapHttpTask.Failed += OnMapDownloadFailed;
    }

    /// <summary>Closes the connection, and shows why the player can't join. The only choice is to go back, since there is no match without a room.</summary>
    /// <param name="isTooLate">Whether the match is closed to new players. If false, the room is full, or its host has removed the player.</param>
    public static void ShowNoSeat(bool isTooLate)
    {
        BattleServer.TryDisconnected(ignore_any_error: true);
        if (isTooLate && MatchSetup.CurrentMode.HasCustomRooms)
        {
            OfferReturn("Nobody can join it at the moment.", title: "The room is closed");
        }
        else if (isTooLate)
        {
            OfferReturn("You can't join that match any more.", title: "It has already started");
        }
        else
        {
            OfferReturn("That room is full.", title: "Somebody else was faster");
        }
    }

    public void Send<T>(in T message) => _server.Send(message);

    public void Broadcast(MsgStream message) => _server.Broadcast(message);

    public MsgStream? PickOneMsg() => _server.PickOneMsg();

    public void Request<T>(in T request, SyncablePlayer? player = null) => _server.Send(request);

    private static BattleServer Use(BattleServer server)
    {
        IBattleConnection.Live = new ServerConnection(server);
        return server;
    }

    private static JoinRequest CreateJoinRequest(string room, int token)
    {
        return new(room, StaticData.luuid, token, (byte)MatchSetup.CurrentMode.RoomKind, (byte)StaticData.ai_entry_mode, PublicData.ins.id_in_room,
            StaticData.battle_season_t1_score, (short)StaticData.lv, StaticData.colorId, (short)StaticData.map_pool_num);
    }

    private static void ContinueAlone()
    {
        if (IBattleConnection.Live is ServerConnection)
        {
            IBattleConnection.Live = new OfflineConnection();
        }
        StaticData.RemoveAllPlayerSkinInfo();
    }

    private static void OnConnectionLost()
    {
        var mapId = GameMgr.ins?.GetCurrentCustomId() ?? "0";
        Base.Events.ins.FireLua("Net", "ON_BATTLE_SERVER_DISCONNECTED");
        GameMgr.ins?.Reports.ReportConnectionLoss();
        GameMgr.ins?.CustomRoom.StopCountdown();
        OfferReturn(
            GameMgr.ins is { IsInLobby: true } ? "The connection to the room is lost" : "与服务器断开连接", () => Base.Events.ins.FireLua("game", "quit", mapId));
    }

    /// <summary>Leaves the room if a map can't be downloaded, even one that is only needed later.</summary>
    private static void OnMapDownloadFailed(string id, bool isQuiet)
    {
        BattleServer.TryDisconnected(ignore_any_error: false);
        if (!isQuiet)
        {
            OfferReturn(Language.Translate("地图下载失败 [error {0}]", id));
        }
    }

    private static void OfferReturn(string why, Action? next = null, string title = "提示")
    {
        UICommonDialog.ins?.ShowWithSingleButton("Back to town", why, Leave, title);

        void Leave()
        {
            SceneMgr.LoadLevel("GameLogin");
            next?.Invoke();
        }
    }
}
