namespace Client.Data;

/// <summary>
/// Weapons are numbered from 0 in folders, maps and the configuration, where -1 is none. In hands and messages their numbers begin at 1, and 0 is none.
/// </summary>
public static class WeaponNumbers
{
    /// <summary>All weapons that can lie in a level, by the numbers of their folders, up to the first gap.</summary>
    public static IEnumerable<int> All()
    {
        for (var folder = 0; Template.Exists($"Weapons/{folder}/s{folder}.template"); folder++)
        {
            yield return folder;
        }
    }

    public static int ToOneBased(int index) => index + 1;

    public static int ToZeroBased(int number) => number - 1;
}
