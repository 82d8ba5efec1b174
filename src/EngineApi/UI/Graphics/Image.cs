namespace EngineApi.UI;

/// <summary>Shows a sprite, or a plain area in its color if there is none.</summary>
public partial class Image : MaskableGraphic, ILayoutElement, ICanvasRaycastFilter
{
    public enum Type
    {
        Simple = 0,

        /// <summary>The corners keep their size, the parts between them are stretched.</summary>
        Sliced = 1,

        /// <summary>The parts between the corners are repeated.</summary>
        Tiled = 2,

        /// <summary>Only a part is shown, as for progress bars and clocks.</summary>
        Filled = 3,
    }

    private Sprite? _sprite;
    private Sprite? _overrideSprite;
    private Type _type;
    private bool _preserveAspect;
    private bool _fillCenter = true;
    private FillMethod _fillMethod = FillMethod.Radial360;
    private float _fillAmount = 1;
    private bool _fillClockwise = true;
    private int _fillOrigin;

    public Sprite? sprite
    {
        get => _sprite;
        set
        {
            if (!ReferenceEquals(_sprite, value))
            {
                _sprite = value;
                SetAllDirty();
            }
        }
    }

    /// <summary>Replaces the sprite while it is set; otherwise it is the sprite itself.</summary>
    [NotCloned]
    public Sprite? overrideSprite
    {
        get => _overrideSprite == null ? _sprite : _overrideSprite;
        set
        {
            if (!ReferenceEquals(_overrideSprite, value))
            {
                _overrideSprite = value;
                SetAllDirty();
            }
        }
    }

    /// <summary>Short form for templates: one of the <see cref="ShapeSprites"/>, sliced if it can be.</summary>
    public string shape
    {
        set
        {
            sprite = ShapeSprites.Get(value);
            type = sprite!.border == Vector4.zero ? Type.Simple : Type.Sliced;
        }
    }

    public Type type
    {
        get => _type;
        set => Set(ref _type, value);
    }

    public bool preserveAspect
    {
        get => _preserveAspect;
        set => Set(ref _preserveAspect, value);
    }

    public bool fillCenter
    {
        get => _fillCenter;
        set => Set(ref _fillCenter, value);
    }

    public FillMethod fillMethod
    {
        get => _fillMethod;
        set
        {
            if (_fillMethod != value)
            {
                _fillOrigin = 0;
            }
            Set(ref _fillMethod, value);
        }
    }

    public float fillAmount
    {
        get => _fillAmount;
        set => Set(ref _fillAmount, Mathf.Clamp01(value));
    }

    public bool fillClockwise
    {
        get => _fillClockwise;
        set => Set(ref _fillClockwise, value);
    }

    public int fillOrigin
    {
        get => _fillOrigin;
        set => Set(ref _fillOrigin, value);
    }

    /// <summary>Pointers pass through pixels of the sprite whose alpha is below this.</summary>
    public float alphaHitTestMinimumThreshold { get; set; }

    /// <summary>Has no effect: sprites are always plain rectangles here.</summary>
    public bool useSpriteMesh { get; set; }

    public static Material defaultETC1GraphicMaterial => Canvas.GetETC1SupportedCanvasMaterial();

    public override Texture? mainTexture => DisplayedSprite.texture;

    public bool hasBorder => overrideSprite is { } current && current.border != Vector4.zero;

    /// <summary>The sprite's pixels per canvas unit.</summary>
    public float pixelsPerUnit => (overrideSprite?.pixelsPerUnit ?? 100) / (canvas?.referencePixelsPerUnit ?? 100);

    public virtual float minWidth => 0;

    public virtual float preferredWidth => GetNaturalSize().x;

    public virtual float flexibleWidth => -1;

    public virtual float minHeight => 0;

    public virtual float preferredHeight => GetNaturalSize().y;

    public virtual float flexibleHeight => -1;

    public virtual int layoutPriority => 0;

    private Sprite DisplayedSprite => overrideSprite is { } current && current != null ? current : ShapeSprites.white;

    public override void SetNativeSize()
    {
        if (overrideSprite is { } current)
        {
            rectTransform.anchorMax = rectTransform.anchorMin;
            rectTransform.sizeDelta = current.rect.size / pixelsPerUnit;
        }
    }

    public virtual void CalculateLayoutInputHorizontal()
    {
    }

    public virtual void CalculateLayoutInputVertical()
    {
    }

    /// <summary>For scripts that save its fields: there is nothing to prepare.</summary>
    public virtual void OnBeforeSerialize()
    {
    }

    /// <summary>For scripts that have loaded its fields: clamps their values.</summary>
    public virtual void OnAfterDeserialize()
    {
        _fillAmount = Mathf.Clamp01(_fillAmount);
        _fillOrigin = Math.Clamp(_fillOrigin, 0, _fillMethod is FillMethod.Horizontal or FillMethod.Vertical ? 1 : 3);
    }

    public virtual bool IsRaycastLocationValid(Vector2 screenPoint, Camera? eventCamera)
    {
        if (alphaHitTestMinimumThreshold <= 0 || overrideSprite is not { } current)
        {
            return true;
        }
        if (!RectTransformUtility.ScreenPointToLocalPointInRectangle(rectTransform, screenPoint, eventCamera, out var point))
        {
            return false;
        }
        var area = GetDrawnArea();
        if (!area.Contains(point))
        {
            return false;
        }
        var nineSlice = new NineSlice(current, area, _type is Type.Sliced or Type.Tiled ? pixelsPerUnit : 0);
        var texturePoint = nineSlice.ToTexture(point, _type == Type.Tiled ? nineSlice.GetTileSize(current.rect.size / pixelsPerUnit) : Vector2.zero);
        var texture = current.texture;
        return texture.GetPixel((int)(texturePoint.x * texture.width), (int)(texturePoint.y * texture.height)).a >= alphaHitTestMinimumThreshold;
    }

    protected override void OnPopulateMesh(VertexHelper vh)
    {
        var area = GetDrawnArea();
        switch (_type)
        {
            case Type.Sliced:
                new NineSlice(DisplayedSprite, area, pixelsPerUnit).Fill(vh, color, _fillCenter);
                break;
            case Type.Tiled:
                new NineSlice(DisplayedSprite, area, pixelsPerUnit).FillTiled(vh, color, _fillCenter, DisplayedSprite.rect.size / pixelsPerUnit);
                break;
            case Type.Filled:
                new PartialFill(_fillMethod, _fillOrigin, _fillClockwise, _fillAmount).Fill(vh, area, DisplayedSprite.uv, color);
                break;
            default:
                vh.AddQuad(area, DisplayedSprite.uv, color);
                break;
        }
    }

    /// <summary>For a mask of this image's shape: the slices of its sprite, as in <see cref="NineSlice.GetMiddleEdges"/>.</summary>
    internal (Vector4 X, Vector4 Y, Rect Uv) GetMaskSlices(Rect rect) =>
        new NineSlice(DisplayedSprite, rect, _type is Type.Sliced or Type.Tiled ? pixelsPerUnit : 0).GetMiddleEdges(rect, DisplayedSprite.uv);

    /// <summary>The rectangle, or the largest part of it with the sprite's aspect ratio.</summary>
    private Rect GetDrawnArea()
    {
        var area = rectTransform.rect;
        if (!_preserveAspect || _type is Type.Sliced or Type.Tiled || overrideSprite is not { } current || area.width <= 0 || area.height <= 0)
        {
            return area;
        }
        var scale = Math.Min(area.width / current.rect.width, area.height / current.rect.height);
        var size = current.rect.size * scale;
        return new Rect(area.position + Vector2.Scale(area.size - size, rectTransform.pivot), size);
    }

    private Vector2 GetNaturalSize()
    {
        if (overrideSprite is not { } current)
        {
            return Vector2.zero;
        }
        var border = current.border;
        var size = _type is Type.Sliced or Type.Tiled ? new Vector2(border.x + border.z, border.y + border.w) : current.rect.size;
        return size / pixelsPerUnit;
    }

    private void Set<T>(ref T field, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(field, value))
        {
            field = value;
            SetVerticesDirty();
        }
    }
}
