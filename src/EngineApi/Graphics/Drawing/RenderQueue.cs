namespace EngineApi;

/// <summary>The objects that a camera sees, in the order in which they are drawn.</summary>
internal sealed class RenderQueue
{
    /// <summary>Slices are at least this far apart: backgrounds are thousands of units behind the game, and one depth buffer for all would flicker.</summary>
    private const float Gap = 100;

    public List<RenderItem> solids { get; } = [];

    public List<RenderItem> loose { get; } = [];

    /// <summary>From near to far.</summary>
    public List<DepthRange> ranges { get; } = [];

    /// <summary>The slice with most solid objects, where the game takes place.</summary>
    public DepthRange mainSolids { get; private set; }

    public void Collect(in CameraView view, RenderModule scene)
    {
        solids.Clear();
        loose.Clear();
        foreach (var renderer in scene.renderers)
        {
            if (view.Sees(renderer.gameObject.layer, renderer.bounds, out var depth))
            {
                var queue = renderer.sharedMaterial is { } material ? material.renderQueue : Material.OrdinaryQueue;
                (renderer.isLoose ? loose : solids).Add(new RenderItem(renderer, null, depth.Near, depth.Far,
                    renderer.sortingLayerID, renderer.sortingOrder, queue, renderer.slot));
            }
        }
        foreach (var item in scene.drawnInOrder)
        {
            if (!item.isOverlay && (item.camera is null || ReferenceEquals(item.camera, view.Camera)) && (view.Camera.cullingMask >> item.layer & 1) != 0)
            {
                Add(item, view.Depth(item.position));
            }
        }
        loose.Sort(RenderItem.Compare);
        Cut();
    }

    public void CollectOverlays(RenderModule scene)
    {
        loose.Clear();
        foreach (var item in scene.drawnInOrder)
        {
            if (item.isOverlay)
            {
                Add(item, 0);
            }
        }
        loose.Sort(RenderItem.Compare);
    }

    /// <summary>Groups the solid objects of a slice that look alike, so that they share draw calls.</summary>
    public void Group(DepthRange range, in CameraView view, SolidBatches groups)
    {
        groups.Clear();
        foreach (var item in solids)
        {
            if (range.Holds(item))
            {
                groups.pixelsPerUnit = view.PixelsPerUnit(item.Near) * QualitySettings.roundness;
                item.Renderer!.AddSolid(groups);
            }
        }
    }

    private void Add(IDrawnInOrder item, float depth) =>
        loose.Add(new RenderItem(null, item, depth, depth, item.sortingLayerID, item.sortingOrder, Material.OrdinaryQueue, loose.Count));

    private void Cut()
    {
        ranges.Clear();
        foreach (var item in solids)
        {
            Cover(item.Near, item.Far);
        }
        // Found before effects are added: these may join slices that are far apart, but neither cast nor receive shadows.
        FindMain();
        foreach (var item in loose)
        {
            Cover(item.Near, item.Far);
        }
    }

    /// <summary>Extends the slices to include this range, and joins those without a gap between them.</summary>
    private void Cover(float near, float far)
    {
        for (var i = 0; i < ranges.Count; i++)
        {
            var range = ranges[i];
            if (range.Near <= near && far <= range.Far)
            {
                return;
            }
            if (range.Near - far >= Gap)
            {
                ranges.Insert(i, new DepthRange(near, far));
                return;
            }
            if (near - range.Far < Gap)
            {
                (near, far) = (Math.Min(near, range.Near), Math.Max(far, range.Far));
                ranges.RemoveAt(i--);
            }
        }
        ranges.Add(new DepthRange(near, far));
    }

    private void FindMain()
    {
        (var most, mainSolids) = (0, default);
        foreach (var range in ranges)
        {
            var count = 0;
            foreach (var item in solids)
            {
                count += range.Holds(item) ? 1 : 0;
            }
            if (count > most)
            {
                (most, mainSolids) = (count, range);
            }
        }
    }
}
