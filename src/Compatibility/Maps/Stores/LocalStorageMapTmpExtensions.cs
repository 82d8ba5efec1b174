namespace Client.Maps;

/// <summary>Functions of <see cref="LocalStorageMapTmp"/> that only other people's scripts call.</summary>
public static class LocalStorageMapTmpExtensions
{
    /// <summary>Also counts the backup.</summary>
    public static int GetExistFileCount(this LocalStorageMapTmp maps) => maps.SplitPlayerFileNames().Count();

    public static int GetExistUGCFileCount(this LocalStorageMapTmp maps) => maps.SplitPlayerFileNames().Count(parts => parts.Length == 3);

    /// <summary>The ids of the player's maps for the public gallery.</summary>
    public static List<string> GetExistAllUGCFileWithoutExt(this LocalStorageMapTmp maps) => maps.GetIds(3);
}
