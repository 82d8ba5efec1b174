namespace Wire.Battle;

/// <summary>Who holds which weapon, and which lie about under what numbers. Whoever asks first gets it; there is one ledger for each room.</summary>
public sealed class WeaponLedger
{
    /// <summary>Numbers below it belong to what a level has from the start.</summary>
    public const int FirstId = 10001;

    /// <summary>Poses have no room for larger numbers.</summary>
    private const int LastId = short.MaxValue;

    /// <summary>The answer is longer than the wish and must still fit into a frame, or everybody's link would end.</summary>
    private const int MostAtOnce = 100;

    /// <summary>What lies in a level that nobody has described.</summary>
    private const short CommonWeapon = 2;

    private readonly Dictionary<int, short> _lying = [];
    private readonly HashSet<int> _taken = [];
    private readonly Dictionary<int, short> _held = [];
    private int _lastId = FirstId - 1;

    /// <summary>Forgets the level before.</summary>
    /// <param name="placed">What lies in the new one from the start.</param>
    public void BeginLevel(IEnumerable<(int ObjectId, short Weapon)> placed)
    {
        _lying.Clear();
        _taken.Clear();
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
        foreach (var (weapon, position) in request.Weapons.Take(MostAtOnce))
        {
            if (Lay(weapon) is { } id)
            {
                spawned.Add(new SpawnedWeapon(id, weapon, position));
            }
        }
        return spawned.Count > 0 ? new WeaponsSpawned([.. spawned]) : null;
    }

    /// <summary>Null when somebody else was faster.</summary>
    public WeaponPickedUp? PickUp(PickUpRequest request)
    {
        if (!_lying.Remove(request.ObjectId, out var weapon))
        {
            if (request.ObjectId is <= 0 or >= FirstId || _taken.Contains(request.ObjectId))
            {
                return null;
            }
            weapon = CommonWeapon;
        }
        _taken.Add(request.ObjectId);
        _held[request.Id] = weapon;
        return new WeaponPickedUp(request.Id, request.ObjectId, weapon);
    }

    /// <summary>Null when there is nothing to throw.</summary>
    public WeaponThrown? Throw(ThrowRequest request) => _held.Remove(request.Id, out var weapon) && Lay(weapon) is { } id
        ? new WeaponThrown(request.Id, id, weapon, request.Position, request.Direction)
        : null;

    public WeaponDropped Drop(DropRequest request) => new(request.Id,
        _held.Remove(request.Id, out var weapon) && request.Kind == DropWeaponType.SpawnNew && Lay(weapon) is { } id
            ? new SpawnedWeapon(id, weapon, request.Position) : null);

    private int? Lay(short weapon)
    {
        if (weapon <= 0 || _lastId >= LastId)
        {
            return null;
        }
        _lying[++_lastId] = weapon;
        return _lastId;
    }
}
