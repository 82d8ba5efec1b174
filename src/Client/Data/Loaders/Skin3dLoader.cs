namespace Client.Data;

/// <summary>Loads the parts of the figures in the menus.</summary>
public sealed class Skin3dLoader : ResourceLoader<Skin3dLoader>
{
    public string m_assetFolder = "SkinShow/";

    public override string GetAssetPathPreName() => m_assetFolder;
}
