using Client.Data;

namespace Client.Maps;

/// <summary>Maps from the server, one file for each id.</summary>
public sealed class LocalStorageMap : LocalStorage<LocalStorageMap>
{
    public override string GetRoot() => "Map";

    public override int GetMaxTotalFileCount() => DevConfig.LocalStorageMapMaxLength;
}
