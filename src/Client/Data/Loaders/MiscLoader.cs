namespace Client.Data;

/// <summary>Scene objects of all sorts, the fighter first of all.</summary>
public sealed class MiscLoader : ResourceLoader<MiscLoader>
{
    public override string GetAssetPathPreName() => "Misc/";
}
