namespace Client.MapObjects;

/// <summary>The layers of a map that is being played.</summary>
public sealed class RuntimeLayerMgr(Component root) : LayerMgr
{
    /// <summary>As deep as fighters are, and some more.</summary>
    private const float Depth = 5;

    protected override Transform? parent => root.transform;

    /// <summary>What fighters meet is in the same place on all machines, wherever their cameras look: such layers don't follow them.</summary>
    public void HoldGround()
    {
        for (var i = 0; i < MAX_LAYER_COUNT; i++)
        {
            if (layerdatas[i] is { } data && layers[i] is var layer && layer != null
                && layer.GetComponentsInChildren<Collider>().Any(static shape => Math.Abs(shape.transform.position.x) < Depth))
            {
                (data.moveFactorX, data.moveFactorY) = (1, 1);
            }
        }
    }
}
