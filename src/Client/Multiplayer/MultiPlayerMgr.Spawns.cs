using Client.Presentation;
using Client.Weapons;
using Wire.Battle;

namespace Client.Multiplayer;

/// <content>Objects that are spawned while a level runs. Their ids are above those of the level's own; the host assigns them, for weapons the server.</content>
public sealed partial class MultiPlayerMgr
{
    private readonly SpawnedObjects _spawned = new();
    private readonly SpawnedWeapons _weapons = new();

    /// <summary>The kinds of weapons, by id, that were spawned while the level was still loading here. The host sends later where they are.</summary>
    private readonly Dictionary<int, int> _weaponsSpawnedWhileLoading = [];

    /// <summary>The last id assigned.</summary>
    private int _autoGenSpawnIdBaseOnThisMap = 30;

    /// <summary>The weapons that lie in the level, for everybody to take.</summary>
    public List<GameObject> LooseWeapons => _weapons.Loose;

    /// <summary>Called by levels, which have given their own objects ids up to this one.</summary>
    public void SetLastSpawnId(int id) => _autoGenSpawnIdBaseOnThisMap = id;

    /// <summary>Takes the next free id.</summary>
    public int AutoGenSpawnIdBaseOnThisMap() => ++_autoGenSpawnIdBaseOnThisMap;

    /// <summary>A machine that isn't the host keeps ahead of the ids that it sees, in case it becomes the host.</summary>
    public void CheckAutoGenSpawnIdBaseOnThisMap(int id) =>
        _autoGenSpawnIdBaseOnThisMap = id < _autoGenSpawnIdBaseOnThisMap ? _autoGenSpawnIdBaseOnThisMap + 10 : id + 100;

    /// <summary>Spawns an object on every machine, if this one is the host.</summary>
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

    /// <summary>Spawns a loose weapon, whose position the caller sets; null when there is no such weapon.</summary>
    public GameObject? OnSpawnWeapon(int weaponIndex, int spawnId) => _weapons.Spawn(weaponIndex, spawnId, Vector3.zero);

    /// <summary>Spawns a weapon in the level, if this machine is the host. Weapons count from 1.</summary>
    public void RequestSpawnWeapon(int index, Vector3 position)
    {
        if (IBattleConnection.Live.IsHost)
        {
            IBattleConnection.Live.Request(new SpawnWeaponRequest([new WeaponToSpawn((short)index, new(position))]));
        }
    }

    /// <summary>Spawns a weapon under the id that the server has assigned.</summary>
    public GameObject? SyncSpawnWeapon(int id, int weaponIndex, Vector3 position)
    {
        if (!IBattleConnection.Live.IsHost)
        {
            CheckAutoGenSpawnIdBaseOnThisMap(id);
            if (IMatch.IsWaiting || LateJoin.IsLevelMissing)
            {
                _weaponsSpawnedWhileLoading[id] = weaponIndex;
                return null;
            }
        }
        var weapon = _weapons.Spawn(weaponIndex, id, position);
        weapon?.GetComponent<WeaponGrowth>()?.StartGrowing();
        return weapon;
    }

    /// <summary>The host has sent the position of a loose weapon.</summary>
    public void SyncWeaponPosition(int id, Vector3 position)
    {
        if (_weapons.Find(id) is { } weapon)
        {
            weapon.SyncPosition(position);
        }
        else if (IMatch.Live is { GameHasStartForMap: true } && _weaponsSpawnedWhileLoading.Remove(id, out var weaponIndex)
            && _weapons.Spawn(weaponIndex, id, position)?.GetComponent<WeaponArmer>() is { } found)
        {
            found.FollowsHostLifetime = true;
        }
    }

    public void ClearSpawnWeapons()
    {
        _weapons.Clear();
        _weaponsSpawnedWhileLoading.Clear();
    }

    public void ClearSpawnObjects() => _spawned.Clear();

    /// <summary>Makes up for a pause of this machine, in which the objects have aged on the others.</summary>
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
