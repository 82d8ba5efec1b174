using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>A mesh in the layout that the shader "mesh" reads.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct MeshInstance
{
    // The rows of the matrix from the object's own space to the world.
    public Vector4 x;
    public Vector4 y;
    public Vector4 z;

    /// <summary>xyz: half the size of the core; w: the rounding around it.</summary>
    public Vector4 shape;

    /// <summary>The height of a rim of another color along the top; 0 for none.</summary>
    public float trimHeight;
    public float outlineWidth;
    public float glow;

    /// <summary>Half the object's height in the world, for a lower part that is a little darker; 0 for an even color.</summary>
    public float halfHeight;
    public Color32 color;
    public Color32 trimColor;
    public Color32 outlineColor;
    private readonly float _padding;

    /// <summary>Whether this direction of view shows the side of -x, and nothing else.</summary>
    public readonly bool ShowsOnlyFront(Vector3 viewDirection)
    {
        var (right, up, forward) = (new Vector3(x.x, y.x, z.x), new Vector3(x.y, y.y, z.y), new Vector3(x.z, y.z, z.z));
        // A mirrored mesh is drawn inside out, so that its back is visible.
        return Vector3.Dot(right, viewDirection) > 0 && Vector3.Dot(Vector3.Cross(up, forward), viewDirection) > 0
            && Vector3.Cross(right, viewDirection).sqrMagnitude < 1e-6f * right.sqrMagnitude;
    }
}
