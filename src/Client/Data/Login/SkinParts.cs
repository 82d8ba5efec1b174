namespace Client.Data;

/// <summary>Skin part ids in 21 slots, one for each kind of part.</summary>
public sealed class SkinParts
{
    public const int SlotCount = 21;

    private readonly List<string>?[] _slots = new List<string>?[SlotCount];

    /// <summary>Null for an empty slot, and for a kind that there isn't.</summary>
    public List<string>? this[int type] => type is >= 0 and < SlotCount ? _slots[type] : null;

    public bool Add(int type, string id)
    {
        if (type is < 0 or >= SlotCount)
        {
            return false;
        }
        (_slots[type] ??= []).Add(id);
        return true;
    }

    /// <summary>All ids in the order of the slots, each once.</summary>
    public List<string> Distinct() => [.. _slots.OfType<List<string>>().SelectMany(ids => ids).Where(id => !string.IsNullOrEmpty(id)).Distinct()];
}
