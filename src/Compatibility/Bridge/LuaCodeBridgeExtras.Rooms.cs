using Client.Data;
using Client.Match;
using Client.Multiplayer;
using Client.Net;
using Client.Player;
using Server;
using Wire.Battle;

namespace Client.Bridge;

// Entering battle rooms, and requests of scripts in them.
public static partial class LuaCodeBridgeExtras
{
    /// <summary>Enters a room that a script has found without the matchmaking.</summary>
    public static void GameSelectorJoinOrCreateRoom(string ip, int port, string rid, string vid, int token) =>
        LuaCodeBridge.Enter(GameModes.RoomFoundByScript, ip, port, rid, vid, token);

    /// <summary>Shows an emote, and sends it to the other clients.</summary>
    public static void BattleUseFacial(long uuid, string facial_ani) => Emotes.Send(uuid, facial_ani);

    /// <summary>Does nothing, and is kept for scripts that call it.</summary>
    public static void SetNextGameSelectorAutoRandomJoinRoom()
    {
    }

    /// <summary>The mode of the room that the player is about to enter, otherwise the current one.</summary>
    public static string GetBattleMode() =>
        (MatchSetup.Next is { ServerRoom: not null } next ? next.Mode : MatchSetup.CurrentMode).Mode.ToString();

    /// <summary>A message that a script fills; the scripts of all other players receive it.</summary>
    public static MsgStream CreateMsgLuaMsg() => MsgStream.Create(MsgType.LUA_MSG);

    /// <summary>Like <see cref="CreateMsgLuaMsg"/>, but the scripts receive it by the event ON_MSG_LUA_CUSTOM instead of ON_MSG_LUA.</summary>
    public static MsgStream CreateMsgLuaMsgCustom() => MsgStream.Create(MsgType.CUSTOM_CMD, CustomMsgType.lua_msg);

    /// <summary>Sends a copy: sent messages are recycled, but scripts may send theirs again or forward a received one.</summary>
    public static void BattleServerSend(MsgStream? msg)
    {
        if (msg is not null)
        {
            BattleServer.ins?.Broadcast(MsgStream.Create(msg.Bytes.ToArray(), msg.Bytes.Length));
        }
    }

    /// <summary>Leaves the room.</summary>
    /// <param name="ignore_any_error">Don't report it as a lost connection.</param>
    public static void BattleServerTryDisconnected(bool ignore_any_error) => BattleServer.TryDisconnected(ignore_any_error);

    /// <summary>The round trip in milliseconds; -1 outside of battles.</summary>
    public static int BattleServerPingg() => BattleServer.ins?.Ping2 ?? -1;

    public static bool IsLoadingMap() => GameMgr.ins is { Levels.Stage: Match.LevelStage.Loading };

    public static bool IsInRoom(long uuid) =>
        GameMgr.ins is { } match && match.characterAllList.Exists(fighter => fighter != null && fighter.info.luuid == uuid);

    /// <summary>Sends the other clients what a player gets for the match: "pass points" (only scripts use them), coins and season score.</summary>
    public static void SendPlayerGameOverPassReward(
        long uuid, int pass_score_gen_now, int battle_box_coin_gen, int t1_score, int t1_score_gen, int multi) =>
        IBattleConnection.Live.Send(new PlayerPassReward(uuid, pass_score_gen_now, battle_box_coin_gen, multi, t1_score, t1_score_gen));

    /// <summary>Sets what the local player gets for the match: pass points with their multiplier, and coins.</summary>
    public static void SetLocalPlayerSyncPassReward(int pass_score_gen_now, int battle_box_coin_gen, int multi)
    {
        if (LuaCodeBridge.LocalPlayer is { } localPlayer)
        {
            (localPlayer.pass_score_gen_now, localPlayer.battle_box_coin_gen, localPlayer.multi) = (pass_score_gen_now, battle_box_coin_gen, multi);
        }
        LuaCodeBridge.StopWaitingForRewards();
    }

    /// <summary>Ends the match at once, but only on this client.</summary>
    public static void ForceGameOver() => GameMgr.ins?.SyncGameRoundOver();

    public static void _StartMultiTouch() => MultiTouchMgr.StartMultiTouch();

    public static void _StopMultiTouch() => MultiTouchMgr.StopMultiTouch();
}
