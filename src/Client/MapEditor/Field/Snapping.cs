namespace Client.MapEditor;

/// <summary>
/// The grid: edges of pieces fall on whole units, so that pieces of any size meet without a gap, and all stand on the ground. The depth is never
/// touched.
/// </summary>
public static class Snapping
{
    /// <summary>So little of what stands is in the ground.</summary>
    private const float Sunk = 0.25f;

    /// <summary>For a new piece.</summary>
    /// <param name="shape">What it covers, seen from its own place.</param>
    public static Vector3 ToGrid(Bounds shape, Vector3 place) => new(place.x, Stand(shape, place.y, 1), Middle(shape.size.z, place.z));

    /// <summary>For a piece that has been moved: finer, whatever its size.</summary>
    public static Vector3 ToHalves(Bounds shape, Vector3 place) => new(place.x, Stand(shape, place.y, 2), MathF.Round(2 * place.z) / 2);

    /// <summary>
    /// What comes to lie on a line, seen from its own place: that itself for trees and gates, which stand on it, and for what is all below it, like
    /// lanterns and spikes in the ground. Others lie on their lower edge.
    /// </summary>
    internal static float FootOf(Bounds shape) => Math.Abs(shape.min.y) < Math.Min(Sunk, shape.size.y / 4) || Hangs(shape) ? 0 : shape.min.y;

    internal static bool Hangs(Bounds shape) => Math.Abs(shape.max.y) < 0.01f;

    private static float Stand(Bounds shape, float place, int parts) =>
        MathF.Round(parts * (place + FootOf(shape))) / parts - FootOf(shape);

    /// <summary>Odd sizes stand on the half, even ones on the whole.</summary>
    private static float Middle(float size, float place) =>
        (int)MathF.Round(size) % 2 != 0 ? MathF.Round(place - 0.5f) + 0.5f : MathF.Round(place);
}
