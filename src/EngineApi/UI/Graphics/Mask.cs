using EngineApi.EventSystems;

namespace EngineApi.UI;

/// <summary>
/// Shows the descendants of its object only where the texture of the object's own graphic is opaque, with soft edges. Of several masks around a graphic,
/// only the nearest gives it a shape; the others clip it to their rectangles.
/// </summary>
[RequireComponent(typeof(RectTransform))]
public class Mask : UIBehaviour, IClipper, ICanvasRaycastFilter, IMaterialModifier
{
    private static readonly Shader s_maskedShader = new("""
        uniform sampler2D maskTexture;
        uniform vec4 maskRight, maskUp;    // from the world to positions on the mask, 0 to 1
        uniform vec4 maskX, maskY;         // where the middle part begins and ends: on the mask, on the texture
        uniform vec4 maskUv;               // the mask's part of the texture
        float slice(float at, vec4 cut)
        {
            if (at < cut.x) return at / max(cut.x, 1e-6) * cut.z;
            if (at > cut.y) return 1.0 - (1.0 - at) / max(1.0 - cut.y, 1e-6) * (1.0 - cut.w);
            return mix(cut.z, cut.w, (at - cut.x) / max(cut.y - cut.x, 1e-6));
        }
        vec4 paint(vec2 uv, vec4 color)
        {
            vec4 position = vec4(worldPosition, 1.0);
            vec2 at = vec2(dot(maskRight, position), dot(maskUp, position));
            vec2 inside = step(vec2(0.0), at) * step(at, vec2(1.0));
            vec2 texel = maskUv.xy + maskUv.zw * vec2(slice(at.x, maskX), slice(at.y, maskY));
            return texture(mainTexture, uv) * color * texture(maskTexture, texel).a * inside.x * inside.y;
        }
        """) { name = "Masked" };

    private static readonly Shader s_invisibleShader = new("vec4 paint(vec2 uv, vec4 color) { return vec4(0.0); }") { name = "Hidden" };

    private static Material? s_invisibleMaterial;

    private Material? _maskedMaterial;
    private bool _showMaskGraphic = true;

    public RectTransform rectTransform => (RectTransform)transform;

    /// <summary>Whether the graphic that gives the mask its shape is drawn too.</summary>
    public bool showMaskGraphic
    {
        get => _showMaskGraphic;
        set
        {
            _showMaskGraphic = value;
            graphic?.SetMaterialDirty();
        }
    }

    public Graphic? graphic => GetComponent<Graphic>();

    bool IClipper.isClipping => MaskEnabled();

    public virtual bool MaskEnabled() => IsActive() && graphic != null;

    public virtual bool IsRaycastLocationValid(Vector2 screenPoint, Camera? eventCamera) =>
        !isActiveAndEnabled || RectTransformUtility.RectangleContainsScreenPoint(rectTransform, screenPoint, eventCamera);

    /// <summary>The material of the mask's own graphic.</summary>
    public virtual Material? GetModifiedMaterial(Material? baseMaterial) =>
        _showMaskGraphic || !MaskEnabled() ? baseMaterial : s_invisibleMaterial ??= new Material(s_invisibleShader) { name = "Hidden mask" };

    /// <summary>The nearest active mask among the object's ancestors, up to a canvas with its own sorting.</summary>
    internal static Mask? FindMaskAbove(Transform maskedTransform)
    {
        for (var at = maskedTransform; at.parent is { } above && at.gameObject.GetComponent<Canvas>() is not { hasOwnSorting: true }; at = above)
        {
            if (above.gameObject.GetComponent<Mask>() is { } mask && mask.MaskEnabled())
            {
                return mask;
            }
        }
        return null;
    }

    /// <summary>The material for masked graphics. Custom materials stay as they are: only the mask's rectangle clips their graphics.</summary>
    internal Material? GetMaskedMaterial(Material? baseMaterial)
    {
        if (baseMaterial is not null && !ReferenceEquals(baseMaterial, Graphic.defaultGraphicMaterial))
        {
            return baseMaterial;
        }
        if (_maskedMaterial == null)
        {
            _maskedMaterial = new Material(s_maskedShader) { name = $"Under {name}" };
            UpdateMaskedMaterial();
        }
        return _maskedMaterial;
    }

    /// <summary>Updates the material with the position of the mask, right before drawing.</summary>
    internal void UpdateMaskedMaterial()
    {
        if (_maskedMaterial == null || graphic is not { } shape || shape == null)
        {
            return;
        }
        var rect = rectTransform.rect;
        var toLocal = rectTransform.worldToLocalMatrix;
        _maskedMaterial.SetVector("maskRight", new Vector4(toLocal.m00, toLocal.m01, toLocal.m02, toLocal.m03 - rect.xMin) / rect.width);
        _maskedMaterial.SetVector("maskUp", new Vector4(toLocal.m10, toLocal.m11, toLocal.m12, toLocal.m13 - rect.yMin) / rect.height);
        _maskedMaterial.SetTexture("maskTexture", shape.mainTexture);
        var (x, y, uv) = shape is Image image ? image.GetMaskSlices(rect) : (new Vector4(0, 1, 0, 1), new Vector4(0, 1, 0, 1), new Rect(0, 0, 1, 1));
        _maskedMaterial.SetVector("maskX", x);
        _maskedMaterial.SetVector("maskY", y);
        _maskedMaterial.SetVector("maskUv", new Vector4(uv.x, uv.y, uv.width, uv.height));
    }

    protected override void OnEnable()
    {
        UIModule.current?.masks.Add(this);
        NotifyMaskables();
    }

    protected override void OnDisable()
    {
        UIModule.current?.masks.Remove(this);
        NotifyMaskables();
    }

    private void NotifyMaskables()
    {
        rectTransform.canvas?.SetDirty();
        var maskables = ListPool<MaskableGraphic>.Rent();
        gameObject.GetComponentsInChildren(false, maskables);
        foreach (var maskable in maskables)
        {
            maskable.RecalculateMasking();
        }
        ListPool<MaskableGraphic>.Return(maskables);
    }
}
