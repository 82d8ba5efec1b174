namespace Client.Core;

/// <summary>How words stay readable over a level.</summary>
public static class Letters
{
    private const float Darkest = 0.6f;

    /// <summary>The colour, made as light as letters with a dark edge have to be.</summary>
    public static Color Lighten(Color colour)
    {
        var light = colour.grayscale;
        return light >= Darkest ? colour : Color.Lerp(colour, Color.white, (Darkest - light) / (1 - light));
    }
}
