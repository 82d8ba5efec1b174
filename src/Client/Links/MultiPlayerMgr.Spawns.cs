using Client.Presentation;
using Client.Weapons;
using Wire.Battle;

namespace Client.Links;

/// <content>Things that appear while a level runs, under numbers above those of the level itself. Only the host gives them.</content>
public sealed partial class MultiPlayerMgr
{
    private readonly SpawnedObjects _spawned = new();
    private readonly SpawnedWeapons _weapons = new();

    /// <summary>What kinds of weapons lie in a level that is still being built here, by their numbers. The host tells later where they are.</summary>
    private readonly Dictionary<int, int> _unseenWeapons = [];

    /// <summary>The last number given.</summary>
    private int _autoGenSpawnIdBaseOnThisMap = 30;

    /// <summary>The weapons that lie in the level, for everybody to take.</summary>
    public List<GameObject> LooseWeapons => _weapons.Loose;

    /// <summary>A level has given its own things numbers up to this one.</summary>
    public void ContinueSpawnIdsFrom(int id) => _autoGenSpawnIdBaseOnThisMap = id;

    /// <summary>Takes the next number.</summary>
    public int AutoGenSpawnIdBaseOnThisMap() => ++_autoGenSpawnIdBaseOnThisMap;

    /// <summary>A machine that isn't the host keeps ahead of the numbers that it sees, in case it becomes the host.</summary>
    public void CheckAutoGenSpawnIdBaseOnThisMap(int id) =>
        _autoGenSpawnIdBaseOnThisMap = id < _autoGenSpawnIdBaseOnThisMap ? _autoGenSpawnIdBaseOnThisMap + 10 : id + 100;

    /// <summary>The host makes a thing on every machine.</summary>
    public void RequestSpawnObject(int asset_id, Vector3 position, Vector3 direction)
    {
        if (IBattleLink.Live.IsHost)
        {
            SendSpawnObject(AutoGenSpawnIdBaseOnThisMap(), asset_id, position, direction);
        }
    }

    public void SendSpawnObject(int id, int asset_id, Vector3 position, Vector3 direction)
    {
        if (IBattleLink.Live.IsHost)
        {
            IBattleLink.Live.Send(new SpawnObject(id, asset_id, new(position), new(direction)));
            SyncSpawnObject(id, asset_id, position, direction);
        }
    }

    public void SyncSpawnObject(int id, int asset_id, Vector3 position, Vector3 direction)
    {
        if (!IBattleLink.Live.IsHost)
        {
            CheckAutoGenSpawnIdBaseOnThisMap(id);
        }
        _spawned.Spawn(id, asset_id, position, direction);
    }

    /// <summary>A loose weapon, whose place is the caller's affair; null when there is no such weapon.</summary>
    public GameObject? OnSpawnWeapon(int weaponIndex, int spawnId) => _weapons.Spawn(weaponIndex, spawnId, Vector3.zero);

    /// <summary>The host lets a weapon appear in the level; weapons count from 1.</summary>
    public void RequestSpawnWeapon(int index, Vector3 position)
    {
        if (IBattleLink.Live.IsHost)
        {
            IBattleLink.Live.Ask(new SpawnWeaponRequest([new WeaponToSpawn((short)index, new(position))]));
        }
    }

    /// <summary>The server has given it a number.</summary>
    public GameObject? SyncSpawnWeapon(int id, int weaponIndex, Vector3 position)
    {
        if (!IBattleLink.Live.IsHost)
        {
            CheckAutoGenSpawnIdBaseOnThisMap(id);
            if (IMatch.IsWaiting || Past.IsMissing)
            {
                _unseenWeapons[id] = weaponIndex;
                return null;
            }
        }
        var weapon = _weapons.Spawn(weaponIndex, id, position);
        weapon?.GetComponent<WeaponGrowth>()?.Begin();
        return weapon;
    }

    /// <summary>The host has told where a loose weapon is.</summary>
    public void SyncWeaponPlace(int id, Vector3 place)
    {
        if (_weapons.Find(id) is { } weapon)
        {
            weapon.SyncPlace(place);
        }
        else if (IMatch.Live is { GameHasStartForMap: true } && _unseenWeapons.Remove(id, out var weaponIndex)
            && _weapons.Spawn(weaponIndex, id, place)?.GetComponent<WeaponArmer>() is { } found)
        {
            found.EndsWithHosts = true;
        }
    }

    public void ClearSpawnWeapons()
    {
        _weapons.Clear();
        _unseenWeapons.Clear();
    }

    public void ClearSpawnObjects() => _spawned.Clear();

    /// <summary>On the other machines these things have grown older meanwhile.</summary>
    private void AgeSpawned(float seconds)
    {
        foreach (var thing in _weapons.Loose.Concat(_spawned.All))
        {
            if (thing != null && thing.GetComponent<DestroyAfterTime>() is { } life)
            {
                life.time -= seconds;
            }
        }
    }
}
