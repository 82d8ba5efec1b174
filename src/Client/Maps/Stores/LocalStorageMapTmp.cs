using Client.Data;

namespace Client.Maps;

/// <summary>
/// The maps that players build on this machine: PLAYER_ID.json, or PLAYER_ID_1.json for those of the scripts' own kind, and
/// PLAYER_auto_save_tmp.json for the one being built.
/// </summary>
public sealed class LocalStorageMapTmp : LocalStorage<LocalStorageMapTmp>
{
    protected internal override bool IsCache => false;

    public override string GetRoot() => "MapTmp";

    public override int GetMaxTotalFileCount() => DevConfig.LocalStorageMapTmpMaxLength;

    public override int GetMaxTotalFileSize() => DevConfig.LocalStorageMapTmpMaxSize;

    public int GetExistFileCount() => NamesOfPlayer().Count();

    public int GetExistUGCFileCount() => NamesOfPlayer().Count(pieces => pieces.Length == 3);

    /// <summary>The ids of the player's ordinary maps.</summary>
    public List<string> GetExistAllFileWithoutExt() => Ids(2);

    /// <summary>The ids of the player's maps of the scripts' own kind.</summary>
    public List<string> GetExistAllUGCFileWithoutExt() => Ids(3);

    private List<string> Ids(int pieceCount) => [.. NamesOfPlayer().Where(pieces => pieces.Length == pieceCount).Select(pieces => pieces[1])];

    // The underscore keeps players apart whose ids begin alike.
    private IEnumerable<string[]> NamesOfPlayer() =>
        FilesLike($"{StaticData.uuid}_*.json").Select(file => Path.GetFileNameWithoutExtension(file.Name).Split('_'));
}
