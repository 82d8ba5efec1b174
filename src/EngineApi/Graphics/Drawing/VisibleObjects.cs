namespace EngineApi;

/// <summary>The objects that a camera sees: meshes, and all others in the order in which they are drawn.</summary>
internal sealed class VisibleObjects
{
    /// <summary>
    /// The least distance between two slices: ranges of depth that are drawn one after the other, each with an empty depth buffer. Backgrounds are thousands
    /// of units behind the game, and one depth buffer for all would flicker.
    /// </summary>
    private const float MinSliceGap = 100;

    public List<RenderItem> meshes { get; } = [];

    /// <summary>Everything that isn't a mesh: sprites, lines, canvases.</summary>
    public List<RenderItem> loose { get; } = [];

    /// <summary>From near to far.</summary>
    public List<DepthRange> slices { get; } = [];

    /// <summary>The slice with most meshes, where the game takes place. Only this one has shadows.</summary>
    public DepthRange mainDepthSlice { get; private set; }

    public void Collect(in CameraView view, RenderModule renderModule)
    {
        meshes.Clear();
        loose.Clear();
        foreach (var renderer in renderModule.renderers)
        {
            if (view.IsVisible(renderer, out var depth))
            {
                var queue = renderer.sharedMaterial is { } material ? material.renderQueue : Material.DefaultQueue;
                (renderer.usesDrawList ? loose : meshes).Add(new RenderItem(renderer, null, depth.Near, depth.Far,
                    renderer.sortingLayerID, renderer.sortingOrder, queue, renderer.slot));
            }
        }
        foreach (var item in renderModule.sortedDrawables)
        {
            if (!item.isOverlay && (item.camera is null || ReferenceEquals(item.camera, view.Camera)) && (view.Camera.cullingMask >> item.layer & 1) != 0)
            {
                Add(item, view.GetDepth(item.position));
            }
        }
        loose.Sort(RenderItem.Compare);
        FindSlices();
    }

    public void CollectOverlays(RenderModule renderModule)
    {
        loose.Clear();
        foreach (var item in renderModule.sortedDrawables)
        {
            if (item.isOverlay)
            {
                Add(item, 0);
            }
        }
        loose.Sort(RenderItem.Compare);
    }

    /// <summary>Groups the meshes of a slice that look alike, so that they share draw calls.</summary>
    public void BatchMeshes(DepthRange slice, in CameraView view, MeshBatches batches)
    {
        batches.Clear();
        batches.viewDirection = view.Camera.orthographic ? view.Forward : Vector3.zero;
        foreach (var item in meshes)
        {
            if (slice.Contains(item))
            {
                batches.pixelsPerUnit = view.GetPixelsPerUnit(item.Near) * QualitySettings.roundness;
                item.Renderer!.AddMeshes(batches);
            }
        }
    }

    private void Add(ISortedDrawable item, float depth) =>
        loose.Add(new RenderItem(null, item, depth, depth, item.sortingLayerID, item.sortingOrder, Material.DefaultQueue, loose.Count));

    private void FindSlices()
    {
        slices.Clear();
        foreach (var item in meshes)
        {
            AddToSlices(item.Near, item.Far);
        }
        // Found before the loose objects are added: these may join slices that are far apart, but neither cast nor receive shadows.
        FindMainDepthSlice();
        foreach (var item in loose)
        {
            AddToSlices(item.Near, item.Far);
        }
    }

    /// <summary>Extends the slices to include this range, and joins those without a gap between them.</summary>
    private void AddToSlices(float near, float far)
    {
        for (var i = 0; i < slices.Count; i++)
        {
            var slice = slices[i];
            if (slice.Near <= near && far <= slice.Far)
            {
                return;
            }
            if (slice.Near - far >= MinSliceGap)
            {
                slices.Insert(i, new DepthRange(near, far));
                return;
            }
            if (near - slice.Far < MinSliceGap)
            {
                (near, far) = (Math.Min(near, slice.Near), Math.Max(far, slice.Far));
                slices.RemoveAt(i--);
            }
        }
        slices.Add(new DepthRange(near, far));
    }

    private void FindMainDepthSlice()
    {
        (var maxCount, mainDepthSlice) = (0, default);
        foreach (var slice in slices)
        {
            var count = 0;
            foreach (var item in meshes)
            {
                count += slice.Contains(item) ? 1 : 0;
            }
            if (count > maxCount)
            {
                (maxCount, mainDepthSlice) = (count, slice);
            }
        }
    }
}
