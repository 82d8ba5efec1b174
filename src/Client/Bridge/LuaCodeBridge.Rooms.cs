using System.Globalization;
using Client.Data;
using Client.Maps;
using Client.Match;
using Client.Modes;
using Client.Multiplayer;
using Client.Net;
using Client.Player;
using Client.Presentation;
using Server;
using Wire.Battle;

namespace Client.Bridge;

// Entering battle rooms, and requests of scripts in them.
public sealed partial class LuaCodeBridge
{
    internal static PlayerInfo? LocalPlayer => GameMgr.ins?.Players.LocalFighter?.info;

    // Each of these enters a room of one game mode. Clients join by the rid; the vid is the number by which players find the room.

    public static void GameSelectorCreateRoom(string ip, int port, string rid, string vid, int token) =>
        Enter(GameModes.CustomRoom, ip, port, rid, vid, token);

    public static void GameSelectorJoinRoom(string ip, int port, string rid, string vid, int token) => GameSelectorCreateRoom(ip, port, rid, vid, token);

    public static void GameSelectorTeam1(string ip, int port, string rid, string vid, int token) =>
        Enter(GameModes.LastStanding, ip, port, rid, vid, token);

    public static void GameSelectorParkour(string ip, int port, string rid, string vid, int token) =>
        Enter(GameModes.Race, ip, port, rid, vid, token);

    public static void GameSelectorTeam2V2Go(int id_in_room, string ip, int port, string rid, string vid, int token) =>
        Enter(GameModes.Teams, ip, port, rid, vid, token, (byte)id_in_room);

    /// <param name="blackHoleDuration">For how many seconds at the end of the match a black hole is active.</param>
    public static void GameSelectorWildMelee(string ip, int port, string rid, string vid, int token, int blackHoleDuration)
    {
        Enter(GameModes.Brawl, ip, port, rid, vid, token, blackHoleDuration: blackHoleDuration);
    }

    public static void GameSelectorMeleePK(string ip, int port, string rid, string vid, int token, int blackHoleDuration)
    {
        Enter(GameModes.Duel, ip, port, rid, vid, token, PublicData.ins.id_in_room, blackHoleDuration);
    }

    /// <summary>Sends the custom room's new rules for fights.</summary>
    public static void GameMgrSendJoinOrCreateRoomSettingDoneNormal(
        bool includesOfficialMaps, bool includesPublishedMaps, bool includesOwnMaps, bool includesMapsOfOthersInRoom, int end_condition, int end_limit,
        int kill_score, int king_score, bool is_room_open)
    {
        var maps = (includesOfficialMaps ? GamingMapPackage.Official : 0) | (includesPublishedMaps ? GamingMapPackage.GeneralPlayer : 0)
            | (includesOwnMaps ? GamingMapPackage.MyMap : 0) | (includesMapsOfOthersInRoom ? GamingMapPackage.OneRoomOthers : 0);
        GameMgr.ins?.CustomRoom.SendRules(new GamingNormalSettings(maps, end_condition, end_limit, kill_score, king_score, is_room_open), sendToServer: true);
    }

    /// <summary>Sends the custom room's new rules for races.</summary>
    /// <param name="revive_type">1 to come back at checkpoints, 2 at the start.</param>
    public static void GameMgrSendJoinOrCreateRoomSettingDoneParkour(int max_round_time, int revive_type, int revive_time, bool is_room_open, int roundnum) =>
        GameMgr.ins?.CustomRoom.SendRules(
            new GamingParkourSettings(max_round_time, revive_type == 1, revive_time, is_room_open, roundnum), sendToServer: true);

    /// <summary>Adds one of the player's maps to those that <see cref="GameMgrEndPushMap"/> sends to the custom room.</summary>
    public static void GameMgrStartPushMyMap(string uuid)
    {
        if (long.TryParse(uuid, CultureInfo.InvariantCulture, out var map) && map > 0)
        {
            GameMgr.ins?.CustomRoom.ContributeMap(map);
        }
    }

    /// <summary>Sends the ids of the maps, so that all clients can download them before they are played.</summary>
    public static void GameMgrEndPushMap() => GameMgr.ins?.CustomRoom.SendMaps();

    /// <summary>Starts the countdown to the custom room's match, on all clients.</summary>
    public static void GameMgrSendJoinOrCreateStartLoading() => GameMgr.ins?.CustomRoom.SendStart();

    /// <summary>Announces to the others in the room that this player has become its host.</summary>
    public static void GameMsgSendJoinOrCreateChangeHost() =>
        IBattleConnection.Live.Send(new HostChanged(StaticData.luuid, StaticData.name, StaticData.battle_name));

    /// <summary>Sends the player's new name to the others in the room.</summary>
    public static void GameMgrRenameSelf() => GameMgr.ins?.Members.OnLocalNameChanged();

    // The screens before a match have introduced the players: the first level can start.

    public static void GameMgrTeam2V2PreLoadingDone() => RequestFirstLevel(MatchSetup.CurrentMode.HasTeams);

    public static void GameMgrTeam1PreLoadingDone() => RequestFirstLevel(MatchSetup.CurrentMode is { IsRace: false, HasTeams: false, IsDuel: false });

    public static void GameMgrParkourPreLoadingDone() => RequestFirstLevel(GameMgr.MapMode == MapGameMode.Parkour);

    public static void GameMgrMeleePKPreLoadingDone() => RequestFirstLevel(MatchSetup.CurrentMode.IsDuel);

    // The rewards of a match: scripts receive them from the server and send them to the other players.
    // "gen" stands for what the match has added, t1_score for the season score. Our server always sends 0 as coin_extra.

    public static void SendPlayerGameOverReward(long uuid, int gen_coin, int gen_exp, int t1_score, int t1_score_gen, int exp_multi, float coin_extra) =>
        IBattleConnection.Live.Send(new PlayerReward(uuid, gen_coin, gen_exp, exp_multi, t1_score, t1_score_gen, coin_extra));

    public static void SetLocalPlayerSyncSeasonScore(int t1_score, int t1_score_gen)
    {
        if (LocalPlayer is { } localPlayer)
        {
            (localPlayer.t1_score, localPlayer.t1_score_gen) = (t1_score, t1_score_gen);
        }
    }

    public static void SetLocalPlayerSyncReward(int gen_coin, int gen_exp, int exp_multi, float coin_extra)
    {
        if (LocalPlayer is { } localPlayer)
        {
            localPlayer.gen_coin = gen_coin;
            localPlayer.gen_exp = gen_exp;
            localPlayer.exp_multi = exp_multi;
            localPlayer.coin_extra = coin_extra;
        }
        StopWaitingForRewards();
    }

    /// <summary>Brawls and duels wait some seconds for their rewards before they show the result.</summary>
    internal static void StopWaitingForRewards()
    {
        if (WildMeleeMgr.ins is { } brawl)
        {
            brawl.HasGetBattleResult = true;
        }
    }

    private static void RequestFirstLevel(bool isRightMode)
    {
        // Latecomers see these screens, too, but mustn't end the level that runs.
        if (isRightMode && GameMgr.ins is { IsInLobby: true } match)
        {
            match.Room?.RequestLevel(LoadMapInfo.CreateRequest(kingId: 0));
        }
    }

    internal static void Enter(GameMode mode, string ip, int port, string rid, string vid, int token, byte seat = 0, float blackHoleDuration = 0)
    {
        PublicData.SetBaseData(ip, port, rid, vid, token);
        PublicData.ins.id_in_room = seat;
        MatchSetup.Next = MatchSetup.ForRoom(vid, mode) with { FinalHoleDuration = blackHoleDuration };
        Settings.SetAudioListenerParentTranform(null);
        BattleServer.TryDisconnected(ignore_any_error: true);
        SceneMgr.LoadLevel("GameLobby");
    }
}
