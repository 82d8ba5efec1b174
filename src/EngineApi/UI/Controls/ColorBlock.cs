/*
 * Plain value type that holds a control's state colors, a multiplier and a fade time; a changed
 * copy takes effect only once it is assigned back.
 */
namespace EngineApi.UI;

/// <summary>The colors that are multiplied into a control's graphic in its states.</summary>
[Serializable]
public struct ColorBlock
{
    public Color normalColor { get; set; }

    public Color highlightedColor { get; set; }

    public Color pressedColor { get; set; }

    public Color disabledColor { get; set; }

    public float colorMultiplier { get; set; }

    public float fadeDuration { get; set; }

    /// <summary>
    /// Builds a new value on each read. A bare default(ColorBlock) has zeros throughout, including
    /// the multiplier.
    /// </summary>
    public static ColorBlock defaultColorBlock => new()
    {
        normalColor = Color.white,
        highlightedColor = new Color(0.94f, 0.94f, 0.94f),
        pressedColor = new Color(0.8f, 0.78f, 0.82f),
        disabledColor = new Color(0.78f, 0.76f, 0.8f, 0.55f),
        colorMultiplier = 1,
        fadeDuration = 0.1f,
    };
}
