namespace Client.Maps;

/// <summary>Where a level ends on the four sides.</summary>
public readonly record struct LevelEdges(float Right, float Left, float Down, float Up)
{
    private const float InsetAtSides = 3;
    private const float InsetInHeight = 11;
    private const float Far = 1e6f;

    /// <summary>The part that cameras show: nobody comes back from beyond it.</summary>
    public LevelEdges Visible
    {
        get
        {
            // Limited, or nothing would be left of a tiny level.
            var (side, height) = (Math.Min(InsetAtSides, Math.Abs(Left - Right) / 2), Math.Min(InsetInHeight, Math.Abs(Up - Down) / 2));
            return new(Right + side, Left - side, Down + height, Up - height);
        }
    }

    /// <summary>Whether a place is farther than this from all four.</summary>
    public bool Surrounds(Vector3 place, float distance) =>
        place.z > Right + distance && place.z < Left - distance && place.y > Down + distance && place.y < Up - distance;

    /// <summary>A record's own text would contain <see cref="Visible"/>, which has a Visible too, and so on without an end.</summary>
    public override string ToString() => $"{Right} to {Left}, {Down} to {Up}";

    /// <summary>Keeps a view within the level; a level that is smaller than the view stays in its middle.</summary>
    public Vector3 Clamp(Vector3 place, Camera view)
    {
        var height = 2 * view.orthographicSize;
        return Clamp(place, height * view.aspect, height);
    }

    /// <summary>The part of the level that a view of this size can show, wherever it goes.</summary>
    public LevelEdges SeenBy(float width, float height)
    {
        var (low, high) = (Clamp(Vector3.one * -Far, width, height), Clamp(Vector3.one * Far, width, height));
        return new(low.z - width / 2, high.z + width / 2, low.y - height / 2, high.y + height / 2);
    }

    private Vector3 Clamp(Vector3 place, float width, float height) =>
        place with { z = Clamp(place.z, Left, Right, width, InsetAtSides), y = Clamp(place.y, Up, Down, height, InsetInHeight) };

    private static float Clamp(float place, float high, float low, float view, float inset)
    {
        if (Math.Abs(high - low) <= view)
        {
            return (high + low) / 2;
        }
        var (a, b) = (high - view / 2 - inset, low + view / 2 + inset);
        return Math.Clamp(place, Math.Min(a, b), Math.Max(a, b));
    }
}
