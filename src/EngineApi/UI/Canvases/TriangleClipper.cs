/*
 * Cuts each triangle at the four sides of the area in turn and collects what remains as new
 * triangles. Clip loads one triangle into _polygon, ClipAtEdge trims that polygon once per side,
 * and the result is split into triangles again. The lists are reused, so the exposed spans hold a
 * result only until the next Clip.
 */
using System.Runtime.InteropServices;

namespace EngineApi.UI;

/// <summary>Clips triangles to an axis-aligned rectangle.</summary>
internal sealed class TriangleClipper
{
    private readonly List<DrawVertex> _vertices = [];
    private readonly List<int> _triangles = [];
    private readonly List<DrawVertex> _polygon = [];
    private readonly List<DrawVertex> _clipped = [];

    public ReadOnlySpan<DrawVertex> vertices => CollectionsMarshal.AsSpan(_vertices);

    public ReadOnlySpan<int> triangles => CollectionsMarshal.AsSpan(_triangles);

    public void Clip(ReadOnlySpan<DrawVertex> source, ReadOnlySpan<int> indices, Rect area)
    {
        _vertices.Clear();
        _triangles.Clear();
        // Reads three indices per triangle, so their count must be a multiple of three.
        for (var i = 0; i < indices.Length; i += 3)
        {
            _polygon.Clear();
            _polygon.Add(source[indices[i]]);
            _polygon.Add(source[indices[i + 1]]);
            _polygon.Add(source[indices[i + 2]]);
            ClipAtEdge(0, area.xMin, 1);
            ClipAtEdge(0, area.xMax, -1);
            ClipAtEdge(1, area.yMin, 1);
            ClipAtEdge(1, area.yMax, -1);
            var first = _vertices.Count;
            _vertices.AddRange(_polygon);
            // Fans out from the first corner: five corners give 0-1-2, 0-2-3 and 0-3-4, fewer than
            // three give nothing.
            for (var corner = 2; corner < _polygon.Count; corner++)
            {
                _triangles.Add(first);
                _triangles.Add(first + corner - 1);
                _triangles.Add(first + corner);
            }
        }
    }

    /// <param name="side">1 keeps what is above the edge on this axis, -1 what is below.</param>
    private void ClipAtEdge(int axis, float edge, int side)
    {
        _clipped.Clear();
        for (var i = 0; i < _polygon.Count; i++)
        {
            var (from, to) = (_polygon[i], _polygon[(i + 1) % _polygon.Count]);
            // Positive means inside: with side -1 and the edge at 10, a position of 7 gives 3 and
            // 11 gives -1.
            var (fromDistance, toDistance) = ((from.position[axis] - edge) * side, (to.position[axis] - edge) * side);
            if (fromDistance >= 0)
            {
                _clipped.Add(from);
            }
            if (fromDistance >= 0 != toDistance >= 0)
            {
                // Just one end is inside, so the divisor can't be zero; distances 3 and -1 give
                // 0.75.
                var t = fromDistance / (fromDistance - toDistance);
                _clipped.Add(new DrawVertex(
                    Vector3.LerpUnclamped(from.position, to.position, t),
                    Vector2.LerpUnclamped(from.uv, to.uv, t),
                    Color32.Lerp(from.color, to.color, t)));
            }
        }
        _polygon.Clear();
        _polygon.AddRange(_clipped);
    }
}
