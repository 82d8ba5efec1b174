/*
 * Checks rectangles, boxes, rays and planes on small shapes whose edges can be worked out by hand,
 * including edges that just touch.
 */
namespace EngineApi.Tests;

public class GeometryTests
{
    [Fact]
    public void RectSettersKeepOppositeEdgeOrSize()
    {
        // Moving one edge keeps the opposite one: xMax stays 4, so the width becomes 4, and yMin
        // stays 2, so the height becomes 8. Setting center keeps the size instead.
        var rect = new Rect(1, 2, 3, 4) { xMin = 0, yMax = 10 };
        Assert.Equal(new Rect(0, 2, 4, 8), rect);
        rect.center = Vector2.zero;
        Assert.Equal(new Rect(-2, -4, 4, 8), rect);
        rect.min = new(-3, -5);
        Assert.Equal(Rect.MinMaxRect(-3, -5, 2, 4), rect);
    }

    [Fact]
    public void RectContainsOverlapsAndNormalizesPoints()
    {
        var rect = new Rect(0, 0, 2, 2);
        Assert.True(rect.Contains(Vector2.zero));
        Assert.False(rect.Contains(new Vector2(2, 1)));
        Assert.False(rect.Overlaps(new Rect(2, 0, 1, 1)));

        // The negative size makes this span 0 to 2 on both axes, yet it contains points only when
        // the last argument allows inverse rectangles.
        var inverse = new Rect(2, 2, -2, -2);
        Assert.False(inverse.Contains(Vector2.one));
        Assert.True(inverse.Contains(Vector2.one, true));
        Assert.True(rect.Overlaps(inverse, true));
        Assert.Equal(new Vector2(0.5f, 1), Rect.PointToNormalized(rect, new(1, 5)));
        Assert.Equal(new Vector2(1, 2), Rect.NormalizedToPoint(rect, new(0.5f, 1)));
    }

    [Fact]
    public void RayHitsBoundsAndPlanes()
    {
        var box = new Bounds(new(0, 0, 5), Vector3.one * 2);
        // The direction is given with length 3, yet the distance is 4 in world units, so it has to
        // be normalised on the way.
        Assert.True(box.IntersectRay(new(Vector3.zero, Vector3.forward * 3), out var distance));
        Assert.Equal(4, distance);
        Assert.True(box.IntersectRay(new(box.center, Vector3.up), out distance));
        Assert.Equal(0, distance);
        Assert.False(box.IntersectRay(new(Vector3.zero, Vector3.back)));
        Assert.False(box.IntersectRay(new(new(3, 0, 0), Vector3.forward)));

        var floor = new Plane(Vector3.up, new Vector3(0, 1, 0));
        Assert.True(floor.Raycast(new(new(0, 3, 0), Vector3.down), out distance));
        Assert.Equal(2, distance);
        Assert.False(floor.Raycast(new(new(0, 3, 0), Vector3.right), out _));
    }

    [Fact]
    public void BoundsEncapsulateIntersectAndMeasureDistance()
    {
        var box = new Bounds(Vector3.zero, Vector3.one * 2);
        box.Encapsulate(new Vector3(3, 0, 0));
        Assert.Equal(new Bounds(new(1, 0, 0), new(4, 2, 2)), box);
        // Boxes that share just the face at x = 3 do intersect, unlike rectangles, whose far edges
        // are exclusive.
        Assert.True(box.Intersects(new(new(4, 0, 0), Vector3.one * 2)));
        Assert.False(box.Intersects(new(new(4.1f, 0, 0), Vector3.one * 2)));
        Assert.Equal(4, box.SqrDistance(new(5, 1, 0)));
    }
}
