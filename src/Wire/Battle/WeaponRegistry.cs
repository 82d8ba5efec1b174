namespace Wire.Battle;

/// <summary>Which fighters hold which weapons, and which weapons lie in the level. The first request for a weapon gets it. Each match has a registry.</summary>
public sealed class WeaponRegistry
{
    /// <summary>Lower ids belong to objects that a level has from the start, or that the host spawns.</summary>
    public const int FirstId = 10001;

    /// <summary>The message <see cref="Poses"/> sends ids as 16-bit numbers.</summary>
    private const int LastId = short.MaxValue;

    /// <summary>The response is longer than the request and must still fit into a network frame; otherwise it would be dropped.</summary>
    private const int MaxPerMessage = 100;

    /// <summary>Assumed for weapons that a level has from the start, if the server doesn't know what they are.</summary>
    private const short DefaultWeapon = 2;

    /// <summary>The kinds of the weapons in the level, by object id.</summary>
    private readonly Dictionary<int, short> _lying = [];
    private readonly HashSet<int> _pickedUp = [];

    /// <summary>By the id of the fighter.</summary>
    private readonly Dictionary<int, WeaponPickedUp> _held = [];
    private int _lastId = FirstId - 1;

    /// <summary>For players who join late: who holds which weapon.</summary>
    public IReadOnlyCollection<WeaponPickedUp> HeldWeapons => _held.Values;

    /// <summary>For players who join late: spawned weapons that may still lie in the level. Only the host knows where, and which have vanished.</summary>
    public IEnumerable<WeaponsSpawned> LyingWeapons => _lying.Where(static weapon => weapon.Key >= FirstId)
        .Select(static weapon => new SpawnedWeapon(weapon.Key, weapon.Value, default)).Chunk(MaxPerMessage)
        .Select(static weapons => new WeaponsSpawned(weapons));

    /// <summary>Starts over for a new level.</summary>
    /// <param name="placed">The weapons that the level has from the start.</param>
    public void BeginLevel(IEnumerable<(int ObjectId, short Weapon)> placed)
    {
        _lying.Clear();
        _pickedUp.Clear();
        _held.Clear();
        _lastId = FirstId - 1;
        foreach (var (id, weapon) in placed)
        {
            _lying[id] = weapon;
        }
    }

    public WeaponsSpawned? Spawn(SpawnWeaponRequest request)
    {
        var spawned = new List<SpawnedWeapon>();
        foreach (var (weapon, position) in request.Weapons.Take(MaxPerMessage))
        {
            if (AddLyingWeapon(weapon) is { } id)
            {
                spawned.Add(new SpawnedWeapon(id, weapon, position));
            }
        }
        return spawned.Count > 0 ? new WeaponsSpawned([.. spawned]) : null;
    }

    /// <summary>Null if another player was faster, or there is no such weapon.</summary>
    public WeaponPickedUp? PickUp(PickUpRequest request)
    {
        if (!_lying.Remove(request.ObjectId, out var weapon))
        {
            if (request.ObjectId is <= 0 or >= FirstId || _pickedUp.Contains(request.ObjectId))
            {
                return null;
            }
            weapon = DefaultWeapon;
        }
        _pickedUp.Add(request.ObjectId);
        return _held[request.Id] = new WeaponPickedUp(request.Id, request.ObjectId, weapon);
    }

    /// <summary>Null when there is nothing to throw, or no free id for it.</summary>
    public WeaponThrown? Throw(ThrowRequest request) => _held.Remove(request.Id, out var held) && AddLyingWeapon((short)held.Weapon) is { } id
        ? new WeaponThrown(request.Id, id, (short)held.Weapon, request.Position, request.Direction)
        : null;

    public WeaponDropped Drop(DropRequest request) => new(request.Id,
        _held.Remove(request.Id, out var held) && request.Kind == DropWeaponType.SpawnNew && AddLyingWeapon((short)held.Weapon) is { } id
            ? new SpawnedWeapon(id, (short)held.Weapon, request.Position) : null);

    private int? AddLyingWeapon(short weapon)
    {
        if (weapon <= 0 || _lastId >= LastId)
        {
            return null;
        }
        _lying[++_lastId] = weapon;
        return _lastId;
    }
}
