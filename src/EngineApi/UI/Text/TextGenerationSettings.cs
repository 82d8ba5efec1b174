namespace EngineApi;

/// <summary>All settings that affect the layout of a text.</summary>
public record struct TextGenerationSettings
{
    public Font font { get; set; }

    public Color color { get; set; }

    public int fontSize { get; set; }

    public float lineSpacing { get; set; }

    public bool richText { get; set; }

    /// <summary>Uses monospaced digits: all get the width of the widest.</summary>
    public bool evenDigits { get; set; }

    public FontStyle fontStyle { get; set; }

    public TextAnchor textAnchor { get; set; }

    public bool resizeTextForBestFit { get; set; }

    public int resizeTextMinSize { get; set; }

    public int resizeTextMaxSize { get; set; }

    public HorizontalWrapMode horizontalOverflow { get; set; }

    public VerticalWrapMode verticalOverflow { get; set; }

    /// <summary>The available space.</summary>
    public Vector2 generationExtents { get; set; }

    /// <summary>The origin of all positions, as a fraction of the available space.</summary>
    public Vector2 pivot { get; set; }
}

public enum HorizontalWrapMode
{
    Wrap = 0,
    Overflow = 1,
}

public enum VerticalWrapMode
{
    /// <summary>All lines but the first are left out if they don't fit.</summary>
    Truncate = 0,

    Overflow = 1,
}
