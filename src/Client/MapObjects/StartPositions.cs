using Client.Core;
using Client.Player;

namespace Client.MapObjects;

/// <summary>Maps have four start points. For rooms with more seats, others are added beside them, or above them if there is no space.</summary>
public static class StartPositions
{
    public const int SeatCount = CharacterLayers.Seats;

    /// <summary>The number of a map's own start points. In a level they come before the added ones.</summary>
    public const int MapPointCount = 4;

    /// <summary>The usual height of a start point above the ground.</summary>
    public const float Height = 1.2f;

    /// <summary>How far below a start point the ground may be for a fighter to stand on it while waiting. From higher points fighters drop in.</summary>
    private const float MaxStandingHeight = 2.2f;

    /// <summary>Keeps the soles above the ground: inside it, they would be pushed aside as the level begins.</summary>
    private const float GroundClearance = 0.05f;

    private const float SideSpacing = 1.5f;
    private const float MaxGroundDepth = 8;

    /// <summary>Ignores fighters, since they wait for a level in different places on each client.</summary>
    private const int SolidMask = ~CharacterLayers.Mask;
    private static readonly Vector3 s_fighterHalfSize = new(0.2f, 0.9f, 0.35f);

    /// <summary>How far the ground must extend to both sides, or a fighter slips off an edge.</summary>
    private static readonly Vector3 s_sideCheckOffset = new(0, 0, 0.5f);

    /// <summary>A start point for each seat, the map's own ones first. The others are on free ground as far as possible.</summary>
    public static Transform[] CreateForAllSeats(Transform root)
    {
        var mapPoints = root.Cast<Transform>().Take(SeatCount).ToList();
        mapPoints.ForEach(MoveOutOfGround);
        // Players' maps may have start points without ground below: a fighter would fall to death at once.
        var startPoints = mapPoints.FindAll(static startPoint => HasGround(startPoint.position, float.PositiveInfinity));
        startPoints = startPoints.Count > 0 ? startPoints : mapPoints;
        var usableCount = startPoints.Count;
        for (var step = 1; startPoints.Count < SeatCount && step <= 3; step++)
        {
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                for (var i = 0; i < usableCount && startPoints.Count < SeatCount; i++)
                {
                    var beside = startPoints[i].position + new Vector3(0, 0, side * step * SideSpacing);
                    if (IsFree(beside) && startPoints.TrueForAll(startPoint => (startPoint.position - beside).sqrMagnitude > 1))
                    {
                        startPoints.Add(Add(root.parent, beside));
                    }
                }
            }
        }
        // On a crowded level, the remaining fighters start above the others and drop in.
        for (var i = 0; startPoints.Count < SeatCount && usableCount > 0; i++)
        {
            startPoints.Add(Add(root.parent, startPoints[i % usableCount].position + new Vector3(0, 2.5f * (1 + i / usableCount), 0)));
        }
        return [.. startPoints];
    }

    /// <summary>
    /// Fighters take turns at the start points, so that nobody has the best or the worst one for a whole match. The turn is a number that all clients
    /// know and that changes from level to level. Start points count from 1. Older clients in the same room count in the same way: if two fighters started
    /// at one point, physics would throw them out of the level.
    /// </summary>
    public static int GetStartPointNumber(int fighterIndex, int fighterCount, int turn) => 1 + (fighterIndex + Math.Max(turn, 0)) % fighterCount;

    /// <summary>The hip's position of a fighter who waits there for the level to begin: standing, or in the air if the ground is too far below.</summary>
    public static Vector3 GetHipPosition(Vector3 startPoint, PlayerRootScript fighter) =>
        FindGroundBelow(startPoint) is { } ground ? fighter.FetchComponent<RestPose>().GetHipPosition(ground + Vector3.up * GroundClearance) : startPoint;

    /// <summary>Moves a start point out of ground that covers it in a player's map: a fighter would be stuck there, or fall out below.</summary>
    private static void MoveOutOfGround(Transform startPoint)
    {
        var here = startPoint.position;
        if (FindGroundBelow(here) is null && IsInsideGround(here) && FindGroundBelow(here + Vector3.up * MaxStandingHeight) is { } ground)
        {
            startPoint.position = ground + Vector3.up * Height;
        }
    }

    private static Vector3? FindGroundBelow(Vector3 startPoint) =>
        Physics.Raycast(startPoint, Vector3.down, out var ground, MaxStandingHeight, SolidMask, QueryTriggerInteraction.Ignore)
            && ground.collider.tag != "Death"
            ? ground.point : null;

    private static bool IsInsideGround(Vector3 startPoint) => Physics.CheckBox(startPoint, s_fighterHalfSize, null, SolidMask, QueryTriggerInteraction.Ignore);

    private static bool IsFree(Vector3 startPoint) =>
        !Physics.CheckBox(startPoint, s_fighterHalfSize, layerMask: SolidMask)
        && HasGround(startPoint + s_sideCheckOffset, MaxGroundDepth) && HasGround(startPoint - s_sideCheckOffset, MaxGroundDepth);

    private static bool HasGround(Vector3 startPoint, float depth) =>
        Physics.Raycast(startPoint, Vector3.down, out var ground, depth, SolidMask) && ground.collider.tag != "Death";

    private static Transform Add(Transform? parent, Vector3 position)
    {
        var startPoint = new GameObject("Start").transform;
        startPoint.SetParent(parent);
        startPoint.position = position;
        return startPoint;
    }
}
