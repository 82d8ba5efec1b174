using EngineApi.UI;

namespace Client.Ui;

/// <summary>A basic image: a sprite's whole texture over the rectangle. Images of other shapes derive from it.</summary>
public class BaseImage : MaskableGraphic, ILayoutElement, ICanvasRaycastFilter
{
    private Sprite? _sprite;
    private Sprite? _overrideSprite;

    public Sprite? sprite
    {
        get => _sprite;
        set => Change(ref _sprite, value);
    }

    /// <summary>Shown in place of the sprite while it is set.</summary>
    [NotCloned]
    public Sprite? overrideSprite
    {
        get => _overrideSprite != null ? _overrideSprite : _sprite;
        set => Change(ref _overrideSprite, value);
    }

    public override Texture? mainTexture => overrideSprite.Alive() is { } shown ? shown.texture : Texture2D.whiteTexture;

    public float pixelsPerUnit => (_sprite != null ? _sprite.pixelsPerUnit : 100) / (canvas is { } parentCanvas ? parentCanvas.referencePixelsPerUnit : 100);

    public virtual float minWidth => 0;

    public virtual float minHeight => 0;

    public virtual float preferredWidth => overrideSprite.Alive() is { } shown ? shown.rect.width / pixelsPerUnit : 0;

    public virtual float preferredHeight => overrideSprite.Alive() is { } shown ? shown.rect.height / pixelsPerUnit : 0;

    public virtual float flexibleWidth => -1;

    public virtual float flexibleHeight => -1;

    public virtual int layoutPriority => 0;

    public virtual void CalculateLayoutInputHorizontal()
    {
    }

    public virtual void CalculateLayoutInputVertical()
    {
    }

    public virtual bool IsRaycastLocationValid(Vector2 screenPoint, Camera? eventCamera) => true;

    private void Change(ref Sprite? field, Sprite? value)
    {
        if (!ReferenceEquals(field, value))
        {
            field = value;
            SetAllDirty();
        }
    }
}
