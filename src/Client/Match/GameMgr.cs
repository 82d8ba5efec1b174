using System.Collections;
using Client.Cameras;
using Client.Core;
using Client.Data;
using Client.Links;
using Client.MapObjects;
using Client.Maps;
using Client.Player;

namespace Client.Match;

/// <summary>
/// The match. One on an object of every scene in which levels are played. It obeys the orders of its room; who plays, how levels follow each
/// other, and what a death or the end means is written in the types beside it.
/// </summary>
public sealed class GameMgr : SceneSingleton<GameMgr>, IMatch
{
    /// <summary>Real seconds for which a big word stays.</summary>
    private const float TextTime = 1.6f;

    /// <summary>Seconds from a black hole to the end of a level among bots, usually.</summary>
    private const float HoleWorks = 6;

    private readonly WeaponWaves _waves = new();
    private readonly Settlement _settlement;

    public GameMgr()
    {
        Levels = new LevelSequence(this);
        Rules = new LastStanding(this);
        Deaths = new Deaths(this);
        _settlement = new Settlement(this);
        BlackHoles = new BlackHoles(this);
        Clock = new MatchClock(this);
        Score = new MatchScore(this);
        Ranks = new RankList(this);
        FirstLevel = new FirstLevel(this);
        Reports = new MatchReports(this);
        CreatedRoom = new CreatedRoom(this);
        Banner = new BannerPlace(this);
    }

    /// <summary>A big word in the middle: a cheer when a level ends, or its winner's name. <see cref="Banner"/> shows it.</summary>
    public EngineApi.UI.Text? kingShowText;

    /// <summary>The four boxes that kill who leaves the level.</summary>
    public EdgeBoxGaming edgebox_gaming { get; set; } = new();

    /// <summary>What was chosen for this match, and what its host has said since.</summary>
    [NotCopied]
    public MatchTicket Ticket
    {
        get => MatchTicket.Running ?? MatchTicket.None;
        set => MatchTicket.Running = value;
    }

    /// <summary>What the maps of the match are for.</summary>
    public static MapGameMode MapMode => MatchTicket.Played.IsRace ? MapGameMode.Parkour : MapGameMode.Normal;

    /// <summary>With so many left alive a level ends.</summary>
    [NotCopied] public int LeftPlayerToStartNextGame { get; set; } = 1;

    /// <summary>A level begins, or makes way for another. Raised with the new value of <see cref="GameHasStartForMap"/>, which still has the old one then.</summary>
    public static event Action<bool>? GameHasStartEvent;

    /// <summary>Who gives the orders. Without a room every death is only the end of a try.</summary>
    [NotCopied] public IRoom? Room { get; set; }

    /// <summary>What a death means in a room.</summary>
    [NotCopied] public IModeRules Rules { get; set; }

    /// <summary>What this scene does beside the common rules.</summary>
    public GameMgrExtensionBase? ext { get; private set; }

    /// <summary>The level that is played or comes next.</summary>
    public SceneLevelInfo? topSceneLevelInfo => SceneLevelInfo.GetLatestMapInfo();

    public Roster Players { get; } = new();

    /// <summary>Everybody for the results, the best first.</summary>
    public IEnumerable<PlayerInfo> Ranking => Rules.Ranking ?? Players.Ranking;

    /// <summary>Everybody in the match.</summary>
    public List<PlayerRootScript> characterAllList => Players.All;

    /// <summary>Those who are still alive in this level.</summary>
    public List<PlayerRootScript> characterWhoIsNotDeath => Players.Alive;

    /// <summary>What the two teams have together, where there are some.</summary>
    [NotCopied] public int team1Score { get; set; }

    [NotCopied] public int team2Score { get; set; }

    /// <summary>What becomes of the present level; null between levels.</summary>
    [NotCopied] public BattleMapStatistic? mapStatistic { get; set; }

    public static BattleDeeds Deeds => StaticData.Deeds;

    /// <summary>How everybody stands, the best first.</summary>
    public List<Standing> Standings => _settlement.Standings;

    /// <summary>The player who fights all others, in levels that have one.</summary>
    public PlayerRootScript? BossController => characterAllList.Find(static fighter => fighter != null && fighter.flyAble);

    /// <summary>The level runs: whoever waits may move, and weapons come.</summary>
    public bool GameHasStartForMap => Levels.Stage == LevelStage.Running;

    /// <summary>The level runs, and nobody has won it yet.</summary>
    public bool IsContested => GameHasStartForMap && Levels.Wish is null && !has_run_game_round_over;

    public bool IsLeftToBots
    {
        get
        {
            var someoneWaits = false;
            foreach (var fighter in characterAllList)
            {
                if (fighter == null || fighter.IsAI)
                {
                    continue;
                }
                if (!fighter.info.isNotAlive || Rules.ComesBack(fighter))
                {
                    return false;
                }
                someoneWaits = true;
            }
            return someoneWaits;
        }
    }

    /// <summary>The match is over: deaths change nothing any more.</summary>
    [NotCopied] public bool has_run_game_round_over { get; set; }

    /// <summary>A level change is under way; who dies meanwhile has bad luck, but no consequences.</summary>
    public bool KillLocking => Levels.Stage is LevelStage.Ending or LevelStage.Coming or LevelStage.Ready;

    /// <summary>The players gather; no level has come yet.</summary>
    public bool IsInLobby => Levels.Stage == LevelStage.Lobby;

    bool IMatch.IsGathering => IsInLobby && Room is not null;

    bool IMatch.IsRace => Rules.Race is not null;

    public int CurrentLevelIndex => Levels.Current.mapIndex;

    /// <summary>In rooms that a player has made.</summary>
    public CreatedRoom CreatedRoom { get; }

    internal LevelSequence Levels { get; }

    public RoomMembers Members { get; } = new();

    internal Deaths Deaths { get; }

    internal MatchClock Clock { get; }

    internal MatchScore Score { get; }

    internal RankList Ranks { get; }

    internal FirstLevel FirstLevel { get; }

    internal MatchReports Reports { get; }

    internal MatchAnnouncer Announcer { get; } = new();

    internal BlackHoles BlackHoles { get; }

    public BannerPlace Banner { get; }

    /// <summary>The number of the player's map that is played, as text; "0" for the game's own levels.</summary>
    public string GetCurrentCustomId() => Levels.Current.customsId.ToString();

    public void AddPlayer(PlayerRootScript fighter)
    {
        Players.All.Add(fighter);
        Ranks.Sync();
    }

    /// <summary>Forgets those whose characters are gone.</summary>
    public void CheckAllPlayer() => Players.ForgetGone();

    internal void LevelChanges(bool begins) => Guard.CallAll(GameHasStartEvent, begins);

    // The room's orders.

    /// <summary>The present level ends in slow motion, then this one comes.</summary>
    public void ChangeSceneLevel(LoadMapInfo info)
    {
        CreatedRoom.StopWaiting();
        Base.Events.ins.FireLua("battle", "JoinOrCreateClose");
        Base.Events.ins.FireLua("uib", "SetBloodBarVisible", true);
        Levels.ChangeTo(info);
        LevelComes(false);
    }

    /// <summary>Goes over to a level at once.</summary>
    public void StartMatch(LoadMapInfo info) => Levels.Load(info);

    public void SyncPlayDountDown() => Levels.CountDown();

    public void SyncStartGame(LoadMapInfo info) => Levels.Begin(info);

    /// <summary>The level that is there already has a boss in it. It begins when the host is ready.</summary>
    public void BossComes()
    {
        GameSpeed.Renew();
        Base.Events.ins.FireLua("uib", "BossSpecialLevelWillCome");
        Banner.Show(Language.Say("Here comes the boss!"));
        if (Levels.Stage == LevelStage.Ready)
        {
            Room?.ReportLoaded(Levels.Current);
        }
    }

    /// <summary>The player has come into a match that runs: they watch this level and play the next one.</summary>
    public void JoinRunning(LoadMapInfo info)
    {
        Levels.Join(info);
        Base.Events.ins.FireLua("battle", "JoinOrCreateClose");
        LevelComes(true);
    }

    public void ComeBackTo(LoadMapInfo info) => Levels.ComeBackTo(info);

    /// <summary>Seconds of the match that are over, and all of them; 0 while nobody has told.</summary>
    public void SyncGameSyncTime(int current_second, int max_second) => Clock.Set(current_second, max_second);

    public void SyncGameRoundOver() => _settlement.Begin();

    /// <summary>The player has left the match for good.</summary>
    public void RemoveCharacter(PlayerRootScript fighter)
    {
        Rules.SomeoneLeaves(fighter);
        CreatedRoom.TellMember("GameMgr_PlayerOut", fighter);
        if (Players.Alive.Contains(fighter))
        {
            KillPlayer(fighter, true);
        }
        Players.All.Remove(fighter);
        Ranks.Sync();
    }

    // Deaths and returns.

    /// <param name="force">The player has left the match.</param>
    public void KillPlayer(PlayerRootScript playerToKill, bool force) => Deaths.Judge(playerToKill, force);

    public void KingOfNormalBattle(PlayerRootScript? ctrl) => Deaths.Cheer(ctrl);

    public IEnumerator CoParkourRevivePlayer(PlayerRootScript fighter) => Comeback.Later(this, fighter);

    public void ParkourRevivePlayer(PlayerRootScript? fighter) => Comeback.Now(this, fighter);

    /// <summary>Everybody runs again from the start.</summary>
    public void ParkourAllPlayerNewGame()
    {
        CheckAllPlayer();
        foreach (var fighter in characterAllList)
        {
            fighter.info.parkour_revive_point_id = -1;
            ParkourRevivePlayer(fighter);
        }
    }

    /// <summary>For some seconds nobody can hurt the fighter.</summary>
    public void ParkourCanDamageFalse(PlayerRootScript? fighter)
    {
        if (fighter != null)
        {
            Protection.Give(fighter);
        }
    }

    /// <summary>Within so many seconds the black hole comes. Where there is none, the time of the match is up when a hole would have done its work.</summary>
    public void HurryUp(float seconds)
    {
        if (Rules.HasBlackHole)
        {
            BlackHoles.Hurry(seconds);
        }
        else
        {
            Clock.Hurry(seconds + HoleWorks);
        }
    }

    /// <summary>A task: the big word has been read.</summary>
    internal IEnumerator ClearWinText(string text)
    {
        yield return new WaitForSecondsRealtime(Math.Max(TextTime, ReadingTime.Of(text)));
        // However long the next level takes to come, whoever is cheered meanwhile has a name.
        while (CloseUp.ins is { IsWanted: true })
        {
            yield return null;
        }
        // What is said of the last winner stays until the results.
        if (!has_run_game_round_over && kingShowText != null && kingShowText.text == text)
        {
            kingShowText.text = "";
        }
    }

    void IMatch.SomeoneDied(PlayerRootScript fighter)
    {
        if (ext.Alive()?.TakesDeath(fighter) != true)
        {
            KillPlayer(fighter, false);
        }
    }

    protected override void Awake()
    {
        base.Awake();
        ext = GetComponent<GameMgrExtensionBase>();
        Ticket = ext.Alive()?.TakeTicket() ?? MatchTicket.None;
        (StaticData.Deeds, StaticData.myRank) = (new BattleDeeds(), 0);
        IMatch.Live = this;
        edgebox_gaming.Capture();
        edgebox_gaming.Fitted += static level => BattleCameras.ins?.Fit(level);
    }

    protected override void Start()
    {
        // Scripts may have left it off in their menus.
        MultiTouchMgr.StartMultiTouch();
        ext.Alive()?.OnStart(this);
        if (MatchTicket.Played.HasSeason)
        {
            Ranks.Begin();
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

    /// <summary>All messages of this frame have been read.</summary>
    protected override void LateUpdate() => Members.ShowNews();

    protected override void OnDestroy()
    {
        GameSpeed.Release(this);
        base.OnDestroy();
        if (ReferenceEquals(IMatch.Live, this))
        {
            (IMatch.Live, MatchTicket.Running) = (null, null);
        }
    }

    /// <summary>Everybody has been introduced, and the scripts may show how they stand. A race's panel leaves by itself.</summary>
    private void LevelComes(bool isRunning)
    {
        var mode = MatchTicket.Played;
        if (mode is { IsCreated: true, IsRace: false })
        {
            Ranks.Begin();
        }
        else if (mode.IntroPanel != "" && !mode.IsRace)
        {
            // Not all have the same words for it.
            var hasOwnWord = !isRunning && mode.Hearts == 0;
            Base.Events.ins.FireLua("UI", hasOwnWord ? "Close" + mode.IntroPanel : "Close", hasOwnWord ? [] : [mode.IntroPanel]);
        }
    }
}
