namespace Client.Data;

/// <summary>Loads scene objects of all kinds, above all the fighter.</summary>
public sealed class MiscLoader : ResourceLoader<MiscLoader>
{
    public override string GetAssetPathPreName() => "Misc/";
}
