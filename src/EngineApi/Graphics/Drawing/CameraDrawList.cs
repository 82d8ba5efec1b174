using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>The draw list of one camera, built before anything of it is drawn.</summary>
internal sealed class CameraDrawList
{
    private const float DepthMargin = 1;

    private readonly RenderQueue _seen = new();
    private readonly List<Part> _parts = [];
    private readonly List<Stop> _stops = [];

    /// <summary>The draw list of one slice of the view; far slices are drawn first.</summary>
    public sealed class Part
    {
        public DepthRange Range { get; set; }

        /// <summary>Whether it is the slice in which the game takes place.</summary>
        public bool IsMain { get; set; }

        public Matrix4x4 ToClip { get; set; }

        public SolidBatches Solids { get; } = new();

        public DrawList Loose { get; } = new();
    }

    public CameraView View { get; private set; }

    public Lighting Lighting { get; private set; }

    public List<RenderItem> Solids => _seen.solids;

    public DepthRange MainSolids => _seen.mainSolids;

    /// <summary>From far to near.</summary>
    public ReadOnlySpan<Part> Parts => CollectionsMarshal.AsSpan(_parts)[.._seen.ranges.Count];

    /// <summary>The points at which its drawing can be resumed; the last one is its end.</summary>
    public ReadOnlySpan<Stop> Stops => CollectionsMarshal.AsSpan(_stops);

    /// <summary>A hash of all that is visible: frames with the same hash look the same.</summary>
    public int Stamp => _stops[^1].Stamp;

    /// <summary>The number of its groups and runs, which grows when something new becomes visible.</summary>
    public int Looks { get; private set; }

    /// <summary>The number of panels that cover so much that hardly anything can be seen below.</summary>
    public int Covers { get; private set; }

    /// <summary>Where the last one of them begins. The hashes from there on don't include what is below it.</summary>
    public Stop CoverBegin { get; private set; }

    public int LooksBelow { get; private set; }

    public void Prepare(Camera camera, RenderModule scene)
    {
        (View, Lighting) = (new CameraView(camera), Lighting.Of(scene.lights));
        _seen.Collect(View, scene);
        while (_parts.Count < _seen.ranges.Count)
        {
            _parts.Add(new Part());
        }
        var stamp = new HashCode();
        stamp.Add((camera.pixelRect, camera.clearFlags, camera.backgroundColor, camera.skyColor, Lighting));
        (Looks, Covers) = (0, 0);
        _stops.Clear();
        for (var i = 0; i < _seen.ranges.Count; i++)
        {
            if (i > 0)
            {
                _stops.Add(new Stop(0, i, 0, stamp.ToHashCode()));
            }
            var (part, slice) = (_parts[i], _seen.ranges.Count - 1 - i);
            (part.Range, part.IsMain) = (_seen.ranges[slice], _seen.ranges[slice].Holds(_seen.mainSolids));
            part.ToClip = View.ToClip(part.Range.Near - DepthMargin, part.Range.Far + DepthMargin);
            _seen.Group(part.Range, View, part.Solids);
            Fill(part);
            ReadOnlySpan<Matrix4x4> place = [part.ToClip];
            stamp.AddBytes(MemoryMarshal.AsBytes(place));
            part.Solids.AddTo(ref stamp);
            AddLoose(i, ref stamp);
        }
        _stops.Add(new Stop(1, 0, 0, stamp.ToHashCode()));
    }

    private void AddLoose(int number, ref HashCode stamp)
    {
        var part = _parts[number];
        Looks += part.Solids.groups.Count;
        // Loose triangles among solid objects need the depth buffer, which isn't kept.
        var (canStop, hasMasks) = (part.Solids.groups.Count == 0, false);
        // Only panels count as covers: they have cameras of their own above the world.
        var canCover = canStop && View.Camera is { clearFlags: CameraClearFlags.Depth or CameraClearFlags.Nothing, rect: { width: 1, height: 1 } };
        for (var run = 0; run < part.Loose.runs.Length; run++)
        {
            if (canCover && !hasMasks && part.Loose.IsCover(run, part.ToClip, QualitySettings.coverOfPanels))
            {
                (Covers, CoverBegin, LooksBelow) = (Covers + 1, new Stop(0, number, run, stamp.ToHashCode()), Looks);
                _stops.Clear();
                stamp = new HashCode();
            }
            else if (run > 0 && canStop && !hasMasks)
            {
                _stops.Add(new Stop(0, number, run, stamp.ToHashCode()));
            }
            hasMasks |= part.Loose.AddTo(ref stamp, run);
            Looks++;
        }
    }

    private void Fill(Part part)
    {
        part.Loose.Clear();
        foreach (var item in _seen.loose)
        {
            if (!part.Range.Holds(item))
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
                part.Loose.Add(item.Drawn!, true);
            }
        }
    }
}
