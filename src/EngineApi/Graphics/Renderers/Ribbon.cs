namespace EngineApi;

/// <summary>A band through points that always turns its flat side to the camera.</summary>
internal sealed class Ribbon
{
    private const int CapSteps = 5;

    private Point[] _points = new Point[64];
    private int _count;

    public record struct Point(Vector3 Place, float HalfWidth, Color32 Color);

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

    /// <summary>Adds the band and forgets its points.</summary>
    public void Draw(DrawList list, in CameraView view, Material? material, bool roundEnds, bool closed = false)
    {
        var count = _count;
        _count = 0;
        if (count < 2)
        {
            return;
        }
        var points = _points.AsSpan(0, count);
        var first = list.vertexCount;
        var length = 0f;
        var vertices = list.Vertices(count * 2);
        for (var i = 0; i < count; i++)
        {
            var before = i > 0 ? points[i - 1].Place : closed ? points[^2].Place : points[0].Place;
            var after = i < count - 1 ? points[i + 1].Place : closed ? points[1].Place : points[^1].Place;
            var ahead = Ahead(view, points[i].Place);
            var (into, from) = ((points[i].Place - before).normalized, (after - points[i].Place).normalized);
            var side = Vector3.Cross(ahead, into + from).normalized;
            // A corner is wider than the band; a very sharp one is cut.
            var straight = into == Vector3.zero || from == Vector3.zero ? 1 : MathF.Max(0.5f, MathF.Sqrt((1 + Vector3.Dot(into, from)) / 2));
            side *= points[i].HalfWidth / straight;
            length += i > 0 ? Vector3.Distance(before, points[i].Place) : 0;
            vertices[i * 2] = new DrawVertex(points[i].Place - side, new Vector2(length, 0), points[i].Color);
            vertices[i * 2 + 1] = new DrawVertex(points[i].Place + side, new Vector2(length, 1), points[i].Color);
        }
        for (var i = 0; i < count * 2; i++)
        {
            vertices[i].uv.x /= length;
        }
        var triangles = list.Triangles(material?.mainTexture, material, (count - 1) * 6);
        for (var i = 0; i < count - 1; i++)
        {
            var (at, to) = (first + i * 2, i * 6);
            (triangles[to], triangles[to + 1], triangles[to + 2]) = (at, at + 1, at + 3);
            (triangles[to + 3], triangles[to + 4], triangles[to + 5]) = (at, at + 3, at + 2);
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
        var side = Vector3.Cross(ahead, outward).normalized * end.HalfWidth;
        var tip = Vector3.Cross(side, ahead).normalized * end.HalfWidth;
        var first = list.vertexCount;
        var vertices = list.Vertices(CapSteps + 2);
        vertices[0] = new DrawVertex(end.Place, new Vector2(u, 0.5f), end.Color);
        for (var i = 0; i <= CapSteps; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * i / CapSteps);
            vertices[i + 1] = new DrawVertex(end.Place + side * cos + tip * sin, new Vector2(u, cos / 2 + 0.5f), end.Color);
        }
        var triangles = list.Triangles(material?.mainTexture, material, CapSteps * 3);
        for (var i = 0; i < CapSteps; i++)
        {
            (triangles[i * 3], triangles[i * 3 + 1], triangles[i * 3 + 2]) = (first, first + i + 1, first + i + 2);
        }
    }

    private static Vector3 Ahead(in CameraView view, Vector3 place) =>
        view.Camera.orthographic ? view.Forward : (place - view.Position).normalized;
}
