/*
 * Holds position, uv and color in declaration order, which the attribute offsets in
 * DrawListPainter rely on.
 */
using System.Runtime.InteropServices;

namespace EngineApi;

/// <summary>A vertex of a <see cref="DrawList"/>.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct DrawVertex(Vector3 position, Vector2 uv, Color32 color)
{
    public Vector3 position = position;
    public Vector2 uv = uv;
    public Color32 color = color;
}
