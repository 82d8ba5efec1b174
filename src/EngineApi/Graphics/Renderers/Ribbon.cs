namespace EngineApi;

/// <summary>A ribbon through points that always faces the camera.</summary>
internal sealed class Ribbon
{
    private const int CapSteps = 5;

    /// <summary>Vertices for each point: the two edges, and where each has faded out.</summary>
    private const int Across = 4;

    private Point[] _points = new Point[64];
    private int _count;

    public record struct Point(Vector3 Place, float HalfWidth, Color32 Color)
    {
        /// <summary>Half a pixel at this distance. Edges fade over a whole pixel, or they would be jagged.</summary>
        public float Softness { get; set; }

        public readonly float Inner => HalfWidth - Softness;

        public readonly float Outer => HalfWidth + Softness;
    }

    public void Add(Vector3 place, float width, Color32 color)
    {
        // Two points at one place have no direction between them.
        if (_count > 0 && (_points[_count - 1].Place - place).sqrMagnitude < 1e-8f)
        {
            return;
        }
        if (_count == _points.Length)
        {
            Array.Resize(ref _points, _count * 2);
        }
        _points[_count++] = new Point(place, width / 2, color);
    }

    /// <summary>Adds the ribbon to the list, and clears its points.</summary>
    public void Draw(DrawList list, in CameraView view, Material? material, bool roundEnds, bool closed = false)
    {
        var count = _count;
        _count = 0;
        if (count < 2)
        {
            return;
        }
        var points = _points.AsSpan(0, count);
        Soften(points, view);
        var first = list.vertexCount;
        var length = 0f;
        var vertices = list.Vertices(count * Across);
        for (var i = 0; i < count; i++)
        {
            var before = i > 0 ? points[i - 1].Place : closed ? points[^2].Place : points[0].Place;
            var after = i < count - 1 ? points[i + 1].Place : closed ? points[1].Place : points[^1].Place;
            var ahead = Ahead(view, points[i].Place);
            var (into, from) = ((points[i].Place - before).normalized, (after - points[i].Place).normalized);
            var side = Vector3.Cross(ahead, into + from).normalized;
            // At a corner the ribbon gets wider, up to a limit for very sharp ones.
            var straight = into == Vector3.zero || from == Vector3.zero ? 1 : MathF.Max(0.5f, MathF.Sqrt((1 + Vector3.Dot(into, from)) / 2));
            side /= straight;
            length += i > 0 ? Vector3.Distance(before, points[i].Place) : 0;
            var (place, color, inner, outer) = (points[i].Place, points[i].Color, side * points[i].Inner, side * points[i].Outer);
            var clear = color with { a = 0 };
            vertices[i * Across] = new DrawVertex(place - outer, new Vector2(length, 0), clear);
            vertices[i * Across + 1] = new DrawVertex(place - inner, new Vector2(length, 0), color);
            vertices[i * Across + 2] = new DrawVertex(place + inner, new Vector2(length, 1), color);
            vertices[i * Across + 3] = new DrawVertex(place + outer, new Vector2(length, 1), clear);
        }
        foreach (ref var vertex in vertices)
        {
            vertex.uv.x /= length;
        }
        var triangles = list.Triangles(material?.mainTexture, material, (count - 1) * (Across - 1) * 6);
        for (var i = 0; i < count - 1; i++)
        {
            for (var k = 0; k < Across - 1; k++)
            {
                var (at, to) = (first + i * Across + k, (i * (Across - 1) + k) * 6);
                (triangles[to], triangles[to + 1], triangles[to + 2]) = (at, at + 1, at + Across + 1);
                (triangles[to + 3], triangles[to + 4], triangles[to + 5]) = (at, at + Across + 1, at + Across);
            }
        }
        if (roundEnds && !closed)
        {
            Cap(list, view, material, points[0], points[0].Place - points[1].Place, 0);
            Cap(list, view, material, points[^1], points[^1].Place - points[^2].Place, 1);
        }
    }

    private static void Cap(DrawList list, in CameraView view, Material? material, Point end, Vector3 outward, float u)
    {
        var ahead = Ahead(view, end.Place);
        var side = Vector3.Cross(ahead, outward).normalized;
        var tip = Vector3.Cross(side, ahead).normalized;
        var first = list.vertexCount;
        var vertices = list.Vertices(CapSteps * 2 + 3);
        for (var i = 0; i <= CapSteps; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * i / CapSteps);
            var (way, uv) = (side * cos + tip * sin, new Vector2(u, cos / 2 + 0.5f));
            vertices[i * 2] = new DrawVertex(end.Place + way * end.Inner, uv, end.Color);
            vertices[i * 2 + 1] = new DrawVertex(end.Place + way * end.Outer, uv, end.Color with { a = 0 });
        }
        var middle = vertices.Length - 1;
        vertices[middle] = new DrawVertex(end.Place, new Vector2(u, 0.5f), end.Color);
        var triangles = list.Triangles(material?.mainTexture, material, CapSteps * 9);
        for (var i = 0; i < CapSteps; i++)
        {
            var (at, to) = (first + i * 2, i * 9);
            (triangles[to], triangles[to + 1], triangles[to + 2]) = (first + middle, at, at + 2);
            (triangles[to + 3], triangles[to + 4], triangles[to + 5]) = (at, at + 1, at + 3);
            (triangles[to + 6], triangles[to + 7], triangles[to + 8]) = (at, at + 3, at + 2);
        }
    }

    /// <summary>Nothing is drawn thinner than a pixel, or it would be dotted. A ribbon that is thinner all along gets more transparent instead.</summary>
    private static void Soften(Span<Point> points, in CameraView view)
    {
        var strength = 0f;
        foreach (ref var point in points)
        {
            point.Softness = 0.5f / view.PixelsPerUnit(view.Depth(point.Place));
            strength = MathF.Max(strength, point.HalfWidth / point.Softness);
            point.HalfWidth = MathF.Max(point.HalfWidth, point.Softness);
        }
        if (strength < 1)
        {
            foreach (ref var point in points)
            {
                point.Color = point.Color with { a = (byte)(point.Color.a * strength) };
            }
        }
    }

    private static Vector3 Ahead(in CameraView view, Vector3 place) =>
        view.Camera.orthographic ? view.Forward : (place - view.Position).normalized;
}
