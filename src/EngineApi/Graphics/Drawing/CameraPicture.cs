using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>All that one camera shows, put together before anything of it is drawn.</summary>
internal sealed class CameraPicture
{
    private const float DepthMargin = 1;

    private readonly Sightings _seen = new();
    private readonly List<Part> _parts = [];

    /// <summary>A slice with what is in it; far slices are drawn first.</summary>
    public sealed class Part
    {
        public Slice Slice { get; set; }

        /// <summary>The one that is played in.</summary>
        public bool IsMain { get; set; }

        public Matrix4x4 ToClip { get; set; }

        public SolidList Solids { get; } = new();

        public DrawList Loose { get; } = new();
    }

    public CameraView View { get; private set; }

    public Lighting Lighting { get; private set; }

    public List<Sighting> Solids => _seen.solids;

    /// <summary>From far to near.</summary>
    public ReadOnlySpan<Part> Parts => CollectionsMarshal.AsSpan(_parts)[.._seen.slices.Count];

    /// <summary>Pictures with the same stamp look the same.</summary>
    public int Stamp { get; private set; }

    /// <summary>Of how many looks it is made: what comes newly into sight is one more.</summary>
    public int Looks { get; private set; }

    /// <summary>Whether hardly anything can be seen of the pictures below.</summary>
    public bool CoversAll { get; private set; }

    /// <summary>The loose triangles, where there is nothing else: such a picture can be kept up to the first one that changes.</summary>
    public DrawList? OnlyLoose =>
        _seen.slices.Count == 1 && _parts[0].Solids.groups.Count == 0 && View.Camera.clearFlags is CameraClearFlags.Depth or CameraClearFlags.Nothing
            ? _parts[0].Loose
            : null;

    public void Prepare(Camera camera, RenderModule scene)
    {
        (View, Lighting) = (new CameraView(camera), Lighting.Of(scene.lights));
        _seen.Collect(View, scene);
        while (_parts.Count < _seen.slices.Count)
        {
            _parts.Add(new Part());
        }
        var stamp = new HashCode();
        stamp.Add((camera.pixelRect, camera.clearFlags, camera.backgroundColor, camera.skyColor, Lighting));
        (Looks, CoversAll) = (0, false);
        for (var i = 0; i < _seen.slices.Count; i++)
        {
            var part = _parts[_seen.slices.Count - 1 - i];
            (part.Slice, part.IsMain) = (_seen.slices[i], i == _seen.mainSlice);
            part.ToClip = View.ToClip(part.Slice.Near - DepthMargin, part.Slice.Far + DepthMargin);
            _seen.Group(part.Slice, View, part.Solids);
            Fill(part);
            ReadOnlySpan<Matrix4x4> place = [part.ToClip];
            stamp.AddBytes(MemoryMarshal.AsBytes(place));
            part.Solids.AddTo(ref stamp);
            part.Loose.AddTo(ref stamp);
            Looks += part.Solids.groups.Count + part.Loose.runs.Length;
            CoversAll |= camera.rect == new Rect(0, 0, 1, 1) && part.Loose.Covers(part.ToClip);
        }
        Stamp = stamp.ToHashCode();
    }

    private void Fill(Part part)
    {
        part.Loose.Clear();
        foreach (var item in _seen.loose)
        {
            if (!part.Slice.Holds(item))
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
