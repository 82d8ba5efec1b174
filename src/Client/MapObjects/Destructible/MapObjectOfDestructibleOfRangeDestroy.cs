using Client.Player;

namespace Client.MapObjects;

/// <summary>
/// Breaks neighbors near the point of impact; if one needs several hits, this counts as one of them. There is no chain reaction, since the neighbors' own
/// hits have no point of impact.
/// </summary>
public sealed class MapObjectOfDestructibleOfRangeDestroy : MapObjectOfDestructibleOfSetPropertyBase
{
    public LayerMask searchLayerMask = 1 << 14;

    /// <summary>The damage for each unit of range.</summary>
    public float damageForRangeFactor = 50;

    /// <summary>Minimum and maximum range.</summary>
    public float[] clampRanges = [0, 1.8f];

    protected override void Apply(MapObjectOfDestructible target)
    {
        if (target.targetRaycastHit.collider == null)
        {
            return;
        }
        var range = Mathf.Clamp(target.damage / damageForRangeFactor, clampRanges[0], clampRanges[1]);
        using var near = PhysicsCommon.FindNearby(target.targetRaycastHit.point, range, searchLayerMask);
        foreach (var hit in near.Hits)
        {
            if (hit.collider.GetComponent<MapObjectOfDestructible>() is { hasBeenDestroyed: false } neighbor)
            {
                var enough = neighbor.mCalculateDatas.Max(static criterion => criterion.value);
                neighbor.Calculate(enough, damager: null, hit: default, neighbor.transform.position - transform.position);
            }
        }
    }
}
