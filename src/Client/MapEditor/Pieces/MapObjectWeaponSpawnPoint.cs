namespace Client.MapEditor;

/// <summary>Where weapons appear, and which ones take turns there.</summary>
public sealed class MapObjectWeaponSpawnPoint : MapPoint
{
    public const int MAX_WEAPON_NUM_CAN_SELECT = 5;

    private const int Empty = -1;

    /// <summary>Weapon ids in slots; -1 is an empty one.</summary>
    [NotCloned] public List<int> weapon_ids { get; internal set; } = [.. Enumerable.Repeat(Empty, MAX_WEAPON_NUM_CAN_SELECT)];

    /// <summary>Whether the editor has added this point to a map that lacked it. Such a point is saved only if it has a weapon.</summary>
    [NotCloned] internal bool IsAddedByEditor { get; set; }

    public bool HasAnyWeapon => weapon_ids.Exists(static id => id != Empty);

    /// <summary>Some points in the game's own maps have more slots.</summary>
    public bool IsFull => weapon_ids.Count >= MAX_WEAPON_NUM_CAN_SELECT && !weapon_ids.Contains(Empty);

    public bool IsSelected
    {
        set => transform.GetChild(0).gameObject.SetActive(value);
    }

    /// <summary>In the same order; empty slots don't count.</summary>
    public bool HasSameWeapons(List<int> ids) => GetNonEmpty(weapon_ids).SequenceEqual(GetNonEmpty(ids));

    /// <summary>Moves the weapons into the first slots, so that the empty ones are last.</summary>
    public void FillEmpty()
    {
        var filled = GetNonEmpty(weapon_ids);
        filled.AddRange(Enumerable.Repeat(Empty, Math.Max(0, MAX_WEAPON_NUM_CAN_SELECT - filled.Count)));
        weapon_ids = filled;
    }

    /// <summary>Removes a weapon, or puts it into the first empty slot. Returns its slot, counted from 1; 0 if it isn't there afterwards.</summary>
    public int Toggle(int weapon)
    {
        if (weapon_ids.Contains(weapon))
        {
            weapon_ids = [.. weapon_ids.Select(id => id == weapon ? Empty : id)];
            return 0;
        }
        // The document may lack empty slots at the end.
        List<int> slots = [.. weapon_ids, .. Enumerable.Repeat(Empty, Math.Max(0, MAX_WEAPON_NUM_CAN_SELECT - weapon_ids.Count))];
        var slot = slots.IndexOf(Empty);
        if (slot >= 0)
        {
            slots[slot] = weapon;
            weapon_ids = slots;
        }
        return slot + 1;
    }

    private static List<int> GetNonEmpty(List<int> ids) => ids.FindAll(static id => id != Empty);
}
