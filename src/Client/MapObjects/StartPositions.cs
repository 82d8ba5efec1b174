using Client.Core;
using Client.Player;

namespace Client.MapObjects;

/// <summary>Maps have four start points, rooms up to ten seats: the others begin beside the first four.</summary>
public static class StartPositions
{
    public const int SeatCount = CharacterLayers.Seats;

    /// <summary>The number of start points in a map; they come first.</summary>
    public const int DrawnCount = 4;

    /// <summary>The height of a start point above the ground.</summary>
    public const float Height = 1.2f;

    /// <summary>How far below a start point the ground may be for a fighter to stand on it while waiting. From higher points they drop in.</summary>
    private const float StandingReach = 2.2f;

    /// <summary>Keeps the soles above the ground: inside it, they would be pushed aside as the level begins.</summary>
    private const float Clearance = 0.05f;

    private const float SideStep = 1.5f;
    private const float DeepestGround = 8;

    /// <summary>Ignores fighters, since they wait for a level in different places on each client.</summary>
    private const int AllButFighters = ~CharacterLayers.Mask;
    private static readonly Vector3 s_roomOfAFighter = new(0.2f, 0.9f, 0.35f);

    /// <summary>There must be ground this far to both sides, or a fighter slips off an edge.</summary>
    private static readonly Vector3 s_toTheSide = new(0, 0, 0.5f);

    /// <summary>A start point for each seat, the map's own ones first. The others are on free ground as far as there is room.</summary>
    public static Transform[] ForAllSeats(Transform root)
    {
        var drawn = root.Cast<Transform>().Take(SeatCount).ToList();
        drawn.ForEach(LiftOutOfGround);
        // Players' maps may have start points without ground below: a fighter would be out at once.
        var places = drawn.FindAll(static place => HasGround(place.position, float.PositiveInfinity));
        places = places.Count > 0 ? places : drawn;
        var given = places.Count;
        for (var step = 1; places.Count < SeatCount && step <= 3; step++)
        {
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                for (var i = 0; i < given && places.Count < SeatCount; i++)
                {
                    var beside = places[i].position + new Vector3(0, 0, side * step * SideStep);
                    if (IsFree(beside) && places.TrueForAll(place => (place.position - beside).sqrMagnitude > 1))
                    {
                        places.Add(Add(root.parent, beside));
                    }
                }
            }
        }
        // On a crowded level they drop in one after the other.
        for (var i = 0; places.Count < SeatCount && given > 0; i++)
        {
            places.Add(Add(root.parent, places[i % given].position + new Vector3(0, 2.5f * (1 + i / given), 0)));
        }
        return [.. places];
    }

    /// <summary>
    /// Fighters take turns at the start points, so that nobody has the best or the worst one for a whole match. The turn is a number that all clients
    /// know and that changes from level to level. Start points count from 1. Older programs in the same room count in the same way: if two fighters began
    /// at one point, physics would throw them out of the level.
    /// </summary>
    public static int InTurn(int fighter, int fighters, int turn) => 1 + (fighter + Math.Max(turn, 0)) % fighters;

    /// <summary>The hip's position of a fighter who waits there for the level to begin: standing, or in the air if the ground is too far below.</summary>
    public static Vector3 HipAt(Vector3 place, PlayerRootScript fighter) =>
        GroundBelow(place) is { } ground ? fighter.FetchComponent<RestPose>().HipAbove(ground + Vector3.up * Clearance) : place;

    /// <summary>Moves a start point out of ground that a player has built over it: a fighter would be stuck there, or fall out below.</summary>
    private static void LiftOutOfGround(Transform place)
    {
        var here = place.position;
        if (GroundBelow(here) is null && IsTaken(here) && GroundBelow(here + Vector3.up * StandingReach) is { } ground)
        {
            place.position = ground + Vector3.up * Height;
        }
    }

    private static Vector3? GroundBelow(Vector3 place) =>
        Physics.Raycast(place, Vector3.down, out var ground, StandingReach, AllButFighters, QueryTriggerInteraction.Ignore) && ground.collider.tag != "Death"
            ? ground.point : null;

    private static bool IsTaken(Vector3 place) => Physics.CheckBox(place, s_roomOfAFighter, null, AllButFighters, QueryTriggerInteraction.Ignore);

    private static bool IsFree(Vector3 place) =>
        !Physics.CheckBox(place, s_roomOfAFighter, layerMask: AllButFighters)
        && HasGround(place + s_toTheSide, DeepestGround) && HasGround(place - s_toTheSide, DeepestGround);

    private static bool HasGround(Vector3 place, float depth) =>
        Physics.Raycast(place, Vector3.down, out var ground, depth, AllButFighters) && ground.collider.tag != "Death";

    private static Transform Add(Transform? parent, Vector3 position)
    {
        var place = new GameObject("Start").transform;
        place.SetParent(parent);
        place.position = position;
        return place;
    }
}
