using Client.Presentation;
using Client.Weapons;
using Wire.Battle;

namespace Client.Multiplayer;

/// <content>Objects that are spawned while a level runs. The server assigns the ids of weapons, the host those of projectiles and snakes.</content>
public sealed partial class MultiPlayerMgr
{
    private readonly SpawnedObjects _spawned = new();
    private readonly SpawnedWeapons _weapons = new();

    /// <summary>The types of weapons, by id, that were spawned while the level was still loading here. The host sends their positions later.</summary>
    private readonly Dictionary<int, int> _weaponsSpawnedWhileLoading = [];

    /// <summary>The next id to assign is higher by one.</summary>
    private int _autoGenSpawnIdBaseOnThisMap = 30;

    /// <summary>The weapons in the level that no fighter holds.</summary>
    public List<GameObject> LooseWeapons => _weapons.Loose;

    /// <summary>Called by a level with the last id of its own objects.</summary>
    public void SetLastLevelObjectId(int id) => _autoGenSpawnIdBaseOnThisMap = id;

    /// <summary>Returns the next free id.</summary>
    public int AutoGenSpawnIdBaseOnThisMap() => ++_autoGenSpawnIdBaseOnThisMap;

    /// <summary>Keeps ahead of the ids that are already in use, in case this client becomes the host.</summary>
    public void CheckAutoGenSpawnIdBaseOnThisMap(int id) =>
        _autoGenSpawnIdBaseOnThisMap = id < _autoGenSpawnIdBaseOnThisMap ? _autoGenSpawnIdBaseOnThisMap + 10 : id + 100;

    /// <summary>Spawns an object on all clients, if this one is the host.</summary>
    public void RequestSpawnObject(int asset_id, Vector3 position, Vector3 direction)
    {
        if (IBattleConnection.Live.IsHost)
        {
            SendSpawnObject(AutoGenSpawnIdBaseOnThisMap(), asset_id, position, direction);
        }
    }

    public void SendSpawnObject(int id, int asset_id, Vector3 position, Vector3 direction)
    {
        if (IBattleConnection.Live.IsHost)
        {
            IBattleConnection.Live.Send(new SpawnObject(id, asset_id, new(position), new(direction)));
            SyncSpawnObject(id, asset_id, position, direction);
        }
    }

    public void SyncSpawnObject(int id, int asset_id, Vector3 position, Vector3 direction)
    {
        if (!IBattleConnection.Live.IsHost)
        {
            CheckAutoGenSpawnIdBaseOnThisMap(id);
        }
        _spawned.Spawn(id, asset_id, position, direction);
    }

    /// <summary>Spawns a loose weapon, whose position the caller sets; null if there is no such weapon, or there are too many.</summary>
    public GameObject? OnSpawnWeapon(int weaponNumber, int spawnId) => _weapons.Spawn(weaponNumber, spawnId, Vector3.zero);

    /// <summary>Asks the server for a weapon in the level, if this client is the host. The weapon's number counts from 1.</summary>
    public void RequestSpawnWeapon(int weaponNumber, Vector3 position)
    {
        if (IBattleConnection.Live.IsHost)
        {
            IBattleConnection.Live.Request(new SpawnWeaponRequest([new WeaponToSpawn((short)weaponNumber, new(position))]));
        }
    }

    /// <summary>Spawns a weapon with the id that the server has assigned.</summary>
    public GameObject? SyncSpawnWeapon(int id, int weaponNumber, Vector3 position)
    {
        if (!IBattleConnection.Live.IsHost)
        {
            CheckAutoGenSpawnIdBaseOnThisMap(id);
            if (IMatch.IsWaitingForLevel || LateJoin.AwaitsLevel)
            {
                _weaponsSpawnedWhileLoading[id] = weaponNumber;
                return null;
            }
        }
        var weapon = _weapons.Spawn(weaponNumber, id, position);
        weapon?.GetComponent<WeaponGrowth>()?.StartGrowing();
        return weapon;
    }

    /// <summary>Called when the host has sent the position of a loose weapon.</summary>
    public void SyncWeaponPosition(int id, Vector3 position)
    {
        if (_weapons.Find(id) is { } weapon)
        {
            weapon.SyncPosition(position);
        }
        else if (IMatch.Live is { GameHasStartForMap: true } && _weaponsSpawnedWhileLoading.Remove(id, out var weaponNumber)
            && _weapons.Spawn(weaponNumber, id, position)?.GetComponent<WeaponArmer>() is { } looseWeapon)
        {
            looseWeapon.FollowsHostLifetime = true;
        }
    }

    public void ClearSpawnWeapons()
    {
        _weapons.Clear();
        _weaponsSpawnedWhileLoading.Clear();
    }

    /// <summary>Destroys spawned objects that aren't kept in sync between clients. The others disappear with the level.</summary>
    public void ClearSpawnObjects() => _spawned.DestroyUnsynced();

    /// <summary>Reduces the remaining lifetime of spawned objects by the time that this client has missed.</summary>
    private void AdvanceLifetimes(float seconds)
    {
        foreach (var spawned in _weapons.Loose.Concat(_spawned.All))
        {
            if (spawned != null && spawned.GetComponent<DestroyAfterTime>() is { } destroyTimer)
            {
                destroyTimer.time -= seconds;
            }
        }
    }
}
