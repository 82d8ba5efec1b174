/*
 * Turns a fighter into a bot by attaching a SimpleAI2 component, removes it again, and forwards
 * kills and level ends to AIManager.
 */
using Client.Match;
using Client.Player;

namespace Client.Ai;

/// <summary>Gives a match access to its bots. <see cref="AIManager"/> lets them comment on events with emotes.</summary>
public sealed class Bots : IBots
{
    public void TakeControl(PlayerRootScript fighter)
    {
        if (fighter.GetComponent<SimpleAI2>() == null)
        {
            fighter.gameObject.AddComponent<SimpleAI2>().Initialize(fighter);
        }
    }

    /// <summary>
    /// Destroys at once, because with a deferred removal TakeControl in the same frame would still
    /// find the old component and add none.
    /// </summary>
    public void ReleaseControl(PlayerRootScript fighter) => Object.DestroyImmediate(fighter.GetComponent<SimpleAI2>());

    public void OnKill(PlayerRootScript victim, PlayerRootScript killer)
    {
        if (killer.IsSameTeam(victim))
        {
            AIManager.DeadBecauseOfMember(victim, killer);
        }
        else
        {
            AIManager.DeadBecauseOfEnemy(victim, killer);
        }
    }

    public void OnLevelEnded(PlayerRootScript? winner) => AIManager.Team1RoundOver(winner);
}
