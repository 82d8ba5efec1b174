using Client.Core;
using Client.Data;
using Client.Multiplayer;
using Client.Net;
using Client.Player;
using Client.Weapons;

namespace Client.Modes;

/// <summary>
/// The hub, where the player's fighter is between matches, with a dummy and a weapon to practice with. Scripts decide what it shows, and are informed about
/// what the player does there.
/// </summary>
public sealed partial class SceneGameLogin : SceneSingleton<SceneGameLogin>, IHub
{
    private readonly TrainingDummy _dummy = new();
    private readonly NearbyWeaponDetector _weaponDetector = new();
    private readonly ScreenControlDetector _controlDetector = new();
    private readonly HubFighter _fighter;
    private readonly HubWeapon _weapon;
    private readonly FrameRateCheck _frameRate;

    /// <summary>Where new weapons appear.</summary>
    public Vector3 spawnPoint;

    /// <summary>The scene that is loaded beside this one: the town itself.</summary>
    public string m_MainCityName = "";

    public SceneGameLogin()
    {
        _fighter = new HubFighter(this);
        _weapon = new HubWeapon(this);
        _frameRate = new FrameRateCheck(this);
    }

    /// <summary>True while the hub exists.</summary>
    public static bool isInGameLogin => ins is not null;

    public bool IsLocalPlayerArmed => _fighter.HoldsWeapon;

    // The player's fighter.

    public void Revive() => _fighter.Revive();

    public void RemoveLocalPlayer() => _fighter.Remove();

    public void SetCurrentPlayerJointRendererVisible(short mask) => _fighter.Fighter?.SetJointRendererVisible(mask);

    // The dummy.

    public PlayerRootScript? TargetPlayer => _dummy.Fighter;

    public void CreateTargetPlayer() => _dummy.Create();

    public void RemoveTargetAI() => _dummy.Remove();

    public GameObject? GetAttackTargetHead()
    {
        var head = _dummy.Head;
        if (head == null)
        {
            Debug.Log("can not find target head in game login scene");
        }
        return head;
    }

    /// <summary>Null if there is none; logs the error then.</summary>
    public PlayerRootScript? FindTargetPlayer(string error = "can not find target player")
    {
        if (TargetPlayer is null)
        {
            Debug.Log(error);
        }
        return TargetPlayer;
    }

    public void SetTargetPlayerJointRendererVisible(short mask) => FindTargetPlayer()?.SetJointRendererVisible(mask);

    public void BroadCastPlayerTakeDamage(PlayerRootScript target)
    {
        if (target == _dummy.Fighter)
        {
            FireEvent("GameLogin_AttackTarget");
        }
    }

    // The weapon.

    public void StartSpawnWeapons() => _weapon.Start();

    public void RemoveSpawnWeapons() => _weapon.Stop();

    public void SetSpawnWeapons(int[] ids) => _weapon.SetChoices(ids);

    public GameObject? OnSpawnWeapon(int weaponNumber) => _weapon.Spawn(weaponNumber);

    /// <summary>Downloads a map for <see cref="GameOfflineMode"/> and passes its id to the scripts, or 0 if the download fails.</summary>
    public void DownloadMapOffLine(string mapId)
    {
        StartCoroutine(MapHttpTask.Download(mapId, map =>
        {
            GameOfflineMode.LoadMapJson = map;
            ReportId(mapId);
        }, static () => ReportId(0), isQuiet: true));

        static void ReportId(object id) => Base.Events.ins.FireLua("offlinemode", "downmap", id);
    }

    protected override void Awake()
    {
        base.Awake();
        IHub.Live = this;
        MatchSetup.ForScenesWithoutRoom = MatchSetup.None;
        WeaponDestroyInLogin.Destroyed += _weapon.ScheduleReplacement;
    }

    protected override void Start()
    {
        ResourcesMgr.ins?.UnloadUnusedAssets();
        if (m_MainCityName.Length > 0)
        {
            SceneMgr.LoadLevelAdditive(m_MainCityName);
        }
        ShowView(isShop: false);
        _frameRate.Start();
    }

    protected override void Update()
    {
        _fighter.ReviveAfterDeath();
        _dummy.UpdateColor();
        if (_controlDetector.ShouldReportUse())
        {
            FireEvent("GameLogin_PlayerOperation");
        }
        if (_weaponDetector.ShouldReportWeapon(_dummy.Fighter, _weapon.Current))
        {
            FireEvent("GameLogin_WeaponSurround");
        }
    }

    protected override void OnDestroy()
    {
        WeaponDestroyInLogin.Destroyed -= _weapon.ScheduleReplacement;
        GameSpeed.Release(this);
        _frameRate.End();
        base.OnDestroy();
        if (ReferenceEquals(IHub.Live, this))
        {
            IHub.Live = null;
        }
        ResourcesMgr.ins?.UnloadUnusedAssets();
    }

    private static void FireEvent(string eventName) => Base.Events.ins.FireLua("ui", eventName);
}
