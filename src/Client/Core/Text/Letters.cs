namespace Client.Core;

/// <summary>Keeps text readable over a level.</summary>
public static class Letters
{
    private const float Darkest = 0.6f;

    /// <summary>The colour, lightened if it is too dark for text with a dark outline.</summary>
    public static Color Lighten(Color colour)
    {
        var light = colour.grayscale;
        return light >= Darkest ? colour : Color.Lerp(colour, Color.white, (Darkest - light) / (1 - light));
    }
}
