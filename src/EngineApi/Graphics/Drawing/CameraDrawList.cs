using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>The draw list of one camera, built before anything of it is drawn.</summary>
internal sealed class CameraDrawList
{
    private const float DepthMargin = 1;

    private readonly RenderList _visible = new();
    private readonly List<Part> _parts = [];
    private readonly List<ResumePoint> _resumePoints = [];

    /// <summary>The draw list of one slice of the view; far slices are drawn first.</summary>
    public sealed class Part
    {
        public DepthRange Range { get; set; }

        /// <summary>Whether it is the slice in which the game takes place.</summary>
        public bool IsMain { get; set; }

        public Matrix4x4 ToClip { get; set; }

        public SolidBatches Solids { get; } = new();

        /// <summary>Everything that isn't solid: sprites, lines, canvases.</summary>
        public DrawList Loose { get; } = new();
    }

    public CameraView View { get; private set; }

    public Lighting Lighting { get; private set; }

    public List<RenderItem> Solids => _visible.solids;

    /// <summary>The slice in which the game takes place.</summary>
    public DepthRange MainDepthSlice => _visible.mainDepthSlice;

    /// <summary>From far to near.</summary>
    public ReadOnlySpan<Part> Parts => CollectionsMarshal.AsSpan(_parts)[.._visible.slices.Count];

    /// <summary>The points at which its drawing can be resumed; the last is its end. Their camera index is 0 for this camera, 1 for the next.</summary>
    public ReadOnlySpan<ResumePoint> ResumePoints => CollectionsMarshal.AsSpan(_resumePoints);

    /// <summary>A hash of all that is visible or, if a panel covers the view, of what is drawn from <see cref="CoverStart"/> on.</summary>
    public int Hash => _resumePoints[^1].Hash;

    /// <summary>The number of its batches of solid objects and runs of loose triangles, which grows when something new becomes visible.</summary>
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
        while (_parts.Count < _visible.slices.Count)
        {
            _parts.Add(new Part());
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
            var (part, sliceIndex) = (_parts[i], _visible.slices.Count - 1 - i);
            (part.Range, part.IsMain) = (_visible.slices[sliceIndex], _visible.slices[sliceIndex].Contains(_visible.mainDepthSlice));
            part.ToClip = View.GetClipMatrix(part.Range.Near - DepthMargin, part.Range.Far + DepthMargin);
            _visible.BatchSolids(part.Range, View, part.Solids);
            Fill(part);
            ReadOnlySpan<Matrix4x4> matrix = [part.ToClip];
            hash.AddBytes(MemoryMarshal.AsBytes(matrix));
            part.Solids.AddToHash(ref hash);
            AddLooseTriangles(i, ref hash);
        }
        _resumePoints.Add(new ResumePoint(1, 0, 0, hash.ToHashCode()));
    }

    private void AddLooseTriangles(int partIndex, ref HashCode hash)
    {
        var part = _parts[partIndex];
        DrawCallCount += part.Solids.batches.Count;
        // Loose triangles among solid objects need the depth buffer, which isn't kept.
        var (canResume, hasMasks) = (part.Solids.batches.Count == 0, false);
        // Only panels count as covers: they have cameras of their own above the world.
        var canCover = canResume && View.Camera is { clearFlags: CameraClearFlags.Depth or CameraClearFlags.Nothing, rect: { width: 1, height: 1 } };
        for (var run = 0; run < part.Loose.runs.Length; run++)
        {
            if (canCover && !hasMasks && part.Loose.CoversView(run, part.ToClip, QualitySettings.minPanelCoverage))
            {
                (CoverCount, CoverStart, DrawCallsBelowCover) = (CoverCount + 1, new ResumePoint(0, partIndex, run, hash.ToHashCode()), DrawCallCount);
                _resumePoints.Clear();
                hash = new HashCode();
            }
            else if (run > 0 && canResume && !hasMasks)
            {
                _resumePoints.Add(new ResumePoint(0, partIndex, run, hash.ToHashCode()));
            }
            hasMasks |= part.Loose.AddToHashAndCheckMasks(ref hash, run);
            DrawCallCount++;
        }
    }

    private void Fill(Part part)
    {
        part.Loose.Clear();
        foreach (var item in _visible.loose)
        {
            if (!part.Range.Contains(item))
            {
                continue;
            }
            if (item.Renderer is { } renderer)
            {
                part.Loose.isDepthTested = true;
                renderer.Draw(part.Loose, View);
            }
            else
            {
                part.Loose.Add(item.Drawable!, isDepthTested: true);
            }
        }
    }
}
