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
}
