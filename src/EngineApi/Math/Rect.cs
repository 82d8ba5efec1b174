using System.Globalization;

namespace EngineApi;

/// <summary>An axis-aligned rectangle by its minimum corner and size. Comparison is exact.</summary>
public struct Rect : IEquatable<Rect>
{
    public float x;
    public float y;
    public float width;
    public float height;

    public Rect(Rect source) => this = source;

    public Rect(Vector2 position, Vector2 size) : this(position.x, position.y, size.x, size.y) { }

    public Rect(float x, float y, float width, float height)
    {
        this.x = x;
        this.y = y;
        this.width = width;
        this.height = height;
    }

    public static Rect zero => default;

    /// <summary>The minimum corner; setting it moves the rectangle.</summary>
    public Vector2 position
    {
        readonly get => new(x, y);
        set => (x, y) = (value.x, value.y);
    }

    /// <summary>Setting it moves the rectangle.</summary>
    public Vector2 center
    {
        readonly get => new(x + width / 2, y + height / 2);
        set => (x, y) = (value.x - width / 2, value.y - height / 2);
    }

    /// <summary>The minimum corner; setting it leaves the opposite corner in place.</summary>
    public Vector2 min
    {
        readonly get => new(xMin, yMin);
        set => (xMin, yMin) = (value.x, value.y);
    }

    /// <summary>The maximum corner; setting it leaves the opposite corner in place.</summary>
    public Vector2 max
    {
        readonly get => new(xMax, yMax);
        set => (xMax, yMax) = (value.x, value.y);
    }

    public Vector2 size
    {
        readonly get => new(width, height);
        set => (width, height) = (value.x, value.y);
    }

    // Setting an edge leaves the opposite edge in place.
    public float xMin
    {
        readonly get => x;
        set => (x, width) = (value, xMax - value);
    }

    public float yMin
    {
        readonly get => y;
        set => (y, height) = (value, yMax - value);
    }

    public float xMax
    {
        readonly get => x + width;
        set => width = value - x;
    }

    public float yMax
    {
        readonly get => y + height;
        set => height = value - y;
    }

    public void Set(float x, float y, float width, float height) => this = new(x, y, width, height);

    /// <summary>Whether a point is inside; the minimum edges belong to the rectangle, the maximum edges do not.</summary>
    public readonly bool Contains(Vector3 point) => Contains((Vector2)point);

    public readonly bool Contains(Vector2 point) => point.x >= xMin && point.x < xMax && point.y >= yMin && point.y < yMax;

    /// <summary>With <paramref name="allowInverse"/>, rectangles of negative size also contain points.</summary>
    public readonly bool Contains(Vector3 point, bool allowInverse) => (allowInverse ? Ordered() : this).Contains(point);

    public readonly bool Overlaps(Rect other, bool allowInverse) =>
        allowInverse ? Ordered().Overlaps(other.Ordered()) : Overlaps(other);

    public readonly bool Overlaps(Rect other) =>
        other.xMax > xMin && other.xMin < xMax && other.yMax > yMin && other.yMin < yMax;

    public static Rect MinMaxRect(float xmin, float ymin, float xmax, float ymax) => new(xmin, ymin, xmax - xmin, ymax - ymin);

    /// <summary>Converts coordinates of 0..1 within the rectangle to a point.</summary>
    public static Vector2 NormalizedToPoint(Rect rectangle, Vector2 normalizedRectCoordinates) => new(
        Mathf.Lerp(rectangle.xMin, rectangle.xMax, normalizedRectCoordinates.x),
        Mathf.Lerp(rectangle.yMin, rectangle.yMax, normalizedRectCoordinates.y));

    /// <summary>Converts a point to coordinates of 0..1 within the rectangle.</summary>
    public static Vector2 PointToNormalized(Rect rectangle, Vector2 point) => new(
        Mathf.InverseLerp(rectangle.xMin, rectangle.xMax, point.x),
        Mathf.InverseLerp(rectangle.yMin, rectangle.yMax, point.y));

    public static bool operator !=(Rect a, Rect b) => !(a == b);
    public static bool operator ==(Rect a, Rect b) => a.x == b.x && a.y == b.y && a.width == b.width && a.height == b.height;

    public readonly bool Equals(Rect other) =>
        x.Equals(other.x) && y.Equals(other.y) && width.Equals(other.width) && height.Equals(other.height);

    public readonly override bool Equals(object? obj) => obj is Rect other && Equals(other);
    public readonly override int GetHashCode() => HashCode.Combine(x, y, width, height);

    public readonly override string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"(x: {x}, y: {y}, width: {width}, height: {height})");

    private readonly Rect Ordered() =>
        MinMaxRect(MathF.Min(xMin, xMax), MathF.Min(yMin, yMax), MathF.Max(xMin, xMax), MathF.Max(yMin, yMax));
}
