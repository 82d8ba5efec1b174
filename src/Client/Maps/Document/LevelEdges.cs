namespace Client.Maps;

/// <summary>Where a level, or an area in it, ends on the four sides.</summary>
public readonly record struct LevelEdges(float Right, float Left, float Down, float Up)
{
    private const float HorizontalInset = 3;
    private const float VerticalInset = 11;
    private const float Far = 1e6f;

    /// <summary>The part that cameras show.</summary>
    public LevelEdges Visible
    {
        get
        {
            // The insets are limited, so that the edges of tiny levels don't change places.
            var (sideInset, heightInset) = (Math.Min(HorizontalInset, Math.Abs(Left - Right) / 2), Math.Min(VerticalInset, Math.Abs(Up - Down) / 2));
            return new(Right + sideInset, Left - sideInset, Down + heightInset, Up - heightInset);
        }
    }

    /// <summary>Whether a position is inside, farther than <paramref name="distance"/> from all four edges.</summary>
    public bool Contains(Vector3 position, float distance) =>
        position.z > Right + distance && position.z < Left - distance && position.y > Down + distance && position.y < Up - distance;

    /// <summary>The generated method would recurse endlessly through <see cref="Visible"/>.</summary>
    public override string ToString() => $"{Right} to {Left}, {Down} to {Up}";

    /// <summary>Keeps a view within the level; a level that is smaller than the view stays in its middle.</summary>
    public Vector3 Clamp(Vector3 position, Camera view)
    {
        var height = 2 * view.orthographicSize;
        return Clamp(position, height * view.aspect, height);
    }

    /// <summary>What a view of this size can show, wherever it goes: <see cref="Visible"/>, or more if the view is larger than that.</summary>
    public LevelEdges GetVisiblePart(float width, float height)
    {
        var (low, high) = (Clamp(Vector3.one * -Far, width, height), Clamp(Vector3.one * Far, width, height));
        return new(low.z - width / 2, high.z + width / 2, low.y - height / 2, high.y + height / 2);
    }

    private Vector3 Clamp(Vector3 position, float width, float height) =>
        position with { z = Clamp(position.z, Left, Right, width, HorizontalInset), y = Clamp(position.y, Up, Down, height, VerticalInset) };

    private static float Clamp(float position, float high, float low, float viewSize, float inset)
    {
        if (Math.Abs(high - low) <= viewSize)
        {
            return (high + low) / 2;
        }
        var (a, b) = (high - viewSize / 2 - inset, low + viewSize / 2 + inset);
        return Math.Clamp(position, Math.Min(a, b), Math.Max(a, b));
    }
}
