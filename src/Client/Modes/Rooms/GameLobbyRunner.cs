using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Maps;
using Client.Match;
using Client.Net;

namespace Client.Modes;

/// <summary>Plays a match in the room that its setup names, or else in a private room inside this process.</summary>
public sealed class GameLobbyRunner : GameMgrExtensionBase
{
    /// <summary>Real seconds from the end of a match until the connection is closed, since the last results are still on their way.</summary>
    private const float DisconnectDelay = 2.5f;

    /// <summary>The maximum seconds until the black hole comes when only bots are left, so that eliminated players don't wait long.</summary>
    private const float MaxBlackHoleDelay = 4;

    /// <summary>Seconds after a death until it is clear whether it has decided the level.</summary>
    private const float DecisionDelay = 0.5f;

    private GameMgr _match = null!;
    private bool _hasBots;
    private float _secondsWatchingBots;
    private float _secondsSinceEnd;

    public override MatchSetup TakeSetup() => MatchSetup.TakeNext();

    public override void OnStart(GameMgr mgr)
    {
        _match = mgr;
        mgr.Room = new RoomProxy();
        if (EffectsLoader.ins is { } effects)
        {
            // Preloads the effects, so that the first hit, death or black hole isn't delayed.
            StartCoroutine(effects.PreLoadOverFrames("Battle"));
        }
        var isOnServer = mgr.Setup.ServerRoom is not null;
        if (isOnServer)
        {
            BotDifficulty.ApplyTo(mgr.Setup.BotProfiles.Values);
            ServerConnection.Connect(PublicData.ins.ip, PublicData.ins.port, PublicData.ins.room_rid, PublicData.ins.token);
        }
        else
        {
            PlayAlone();
        }
        _hasBots = !mgr.Setup.BotProfiles.IsEmpty;
        if (MatchSetup.CurrentMode.HasCustomRooms)
        {
            // The first level determines what is played, and brings its rules along.
            StartCoroutine(RoomLobby.Run(mgr));
            return;
        }
        AddRules();
        if (isOnServer && IScriptHost.Live is not null && MatchSetup.CurrentMode.IntroPanel is not "" and var panel)
        {
            // The panel requests the first level after introducing all players.
            Base.Events.ins.FireLua("UI", "Show", panel, 3);
        }
        else
        {
            // The room waits for players who are still to come.
            mgr.Room.RequestLevel(LoadMapInfo.CreateRequest(0));
        }
    }

    public override void AddRules()
    {
        if (MatchSetup.CurrentMode.RulesComponent is not "" and var rules && GetComponent(rules) == null)
        {
            gameObject.AddComponent(ComponentTypes.Find(rules)!);
        }
    }

    public override void OnLevelLoaded(SceneLevelInfo level)
    {
        // A boss ends the match, but not in players' maps.
        var isBuiltIn = _match.Levels.Current.customsId == 0;
        RecentLevels.Add(_match.CurrentLevelIndex);
        if (level.mode == MapGameMode.Parkour)
        {
            this.FetchComponent<ParkourGameMgr>().OnLevelLoaded();
        }
        else if (isBuiltIn && level.GetComponentInChildren<ChangeToBossTicker>(true) is not null)
        {
            this.FetchComponent<PlayerBossRules>();
        }
        else if (isBuiltIn && level.GetComponentInChildren<MapObjectBoss3>(true) is not null)
        {
            this.FetchComponent<MachineBossRules>();
        }
        Base.Events.ins.FireLua("Battle", "LEVEL_LOADED");
    }

    protected override void Update()
    {
        if (_match.has_run_game_round_over)
        {
            UpdateAfterEnd();
        }
        else if (!_match.IsUndecided || !_match.AreOnlyBotsLeft)
        {
            _secondsWatchingBots = 0;
        }
        else if ((_secondsWatchingBots += Time.deltaTime) > DecisionDelay)
        {
            _match.ShortenLevel(MaxBlackHoleDelay);
        }
    }

    /// <summary>Cancels tasks that scripts have spread over several frames of this scene.</summary>
    protected override void OnDestroy() => MainThread.ins?.ClearPerFrameTask();

    private void PlayAlone()
    {
        var (rooms, room) = SoloRoom.Reserve(_match.Setup);
        MatchSetup.SetBotProfiles(SoloRoom.DescribeBots(room, StaticData.ai_entry_mode, isPlayerFighting: !_match.Setup.OnlyWatch));
        _match.Members.IsSelfBot = _match.Setup.OnlyWatch;
        // Scripts recognize by this that the room is inside this process.
        PublicData.SetBaseData("", 0, "", "", 0);
        PublicData.ins.id_in_room = 0;
        ServerConnection.Connect(rooms, room.Rid, room.Seats[0].Token);
    }

    private void UpdateAfterEnd()
    {
        if (_secondsSinceEnd == 0 && _hasBots && !_match.Setup.OnlyWatch)
        {
            var winners = _match.Standings.FindAll(static standing => standing.hasWon);
            var hasWon = winners.Exists(static standing => standing.isSelf);
            // If only friends have won, the bots weren't too strong.
            if (hasWon || winners.Count == 0 || winners.Exists(standing => _match.Players.FindByUuid(standing.uuid) is { IsAI: true }))
            {
                BotDifficulty.RecordResult(hasWon);
            }
        }
        if (_secondsSinceEnd <= DisconnectDelay && (_secondsSinceEnd += Time.unscaledDeltaTime) > DisconnectDelay)
        {
            BattleServer.TryDisconnected(ignore_any_error: true);
        }
    }
}
