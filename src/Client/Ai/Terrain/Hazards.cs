using System.Text.RegularExpressions;
using Client.MapObjects;

namespace Client.Ai;

/// <summary>Tells deadly objects from others.</summary>
public static partial class Hazards
{
    private const string DeathTag = "Death";

    /// <summary>Whether an object counts as deadly: by its name, by its tag, or because it is a beam. False for null.</summary>
    public static bool IsDeadly(GameObject? obj) =>
        obj != null && (HasDeadlyName(obj) || obj.CompareTag(DeathTag) || obj.GetComponent<MapRayLine>() != null);

    /// <summary>Whether bots expect an object to stop their shots. False for null, and for objects that are deadly by their name.</summary>
    public static bool StopsShots(GameObject? obj) => obj != null && !HasDeadlyName(obj);

    private static bool HasDeadlyName(GameObject obj) => DeadlyNamePattern().IsMatch(obj.name);

    /// <summary>An "s" and a digit at the beginning. No object of our own levels has such a name, but those of foreign maps may.</summary>
    [GeneratedRegex(@"^s\d+")]
    private static partial Regex DeadlyNamePattern();
}
