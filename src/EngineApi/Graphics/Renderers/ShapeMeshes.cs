namespace EngineApi;

/// <summary>
/// The meshes behind <see cref="ShapeRenderer"/>, except for cutouts and turned (lathed) shapes (<see cref="ShapeLodMeshes"/>). The vertices lie on the
/// core, which is the shape without its rounding; the shader adds the rounding along the normals.
/// </summary>
internal static class ShapeMeshes
{
    private static readonly Dictionary<(ShapeKind, int), Mesh> s_cache = [];

    /// <summary>The mesh for a shape of any size; small ones on the screen have fewer triangles.</summary>
    public static Mesh GetMesh(ShapeKind kind, float radiusInPixels) =>
        // Capsules are rounded boxes whose core is a line.
        GetMesh(kind == ShapeKind.Capsule ? ShapeKind.Box : kind, GetSteps(radiusInPixels));

    /// <summary>
    /// A circle gets 8 edges for each step, and so is inexact by less than half a pixel, up to a radius of 400 pixels. At the quality level "Fast", callers
    /// pass a smaller radius.
    /// </summary>
    public static int GetSteps(float radiusInPixels) => radiusInPixels switch { < 6.5f => 1, < 20 => 2, < 45 => 3, < 120 => 5, _ => 8 };

    private static Mesh GetMesh(ShapeKind kind, int steps)
    {
        if (!s_cache.TryGetValue((kind, steps), out var mesh))
        {
            mesh = kind switch
            {
                ShapeKind.Cylinder => CreateRound(steps, 1),
                ShapeKind.Cone => CreateRound(steps, 0),
                _ => CreateBox(steps, hasCore: kind == ShapeKind.Box),
            };
            mesh.name = $"{kind} {steps}";
            mesh.shadowMesh = steps > 1 ? GetMesh(kind, (steps + 1) / 2) : null;
            s_cache.Add((kind, steps), mesh);
        }
        return mesh;
    }

    /// <summary>
    /// Six faces, each a grid of four parts that belong to the corners of the core; the strips between them stretch with the size. Balls have neither core
    /// nor strips.
    /// </summary>
    private static Mesh CreateBox(int steps, bool hasCore)
    {
        var core = new List<Vector3>();
        var normals = new List<Vector3>();
        var uv = new List<Vector2>();
        var triangles = new List<int>();
        var columns = 2 * steps + (hasCore ? 2 : 1);
        for (var face = 0; face < 6; face++)
        {
            var axis = face % 3;
            var side = face < 3 ? 1 : -1;
            var first = core.Count;
            for (var i = 0; i < columns * columns; i++)
            {
                var (u, signU) = GetGridPoint(i % columns, steps, hasCore);
                var (v, signV) = GetGridPoint(i / columns, steps, hasCore);
                core.Add(GetVector(axis, side, signU, signV));
                normals.Add(GetVector(axis, side, u, v).normalized);
                uv.Add(new Vector2((u + signU + 2) / 4, (v + signV + 2) / 4));
            }
            AddGrid(triangles, first, columns, columns, side < 0);
        }
        return new Mesh { vertices = [.. core], normals = [.. normals], uv = [.. uv], triangles = [.. triangles] };
    }

    /// <summary>A cylinder, or a cone when its top has no width.</summary>
    private static Mesh CreateRound(int steps, float top)
    {
        var core = new List<Vector3>();
        var normals = new List<Vector3>();
        var uv = new List<Vector2>();
        var triangles = new List<int>();
        var around = 8 * steps;
        // From the middle of the lower face outwards, up the side, and to the middle of the upper face.
        var rings = new List<(float Width, float Height, float Angle)> { (0, -1, -90) };
        for (var i = 0; i <= steps; i++)
        {
            rings.Add((1, -1, -90f + 90f * i / steps));
        }
        for (var i = 0; i <= steps; i++)
        {
            rings.Add((top, 1, 90f * i / steps));
        }
        rings.Add((0, 1, 90));
        foreach (var (width, height, angle) in rings)
        {
            var (sin, cos) = MathF.SinCos(angle * Mathf.Deg2Rad);
            for (var i = 0; i <= around; i++)
            {
                var (z, x) = MathF.SinCos(i * 2 * MathF.PI / around);
                core.Add(new Vector3(x * width, height, z * width));
                normals.Add(new Vector3(x * cos, sin, z * cos));
                uv.Add(new Vector2((float)i / around, height / 2 + 0.5f));
            }
        }
        AddGrid(triangles, 0, around + 1, rings.Count, true);
        return new Mesh { vertices = [.. core], normals = [.. normals], uv = [.. uv], triangles = [.. triangles] };
    }

    private static (float Position, int Side) GetGridPoint(int index, int steps, bool hasCore) => index <= steps || !hasCore
        ? (MathF.Tan((index - steps) * MathF.PI / 4 / steps), hasCore ? -1 : 0)
        : (MathF.Tan((index - steps - 1) * MathF.PI / 4 / steps), 1);

    private static Vector3 GetVector(int axis, float side, float u, float v)
    {
        var result = default(Vector3);
        result[axis] = side;
        result[(axis + 1) % 3] = u;
        result[(axis + 2) % 3] = v;
        return result;
    }

    internal static void AddGrid(List<int> triangles, int first, int columns, int rows, bool isFlipped)
    {
        for (var row = 0; row < rows - 1; row++)
        {
            for (var column = 0; column < columns - 1; column++)
            {
                var a = first + row * columns + column;
                var (b, c, d) = (a + 1, a + columns + 1, a + columns);
                triangles.AddRange(isFlipped ? [a, d, c, a, c, b] : [a, b, c, a, c, d]);
            }
        }
    }
}
