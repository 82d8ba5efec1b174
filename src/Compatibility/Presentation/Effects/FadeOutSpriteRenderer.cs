/*
 * Fades the sprite and the line on its object, if there are any. Awake multiplies their colours by
 * a ghost colour and keeps the results, and Update lowers the alpha of both until one reaches
 * zero, which deactivates the whole object.
 */
namespace Client.Presentation;

/// <summary>Makes its object translucent, fades it out and then hides it.</summary>
public sealed class FadeOutSpriteRenderer : ScriptBehaviour
{
    /// <summary>
    /// White leaves the hue as it is; only alpha shrinks, from 1 to 0.3 or from 0.5 to 0.15.
    /// </summary>
    private static readonly Color s_ghostColor = new(1, 1, 1, 0.3f);

    private LineRenderer? _lineRenderer;
    private SpriteRenderer? _spRenderer;
    private Color _spriteColor;
    private Color _lineColor;

    protected override void Awake()
    {
        (_lineRenderer, _spRenderer) = (GetComponent<LineRenderer>(), GetComponent<SpriteRenderer>());
        if (_spRenderer != null)
        {
            _spRenderer.color = _spriteColor = _spRenderer.color * s_ghostColor;
        }
        if (_lineRenderer != null)
        {
            _lineRenderer.material.color = _lineColor = _lineRenderer.material.color * s_ghostColor;
        }
    }

    protected override void Update()
    {
        if (_spRenderer != null)
        {
            // Alpha falls by 1 per second, so a sprite that was opaque is gone after about 0.3
            // seconds.
            _spRenderer.color = _spriteColor = FadeColor(_spriteColor, Time.deltaTime);
            HideWhenTransparent(_spriteColor);
        }
        if (_lineRenderer != null)
        {
            _lineRenderer.material.color = _lineColor = FadeColor(_lineColor, Time.deltaTime);
            HideWhenTransparent(_lineColor);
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
