namespace Client.MapEditor;

/// <summary>The grid: edges of pieces fall on whole units, so that pieces of any size meet without a gap. The depth is never touched.</summary>
public static class Snapping
{
    /// <summary>For a new piece of this size.</summary>
    public static Vector3 ToGrid(Vector3 size, Vector3 place) => new(place.x, Snap(size.y, place.y), Snap(size.z, place.z));

    /// <summary>For a piece that has been moved: finer, whatever its size.</summary>
    public static Vector3 ToHalves(Vector3 place) => new(place.x, MathF.Round(2 * place.y) / 2, MathF.Round(2 * place.z) / 2);

    /// <summary>Odd sizes stand on the half, even ones on the whole.</summary>
    private static float Snap(float size, float place) =>
        (int)MathF.Round(size) % 2 != 0 ? MathF.Round(place - 0.5f) + 0.5f : MathF.Round(place);
}
