namespace Client.Data;

/// <summary>What the figures of the menus are made of.</summary>
public sealed class Skin3dLoader : ResourceLoader<Skin3dLoader>
{
    public string m_assetFolder = "SkinShow/";

    public override string GetAssetPathPreName() => m_assetFolder;
}
