using Client.Core;
using Client.Player;

namespace Client.Weapons;

/// <summary>Keeps shots and thrown weapons from hurting the team of the fighter who uses them. Explosions hurt teammates, too.</summary>
internal static class FriendlyFire
{
    /// <summary>Also true for objects without a team, and for attacks without an attacker.</summary>
    public static bool MayHurt(PlayerRootScript? attacker, GameObject target) =>
        // TakeDamage deals no damage: it only tells whether the target isn't a teammate.
        attacker == null || attacker.teamHolder is not { } team || team.TakeDamage(target.GetComponentFully<TeamKeeper>());
}
