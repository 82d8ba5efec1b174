namespace Client.Data;

/// <summary>Scene objects of all sorts, the fighter first of all.</summary>
public sealed class MiscLoader : ResourceLoaderBase
{
    public static MiscLoader? ins { get; private set; }

    public override string GetAssetPathPreName() => "Misc/";

    protected override void Awake() => ins = this;
}
