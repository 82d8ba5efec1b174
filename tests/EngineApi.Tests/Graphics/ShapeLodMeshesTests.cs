/*
 * Builds a flat cutout and a turned shape at four detail levels and checks their triangles. A
 * level is chosen by the pixels per unit, and more pixels may not give fewer triangles.
 */
namespace EngineApi.Tests.Graphics;

public sealed class ShapeLodMeshesTests
{
    [Theory]
    [InlineData(ShapeKind.Cutout)]
    [InlineData(ShapeKind.Turned)]
    public void NormalsMatchWindingAtEveryDetailLevel(ShapeKind kind)
    {
        // The outline of a cutout, or the profile that is rotated around the vertical axis for a turned shape.
        List<Vector2> points = kind == ShapeKind.Cutout ? [new(-0.5f, 0.5f), new(0.5f, 0.5f), new(0, -0.5f)] : [new(0, -0.5f), new(0.5f, -0.2f), new(0, 0.5f)];
        var meshes = ShapeLodMeshes.GetOrCreate(kind, points, new Vector3(0.2f, 1, 1), 0.05f);
        // Two triangles are the least for the first level. Each mesh then sets the minimum for the
        // next, and 2000 indices are the limit for the finest.
        var indexCount = 6;
        foreach (var pixelsPerUnit in (float[])[1, 20, 200, 2000])
        {
            var mesh = meshes.GetMesh(pixelsPerUnit, outlined: false);
            Assert.InRange(mesh.triangles.Length, indexCount, 2000);
            indexCount = mesh.triangles.Length;
            for (var i = 0; i < indexCount; i += 3)
            {
                var corners = mesh.triangles[i..(i + 3)];
                var (a, b, c) = (mesh.vertices[corners[0]], mesh.vertices[corners[1]], mesh.vertices[corners[2]]);
                var faceNormal = Vector3.Cross(b - a, c - a);
                // Normals may lean away from the face to look round, but may not point behind it.
                // The small tolerance lets rounding and triangles without area pass.
                Assert.All(corners, corner => Assert.True(Vector3.Dot(faceNormal, mesh.normals[corner]) >= -1e-6f));
            }
        }
    }
}
