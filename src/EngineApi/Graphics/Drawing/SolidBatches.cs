/*
 * Sorts solid objects into groups that can share draw calls. Add finds the group for an object's
 * look and appends its instance, and the painter then walks the groups in the order of their first
 * use. Clear empties the groups but keeps them and their arrays, so that the next filling hardly
 * allocates; it has to run before each new filling.
 */
using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>The solid objects of a frame, grouped so that each group is drawn at once.</summary>
internal sealed class SolidBatches
{
    private readonly Dictionary<Look, Group> _groups = [];
    private readonly List<Group> _used = [];

    /// <summary>
    /// Objects share a group only if all of these are equal. Special is null for plain materials,
    /// so two of them with the same shader, texture, light and blending share one group, which
    /// keeps the material that came first.
    /// </summary>
    private readonly record struct Look(
        Mesh Mesh, Shader Shader, Texture? Texture, bool Lit, BlendMode Blend, Material? Special, bool CastShadows, bool Outlined, bool Trimmed, bool Transparent);

    public sealed class Group(Mesh mesh, Material? material, bool castShadows, bool outlined, bool trimmed, bool transparent)
    {
        /// <summary>
        /// Only the first Count items are valid; behind them lie leftovers of earlier fillings.
        /// </summary>
        public SolidInstance[] Items = new SolidInstance[16];
        public int Count;

        public Mesh Mesh => mesh;
        public Material? Material => material;
        public bool CastShadows => castShadows;
        public bool Outlined => outlined;
        public bool Trimmed => trimmed;
        public bool Transparent => transparent;
    }

    public List<Group> groups => _used;

    /// <summary>The scale on the screen of the object that is being added.</summary>
    public float pixelsPerUnit { get; set; }

    public void Add(Mesh mesh, SolidRenderer renderer, in SolidInstance item)
    {
        var material = renderer.sharedMaterial is { isDestroyed: false } own ? own : null;
        // An alpha of 254 is enough to make an object transparent, and so to keep it from casting
        // shadows.
        var transparent = item.color.a < 255 || material is { blend: BlendMode.Additive } or { transparent: true };
        var look = new Look(mesh, material?.shader ?? Shader.standard, material?.mainTexture, material?.lit ?? true, material?.blend ?? BlendMode.Normal,
            material is null || material.isPlain ? null : material, renderer.castShadows && !transparent, item.outlineWidth > 0, item.trimHeight > 0, transparent);
        if (!_groups.TryGetValue(look, out var group))
        {
            if (_groups.Count > 1000)
            {
                // Most groups belong to objects that no longer exist.
                _groups.Clear();
            }
            _groups.Add(look, group = new Group(mesh, material, look.CastShadows, look.Outlined, look.Trimmed, look.Transparent));
        }
        // A count of 0 tells that the group isn't in the list yet, so Clear must reset the counts
        // before it empties the list.
        if (group.Count == 0)
        {
            _used.Add(group);
        }
        if (group.Count == group.Items.Length)
        {
            Array.Resize(ref group.Items, group.Count * 2);
        }
        group.Items[group.Count++] = item;
    }

    /// <summary>Adds everything that affects the looks to the hash.</summary>
    public void AddTo(ref HashCode stamp)
    {
        foreach (var group in _used)
        {
            // The mesh's version is included because its content can change while the reference
            // stays the same.
            stamp.Add((group.Mesh, group.Mesh.version, group.CastShadows, group.Count));
            group.Material?.AddTo(ref stamp);
            stamp.AddBytes(MemoryMarshal.AsBytes(group.Items.AsSpan(0, group.Count)));
        }
    }

    public void Clear()
    {
        foreach (var group in _used)
        {
            group.Count = 0;
        }
        _used.Clear();
    }
}
