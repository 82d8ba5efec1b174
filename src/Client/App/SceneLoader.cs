using Client.Data;
using Client.MapObjects;

namespace Client.App;

/// <summary>Registers the levels that <see cref="ConfigScene"/> lists, so that they can be loaded like scenes.</summary>
public sealed class SceneLoader : ResourceLoader<SceneLoader>
{
    public override string GetAssetPathPreName() => "Scene/";

    protected override void Awake()
    {
        base.Awake();
        if (ConfigLoader.ins is { } configs && configs.GetConfig<ConfigScene>() is { } table)
        {
            LevelScenes.Register(table);
        }
    }
}
