using Client.Data;

namespace Client.Ai;

/// <summary>The terrain ahead of a bot that runs without a route.</summary>
/// <param name="CanWalk">Whether there is ground close ahead or behind a gap, and nothing deadly in the way.</param>
/// <param name="NeedsJump">Whether there is a wall or a gap to jump over.</param>
public readonly record struct RunScan(bool CanWalk, bool NeedsJump)
{
    private const float NearDistance = 2;
    private const float FarDistance = 6;

    /// <summary>Above the feet: what is lower is just a step, unless it is deadly.</summary>
    private const float KneeHeight = 0.8f;

    /// <summary>Above the hip: what is higher is no obstacle.</summary>
    private const float HeadHeight = 1.2f;

    /// <param name="goal">The z of the bot's destination, or null. Walls beyond it don't count.</param>
    public static RunScan Scan(NavigationGrid grid, Vector3 hip, int direction, ConfigAI.CRunBehavior sight, float? goal)
    {
        var feet = hip.y - 1;
        var offset = sight.hRayConfig.offset;
        float? wall = null;
        for (var distance = NavigationGrid.ColumnWidth; distance <= sight.hRayConfig.MaxLength; distance += NavigationGrid.ColumnWidth)
        {
            var z = hip.z + (offset.x + distance) * direction;
            foreach (var span in grid[grid.ColumnAt(z)])
            {
                if (span.Bottom > hip.y + offset.y + HeadHeight || span.Top < feet + offset.y + (span.IsDeadly ? 0 : KneeHeight))
                {
                    continue;
                }
                if (span.IsDeadly)
                {
                    return default;
                }
                wall ??= z;
            }
        }
        var isWallInTheWay = wall is { } wallZ && (goal is not { } goalZ || (goalZ - wallZ) * direction > 0);
        if (HasGround(grid, hip.z + NearDistance * direction, feet + sight.vRayConfig.offset.y, sight.vRayConfig.MaxLength))
        {
            return new RunScan(true, isWallInTheWay);
        }
        var hasFarGround = HasGround(grid, hip.z + FarDistance * direction, feet + 3, sight.farRayConfig.MaxLength);
        return new RunScan(hasFarGround, hasFarGround);
    }

    private static bool HasGround(NavigationGrid grid, float z, float from, float depth) =>
        grid.FindGroundBelow(grid.ColumnAt(z), from + KneeHeight) is { } ground && ground.Height > from - depth;
}
