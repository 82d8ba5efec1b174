using Client.Core;
using Client.MapObjects;
using Client.Player;
using Client.Presentation;

namespace Client.Match;

/// <summary>
/// The match: who plays, on which level, and whether it runs. One on an object of every scene in which levels are played; what a level, a
/// death or a weapon wave means is written in the types beside it.
/// </summary>
public sealed partial class GameMgr : SceneSingleton<GameMgr>, ILevelHost, IDeathRules
{
    private readonly WeaponWaves _waves = new();
    private readonly MatchAnnouncer _announcer = new();
    private readonly BlackHoles _blackHoles = new();

    private bool _gameHasStartForMap;

    /// <summary>The four boxes that kill who leaves the level.</summary>
    public EdgeBoxGaming edgebox_gaming { get; set; } = new();

    /// <summary>Whoever starts a match chooses them before its scene loads.</summary>
    public static BattleMode mode { get; set; }

    public static BattleEntryMode EntryMode { get; set; }

    /// <summary>With so many left alive a level ends.</summary>
    public static int LeftPlayerToStartNextGame { get; set; } = 1;

    /// <summary>Raised with the new value of <see cref="GameHasStartForMap"/>, which still has the old one then.</summary>
    public static event Action<bool>? GameHasStartEvent;

    /// <summary>What this scene does beside the common rules.</summary>
    public GameMgrExtensionBase? ext { get; private set; }

    /// <summary>The level that is played or comes next.</summary>
    public SceneLevelInfo? topSceneLevelInfo => SceneLevelInfo.GetLatestMapInfo();

    /// <summary>Everybody in the match.</summary>
    public List<PlayerRootScript> characterAllList { get; } = [];

    /// <summary>Those who are still alive in this level.</summary>
    public List<PlayerRootScript> characterWhoIsNotDeath { get; } = [];

    /// <summary>The player who fights all others, in levels that have one.</summary>
    [NotCopied] public PlayerRootScript? BossController { get; set; }

    /// <summary>The level runs: whoever waits may move, and weapons come.</summary>
    [NotCopied]
    public bool GameHasStartForMap
    {
        get => _gameHasStartForMap;
        set
        {
            GameHasStartEvent?.Invoke(value);
            _gameHasStartForMap = value;
        }
    }

    /// <summary>The match is over: deaths change nothing any more.</summary>
    [NotCopied] public bool has_run_game_round_over { get; set; }

    /// <summary>A level change is under way; who dies meanwhile has bad luck, but no consequences.</summary>
    [NotCopied] public bool KillLocking { get; set; }

    [NotCopied] public SceneLevelBackwardsRenderer? backGround { get; set; }

    public void AddPlayer(PlayerRootScript controller) => characterAllList.Add(controller);

    /// <summary>Forgets those whose characters are gone.</summary>
    public void CheckAllPlayer()
    {
        characterAllList.RemoveAll(static who => who == null);
        characterWhoIsNotDeath.RemoveAll(static who => who == null);
    }

    /// <summary>The black hole comes within so many seconds.</summary>
    public void HurryUp(float seconds) => _blackHoles.Hurry(seconds);

    /// <summary>Everybody drops what he holds.</summary>
    public void DissarmPlayers() => characterAllList.ForEach(static who => who.aggress.GiveupArm());

    void IDeathRules.SomeoneDied(PlayerRootScript who)
    {
        KillPlayer(who, false);
        WatchAfterDeath(who);
    }

    protected override void Awake()
    {
        base.Awake();
        ILevelHost.Live = this;
        IDeathRules.Live = this;
        IScoreRules.Live = new MatchScore(this);
        edgebox_gaming.Capture();
    }

    protected override void Start()
    {
        BattleBgAudio.ins?.PlayLobby();
        ext = GetComponent<GameMgrExtensionBase>();
        ext?.OnStart(this);
    }

    protected override void Update()
    {
        if (has_run_game_round_over)
        {
            return;
        }
        ChooseCameras();
        _waves.Run(this);
        _announcer.Run(this);
        if (ext is { PlaysForTheCrown: true } || IBattleLink.Live.IsNetwork)
        {
            _blackHoles.Run(this);
        }
    }

    protected override void OnDestroy()
    {
        Spectating.End();
        Core.GameSpeed.Release(this);
        base.OnDestroy();
        if (!ReferenceEquals(ILevelHost.Live, this))
        {
            return;
        }
        ILevelHost.Live = null;
        IDeathRules.Live = null;
        IScoreRules.Live = null;
        mode = BattleMode.CreateOrJoinRoom;
        EntryMode = BattleEntryMode.Illegal;
        LeftPlayerToStartNextGame = 1;
    }
}
