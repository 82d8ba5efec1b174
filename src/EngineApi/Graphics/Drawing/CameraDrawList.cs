using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>The draw list of one camera, built before anything of it is drawn.</summary>
internal sealed class CameraDrawList
{
    private const float DepthMargin = 1;

    private readonly VisibleObjects _visible = new();
    private readonly List<DepthSlice> _slices = [];
    private readonly List<ResumePoint> _resumePoints = [];

    /// <summary>The draw list of one slice of the view; far slices are drawn first.</summary>
    public sealed class DepthSlice
    {
        public DepthRange Range { get; set; }

        /// <summary>Whether it is the slice in which the game takes place.</summary>
        public bool IsMain { get; set; }

        public Matrix4x4 ToClip { get; set; }

        public MeshBatches Meshes { get; } = new();

        /// <summary>Everything that isn't a mesh: sprites, lines, canvases.</summary>
        public DrawList Loose { get; } = new();
    }

    public CameraView View { get; private set; }

    public Lighting Lighting { get; private set; }

    public List<RenderItem> Meshes => _visible.meshes;

    /// <summary>The slice in which the game takes place.</summary>
    public DepthRange MainDepthSlice => _visible.mainDepthSlice;

    /// <summary>From far to near.</summary>
    public ReadOnlySpan<DepthSlice> Slices => CollectionsMarshal.AsSpan(_slices)[.._visible.slices.Count];

    /// <summary>The points at which its drawing can be resumed; the last is its end. Their camera index is 0 for this camera, 1 for the next.</summary>
    public ReadOnlySpan<ResumePoint> ResumePoints => CollectionsMarshal.AsSpan(_resumePoints);

    /// <summary>A hash of all that is visible or, if a panel covers the view, of what is drawn from <see cref="CoverStart"/> on.</summary>
    public int Hash => _resumePoints[^1].Hash;

    /// <summary>The number of its batches of meshes and runs of loose triangles, which grows when something new becomes visible.</summary>
    public int DrawCallCount { get; private set; }

    /// <summary>The number of panels that cover so much of the view that the picture below them may stand still.</summary>
    public int CoverCount { get; private set; }

    /// <summary>Where the last covering panel begins, if there is one. The hashes from there on don't include what is below it.</summary>
    public ResumePoint CoverStart { get; private set; }

    public int DrawCallsBelowCover { get; private set; }

    public void Prepare(Camera camera, RenderModule renderModule)
    {
        (View, Lighting) = (new CameraView(camera), Lighting.FromLights(renderModule.lights));
        _visible.Collect(View, renderModule);
        while (_slices.Count < _visible.slices.Count)
        {
            _slices.Add(new DepthSlice());
        }
        var hash = new HashCode();
        hash.Add((camera.pixelRect, camera.clearFlags, camera.backgroundColor, camera.skyColor, Lighting));
        (DrawCallCount, CoverCount) = (0, 0);
        _resumePoints.Clear();
        for (var i = 0; i < _visible.slices.Count; i++)
        {
            if (i > 0)
            {
                _resumePoints.Add(new ResumePoint(0, i, 0, hash.ToHashCode()));
            }
            var (slice, sliceIndex) = (_slices[i], _visible.slices.Count - 1 - i);
            (slice.Range, slice.IsMain) = (_visible.slices[sliceIndex], _visible.slices[sliceIndex].Contains(_visible.mainDepthSlice));
            slice.ToClip = View.GetClipMatrix(slice.Range.Near - DepthMargin, slice.Range.Far + DepthMargin);
            _visible.BatchMeshes(slice.Range, View, slice.Meshes);
            Fill(slice);
            ReadOnlySpan<Matrix4x4> matrix = [slice.ToClip];
            hash.AddBytes(MemoryMarshal.AsBytes(matrix));
            slice.Meshes.AddToHash(ref hash);
            AddLooseTriangles(i, ref hash);
        }
        _resumePoints.Add(new ResumePoint(1, 0, 0, hash.ToHashCode()));
    }

    private void AddLooseTriangles(int sliceIndex, ref HashCode hash)
    {
        var slice = _slices[sliceIndex];
        DrawCallCount += slice.Meshes.batches.Count;
        // Loose triangles among meshes need the depth buffer, which isn't kept.
        var (canResume, hasMasks) = (slice.Meshes.batches.Count == 0, false);
        // Only panels count as covers: they have cameras of their own above the world.
        var canCover = canResume && View.Camera is { clearFlags: CameraClearFlags.Depth or CameraClearFlags.Nothing, rect: { width: 1, height: 1 } };
        for (var run = 0; run < slice.Loose.runs.Length; run++)
        {
            if (canCover && !hasMasks && slice.Loose.CoversView(run, slice.ToClip, QualitySettings.minPanelCoverage))
            {
                (CoverCount, CoverStart, DrawCallsBelowCover) = (CoverCount + 1, new ResumePoint(0, sliceIndex, run, hash.ToHashCode()), DrawCallCount);
                _resumePoints.Clear();
                hash = new HashCode();
            }
            else if (run > 0 && canResume && !hasMasks)
            {
                _resumePoints.Add(new ResumePoint(0, sliceIndex, run, hash.ToHashCode()));
            }
            hasMasks |= slice.Loose.AddToHashAndCheckMasks(ref hash, run);
            DrawCallCount++;
        }
    }

    private void Fill(DepthSlice slice)
    {
        slice.Loose.Clear();
        foreach (var item in _visible.loose)
        {
            if (!slice.Range.Contains(item))
            {
                continue;
            }
            if (item.Renderer is { } renderer)
            {
                slice.Loose.isDepthTested = true;
                renderer.Draw(slice.Loose, View);
            }
            else
            {
                slice.Loose.Add(item.Drawable!, isDepthTested: true);
            }
        }
    }
}
