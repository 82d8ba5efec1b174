namespace Client.Maps;

/// <summary>The layers of the map that is being played.</summary>
public sealed class RuntimeLayerMgr : LayerMgr
{
    private static RuntimeLayerMgr? s_ins;

    public static RuntimeLayerMgr ins => s_ins ??= new RuntimeLayerMgr();

    public Transform? transform { get; set; }

    protected override Transform? parent => transform;
}
