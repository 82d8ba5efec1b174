/*
 * Keeps the fighters' palette and the range check for color ids.
 */
namespace Client.Data;

/// <summary>The fighters' colors. The first one has the id 1.</summary>
public static class WCommonDefine
{
    /// <summary>
    /// Must equal the length of RoleColors: id 7 is its last entry, at index 6.
    /// </summary>
    public const int COLOR_MAX = 7;

    public static readonly Color[] RoleColors =
    [
        new Color32(255, 196, 36, 255),
        new Color32(35, 234, 255, 255),
        new Color32(146, 237, 15, 255),
        new Color32(255, 53, 82, 255),
        new Color32(68, 113, 255, 255),
        new Color32(255, 124, 20, 255),
        new Color32(220, 101, 255, 255),
    ];

    public static bool IsColorId(int id) => id is >= 1 and <= COLOR_MAX;
}
