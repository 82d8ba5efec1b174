using Client.Core;
using Client.Player;

namespace Client.MapObjects;

/// <summary>Maps have four start points, rooms up to ten seats: the others begin beside the first four.</summary>
public static class StartPlaces
{
    public const int SeatCount = CharacterLayers.Seats;

    /// <summary>Those of the map itself come first.</summary>
    public const int DrawnCount = 4;

    /// <summary>From a place down to the ground.</summary>
    public const float Height = 1.2f;

    /// <summary>From a place to the ground on which somebody waits there. Whoever begins higher drops in.</summary>
    private const float StandingReach = 2.2f;

    /// <summary>Soles in the ground would be pushed aside as the level begins.</summary>
    private const float Clearance = 0.05f;

    private const float SideStep = 1.5f;
    private const float DeepestGround = 8;

    /// <summary>Where fighters wait for a level differs from machine to machine.</summary>
    private const int AllButFighters = ~CharacterLayers.Mask;
    private static readonly Vector3 s_roomOfAFighter = new(0.2f, 0.9f, 0.35f);

    /// <summary>Whoever has no ground so far from the middle slips off an edge.</summary>
    private static readonly Vector3 s_toTheSide = new(0, 0, 0.5f);

    /// <summary>A place for each seat, the given ones first. The others stand on ground and in nobody's way, as far as there is room.</summary>
    public static Transform[] ForAllSeats(Transform root)
    {
        var drawn = root.Cast<Transform>().Take(SeatCount).ToList();
        drawn.ForEach(LiftOutOfGround);
        // Players' maps may have some beside their ground: whoever began there would be out at once.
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
    /// The places are given by lot, so that nobody has the best one, the worst one or the same neighbours for a whole match. The lot is a number that
    /// all machines know and that changes from level to level. Places count from 1.
    /// </summary>
    public static int ByLot(int fighter, int fighters, int lot)
    {
        var draw = new RandomStream(lot);
        return Enumerable.Range(1, fighters).OrderBy(_ => draw.value).ElementAt(fighter);
    }

    /// <summary>Where the hip of a fighter is who waits there for the level to begin: they stand, or hang in the air where the ground is too far below.</summary>
    public static Vector3 HipAt(Vector3 place, PlayerRootScript fighter) =>
        GroundBelow(place) is { } ground ? fighter.FetchComponent<RestPose>().HipAbove(ground + Vector3.up * Clearance) : place;

    /// <summary>Players build ground over these places, too: whoever began or came back there would be stuck in it, or fall out below.</summary>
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
