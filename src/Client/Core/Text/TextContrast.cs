namespace Client.Core;

/// <summary>Keeps text readable over a level.</summary>
public static class TextContrast
{
    private const float MinLuminance = 0.6f;

    /// <summary>The color, lightened if it is too dark for text with a dark outline.</summary>
    public static Color EnsureReadable(Color color)
    {
        var luminance = color.grayscale;
        return luminance >= MinLuminance ? color : Color.Lerp(color, Color.white, (MinLuminance - luminance) / (1 - luminance));
    }
}
