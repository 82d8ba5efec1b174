using System.Collections;
using System.Globalization;
using Client.Core;
using Client.Data;
using Client.Multiplayer;
using Client.Net;
using Client.Player;
using Wire.Battle;

namespace Client.Match;

/// <summary>
/// A room that a player has created. In its lobby the host sets the rules, can remove players, and starts the match: after a countdown all clients request
/// the first level.
/// </summary>
public sealed class CustomRoom(GameMgr match)
{
    private const int WithCheckpoints = 1;
    private const int WithoutCheckpoints = 2;

    /// <summary>Maps that the local player contributes; cleared when they are sent.</summary>
    private readonly List<long> _contributedMaps = [];

    private Coroutine? _countDown;

    /// <summary>Whether the host has started the match, but the first level hasn't been requested yet.</summary>
    public bool IsStarting => _countDown is { isDone: false };

    private static bool IsCustomRoom => MatchSetup.CurrentMode.HasCustomRooms;

    private bool IsInLobby => IsCustomRoom && match.IsInLobby;

    /// <summary>
    /// Sends the rules to the other players, and after a change also to the server. When a player joins, only the players get them again.
    /// </summary>
    public void SendRules(GamingNormalSettings rules, bool sendToServer)
    {
        if (!IBattleConnection.Live.IsNetwork)
        {
            return;
        }
        var message = new NormalRulesChanged(rules.Map.HasFlag(GamingMapPackage.Official), rules.Map.HasFlag(GamingMapPackage.GeneralPlayer),
            rules.Map.HasFlag(GamingMapPackage.MyMap), rules.Map.HasFlag(GamingMapPackage.OneRoomOthers),
            ClampToByte(rules.OverCondition), ClampToByte(rules.OverValue), ClampToByte(rules.KillGotScore), ClampToByte(rules.KingGotScore), rules.RoomOpen);
        if (sendToServer)
        {
            IBattleConnection.Live.Request(
                new NormalRules(message.OfficialMaps, message.PublishedMaps, message.HostMaps, message.OthersMaps, rules.OverCondition, rules.OverValue));
        }
        IBattleConnection.Live.Send(message);
        if (IBattleConnection.Live.IsHost)
        {
            Apply(message);
        }
    }

    public void SendRules(GamingParkourSettings rules, bool sendToServer)
    {
        if (!IBattleConnection.Live.IsNetwork)
        {
            return;
        }
        var message = new RaceRulesChanged(rules.OverTime, (byte)(rules.EnableRevivePoint ? WithCheckpoints : WithoutCheckpoints),
            ClampToByte(rules.ReviveTime), rules.RoomOpen, ClampToByte(rules.RoundNum));
        IBattleConnection.Live.Send(message);
        if (IBattleConnection.Live.IsHost)
        {
            Apply(message);
        }
        if (sendToServer)
        {
            // The server only needs to know that it is a race.
            IBattleConnection.Live.Request(new RaceRules());
        }
    }

    /// <summary>Called when a player has joined or left.</summary>
    public void OnMembersChanged(bool hasJoined)
    {
        if (hasJoined && IsCustomRoom)
        {
            if (match.Setup.FightRules is { } fight)
            {
                SendRules(fight, sendToServer: false);
            }
            else if (match.Setup.RaceRules is { } race)
            {
                SendRules(race, sendToServer: false);
            }
        }
        if (IsInLobby)
        {
            FireEvent("JoinOrCreateRoomMemberNumChange", match.characterAllList.Count);
        }
    }

    /// <summary>Notifies the scripts that another player has joined or left, while the room is in the lobby.</summary>
    public void FireMemberEvent(string eventName, PlayerRootScript fighter)
    {
        if (IsInLobby)
        {
            Base.Events.ins.FireLua("ui", eventName, fighter.info.luuid.ToString(CultureInfo.InvariantCulture));
        }
    }

    public void SendStart()
    {
        if (IBattleConnection.Live.IsNetwork)
        {
            IBattleConnection.Live.Send(new StartCustomMatch());
            if (IBattleConnection.Live.IsHost)
            {
                Start();
            }
        }
    }

    public void ContributeMap(long map)
    {
        if (_contributedMaps.Count < OfferMaps.MaxMapsPerPlayer)
        {
            _contributedMaps.Add(map);
        }
    }

    /// <summary>Adds the maps to those from which the room chooses, and lets all clients download them in advance.</summary>
    public void SendMaps()
    {
        if (IBattleConnection.Live.IsNetwork && _contributedMaps.Count > 0)
        {
            long[] maps = [.. _contributedMaps];
            _contributedMaps.Clear();
            IBattleConnection.Live.Request(new OfferMaps(maps));
            IBattleConnection.Live.Send(new PreloadOfferedMaps(maps));
            PreloadMaps(maps);
        }
    }

    /// <summary>Downloads maps ahead of time, so that players don't have to wait for them later.</summary>
    internal static void PreloadMaps(params ReadOnlySpan<long> maps)
    {
        foreach (var map in maps)
        {
            if (map <= 0)
            {
                return;
            }
            MapHttpTask.ins?.TryDownloadOnly(map.ToString(CultureInfo.InvariantCulture), null, static () => UIPopMsg.Show("地图下载失败,请检查网络连接"));
        }
    }

    public static void Kick(long uuid)
    {
        if (IBattleConnection.Live is { IsNetwork: true, IsHost: true })
        {
            IBattleConnection.Live.Send(new KickPlayer(uuid));
        }
    }

    /// <summary>Called when the local player has become the host, who sets the rules in the lobby.</summary>
    public void OnBecameHost()
    {
        if (IsInLobby)
        {
            ShowRules();
            FireEvent("JoinOrCreateRoomSelfHost");
        }
        match.ScoreNotifier.NotifyAll();
        if (IsStarting)
        {
            RequestFirstLevel();
        }
    }

    /// <summary>Called when the first level has arrived, or the connection is lost.</summary>
    public void StopCountdown() => match.StopCoroutine(_countDown);

    internal static void Register(MessageRouter<MultiPlayerMgr> router)
    {
        On<NormalRulesChanged>(static (room, rules) => room.Apply(rules));
        On<RaceRulesChanged>(static (room, rules) => room.Apply(rules));
        On<StartCustomMatch>(static (room, _) => room.Start());
        On<HostChanged>(static (room, host) => room.OnHostChanged(host));
        On<PreloadOfferedMaps>(static (_, maps) => PreloadMaps(maps.CustomMapIds));
        On<KickPlayer>(static (_, who) => OnKicked(who.Uuid));

        void On<T>(Action<CustomRoom, T> handler) => router.On<T>((_, message) =>
        {
            if (IsCustomRoom && GameMgr.ins is { } match)
            {
                handler(match.CustomRoom, message);
            }
        });
    }

    private static byte ClampToByte(int value) => (byte)Math.Clamp(value, 0, byte.MaxValue);

    private static void FireEvent(string name, params object?[] args) => Base.Events.ins.FireLua("battle", name, args);

    /// <summary>Applies the rules that the host has set. Ignores them if they would give no points, or never end the match.</summary>
    private void Apply(NormalRulesChanged rules)
    {
        if (rules.EndLimit < 1 || rules.KillScore < 1 || rules.KingScore < 1)
        {
            return;
        }
        var maps = (rules.OfficialMaps ? GamingMapPackage.Official : 0) | (rules.PublishedMaps ? GamingMapPackage.GeneralPlayer : 0)
            | (rules.HostMaps ? GamingMapPackage.MyMap : 0) | (rules.OthersMaps ? GamingMapPackage.OneRoomOthers : 0);
        match.Setup = match.Setup.WithRules(
            new GamingNormalSettings(maps, rules.EndCondition, rules.EndLimit, rules.KillScore, rules.KingScore, rules.IsOpen));
        ShowRules();
    }

    private void Apply(RaceRulesChanged rules)
    {
        if (rules.MaxRoundTime < 1 || rules.ReviveType < 1)
        {
            return;
        }
        match.Setup = match.Setup.WithRules(
            new GamingParkourSettings(rules.MaxRoundTime, rules.ReviveType == WithCheckpoints, rules.ReviveTime, rules.IsOpen, rules.Rounds));
        ShowRules();
    }

    /// <summary>Passes the rules to the scripts while the room is in the lobby.</summary>
    public void ShowRules()
    {
        if (!match.IsInLobby)
        {
            return;
        }
        if (match.Setup.FightRules is { } fight)
        {
            var maps = fight.Map;
            FireEvent("JoinOrCreateRoomSetNormalGameRuleDone", maps.HasFlag(GamingMapPackage.Official), maps.HasFlag(GamingMapPackage.GeneralPlayer),
                maps.HasFlag(GamingMapPackage.MyMap), maps.HasFlag(GamingMapPackage.OneRoomOthers), fight.OverCondition, fight.OverValue, fight.KillGotScore,
                fight.KingGotScore, fight.RoomOpen);
        }
        else if (match.Setup.RaceRules is { } race)
        {
            FireEvent("JoinOrCreateRoomSetParkourGameRuleDone", race.OverTime, race.EnableRevivePoint ? WithCheckpoints : WithoutCheckpoints, race.ReviveTime,
                race.RoomOpen, race.RoundNum);
        }
    }

    private void Start()
    {
        foreach (var fighter in match.characterAllList)
        {
            var info = fighter.info;
            FireEvent("SyncJoinOrCreateLoadingStatus", info.uuid, info.id_in_room, info.base_info_name, info.base_info_head_type, info.base_info_sex,
                info.base_info_lv, info.base_achieve);
        }
        FireEvent("JoinOrCreateStartLoading");
        // The server answers with the players' maps among the next levels, and this client downloads them.
        IBattleConnection.Live.Request(new PreloadRequest());
        if (!IsStarting)
        {
            _countDown = match.StartCoroutine(CountDown());
        }
    }

    private IEnumerator CountDown()
    {
        for (var remaining = DevConfig.BattleJoinOrCreateRoomStartGameCountDownInLobby; remaining > 0; remaining--)
        {
            FireEvent("JoinOrCreateCountDown", remaining);
            yield return new WaitForSecondsRealtime(1);
        }
        RequestFirstLevel();
    }

    private void RequestFirstLevel() => match.Room?.RequestLevel(LoadMapInfo.CreateRequest(0));

    private void OnHostChanged(HostChanged host)
    {
        if (!IsStarting)
        {
            match.Setup = match.Setup.WithoutRules();
            FireEvent("JoinOrCreateChangeHost", host.Uuid.ToString(CultureInfo.InvariantCulture), host.Name.Value, host.BattleName.Value);
        }
    }

    private static void OnKicked(long uuid)
    {
        if (uuid > 0 && uuid == StaticData.luuid)
        {
            BattleServer.TryDisconnected(ignore_any_error: true);
            Base.Events.ins.FireLua("Battle", "BATTLE_BE_KICKED");
        }
    }
}
