using Client.Core;
using Client.Data;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;
using Client.Weapons;

namespace Client.Modes;

/// <summary>Creates weapons, one after another, while it is active. Those that nobody picks up disappear again.</summary>
public sealed class GuideSpawnPoint : GuidePoint<GuideSpawnPoint>
{
    public int pointId;

    /// <summary>Seconds between two weapons.</summary>
    public float spawnInterval = 10;
    /// <summary>Seconds after which a weapon disappears that nobody has picked up.</summary>
    public float removeTime = 9;

    /// <summary>Weapon numbers, starting at 0; -1 skips a turn.</summary>
    public int[] spawnWeapons = [];
    public bool enableOnStart;

    /// <summary>Whether to create weapons only while the player has none: more of them would lie in the line of fire.</summary>
    public bool untilArmed;

    private int _next;
    private float _wait;

    protected override int Id => pointId;

    protected override string Kind => "guide SpawnPoint";

    public static GuideSpawnPoint? GetSpawnPoint(int nPointId) => Find(nPointId);

    public static void EnablePoint(int nPointId) => SetActive(nPointId, true);

    public static void DisablePoint(int nPointId) => SetActive(nPointId, false);

    /// <summary>Creates a weapon at this point.</summary>
    /// <param name="weaponNumber">Counted from 1.</param>
    public GameObject? OnSpawnWeapon(int weaponNumber)
    {
        if (MultiPlayerMgr.ins is not { } manager || manager.OnSpawnWeapon(weaponNumber, manager.AutoGenSpawnIdBaseOnThisMap()) is not { } weapon)
        {
            return null;
        }
        weapon.transform.position = transform.position;
        weapon.FetchComponent<DestroyAfterTime>().time = removeTime;
        weapon.layer = ConstLayers.Terrain;
        weapon.GetComponent<WeaponGrowth>()?.StartGrowing();
        return weapon;
    }

    protected override void Awake()
    {
        base.Awake();
        gameObject.SetActive(enableOnStart);
    }

    protected override void Update()
    {
        if (spawnWeapons.Length == 0)
        {
            return;
        }
        _wait -= Time.deltaTime;
        if (_wait < 0 && !(untilArmed && PlayerRootScript.self is { aggress.attachedArmed: not null }))
        {
            OnSpawnWeapon(WeaponNumbers.ToOneBased(spawnWeapons[_next]));
            _next = (_next + 1) % spawnWeapons.Length;
            _wait = spawnInterval;
        }
    }
}
