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

    /// <summary>Shows a flash at a start point where a fighter is revived.</summary>
    public static void ShowFlash(Vector3 start) => ShowFlashAt(start.z, start.y - StartPositions.Height);

    public static void ShowFlashAt(float z, float ground) =>
        OneShotEffect.Show(EffectsLoader.ins?.LoadBattle("Effects_revive", false), new Vector3(EffectDepth, ground, z), Quaternion.identity, 1);

    /// <summary>Returns false if the position is invalid: the fighter stays dead, and the error ends the match on this client.</summary>
    public static bool Revive(GameMgr match, PlayerRootScript fighter, Vector3 position)
    {
        fighter.aggress.GiveupArm();
        // Dead fighters return standing. They stand up before they are moved, since standing up may lift them a little.
        fighter.FetchComponent<RestPose>().StandUp();
        fighter.syncPlayer.ResetPosition();
        fighter.SetFrozen(true);
        // While a level is being reloaded, it is at another x, and so are its start points.
        var hasMoved = fighter.MoveHipTo(position with { x = 0 });
        fighter.SetFrozen(false);
        if (!hasMoved)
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
