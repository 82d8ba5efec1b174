/*
 * Ranks two hits by camera depth, then sorting layer, then sorting order, and settles a tie by
 * their places in the hierarchy. A negative result puts the first hit on top, so Compare sets b
 * against a throughout.
 */
namespace EngineApi.EventSystems;

/// <summary>Sorts the objects under a pointer from the topmost down.</summary>
internal static class RaycastOrder
{
    public static int Compare(in RaycastResult a, in RaycastResult b)
    {
        // Overlays lie over everything that a camera shows.
        if (a.module!.eventCamera is var first && b.module!.eventCamera is var second && !ReferenceEquals(first, second))
        {
            return (second == null ? float.MaxValue : second.depth).CompareTo(first == null ? float.MaxValue : first.depth);
        }
        if (a.sortingLayer != b.sortingLayer)
        {
            return b.sortingLayer.CompareTo(a.sortingLayer);
        }
        if (a.sortingOrder != b.sortingOrder)
        {
            return b.sortingOrder.CompareTo(a.sortingOrder);
        }
        // Swapped, because CompareHierarchy puts parents and earlier siblings first, while here
        // the later object counts as the upper one.
        return CompareHierarchy(b.gameObject!.transform, a.gameObject!.transform);
    }

    /// <summary>Parents before children, siblings and root objects in their order.</summary>
    internal static int CompareHierarchy(Transform a, Transform b)
    {
        var (x, y) = (a, b);
        var (depthA, depthB) = (GetDepth(a), GetDepth(b));
        // Brings both to one level: with depths 3 and 1, x climbs two parents and y stays.
        for (var i = depthA; i > depthB; i--)
        {
            x = x.parent!;
        }
        for (var i = depthB; i > depthA; i--)
        {
            y = y.parent!;
        }
        // They meet here only if one contains the other or both are the same, which gives 0.
        if (ReferenceEquals(x, y))
        {
            return depthA.CompareTo(depthB);
        }
        // Equal depths let both climb in step; two roots share the parent null, which ends the
        // loop.
        while (!ReferenceEquals(x.parent, y.parent))
        {
            (x, y) = (x.parent!, y.parent!);
        }
        return x.GetSiblingIndex().CompareTo(y.GetSiblingIndex());
    }

    private static int GetDepth(Transform at)
    {
        var depth = 0;
        for (var above = at.parent; above is not null; above = above.parent)
        {
            depth++;
        }
        return depth;
    }
}
