namespace Client.MapObjects;

/// <summary>The layers of a map that is being played.</summary>
public sealed class RuntimeLayerMgr(Component root) : LayerMgr
{
    protected override Transform? parent => root.transform;
}
