namespace Client.Data;

/// <summary>Skin part ids in 21 slots, one for each kind of part; an empty slot is null. They are plain arrays because scripts use them.</summary>
public static class SkinParts
{
    public const int SlotCount = 21;

    public static List<string>?[] Create() => new List<string>?[SlotCount];

    /// <summary>False if the kind doesn't exist.</summary>
    public static bool Add(this List<string>?[] parts, int type, string id)
    {
        if ((uint)type >= (uint)parts.Length)
        {
            return false;
        }
        (parts[type] ??= []).Add(id);
        return true;
    }

    /// <summary>All ids in the order of the slots, each once.</summary>
    public static List<string> GetIds(this List<string>?[] parts) =>
        [.. parts.OfType<List<string>>().SelectMany(static ids => ids).Where(static id => !string.IsNullOrEmpty(id)).Distinct()];
}
