using Client.Data;
using Client.Maps;

namespace Client.Modes;

/// <summary>The flight of a new soul to where the teammate can reach it: near a start point, or near the middle of a level without any.</summary>
/// <param name="MinZ">With the other limits, the area in which the target was chosen at random.</param>
internal readonly record struct SoulFlight(Vector3 Origin, Vector3 Target, float MinZ, float MaxZ, float MinY, float MaxY)
{
    /// <summary>How far from the start point the target may be, to each side and upwards.</summary>
    private const float Reach = 3;
    /// <summary>Values of the setting for where souls begin: at the place of death (two values mean this), or beside it.</summary>
    private const int AtDeath = 1;
    private const int Beside = 2;
    private const int AtDeathAlternative = 4;

    /// <summary>The direction of the flight: degrees from straight up, positive to the left.</summary>
    public float Angle => 90 - MathF.Atan2(Target.y - Origin.y, Target.z - Origin.z) * Mathf.Rad2Deg;

    /// <param name="side">1 or -1: the side on which souls begin beside the place of death.</param>
    /// <param name="startPoint">One of the level's start points; null if it has none.</param>
    public static SoulFlight Create(Vector3 death, int side, Vector3? startPoint, LevelEdges edges)
    {
        var origin = StaticData.sphere_gen_pos switch
        {
            AtDeath or AtDeathAlternative => death,
            Beside => death + new Vector3(0, 1, side) * StaticData.sphere_gen_radius,
            _ => Vector3.zero,
        };
        var (z, y) = startPoint is { } position
            ? ((position.z - Reach, position.z + Reach), (position.y, position.y + Reach))
            : (GetMiddleRange(edges.Right, edges.Left), GetMiddleRange(edges.Down, edges.Up));
        var height = Random.Range(y.Item1, y.Item2);
        return new(origin, new Vector3(death.x, height, Random.Range(z.Item1, z.Item2)), z.Item1, z.Item2, y.Item1, y.Item2);
    }

    private static (float, float) GetMiddleRange(float low, float high)
    {
        var half = Math.Abs(high - low) / Math.Max(1, StaticData.sphere_bound);
        var middle = (low + high) / 2;
        return (middle - half, middle + half);
    }
}
