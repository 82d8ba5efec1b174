using Client.Data;

namespace Client.Maps;

/// <summary>
/// The player's own maps, also those restored from the server. Files are named by the ids of the player and the map: 7_3.json, or 7_3_1.json if the map is
/// for the public gallery. 7_auto_save_tmp.json is the backup of the map that is being built; a second running editor uses 7_auto_save_tmp_2.json.
/// </summary>
public sealed class LocalStorageMapTmp : LocalStorage<LocalStorageMapTmp>
{
    /// <summary>Follows the player's id in the file names of backups.</summary>
    public const string BackupSuffix = "_auto_save_tmp";

    private const string OwnerKey = "map_owner";

    protected internal override bool IsCache => false;

    /// <summary>
    /// The prefix of all maps' file names: the id that the player had when it was first needed. It stays the same when other servers give the player
    /// other ids. Maps from before the first login get this prefix too.
    /// </summary>
    public string OwnerId
    {
        get
        {
            var owner = Preferences.GetString(OwnerKey);
            if (owner.Length > 0 || StaticData.uuid is not { Length: > 0 } playerId)
            {
                return owner;
            }
            Preferences.SetString(OwnerKey, playerId);
            Preferences.Save();
            Rename("_*.json*", playerId);
            return playerId;
        }
    }

    /// <summary>Maps whose file names begin with an id from another server get the owner's id instead: all maps here belong to one player.</summary>
    public void SetOwnerIdInFileNames()
    {
        if (OwnerId is { Length: > 0 } owner)
        {
            Rename("*_*.json*", owner);
        }
    }

    public override string GetRoot() => "MapTmp";

    public override int GetMaxTotalFileCount() => DevConfig.LocalStorageMapTmpMaxLength;

    public override int GetMaxTotalFileSize() => DevConfig.LocalStorageMapTmpMaxSize;

    /// <summary>The ids of the player's ordinary maps.</summary>
    public List<string> GetExistAllFileWithoutExt() => GetIds(2);

    internal List<string> GetIds(int partCount) => [.. SplitPlayerFileNames().Where(parts => parts.Length == partCount).Select(parts => parts[1])];

    // The underscore distinguishes players whose ids begin with the same digits.
    internal IEnumerable<string[]> SplitPlayerFileNames() =>
        FindFiles($"{OwnerId}_*.json").Select(file => Path.GetFileNameWithoutExtension(file.Name).Split('_'));

    private void Rename(string pattern, string owner)
    {
        foreach (var file in FindFiles(pattern))
        {
            var rest = file.Name[file.Name.IndexOf('_')..];
            var path = Path.Combine(GetRootDirectory(), owner + rest);
            if (file.FullName != path && !rest.StartsWith(BackupSuffix, StringComparison.Ordinal))
            {
                Try(() => file.MoveTo(path));
            }
        }
    }
}
