using EngineApi.Events;

namespace EngineApi.UI;

/// <summary>A graphic that masks can clip.</summary>
public abstract class MaskableGraphic : Graphic, IMaterialModifier
{
    private CullStateChangedEvent? _onCullStateChanged;
    private bool _hasNoCullEvent;
    private bool _maskable = true;
    private Rect? _canvasClip;
    private bool _hadCanvasClip;

    /// <summary>Raised with true when the graphic is clipped completely, with false when it is visible again.</summary>
    [Serializable]
    public class CullStateChangedEvent : EngineEvent<bool>;

    [NotCloned]
    public CullStateChangedEvent? onCullStateChanged
    {
        get => _hasNoCullEvent ? null : _onCullStateChanged ??= new CullStateChangedEvent();
        set => (_onCullStateChanged, _hasNoCullEvent) = (value, value is null);
    }

    public bool maskable
    {
        get => _maskable;
        set
        {
            if (_maskable != value)
            {
                _maskable = value;
                canvas?.SetDirty();
                SetMaterialDirty();
            }
        }
    }

    /// <summary>The material with which the nearest mask above clips this graphic. Unmasked graphics and custom materials keep the given one.</summary>
    public virtual Material? GetModifiedMaterial(Material? baseMaterial) =>
        _maskable ? Mask.FindMaskAbove(transform)?.GetMaskedMaterial(baseMaterial) ?? baseMaterial : baseMaterial;

    /// <summary>Skips drawing while the graphic is outside the rectangle, in the space of the root canvas. An invalid rectangle hides nothing.</summary>
    public virtual void Cull(Rect clipRect, bool validRect)
    {
        var cull = validRect && !clipRect.Overlaps(canvasRenderer.box);
        if (canvasRenderer.cull != cull)
        {
            canvasRenderer.cull = cull;
            _onCullStateChanged?.Invoke(cull);
            OnCullingChanged();
        }
    }

    public virtual void SetClipRect(Rect clipRect, bool validRect)
    {
        if (validRect)
        {
            canvasRenderer.EnableRectClipping(clipRect);
        }
        else
        {
            canvasRenderer.DisableRectClipping();
        }
    }

    /// <summary>Lets the canvas find the masks above again before the next frame is drawn.</summary>
    public virtual void RecalculateClipping()
    {
        _canvasClip = null;
        SetClipRect(default, false);
        canvas?.SetDirty();
    }

    public virtual void RecalculateMasking() => SetMaterialDirty();

    protected internal override void OnTransformParentChanged() => RecalculateMasking();

    /// <summary>Applies the clip rectangle that the canvas has calculated; one that a script has set stays until the canvas calculates another.</summary>
    internal void SetCanvasClip(Rect? clip)
    {
        if (_canvasClip != clip)
        {
            _canvasClip = clip;
            SetClipRect(clip ?? default, clip.HasValue);
        }
        if (clip.HasValue || _hadCanvasClip)
        {
            _hadCanvasClip = clip.HasValue;
            Cull(clip ?? default, clip.HasValue);
        }
    }
}
