using Client.App;
using Client.Player;

namespace Client.Match;

/// <summary>Brings a dead character back into a running level.</summary>
internal static class Revival
{
    /// <summary>False when the place is none; then he stays dead.</summary>
    public static bool Bring(GameMgr match, PlayerRootScript who, Vector3 place)
    {
        who.aggress.GiveupArm();
        who.Hold(true);
        var isThere = who.PutHipAt(place);
        who.Hold(false);
        if (!isThere)
        {
            GlobalError.SetIsErrorPhysicsCharacter(true, GlobalError.ErrorCode.ErrorCodePhysics_GameMgrParkour);
            return false;
        }
        who.health.Revive();
        if (!match.characterWhoIsNotDeath.Contains(who))
        {
            match.characterWhoIsNotDeath.Add(who);
        }
        Protection.Give(match, who);
        return true;
    }
}
