namespace EngineApi;

/// <summary>Makes meshes from outlines.</summary>
public static class MeshBuilder
{
    /// <summary>
    /// Creates a plate with an outline in (z, y) and a thickness along x. The steps subdivide its rounded edges; with 0 steps it has only its two faces.
    /// Holes and self-intersections aren't supported.
    /// </summary>
    public static Mesh Extrude(ReadOnlySpan<Vector2> outline, float thickness, float rounding, int steps = 3)
    {
        if (outline.Length < 3)
        {
            return new Mesh();
        }
        var points = GetDoubleSignedArea(outline) > 0 ? outline.ToArray() : Enumerable.Reverse(outline.ToArray()).ToArray();
        rounding = steps == 0 ? 0 : Math.Clamp(rounding, 0.001f, thickness / 2);
        var outward = new Vector2[points.Length];
        for (var i = 0; i < points.Length; i++)
        {
            var before = (points[i] - points[(i + points.Length - 1) % points.Length]).normalized;
            var after = (points[(i + 1) % points.Length] - points[i]).normalized;
            var normalSum = new Vector2(before.y + after.y, -before.x - after.x);
            // The sharper the corner, the farther its point has to move for an even rim, up to a limit.
            outward[i] = normalSum.normalized / Math.Max(0.35f, normalSum.magnitude / 2);
        }

        var (vertices, normals, triangles) = (new List<Vector3>(), new List<Vector3>(), new List<int>());
        var columns = points.Length + 1;
        for (var ring = 0; ring < 2 * (steps + 1); ring++)
        {
            var front = ring <= steps;
            var stepsFromRim = front ? steps - ring : ring - steps - 1;
            var angle = MathF.PI / 2 * (steps == 0 ? 1 : (float)stepsFromRim / steps);
            var (sin, cos) = MathF.SinCos(angle);
            var x = (front ? -1 : 1) * (thickness / 2 - rounding + rounding * sin);
            for (var i = 0; i < columns; i++)
            {
                var (point, direction) = (points[i % points.Length], outward[i % points.Length]);
                var insetPoint = point - direction * (rounding * (1 - cos));
                vertices.Add(new Vector3(x, insetPoint.y, insetPoint.x));
                normals.Add(new Vector3(front ? -sin : sin, direction.normalized.y * cos, direction.normalized.x * cos).normalized);
            }
        }
        if (steps > 0)
        {
            ShapeMeshes.AddGrid(triangles, 0, columns, 2 * (steps + 1), isFlipped: true);
        }

        var faceTriangles = Triangulate(points);
        foreach (var (ring, isFlipped) in ((int, bool)[])[(0, false), (2 * steps + 1, true)])
        {
            for (var i = 0; i < faceTriangles.Count; i += 3)
            {
                var (a, b, c) = (ring * columns + faceTriangles[i], ring * columns + faceTriangles[i + 1], ring * columns + faceTriangles[i + 2]);
                triangles.AddRange(isFlipped ? [a, c, b] : [a, b, c]);
            }
        }
        return new Mesh { vertices = [.. vertices], normals = [.. normals], uv = [.. vertices.Select(v => new Vector2(-v.z, v.y))], triangles = [.. triangles] };
    }

    /// <summary>Rotates a profile of (radius, y) points, from the bottom up, around the vertical axis.</summary>
    public static Mesh Lathe(ReadOnlySpan<Vector2> profile, int segments = 24)
    {
        if (profile.Length < 2)
        {
            return new Mesh();
        }
        var (vertices, uv, triangles) = (new List<Vector3>(), new List<Vector2>(), new List<int>());
        for (var row = 0; row < profile.Length; row++)
        {
            for (var i = 0; i <= segments; i++)
            {
                // The seam must meet exactly, so that its normals become one.
                var (z, x) = MathF.SinCos(i % segments * 2 * MathF.PI / segments);
                vertices.Add(new Vector3(x * profile[row].x, profile[row].y, z * profile[row].x));
                uv.Add(new Vector2((float)i / segments, (float)row / (profile.Length - 1)));
            }
        }
        ShapeMeshes.AddGrid(triangles, 0, segments + 1, profile.Length, isFlipped: true);
        var mesh = new Mesh { vertices = [.. vertices], uv = [.. uv], triangles = [.. triangles] };
        mesh.RecalculateNormals();
        return mesh;
    }

    /// <summary>Twice the area, positive if the outline runs counterclockwise.</summary>
    private static float GetDoubleSignedArea(ReadOnlySpan<Vector2> outline)
    {
        var doubleArea = 0f;
        for (var i = 0; i < outline.Length; i++)
        {
            var (a, b) = (outline[i], outline[(i + 1) % outline.Length]);
            doubleArea += a.x * b.y - b.x * a.y;
        }
        return doubleArea;
    }

    /// <summary>Cuts off one corner after another whose triangle has no other point in it (ear clipping).</summary>
    private static List<int> Triangulate(Vector2[] points)
    {
        var remaining = Enumerable.Range(0, points.Length).ToList();
        var triangles = new List<int>();
        while (remaining.Count > 3)
        {
            var ear = remaining.FindIndex(corner => IsEar(points, remaining, remaining.IndexOf(corner)));
            // An outline that crosses itself may have no such corner. Its surface is wrong in any case, so any corner will do.
            ear = Math.Max(ear, 0);
            triangles.AddRange([remaining[(ear + remaining.Count - 1) % remaining.Count], remaining[ear], remaining[(ear + 1) % remaining.Count]]);
            remaining.RemoveAt(ear);
        }
        triangles.AddRange(remaining);
        return triangles;
    }

    private static bool IsEar(Vector2[] points, List<int> remaining, int at)
    {
        var (a, b, c) = (points[remaining[(at + remaining.Count - 1) % remaining.Count]], points[remaining[at]], points[remaining[(at + 1) % remaining.Count]]);
        if (Side(a, b, c) <= 0)
        {
            return false;
        }
        foreach (var other in remaining)
        {
            var point = points[other];
            if (point != a && point != b && point != c && Side(a, b, point) >= 0 && Side(b, c, point) >= 0 && Side(c, a, point) >= 0)
            {
                return false;
            }
        }
        return true;
    }

    private static float Side(Vector2 a, Vector2 b, Vector2 point) => (b.x - a.x) * (point.y - a.y) - (b.y - a.y) * (point.x - a.x);
}
