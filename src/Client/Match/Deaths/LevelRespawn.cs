using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Player;
using Client.Presentation;

namespace Client.Match;

/// <summary>Brings a dead character back into a running level.</summary>
internal static class LevelRespawn
{
    private const float EffectDepth = -11;

    /// <summary>Shows a flash where somebody is revived at a start point.</summary>
    public static void ShowFlash(Vector3 start) => Show(start.z, start.y - StartPositions.Height);

    public static void Show(float z, float ground) =>
        OneShotEffect.Show(EffectsLoader.ins?.LoadBattle("Effects_revive", false), new Vector3(EffectDepth, ground, z), Quaternion.identity, 1);

    /// <summary>False if the place isn't valid; then the fighter stays dead.</summary>
    public static bool Revive(GameMgr match, PlayerRootScript fighter, Vector3 position)
    {
        fighter.aggress.GiveupArm();
        // Dead fighters return on their feet. This comes before they are moved, since standing up may lift them a little.
        fighter.FetchComponent<RestPose>().StandUp();
        fighter.syncPlayer.ResetPosition();
        fighter.SetFrozen(true);
        // A level that is just being loaded again is still behind its place.
        var isThere = fighter.MoveHipTo(position with { x = 0 });
        fighter.SetFrozen(false);
        if (!isThere)
        {
            GlobalError.SetIsErrorPhysicsCharacter(true, GlobalError.ErrorCode.ErrorCodePhysics_GameMgrParkour);
            return false;
        }
        fighter.health.Revive();
        if (!match.characterWhoIsNotDeath.Contains(fighter))
        {
            match.characterWhoIsNotDeath.Add(fighter);
        }
        SpawnProtection.Protect(fighter);
        return true;
    }
}
