using System.Collections;
using Client.Cameras;
using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Maps;
using Client.Multiplayer;
using Client.Player;

namespace Client.Match;

/// <summary>
/// The match manager: one in every scene in which levels are played. It executes the commands of its room. The types next to it manage the players, the
/// sequence of levels, deaths, and the end of the match.
/// </summary>
public sealed class GameMgr : SceneSingleton<GameMgr>, IMatch
{
    /// <summary>The minimum of real seconds for which a large text is shown.</summary>
    private const float MinTextDuration = 1.6f;

    /// <summary>The typical number of seconds that a black hole takes to end a level.</summary>
    private const float BlackHoleDuration = 6;

    private readonly WeaponWaves _waves = new();
    private readonly MatchEnding _matchEnding;

    public GameMgr()
    {
        Levels = new LevelSwitcher(this);
        Rules = new LastStanding(this);
        Kills = new KillAttribution(this);
        _matchEnding = new MatchEnding(this);
        BlackHoles = new BlackHoles(this);
        Clock = new MatchClock(this);
        Score = new MatchScore(this);
        ScoreNotifier = new ScoreNotifier(this);
        FirstLevelStats = new FirstLevelStats(this);
        Reports = new MatchReports(this);
        CustomRoom = new CustomRoom(this);
        Banner = new MatchBanner(this);
    }

    /// <summary>The large text over the level, such as a cheer after a death, or the winner's name. <see cref="Banner"/> shows it.</summary>
    public EngineApi.UI.Text? kingShowText;

    /// <summary>The four boxes that kill fighters who leave the level.</summary>
    public EdgeBoxGaming edgebox_gaming { get; set; } = new();

    /// <summary>The settings of this match, including later changes by its host.</summary>
    [NotCloned]
    public MatchSetup Setup
    {
        get => MatchSetup.Running ?? MatchSetup.None;
        set => MatchSetup.Running = value;
    }

    /// <summary>The type of the game mode's maps.</summary>
    public static MapGameMode MapMode => MatchSetup.CurrentMode.IsRace ? MapGameMode.Parkour : MapGameMode.Normal;

    /// <summary>The number of living fighters at which a level ends.</summary>
    [NotCloned] public int LeftPlayerToStartNextGame { get; set; } = 1;

    /// <summary>
    /// Raised when a level starts, ends or begins to load, with the new value of <see cref="GameHasStartForMap"/>. The property still has the old value then.
    /// </summary>
    public static event Action<bool>? GameHasStartEvent;

    /// <summary>The room that controls the match; null for matches without one.</summary>
    [NotCloned] public IRoom? Room { get; set; }

    /// <summary>The rules of the game mode. Matches without a room only use those of races.</summary>
    [NotCloned] public IModeRules Rules { get; set; }

    /// <summary>The scene's additions to the common rules.</summary>
    public GameMgrExtensionBase? ext { get; private set; }

    /// <summary>The level that is being played or comes next.</summary>
    public SceneLevelInfo? topSceneLevelInfo => SceneLevelInfo.GetLatestMapInfo();

    public Roster Players { get; } = new();

    /// <summary>All players in the order of the results, the best first.</summary>
    public IEnumerable<PlayerInfo> Ranking => Rules.Ranking ?? Players.Ranking;

    /// <summary>All fighters in the match.</summary>
    public List<PlayerRootScript> characterAllList => Players.All;

    /// <summary>The fighters who are still alive in this level.</summary>
    public List<PlayerRootScript> characterWhoIsNotDeath => Players.Alive;

    /// <summary>The points of the two teams, in modes with teams.</summary>
    [NotCloned] public int team1Score { get; set; }

    [NotCloned] public int team2Score { get; set; }

    /// <summary>The statistics of the current level; null between levels.</summary>
    [NotCloned] public BattleMapStatistic? mapStatistic { get; set; }

    public static DailyTaskProgress TaskProgress => StaticData.TaskProgress;

    /// <summary>The results of all players, the best first.</summary>
    public List<MatchStanding> Standings => _matchEnding.Standings;

    /// <summary>The player who fights all others, in levels that have one.</summary>
    public PlayerRootScript? BossController => characterAllList.Find(static fighter => fighter != null && fighter.flyAble);

    /// <summary>Whether the level is running: fighters can move, and weapons appear. Stays true when the match ends.</summary>
    public bool GameHasStartForMap => Levels.Stage == LevelStage.Running;

    /// <summary>Whether the level is running, and not yet won.</summary>
    public bool IsUndecided => GameHasStartForMap && Levels.PendingLevelRequest is null && !has_run_game_round_over;

    /// <summary>Whether all players are out of this level, so that they can only watch bots.</summary>
    public bool AreOnlyBotsLeft
    {
        get
        {
            var isPlayerWaiting = false;
            foreach (var fighter in characterAllList)
            {
                if (fighter == null || fighter.IsAI)
                {
                    continue;
                }
                if (!fighter.info.isNotAlive || Rules.CanBeRevived(fighter))
                {
                    return false;
                }
                isPlayerWaiting = true;
            }
            return isPlayerWaiting;
        }
    }

    /// <summary>Whether the match is over, so that deaths no longer count.</summary>
    [NotCloned] public bool has_run_game_round_over { get; set; }

    /// <summary>Whether a level change is under way, during which deaths have no consequences.</summary>
    public bool KillLocking => Levels.Stage is LevelStage.Ending or LevelStage.Loading or LevelStage.Ready;

    /// <summary>Whether the players are gathering before the first level.</summary>
    public bool IsInLobby => Levels.Stage == LevelStage.Lobby;

    bool IMatch.IsInRoomLobby => IsInLobby && Room is not null;

    bool IMatch.IsRace => Rules.Race is not null;

    public int CurrentLevelIndex => Levels.Current.mapIndex;

    /// <summary>The functions that only custom rooms need.</summary>
    public CustomRoom CustomRoom { get; }

    internal LevelSwitcher Levels { get; }

    public RoomMembers Members { get; } = new();

    internal KillAttribution Kills { get; }

    internal MatchClock Clock { get; }

    internal MatchScore Score { get; }

    internal ScoreNotifier ScoreNotifier { get; }

    internal FirstLevelStats FirstLevelStats { get; }

    internal MatchReports Reports { get; }

    internal MatchAnnouncer Announcer { get; } = new();

    internal BlackHoles BlackHoles { get; }

    public MatchBanner Banner { get; }

    /// <summary>The id of the player's map that is being played, as text; "0" for the game's own levels, and outside of rooms.</summary>
    public string GetCurrentCustomId() => Levels.Current.customsId.ToString();

    public void AddPlayer(PlayerRootScript fighter)
    {
        Players.All.Add(fighter);
        ScoreNotifier.NotifyAll();
    }

    /// <summary>Removes players whose characters no longer exist.</summary>
    public void CheckAllPlayer() => Players.RemoveDestroyed();

    internal void NotifyLevelChange(bool begins) => SafeInvoker.CallAll(GameHasStartEvent, begins);

    // The room's commands.

    /// <summary>Ends the current level in slow motion, then loads this one.</summary>
    public void ChangeSceneLevel(LoadMapInfo info)
    {
        CustomRoom.StopCountdown();
        Base.Events.ins.FireLua("battle", "JoinOrCreateClose");
        Base.Events.ins.FireLua("uib", "SetBloodBarVisible", true);
        Levels.ChangeTo(info);
        OnLevelComing(false);
    }

    /// <summary>Loads a level at once, without showing the end of the current one. The room starts it later.</summary>
    public void StartMatch(LoadMapInfo info) => Levels.Load(info);

    /// <summary>Starts the countdown to the level that has been loaded.</summary>
    public void SyncPlayDountDown() => Levels.CountDown();

    /// <summary>Starts the level that has been loaded.</summary>
    public void SyncStartGame(LoadMapInfo info) => Levels.StartLevel(info);

    /// <summary>Called when the level that has just been loaded has a boss. The level starts when the host is ready.</summary>
    public void OnBossLevelLoaded()
    {
        GameSpeed.ResetForScene();
        Base.Events.ins.FireLua("uib", "BossSpecialLevelWillCome");
        Banner.Show(Language.Translate("Here comes the boss!"));
        if (Levels.Stage == LevelStage.Ready)
        {
            Room?.ReportLoaded(Levels.Current);
        }
    }

    /// <summary>Called when the player has joined a running match: they watch this level and play the next one.</summary>
    public void JoinRunningMatch(LoadMapInfo info)
    {
        Levels.Join(info);
        Base.Events.ins.FireLua("battle", "JoinOrCreateClose");
        OnLevelComing(true);
    }

    /// <summary>Loads the current level if it has changed while the window was minimized.</summary>
    public void LoadMissedLevel(LoadMapInfo info) => Levels.LoadMissedLevel(info);

    /// <summary>Sets the elapsed seconds and the duration of the match, which is 0 if there is no time limit.</summary>
    public void SyncGameSyncTime(int current_second, int max_second) => Clock.Set(current_second, max_second);

    /// <summary>Ends the match.</summary>
    public void SyncGameRoundOver() => _matchEnding.Start();

    /// <summary>Removes a player who has left the match for good.</summary>
    public void RemoveCharacter(PlayerRootScript fighter)
    {
        Rules.OnPlayerLeaving(fighter);
        CustomRoom.FireMemberEvent("GameMgr_PlayerOut", fighter);
        if (Players.Alive.Contains(fighter))
        {
            KillPlayer(fighter, true);
        }
        Players.All.Remove(fighter);
        ScoreNotifier.NotifyAll();
    }

    // Deaths and revivals.

    /// <param name="hasLeft">Whether the player has left the match.</param>
    public void KillPlayer(PlayerRootScript playerToKill, bool hasLeft) => Kills.HandleDeath(playerToKill, hasLeft);

    /// <summary>Celebrates the winner of a level, and gives them their points.</summary>
    /// <param name="ctrl">The winner; null if nobody has won.</param>
    public void KingOfNormalBattle(PlayerRootScript? ctrl) => Kills.AwardLevel(ctrl);

    /// <summary>A coroutine that revives a dead runner after the usual delay.</summary>
    public IEnumerator CoParkourRevivePlayer(PlayerRootScript fighter) => CheckpointRespawn.RespawnLater(this, fighter);

    /// <summary>Puts a runner, dead or alive, back at their last checkpoint, or at the start.</summary>
    public void ParkourRevivePlayer(PlayerRootScript? fighter) => CheckpointRespawn.RespawnNow(this, fighter);

    /// <summary>Puts all runners back at the start.</summary>
    public void ParkourAllPlayerNewGame()
    {
        CheckAllPlayer();
        foreach (var fighter in characterAllList)
        {
            fighter.info.parkour_revive_point_id = -1;
            ParkourRevivePlayer(fighter);
        }
    }

    /// <summary>Protects the fighter from all but deadly damage for some seconds.</summary>
    public void ParkourCanDamageFalse(PlayerRootScript? fighter)
    {
        if (fighter != null)
        {
            SpawnProtection.Protect(fighter);
        }
    }

    /// <summary>Makes the black hole appear within the given seconds. A boss level has none: the match ends when a hole would have ended the level.</summary>
    public void ShortenLevel(float seconds)
    {
        if (Rules.HasBlackHole)
        {
            BlackHoles.SpawnWithinSeconds(seconds);
        }
        else
        {
            Clock.Shorten(seconds + BlackHoleDuration);
        }
    }

    /// <summary>A coroutine that removes a large text after the time needed to read it.</summary>
    internal IEnumerator ClearWinText(string text)
    {
        yield return new WaitForSecondsRealtime(Math.Max(MinTextDuration, ReadingTime.Of(text)));
        // The winner's name stays during the celebration, however long the next level takes to load.
        while (CloseUp.ins is { IsActive: true })
        {
            yield return null;
        }
        // The text about the last winner stays until the results appear.
        if (!has_run_game_round_over && kingShowText != null && kingShowText.text == text)
        {
            kingShowText.text = "";
        }
    }

    void IMatch.OnFighterDied(PlayerRootScript fighter)
    {
        if (ext.Alive()?.TryHandleDeath(fighter) != true)
        {
            KillPlayer(fighter, false);
        }
    }

    protected override void Awake()
    {
        base.Awake();
        ext = GetComponent<GameMgrExtensionBase>();
        Setup = ext.Alive()?.TakeSetup() ?? MatchSetup.None;
        (StaticData.TaskProgress, StaticData.myRank) = (new DailyTaskProgress(), 0);
        IMatch.Live = this;
        edgebox_gaming.StorePositions();
        edgebox_gaming.Fitted += static level => BattleCameras.ins?.FitToLevel(level);
    }

    protected override void Start()
    {
        // Scripts may have disabled multi-touch for their menus.
        MultiTouchMgr.StartMultiTouch();
        ext.Alive()?.OnStart(this);
        if (MatchSetup.CurrentMode.ReportsSeasonData)
        {
            ScoreNotifier.Show();
        }
    }

    protected override void Update()
    {
        if (has_run_game_round_over)
        {
            return;
        }
        _waves.Run(this);
        Announcer.Run(this);
        if (Room is not null)
        {
            BlackHoles.Run();
        }
    }

    /// <summary>Runs after all messages of this frame have been handled.</summary>
    protected override void LateUpdate() => Members.ApplyPendingProfiles();

    protected override void OnDestroy()
    {
        GameSpeed.Release(this);
        base.OnDestroy();
        if (ReferenceEquals(IMatch.Live, this))
        {
            (IMatch.Live, MatchSetup.Running) = (null, null);
        }
    }

    /// <summary>
    /// Called when a level is about to start, or is joined. For fights in custom rooms it lets the scripts show the scores, otherwise it closes the
    /// panel that has introduced the players. A race's panel closes by itself.
    /// </summary>
    private void OnLevelComing(bool isJoining)
    {
        var mode = MatchSetup.CurrentMode;
        if (mode is { HasCustomRooms: true, IsRace: false })
        {
            ScoreNotifier.Show();
        }
        else if (mode.IntroPanel != "" && !mode.IsRace)
        {
            // The panels of modes without lives have a close event of their own, which isn't used for latecomers.
            var hasOwnEvent = !isJoining && mode.Hearts == 0;
            Base.Events.ins.FireLua("UI", hasOwnEvent ? "Close" + mode.IntroPanel : "Close", hasOwnEvent ? [] : [mode.IntroPanel]);
        }
    }
}
