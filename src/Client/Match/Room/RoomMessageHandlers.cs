/*
 * Connects the room's messages from the server to the parts of the client that react to them.
 * Register adds the handlers to a router, which runs them as messages arrive. Handlers that change
 * the match look it up through GameMgr.ins at that moment, usually in WithMatch, and do nothing if
 * there is none. Script events, map preloading, the refused seat and the host flag don't depend on
 * a match, so they are handled even without one.
 */
using Client.Data;
using Client.Multiplayer;
using Client.Net;
using Client.Player;
using Wire.Battle;

namespace Client.Match;

/// <summary>Handles the server's messages about the room, and passes the room's commands to the match.</summary>
internal static class RoomMessageHandlers
{
    public static void Register(MessageRouter<MultiPlayerMgr> router)
    {
        router.On<JoinReply>(static (_, reply) => WithMatch(match => match.Members.OnJoined(reply)));
        router.On<PlayerEntered>(static (_, player) => WithMatch(match => match.Members.OnPlayerEntered(player)));
        router.On<PlayerLeft>(static (_, player) => WithMatch(match => match.Members.OnPlayerLeft(player.Id)));
        router.On<PlayerProfile>(static (_, profile) => WithMatch(match => match.Members.OnProfileReceived(profile)));
        // Scripts can only read the message while the event runs.
        router.OnRaw(new MessageAttribute(MsgType.LUA_MSG), static (_, message) => Base.Events.ins.FireLua("battle", "ON_MSG_LUA", message));
        router.OnRaw(new MessageAttribute(CustomMsgType.lua_msg), static (_, message) => Base.Events.ins.FireLua("battle", "ON_MSG_LUA_CUSTOM", message));
        router.On<EnterRoomError>(static (_, error) => ServerConnection.ShowNoSeat(error.IsTooLate));
        router.On<HostAssigned>(static (_, _) =>
        {
            // Stands outside the match check, so that the role is recorded even if no match exists
            // yet.
            BattleServer.ins?.SetHost(true);
            if (GameMgr.ins is { } match)
            {
                match.CustomRoom.OnBecameHost();
                // While GameHasStartForMap is false, or once the daily tasks are reported, a new
                // host gets only OnBecameHost: neither the snapshot nor the repeated level request
                // goes out.
                if (match is { GameHasStartForMap: true, Reports.HasReportedDailyTasks: false })
                {
                    // The previous host may have left before it sent its snapshot to a latecomer. But once the day's tasks are reported, another snapshot
                    // would make the clients report them again, and they would count twice.
                    MatchSnapshot.Send(match);
                    match.Levels.RepeatLevelRequest();
                }
            }
        });
        router.On<HostRevoked>(static (_, _) =>
        {
            BattleServer.ins?.SetHost(false);
            WithMatch(static match =>
            {
                match.Levels.RequestResync();
                match.ScoreNotifier.NotifyAll();
            });
        });
        router.On<UdpInfo>(static (_, server) => BattleServer.ins?.CheckUdpServer(server));

        router.On<LoadLevel>(static (_, level) => WithMatch(match =>
        {
            match.Members.CreateMissingFighters();
            // Fetches the map of the following level, while the current one is loaded below from
            // CustomMapId.
            CustomRoom.PreloadMaps(level.NextCustomMapId);
            match.FirstLevelStats.CountPlayersAfterFirstLevel();
            match.ChangeSceneLevel(new LoadMapInfo(level.LevelIndex, level.KingId, level.CustomMapId, level.LevelNumber));
            HideWaitingNotice();
        }));
        router.On<BeginCountDown>(static (_, _) => WithMatch(static match =>
        {
            HideWaitingNotice();
            match.SyncPlayDountDown();
        }));
        router.On<BeginLevel>(static (_, level) => WithMatch(match =>
        {
            HideWaitingNotice();
            // A client that comes late must join a level in progress, so it catches up instead of
            // starting the level from the beginning.
            if (level.IsAlreadyRunning)
            {
                match.Levels.CatchUpWithOthers();
            }
            else
            {
                match.SyncStartGame(new LoadMapInfo(level.LevelIndex, level.KingId, level.CustomMapId));
            }
        }));
        router.On<MatchStateReply>(static (_, state) => WithMatch(match =>
        {
            // Replies with another state are ignored, since only a running match has a level to
            // load.
            if (state.State == MatchStateReply.Running)
            {
                // The king is passed as 0 here, while LoadLevel and BeginLevel take it from their
                // message.
                match.LoadMissedLevel(new LoadMapInfo(state.LevelIndex, kingId: 0, state.CustomMapId, state.LevelNumber));
            }
        }));
        router.On<MatchOver>(static (_, _) => WithMatch(static match => match.SyncGameRoundOver()));
        router.On<HostSnapshot>(static (_, hostSnapshot) => WithMatch(match => MatchSnapshot.Apply(match, hostSnapshot)));
        router.On<PlayerReward>(static (_, reward) => WithMatch(match =>
        {
            // Compares with luuid, not with the uuid that Roster.FindByUuid uses. Infos is a new
            // list on each call, but it holds the fighters' own PlayerInfo objects, so the values
            // written below reach the fighters. A reward for an unknown player is dropped.
            if (match.Players.Infos.Find(info => info.luuid == reward.Uuid) is { } info)
            {
                info.gen_coin = reward.Coin;
                info.gen_exp = reward.Exp;
                info.exp_multi = reward.ExpMulti;
                info.coin_extra = reward.CoinExtra;
                ApplySeasonScore(info, reward.Score, reward.ScoreGain);
            }
        }));
        router.On<PlayerPassReward>(static (_, reward) => WithMatch(match =>
        {
            if (match.Players.Infos.Find(info => info.luuid == reward.Uuid) is { } info)
            {
                (info.pass_score_gen_now, info.battle_box_coin_gen, info.multi) = (reward.PassScore, reward.BoxCoin, reward.Multi);
                // PlayerReward sets the same season score, so whichever message arrives last
                // decides it.
                ApplySeasonScore(info, reward.Score, reward.ScoreGain);
            }
        }));
        router.On<BossLevel>(static (_, _) => WithMatch(static match => match.OnBossLevelLoaded()));
        router.On<LevelCount>(static (_, count) => Base.Events.ins.FireLua("uib", "SyncGameRoundCount", count.Current, count.Total));
        router.On<MatchTime>(static (_, time) => WithMatch(match => match.SyncGameSyncTime(time.ElapsedSeconds, time.LimitSeconds)));
        router.On<PreloadMaps>(static (_, maps) => CustomRoom.PreloadMaps(maps.CustomMapIds));
        // The notice stays until LoadLevel, BeginCountDown or BeginLevel hides it.
        router.On<WaitingForLoad>(static (_, notice) =>
            Base.Events.ins.FireLua("Battle", notice.IsReceiverAwaited ? "ShowLoadMapWaitingSelf" : "ShowLoadMapWaiting"));
    }

    /// <summary>
    /// In modes that don't report season data, both fields keep their previous values, whatever the
    /// server sent.
    /// </summary>
    private static void ApplySeasonScore(PlayerInfo info, int score, int gain)
    {
        if (MatchSetup.CurrentMode.ReportsSeasonData)
        {
            (info.t1_score, info.t1_score_gen) = (score, gain);
        }
    }

    private static void HideWaitingNotice() => Base.Events.ins.FireLua("Battle", "HideLoadMapWaiting");

    /// <summary>
    /// Runs the action at once, or skips it without a trace if there is no match; nothing is queued
    /// for a later one. The instance is read once, so the whole action works on the same match.
    /// </summary>
    private static void WithMatch(Action<GameMgr> action)
    {
        if (GameMgr.ins is { } match)
        {
            action(match);
        }
    }
}
