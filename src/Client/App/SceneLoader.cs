using Client.Data;

namespace Client.App;

public sealed class SceneLoader : ResourceLoaderBase
{
    public static SceneLoader? ins { get; private set; }

    public override string GetAssetPathPreName() => "Scene/";

    protected override void Awake() => ins = this;
}
