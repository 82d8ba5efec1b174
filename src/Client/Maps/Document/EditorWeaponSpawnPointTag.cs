namespace Client.Maps;

/// <summary>A point where weapons appear, with the list of weapons that take turns there.</summary>
public sealed class EditorWeaponSpawnPointTag : ScriptBehaviour
{
    /// <summary>Weapon ids; -1 is an empty slot.</summary>
    public List<int> weapon_ids = [];

    /// <summary>Where the search for the next weapon begins.</summary>
    public int idx;

    /// <summary>Returns an id, not an index: that of the next weapon in the list, which starts over at its end; -1 if the list has none.</summary>
    public int GetNextWeaponIndex()
    {
        var start = idx >= 0 && idx < weapon_ids.Count ? idx : 0;
        for (var i = 0; i < weapon_ids.Count; i++)
        {
            var slot = (start + i) % weapon_ids.Count;
            if (weapon_ids[slot] != -1)
            {
                idx = slot + 1;
                return weapon_ids[slot];
            }
        }
        return -1;
    }
}
