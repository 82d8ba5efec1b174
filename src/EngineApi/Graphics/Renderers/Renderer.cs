namespace EngineApi;

/// <summary>A component that can be seen.</summary>
public abstract class Renderer : Behaviour
{
    private Material? _material;
    private bool _ownsMaterial;

    /// <summary>The box around it in the world.</summary>
    public abstract Bounds bounds { get; }

    /// <summary>What it looks like, shared with others; null for the plain look.</summary>
    public Material? sharedMaterial
    {
        get => _material;
        set => (_material, _ownsMaterial) = (value, false);
    }

    /// <summary>What it looks like, for itself alone: reading it makes a copy the first time.</summary>
    [NotCopied]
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

    [NotCopied]
    public Material?[] sharedMaterials
    {
        get => [sharedMaterial];
        set => sharedMaterial = value.FirstOrDefault();
    }

    [NotCopied]
    public Material[] materials
    {
        get => [material];
        set => material = value.FirstOrDefault() ?? new Material();
    }

    /// <summary>Of what isn't solid, higher layers cover lower ones, and in a layer higher orders cover lower ones.</summary>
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
                    if (new CameraView(camera).Sees(gameObject.layer, bounds, out _))
                    {
                        return true;
                    }
                }
            }
            return false;
        }
    }

    private protected override void OnWorkingStarted() => RenderModule.current.Add(this);

    private protected override void OnWorkingStopped() => RenderModule.current.Remove(this);

    /// <summary>A colour as the material changes it.</summary>
    private protected Color32 Tint(Color color) => _material == null ? color : color * _material.color;

    /// <summary>The box in the world around a box in the space of an object.</summary>
    private protected static Bounds Around(in Matrix4x4 place, Bounds local)
    {
        var half = local.extents;
        return new Bounds(place.MultiplyPoint3x4(local.center), new Vector3(
            MathF.Abs(place.m00) * half.x + MathF.Abs(place.m01) * half.y + MathF.Abs(place.m02) * half.z,
            MathF.Abs(place.m10) * half.x + MathF.Abs(place.m11) * half.y + MathF.Abs(place.m12) * half.z,
            MathF.Abs(place.m20) * half.x + MathF.Abs(place.m21) * half.y + MathF.Abs(place.m22) * half.z) * 2);
    }

    /// <summary>Its place in the module's list.</summary>
    internal int slot { get; set; }

    /// <summary>Solid things hide each other by depth and are drawn in groups.</summary>
    internal virtual void AddSolid(SolidList solids) { }

    /// <summary>Other things are drawn one after the other.</summary>
    internal virtual void Draw(DrawList list, in CameraView view) { }

    /// <summary>Whether <see cref="Draw"/> has something to draw.</summary>
    internal virtual bool isLoose => true;
}
