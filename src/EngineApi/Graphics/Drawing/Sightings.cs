namespace EngineApi;

/// <summary>The objects that a camera sees, in the order in which they are drawn.</summary>
internal sealed class Sightings
{
    /// <summary>Slices are at least this far apart: backgrounds are thousands of units behind the game, and one depth buffer for all would flicker.</summary>
    private const float Gap = 100;

    public List<Sighting> solids { get; } = [];

    public List<Sighting> loose { get; } = [];

    /// <summary>From near to far.</summary>
    public List<Slice> slices { get; } = [];

    /// <summary>The slice with most solid objects, where the game takes place.</summary>
    public Slice mainSolids { get; private set; }

    public void Collect(in CameraView view, RenderModule scene)
    {
        solids.Clear();
        loose.Clear();
        foreach (var renderer in scene.renderers)
        {
            if (view.Sees(renderer.gameObject.layer, renderer.bounds, out var depth))
            {
                var queue = renderer.sharedMaterial is { } material ? material.renderQueue : Material.OrdinaryQueue;
                (renderer.isLoose ? loose : solids).Add(new Sighting(renderer, null, depth.Near, depth.Far,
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
        loose.Sort(Sighting.Compare);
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
        loose.Sort(Sighting.Compare);
    }

    /// <summary>Groups the solid objects of a slice that look alike, so that they share draw calls.</summary>
    public void Group(Slice slice, in CameraView view, SolidList groups)
    {
        groups.Clear();
        foreach (var item in solids)
        {
            if (slice.Holds(item))
            {
                groups.pixelsPerUnit = view.PixelsPerUnit(item.Near) * QualitySettings.roundness;
                item.Renderer!.AddSolid(groups);
            }
        }
    }

    private void Add(IDrawnInOrder item, float depth) =>
        loose.Add(new Sighting(null, item, depth, depth, item.sortingLayerID, item.sortingOrder, Material.OrdinaryQueue, loose.Count));

    private void Cut()
    {
        slices.Clear();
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
        for (var i = 0; i < slices.Count; i++)
        {
            var slice = slices[i];
            if (slice.Near <= near && far <= slice.Far)
            {
                return;
            }
            if (slice.Near - far >= Gap)
            {
                slices.Insert(i, new Slice(near, far));
                return;
            }
            if (near - slice.Far < Gap)
            {
                (near, far) = (Math.Min(near, slice.Near), Math.Max(far, slice.Far));
                slices.RemoveAt(i--);
            }
        }
        slices.Add(new Slice(near, far));
    }

    private void FindMain()
    {
        (var most, mainSolids) = (0, default);
        foreach (var slice in slices)
        {
            var count = 0;
            foreach (var item in solids)
            {
                count += slice.Holds(item) ? 1 : 0;
            }
            if (count > most)
            {
                (most, mainSolids) = (count, slice);
            }
        }
    }
}
