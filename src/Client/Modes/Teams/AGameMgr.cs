using System.Collections;
using Client.Data;
using Client.Match;
using Client.Player;
using Client.Presentation;

namespace Client.Modes;

/// <summary>The functions that modes with teams need in addition to the match manager.</summary>
public abstract class AGameMgr : ScriptBehaviour
{
    private const float SmokeDuration = 3;
    private const float SmokeLeadTime = 0.1f;
    private static readonly Vector3 s_dropHeight = new(0, 3, 0);

    /// <summary>The teammate, dead or alive; null for a player without a team.</summary>
    public static PlayerRootScript? GetTeamMember(PlayerRootScript? fighter) => GameMgr.ins?.Players.GetTeammate(fighter);

    /// <summary>Shows a cloud of smoke at the fighter's body, then revives them above a position.</summary>
    public void RelivePlayer2(PlayerRootScript fighter, Vector3 position) => StartCoroutine(Revive(fighter, position));

    /// <summary>Revives the fighter above a position, so that they drop in.</summary>
    public void RelivePlayerHelper(PlayerRootScript? fighter, Vector3 position)
    {
        if (fighter != null && GameMgr.ins is { topSceneLevelInfo: not null } match)
        {
            match.CheckAllPlayer();
            LevelRespawn.Revive(match, fighter, position + s_dropHeight);
        }
    }

    private IEnumerator Revive(PlayerRootScript fighter, Vector3 position)
    {
        if (fighter == null)
        {
            yield break;
        }
        OneShotEffect.Show(
            EffectsLoader.ins?.LoadBattle("Effects_Evil_Missing", false), fighter.rigTorso.position + Vector3.up, Quaternion.identity, SmokeDuration);
        yield return new WaitForSeconds(SmokeLeadTime);
        RelivePlayerHelper(fighter, position);
    }
}
