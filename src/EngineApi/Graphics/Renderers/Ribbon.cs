/*
 * Collects points through Add, and Draw turns them into triangles that face the camera, then
 * leaves the buffer empty for the next line. Draw first widens points that are too thin, then
 * writes four vertices across the ribbon at each point and joins neighbors with three strips: a
 * solid middle and two edges that fade to transparent. Open ribbons can get a half disc at each
 * end. Positions are in world space, and the result fits only the view it was made for.
 */
namespace EngineApi;

/// <summary>A ribbon that connects points and always faces the camera.</summary>
internal sealed class Ribbon
{
    private const int CapSteps = 5;

    /// <summary>Vertices for each point: the two edges, and where each has faded out.</summary>
    private const int VerticesPerPoint = 4;

    private Point[] _points = new Point[64];
    private int _count;

    public record struct Point(Vector3 Position, float HalfWidth, Color32 Color)
    {
        /// <summary>Half a pixel at this distance. Edges fade over a whole pixel, or they would be jagged.</summary>
        public float EdgeSoftness { get; set; }

        /// <summary>
        /// Not negative once ApplyMinWidth has run, as that raises HalfWidth to at least
        /// EdgeSoftness; before that, EdgeSoftness is still 0.
        /// </summary>
        public readonly float InnerHalfWidth => HalfWidth - EdgeSoftness;

        public readonly float OuterHalfWidth => HalfWidth + EdgeSoftness;
    }

    public void Add(Vector3 pointPosition, float width, Color32 color)
    {
        // Two points at the same position have no direction between them.
        if (_count > 0 && (_points[_count - 1].Position - pointPosition).sqrMagnitude < 1e-8f)
        {
            return;
        }
        if (_count == _points.Length)
        {
            Array.Resize(ref _points, _count * 2);
        }
        _points[_count++] = new Point(pointPosition, width / 2, color);
    }

    /// <summary>Adds the ribbon to the list, and clears its points.</summary>
    public void Draw(DrawList list, in CameraView view, Material? material, bool roundEnds, bool closed = false)
    {
        var count = _count;
        // Reset before the early return, or a single leftover point would be joined to the next
        // line. The array keeps its contents, which the span below still reads.
        _count = 0;
        if (count < 2)
        {
            return;
        }
        var points = _points.AsSpan(0, count);
        ApplyMinWidth(points, view);
        var first = list.vertexCount;
        var length = 0f;
        var vertices = list.AddVertices(count * VerticesPerPoint);
        for (var i = 0; i < count; i++)
        {
            // In a closed ribbon the last point repeats the first, so the neighbors across the
            // seam are the second to last and the second. Both copies then get the same side, and
            // the seam meets. An open end is its own neighbor, which makes that direction zero.
            var before = i > 0 ? points[i - 1].Position : closed ? points[^2].Position : points[0].Position;
            var after = i < count - 1 ? points[i + 1].Position : closed ? points[1].Position : points[^1].Position;
            var viewDirection = GetViewDirection(view, points[i].Position);
            var (into, from) = ((points[i].Position - before).normalized, (after - points[i].Position).normalized);
            // The sum of both unit directions runs midway through the bend, so the side vector
            // splits the corner evenly.
            var side = Vector3.Cross(viewDirection, into + from).normalized;
            // At a corner the ribbon gets wider, up to a limit for very sharp ones.
            var halfAngleCosine = into == Vector3.zero || from == Vector3.zero ? 1 : MathF.Max(0.5f, MathF.Sqrt((1 + Vector3.Dot(into, from)) / 2));
            // A right-angle turn has a dot product of 0 and a cosine of about 0.71, so the side
            // grows 1.41 times. The floor of 0.5 limits it to twice the width, reached at turns of
            // 120 degrees.
            side /= halfAngleCosine;
            length += i > 0 ? Vector3.Distance(before, points[i].Position) : 0;
            var pointPosition = points[i].Position;
            var inner = side * points[i].InnerHalfWidth;
            var outer = side * points[i].OuterHalfWidth;
            var color = points[i].Color;
            var clear = color with { a = 0 };
            vertices[i * VerticesPerPoint] = new DrawVertex(pointPosition - outer, new Vector2(length, 0), clear);
            vertices[i * VerticesPerPoint + 1] = new DrawVertex(pointPosition - inner, new Vector2(length, 0), color);
            vertices[i * VerticesPerPoint + 2] = new DrawVertex(pointPosition + inner, new Vector2(length, 1), color);
            vertices[i * VerticesPerPoint + 3] = new DrawVertex(pointPosition + outer, new Vector2(length, 1), clear);
        }
        foreach (ref var vertex in vertices)
        {
            // Until here u held the distance from the start, as the total wasn't known; now it
            // runs from 0 to 1. The total isn't zero, because Add skips points that nearly
            // coincide with the one before.
            vertex.uv.x /= length;
        }
        // Three strips of two triangles for each segment: 3 points make 2 segments and 36 indices.
        var triangles = list.AddTriangles(material?.mainTexture, material, (count - 1) * (VerticesPerPoint - 1) * 6);
        for (var i = 0; i < count - 1; i++)
        {
            for (var k = 0; k < VerticesPerPoint - 1; k++)
            {
                // Vertex numbers count from the start of the whole list, hence the offset by
                // first, while index counts within this ribbon's own triangles.
                var (at, index) = (first + i * VerticesPerPoint + k, (i * (VerticesPerPoint - 1) + k) * 6);
                (triangles[index], triangles[index + 1], triangles[index + 2]) = (at, at + 1, at + VerticesPerPoint + 1);
                (triangles[index + 3], triangles[index + 4], triangles[index + 5]) = (at, at + VerticesPerPoint + 1, at + VerticesPerPoint);
            }
        }
        if (roundEnds && !closed)
        {
            AddCap(list, view, material, points[0], points[0].Position - points[1].Position, 0);
            AddCap(list, view, material, points[^1], points[^1].Position - points[^2].Position, 1);
        }
    }

    private static void AddCap(DrawList list, in CameraView view, Material? material, Point end, Vector3 outward, float u)
    {
        var viewDirection = GetViewDirection(view, end.Position);
        var side = Vector3.Cross(viewDirection, outward).normalized;
        // The part of the outward direction that is perpendicular to the view, so the cap stays a
        // round half disc even if the ribbon runs away from the camera.
        var tip = Vector3.Cross(side, viewDirection).normalized;
        var first = list.vertexCount;
        // Six pairs of solid and faded vertices along the half circle, and one in the middle: 13
        // in all.
        var vertices = list.AddVertices(CapSteps * 2 + 3);
        for (var i = 0; i <= CapSteps; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * i / CapSteps);
            var (direction, uv) = (side * cos + tip * sin, new Vector2(u, cos / 2 + 0.5f));
            vertices[i * 2] = new DrawVertex(end.Position + direction * end.InnerHalfWidth, uv, end.Color);
            vertices[i * 2 + 1] = new DrawVertex(end.Position + direction * end.OuterHalfWidth, uv, end.Color with { a = 0 });
        }
        var middle = vertices.Length - 1;
        vertices[middle] = new DrawVertex(end.Position, new Vector2(u, 0.5f), end.Color);
        // Each step takes three triangles: one from the middle to the solid rim, and two for the
        // fading edge outside it.
        var triangles = list.AddTriangles(material?.mainTexture, material, CapSteps * 9);
        for (var i = 0; i < CapSteps; i++)
        {
            var (at, index) = (first + i * 2, i * 9);
            (triangles[index], triangles[index + 1], triangles[index + 2]) = (first + middle, at, at + 2);
            (triangles[index + 3], triangles[index + 4], triangles[index + 5]) = (at, at + 1, at + 3);
            (triangles[index + 6], triangles[index + 7], triangles[index + 8]) = (at, at + 3, at + 2);
        }
    }

    /// <summary>Nothing is drawn thinner than a pixel, or it would be dotted. A ribbon that is thinner all along gets more transparent instead.</summary>
    private static void ApplyMinWidth(Span<Point> points, in CameraView view)
    {
        var maxPixelWidth = 0f;
        foreach (ref var point in points)
        {
            point.EdgeSoftness = 0.5f / view.GetPixelsPerUnit(view.GetDepth(point.Position));
            // Half a width divided by half a pixel is the full width in pixels. It must be
            // measured before the next line raises the width.
            maxPixelWidth = MathF.Max(maxPixelWidth, point.HalfWidth / point.EdgeSoftness);
            point.HalfWidth = MathF.Max(point.HalfWidth, point.EdgeSoftness);
        }
        if (maxPixelWidth < 1)
        {
            // If the widest point covers 0.25 pixels, an alpha of 200 becomes 50 along the whole
            // ribbon. One point of a full pixel or more leaves all colors as they are.
            foreach (ref var point in points)
            {
                point.Color = point.Color with { a = (byte)(point.Color.a * maxPixelWidth) };
            }
        }
    }

    /// <summary>
    /// Orthographic views look along the same direction everywhere; in perspective it differs for
    /// each point, so the ribbon twists slightly to keep facing the camera.
    /// </summary>
    private static Vector3 GetViewDirection(in CameraView view, Vector3 pointPosition) =>
        view.Camera.orthographic ? view.Forward : (pointPosition - view.Position).normalized;
}
