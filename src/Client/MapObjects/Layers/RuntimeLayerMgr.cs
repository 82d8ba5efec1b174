namespace Client.MapObjects;

/// <summary>The layers of a map that is being played.</summary>
public sealed class RuntimeLayerMgr(Component root) : LayerMgr
{
    /// <summary>Colliders that are nearer to the plane of the level than this may touch fighters.</summary>
    private const float Depth = 5;

    protected override Transform? parent => root.transform;

    /// <summary>Keeps layers with colliders near the fighters in place while the camera moves: their position must be the same on all clients.</summary>
    public void PinGroundLayers()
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
