using EngineApi.Events;

namespace EngineApi.UI;

/// <summary>A graphic on which masks act.</summary>
public abstract class MaskableGraphic : Graphic, IMaterialModifier
{
    private CullStateChangedEvent? _onCullStateChanged;
    private bool _hasNoCullEvent;
    private bool _maskable = true;
    private Rect? _clip;
    private bool _isUnderMask;

    /// <summary>Tells true when the graphic is cut off completely, false when it can be seen again.</summary>
    [Serializable]
    public class CullStateChangedEvent : EngineEvent<bool>;

    [NotCopied]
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

    /// <summary>The nearest mask above puts its shape into the material.</summary>
    public virtual Material? GetModifiedMaterial(Material? baseMaterial) => _maskable ? Mask.Above(transform)?.Cover(baseMaterial) ?? baseMaterial : baseMaterial;

    /// <summary>Tests the graphic against a rectangle in the space of the root canvas.</summary>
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

    /// <summary>Finds the masks above anew at the next picture.</summary>
    public virtual void RecalculateClipping()
    {
        _clip = null;
        SetClipRect(default, false);
        canvas?.SetDirty();
    }

    public virtual void RecalculateMasking() => SetMaterialDirty();

    protected internal override void OnTransformParentChanged() => RecalculateMasking();

    /// <summary>What the canvas has found; what scripts have set stays until that changes.</summary>
    internal void ClipBy(Rect? clip)
    {
        if (_clip != clip)
        {
            _clip = clip;
            SetClipRect(clip ?? default, clip.HasValue);
        }
        if (clip.HasValue || _isUnderMask)
        {
            _isUnderMask = clip.HasValue;
            Cull(clip ?? default, clip.HasValue);
        }
    }
}
