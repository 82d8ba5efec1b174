/*
 * Awake tints the object's sprite, line or both with white at alpha 0.3, and Update then lowers
 * each alpha until the object is deactivated.
 */
namespace Client.Presentation;

/// <summary>Lets a ghostly copy of something vanish.</summary>
public sealed class FadeOutSpriteRenderer : ScriptBehaviour
{
    private static readonly Color s_ghostly = new(1, 1, 1, 0.3f);

    private LineRenderer? lineRenderer;
    private SpriteRenderer? spRenderer;
    /// <summary>
    /// The fade continues from these stored colors, not from what the renderers hold, so a color
    /// set elsewhere lasts until the next Update.
    /// </summary>
    private Color color1;
    private Color color2;

    protected override void Awake()
    {
        (lineRenderer, spRenderer) = (GetComponent<LineRenderer>(), GetComponent<SpriteRenderer>());
        if (spRenderer != null)
        {
            spRenderer.color = color1 = spRenderer.color * s_ghostly;
        }
        if (lineRenderer != null)
        {
            lineRenderer.material.color = color2 = lineRenderer.material.color * s_ghostly;
        }
    }

    protected override void Update()
    {
        if (spRenderer != null)
        {
            spRenderer.color = color1 = Faded(color1, Time.deltaTime);
            HideWhenGone(color1);
        }
        if (lineRenderer != null)
        {
            lineRenderer.material.color = color2 = Faded(color2, Time.deltaTime);
            HideWhenGone(color2);
        }
    }

    /// <summary>
    /// Alpha falls by 1 per second: an opaque sprite starts at 0.3 and is gone after about 0.3
    /// seconds.
    /// </summary>
    private static Color Faded(Color color, float by) => new(color.r, color.g, color.b, color.a - by);

    private void HideWhenGone(Color color)
    {
        if (color.a <= 0)
        {
            gameObject.SetActive(false);
        }
    }
}
