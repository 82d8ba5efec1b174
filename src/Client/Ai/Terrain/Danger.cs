using System.Text.RegularExpressions;
using Client.MapObjects;

namespace Client.Ai;

/// <summary>Knows what kills at a touch.</summary>
public static partial class Danger
{
    private const string DeathTag = "Death";

    /// <summary>By its name, by its tag, or because it is a beam. Nothing isn't deadly.</summary>
    public static bool IsDeadly(GameObject? thing) =>
        thing != null && (HasDeadlyName(thing) || thing.CompareTag(DeathTag) || thing.GetComponent<MapRayLine>() != null);

    /// <summary>Something that stands in the way; nothing, and what is deadly by its name, doesn't.</summary>
    public static bool IsSolid(GameObject? thing) => thing != null && !HasDeadlyName(thing);

    private static bool HasDeadlyName(GameObject thing) => Pattern().IsMatch(thing.name);

    [GeneratedRegex(@"^s\d+")]
    private static partial Regex Pattern();
}
