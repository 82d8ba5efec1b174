using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>The meshes of one depth slice, some of them transparent (see <see cref="LitRenderer"/>), in groups that share draw calls.</summary>
internal sealed class MeshBatches
{
    /// <summary>Also contains the batches of earlier frames, to use them again.</summary>
    private readonly Dictionary<BatchKey, Batch> _batches = [];
    private readonly List<Batch> _usedBatches = [];

    private readonly record struct BatchKey(
        Mesh Mesh, Shader Shader, Texture? Texture, bool Lit, BlendMode Blend, Material? CustomMaterial, bool CastShadows, bool Outlined, bool HasTrim,
        bool Transparent);

    public sealed class Batch(Mesh mesh, Material? material, bool castShadows, bool outlined, bool hasTrim, bool transparent)
    {
        public MeshInstance[] Instances = new MeshInstance[16];
        public int Count;

        public Mesh Mesh => mesh;
        public Material? Material => material;
        public bool CastShadows => castShadows;
        public bool Outlined => outlined;

        /// <summary>Whether the objects have a rim of another color along the top.</summary>
        public bool HasTrim => hasTrim;

        public bool Transparent => transparent;
    }

    /// <summary>The batches with objects in this frame.</summary>
    public List<Batch> batches => _usedBatches;

    /// <summary>The scale on the screen of the object that is being added. It is reduced at the quality level "Fast", which saves triangles.</summary>
    public float pixelsPerUnit { get; set; }

    /// <summary>The direction in which the camera looks; zero with perspective, where it isn't the same for all objects.</summary>
    public Vector3 viewDirection { get; set; }

    public void Add(Mesh mesh, LitRenderer renderer, in MeshInstance item)
    {
        var material = renderer.sharedMaterial is { isDestroyed: false } own ? own : null;
        var transparent = item.color.a < 255 || material is { blend: BlendMode.Additive } or { transparent: true };
        var key = new BatchKey(mesh, material?.shader ?? Shader.standard, material?.mainTexture, material?.lit ?? true, material?.blend ?? BlendMode.Normal,
            material is null || material.isBatchable ? null : material, renderer.castShadows && !transparent, item.outlineWidth > 0, item.trimHeight > 0,
            transparent);
        if (!_batches.TryGetValue(key, out var batch))
        {
            if (_batches.Count > 1000)
            {
                // Most groups belong to objects that no longer exist.
                _batches.Clear();
            }
            _batches.Add(key, batch = new Batch(mesh, material, key.CastShadows, key.Outlined, key.HasTrim, key.Transparent));
        }
        if (batch.Count == 0)
        {
            _usedBatches.Add(batch);
        }
        if (batch.Count == batch.Instances.Length)
        {
            Array.Resize(ref batch.Instances, batch.Count * 2);
        }
        batch.Instances[batch.Count++] = item;
    }

    /// <summary>Adds everything that affects the appearance of the objects to the hash.</summary>
    public void AddToHash(ref HashCode hash)
    {
        foreach (var batch in _usedBatches)
        {
            hash.Add((batch.Mesh, batch.Mesh.version, batch.CastShadows, batch.Count));
            batch.Material?.AddToHash(ref hash);
            hash.AddBytes(MemoryMarshal.AsBytes(batch.Instances.AsSpan(0, batch.Count)));
        }
    }

    public void Clear()
    {
        foreach (var batch in _usedBatches)
        {
            batch.Count = 0;
        }
        _usedBatches.Clear();
    }
}
