namespace EngineApi.UI;

/// <summary>Shows a texture or a part of it, such as a render texture or a downloaded image.</summary>
public class RawImage : MaskableGraphic
{
    private Texture? _texture;
    private Rect _uvRect = new(0, 0, 1, 1);

    public override Texture? mainTexture => _texture == null ? Texture2D.whiteTexture : _texture;

    public Texture? texture
    {
        get => _texture;
        set
        {
            if (!ReferenceEquals(_texture, value))
            {
                _texture = value;
                SetVerticesDirty();
                SetMaterialDirty();
            }
        }
    }

    /// <summary>The part of the texture that is shown, 0 to 1; beyond that the texture's wrap mode applies.</summary>
    public Rect uvRect
    {
        get => _uvRect;
        set
        {
            if (_uvRect != value)
            {
                _uvRect = value;
                SetVerticesDirty();
            }
        }
    }

    public override void SetNativeSize()
    {
        if (_texture != null)
        {
            rectTransform.anchorMax = rectTransform.anchorMin;
            rectTransform.sizeDelta = new Vector2(MathF.Round(_texture.width * _uvRect.width), MathF.Round(_texture.height * _uvRect.height));
        }
    }

    protected override void OnPopulateMesh(VertexHelper vh) => vh.AddQuad(rectTransform.rect, _uvRect, color);
}
