namespace EngineApi;

/// <summary>Widths of the space at the four sides of a rectangle.</summary>
[Serializable]
public sealed class RectOffset(int left, int right, int top, int bottom)
{
    public RectOffset() : this(0, 0, 0, 0)
    {
    }

    public int left { get; set; } = left;

    public int right { get; set; } = right;

    public int top { get; set; } = top;

    public int bottom { get; set; } = bottom;

    public int horizontal => left + right;

    public int vertical => top + bottom;

    /// <summary>Parses one number for all sides, two for "horizontal vertical", or four: left, right, top, bottom.</summary>
    internal static RectOffset Parse(string text)
    {
        var parts = Array.ConvertAll(text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries), int.Parse);
        return parts switch
        {
            [var all] => new RectOffset(all, all, all, all),
            [var horizontal, var vertical] => new RectOffset(horizontal, horizontal, vertical, vertical),
            [var left, var right, var top, var bottom] => new RectOffset(left, right, top, bottom),
            _ => throw new FormatException($"expected one, two or four numbers, not \"{text}\""),
        };
    }
}
