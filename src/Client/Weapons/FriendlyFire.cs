using Client.Core;
using Client.Player;

namespace Client.Weapons;

/// <summary>Weapons don't hurt the team of who uses them.</summary>
internal static class FriendlyFire
{
    /// <summary>True also for things without a team, and for attacks that are nobody's.</summary>
    public static bool MayHurt(PlayerRootScript? attacker, GameObject target) =>
        attacker == null || attacker.teamHolder is not { } team || team.TakeDamage(target.GetComponentFully<TeamKeeper>());
}
