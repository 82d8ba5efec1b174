/*
 * Keeps track of the weapon objects lying in a level, from their creation to their removal. Spawn
 * loads an object, gives it its id and a limited lifetime, and adds it to a list that Find
 * searches by that id. Nothing reports back when an object is destroyed elsewhere, so Loose drops
 * such entries whenever it is read, and Spawn and Find go through it.
 */
using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Maps;
using Client.Presentation;
using Client.Weapons;
using Server;

namespace Client.Multiplayer;

/// <summary>The loose weapons of a running level.</summary>
public sealed class SpawnedWeapons
{
    /// <summary>
    /// In seconds, used while no general config is loaded.
    /// </summary>
    private const float DefaultRemovalDelay = 9;

    /// <summary>The maximum number at a time: more would cover the level.</summary>
    private const int MaxWeapons = 200;

    private readonly List<GameObject> _weapons = [];

    /// <summary>Seconds until a weapon that nobody takes disappears.</summary>
    private static float RemovalDelay => ConfigLoader._ConfigGeneral?.GetWeaponTimes(Timing).Lasting ?? DefaultRemovalDelay;

    /// <summary>Races have their own timing, even in a room that can also play other modes.</summary>
    internal static WeaponTiming Timing =>
        SceneLevelInfo.GetLatestMapInfo() is { mode: MapGameMode.Parkour } && !MatchSetup.CurrentMode.IsTutorial ? WeaponTiming.Race
            : MatchSetup.CurrentMode.WeaponTiming;

    /// <summary>The weapons that no fighter holds.</summary>
    public List<GameObject> Loose
    {
        get
        {
            // Unity's == also equals null for a destroyed object whose reference is still here.
            // Callers get the list itself, so spawning or clearing while enumerating it throws.
            _weapons.RemoveAll(static item => item == null);
            return _weapons;
        }
    }

    /// <summary>
    /// Returns the first match, or null if the weapon is gone or the id unknown.
    /// </summary>
    public WeaponArmer? Find(int spawnId)
    {
        foreach (var item in Loose)
        {
            if (item.GetComponent<WeaponArmer>() is { } weapon && weapon.SpawnId == spawnId)
            {
                return weapon;
            }
        }
        return null;
    }

    public GameObject? Spawn(int weaponNumber, int spawnId, Vector3 position)
    {
        // Counting through Loose leaves out destroyed weapons: with 200 alive, the next is refused
        // until one disappears.
        if (weaponNumber <= 0 || Loose.Count >= MaxWeapons)
        {
            return null;
        }
        var weapon = WeaponsLoader.ins is { } loader
            ? loader.LoadSpawn(WeaponNumbers.ToZeroBased(weaponNumber), instantiate: true, parent: null, world_position_stay: false) : null;
        if (weapon == null)
        {
            Debug.LogError("Can not find weapon index =" + weaponNumber);
            return null;
        }
        weapon.SetActive(true);
        weapon.FetchComponent<DestroyWhenSceneChanged>();
        weapon.FetchComponent<DestroyAfterTime>().time = RemovalDelay;
        weapon.AddComponent<WeaponGrowth>();
        weapon.GetComponent<WeaponArmer>()?.Init(spawnId, weaponNumber);
        if (weapon.GetComponent<Rigidbody>() is { } body)
        {
            body.isKinematic = false;
        }
        weapon.transform.position = position;
        _weapons.Add(weapon);
        return weapon;
    }

    public void Clear()
    {
        // Destroy only takes effect at the end of the frame, so the list is emptied separately.
        _weapons.ForEach(static item => Object.Destroy(item));
        _weapons.Clear();
    }
}
