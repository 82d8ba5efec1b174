namespace Client.Presentation;

/// <summary>Fades out the translucent copy of an object.</summary>
public sealed class FadeOutSpriteRenderer : ScriptBehaviour
{
    private static readonly Color s_ghostColor = new(1, 1, 1, 0.3f);

    private LineRenderer? _lineRenderer;
    private SpriteRenderer? _spRenderer;
    private Color _color1;
    private Color _color2;

    protected override void Awake()
    {
        (_lineRenderer, _spRenderer) = (GetComponent<LineRenderer>(), GetComponent<SpriteRenderer>());
        if (_spRenderer != null)
        {
            _spRenderer.color = _color1 = _spRenderer.color * s_ghostColor;
        }
        if (_lineRenderer != null)
        {
            _lineRenderer.material.color = _color2 = _lineRenderer.material.color * s_ghostColor;
        }
    }

    protected override void Update()
    {
        if (_spRenderer != null)
        {
            _spRenderer.color = _color1 = FadeColor(_color1, Time.deltaTime);
            HideWhenTransparent(_color1);
        }
        if (_lineRenderer != null)
        {
            _lineRenderer.material.color = _color2 = FadeColor(_color2, Time.deltaTime);
            HideWhenTransparent(_color2);
        }
    }

    private static Color FadeColor(Color color, float by) => new(color.r, color.g, color.b, color.a - by);

    private void HideWhenTransparent(Color color)
    {
        if (color.a <= 0)
        {
            gameObject.SetActive(false);
        }
    }
}
