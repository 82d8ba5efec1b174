namespace Client.Core;

/// <summary>Keeps text readable over a level.</summary>
public static class TextContrast
{
    private const float MinLuminance = 0.6f;

    /// <summary>The colour, lightened if it is too dark for text with a dark outline.</summary>
    public static Color EnsureReadable(Color colour)
    {
        var light = colour.grayscale;
        return light >= MinLuminance ? colour : Color.Lerp(colour, Color.white, (MinLuminance - light) / (1 - light));
    }
}
