using System.Text.RegularExpressions;
using Client.MapObjects;

namespace Client.Ai;

/// <summary>Knows what kills at a touch.</summary>
public static partial class Hazards
{
    private const string DeathTag = "Death";

    /// <summary>By its name, by its tag, or because it is a beam; false for null.</summary>
    public static bool IsDeadly(GameObject? obj) =>
        obj != null && (HasDeadlyName(obj) || obj.CompareTag(DeathTag) || obj.GetComponent<MapRayLine>() != null);

    /// <summary>True for an obstacle; false for null, and for objects that are deadly by their name.</summary>
    public static bool IsSolid(GameObject? obj) => obj != null && !HasDeadlyName(obj);

    private static bool HasDeadlyName(GameObject obj) => Pattern().IsMatch(obj.name);

    [GeneratedRegex(@"^s\d+")]
    private static partial Regex Pattern();
}
