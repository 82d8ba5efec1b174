using Client.Multiplayer;

namespace Client.Player;

/// <summary>The aim of players who only use the keyboard: at the nearest opponent ahead, else straight ahead.</summary>
internal static class KeyAim
{
    /// <summary>The steepest direction in which an opponent counts as ahead: height divided by distance.</summary>
    private const float MaxSlope = 1;

    /// <summary>Opponents this near count as ahead at any height, unless something solid is in between: whoever jumps at them wants to hit them.</summary>
    private const float NearDistance = 3;

    public static Quaternion GetAim(PlayerRootScript fighter)
    {
        // The direction that the player presses, not that of the body: a player who turns and punches at once hits where they turn to.
        var ahead = fighter.playerOpt.StickX switch { > 0 => -1, < 0 => 1, _ => fighter.isLookRightNow ? -1 : 1 };
        var (minSqrDistance, best) = (float.PositiveInfinity, new Vector3(0, 0, ahead));
        var characters = IMatch.Live?.characterAllList;
        for (var i = 0; i < characters?.Count; i++)
        {
            var other = characters[i];
            if (other == null || other == fighter || other.info.isNotAlive || fighter.IsSameTeam(other))
            {
                continue;
            }
            var offset = other.rigTorso.position - fighter.rigTorso.position;
            var isInReach = offset.magnitude < NearDistance
                && !Physics.Raycast(fighter.rigTorso.position, offset, offset.magnitude, ~CharacterLayers.Mask, QueryTriggerInteraction.Ignore);
            var height = isInReach ? 0 : Math.Abs(offset.y);
            if (offset.sqrMagnitude < minSqrDistance && height <= offset.z * ahead * MaxSlope)
            {
                (minSqrDistance, best) = (offset.sqrMagnitude, offset);
            }
        }
        return Aiming.FromDirection(-best.z, best.y);
    }
}
