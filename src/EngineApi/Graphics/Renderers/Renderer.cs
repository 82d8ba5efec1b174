namespace EngineApi;

/// <summary>The base of all components that can be seen, except those of the user interface.</summary>
public abstract class Renderer : Behaviour
{
    private Material? _material;
    private bool _ownsMaterial;

    /// <summary>The bounding box in world space.</summary>
    public abstract Bounds bounds { get; }

    /// <summary>The material, which may be shared with other renderers; null for the default look.</summary>
    public Material? sharedMaterial
    {
        get => _material;
        set => (_material, _ownsMaterial) = (value, false);
    }

    /// <summary>The material for this renderer alone: reading it makes a copy the first time.</summary>
    [NotCloned]
    public Material material
    {
        get
        {
            if (!_ownsMaterial || _material == null)
            {
                _material = _material == null ? new Material() : new Material(_material);
                _ownsMaterial = true;
            }
            return _material;
        }
        set => (_material, _ownsMaterial) = (value, true);
    }

    [NotCloned]
    public Material?[] sharedMaterials
    {
        get => [sharedMaterial];
        set => sharedMaterial = value.FirstOrDefault();
    }

    [NotCloned]
    public Material[] materials
    {
        get => [material];
        set => material = value.FirstOrDefault() ?? new Material();
    }

    /// <summary>Higher layers cover lower ones, and within a layer higher orders cover lower ones. Meshes ignore both.</summary>
    public int sortingLayerID { get; set; }

    public int sortingOrder { get; set; }

    /// <summary>Whether any active camera has it in its view.</summary>
    public bool isVisible
    {
        get
        {
            if (isActiveAndEnabled)
            {
                foreach (var camera in RenderModule.current.cameras)
                {
                    if (new CameraView(camera).IsVisible(this, out _))
                    {
                        return true;
                    }
                }
            }
            return false;
        }
    }

    private protected override void OnActivated() => RenderModule.current.Add(this);

    private protected override void OnDeactivated() => RenderModule.current.Remove(this);

    /// <summary>A color multiplied by that of the material.</summary>
    private protected Color32 Tint(Color color) => _material == null ? color : color * _material.color;

    /// <summary>The bounding box in world space of a box in the space of an object.</summary>
    private protected static Bounds GetWorldBounds(in Matrix4x4 matrix, Bounds local)
    {
        var half = local.extents;
        return new Bounds(matrix.MultiplyPoint3x4(local.center), new Vector3(
            MathF.Abs(matrix.m00) * half.x + MathF.Abs(matrix.m01) * half.y + MathF.Abs(matrix.m02) * half.z,
            MathF.Abs(matrix.m10) * half.x + MathF.Abs(matrix.m11) * half.y + MathF.Abs(matrix.m12) * half.z,
            MathF.Abs(matrix.m20) * half.x + MathF.Abs(matrix.m21) * half.y + MathF.Abs(matrix.m22) * half.z) * 2);
    }

    /// <summary>Its index in the module's list.</summary>
    internal int slot { get; set; }

    /// <summary>Called for a <see cref="LitRenderer"/>: adds its meshes, which hide each other by depth and are drawn in groups.</summary>
    internal virtual void AddMeshes(MeshBatches meshes) { }

    /// <summary>Called for all other objects, which are drawn one after another: adds the triangles of this one.</summary>
    internal virtual void Draw(DrawList list, in CameraView view) { }

    /// <summary>Whether <see cref="Draw"/> draws it, and not <see cref="AddMeshes"/>.</summary>
    internal virtual bool usesDrawList => true;
}
