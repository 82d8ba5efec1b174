/*
 * Turns deaths, the end of the match and the machine's destruction into a result through the base
 * class, where the first decision stands and later ones change nothing.
 */
using Client.MapObjects;
using Client.Player;

namespace Client.Modes;

/// <summary>All players fight a machine together. The one who destroys it is king; when nobody is alive any more, the machine has won.</summary>
public sealed class MachineBossRules : BossRules
{
    protected override string VictoryEvent => "BossSpecialLevelSelfKillNpcBoss";

    protected override int LivingFightersWithOneOpponentLeft => 1;

    public override void OnDeathCounted(PlayerRootScript victim, PlayerRootScript? killer, bool hasLeft)
    {
        if (Match.Players.Alive.Count == 0)
        {
            OnBossWon(boss: null);
        }
    }

    public override void OnMatchEnded()
    {
        if (MapObjectBoss3.ins is { IsDead: false })
        {
            OnBossWon(boss: null);
        }
    }

    protected override void Awake()
    {
        base.Awake();
        MapObjectBoss3.Died += OnMachineDestroyed;
    }

    /// <summary>
    /// The event is static and would otherwise keep calling a destroyed object.
    /// </summary>
    protected override void OnDestroy() => MapObjectBoss3.Died -= OnMachineDestroyed;

    private void OnMachineDestroyed(long killerId)
    {
        var killer = Match.characterAllList.Find(fighter => fighter != null && fighter.info.luuid == killerId);
        // Must come before OnBossDefeated, which decides the match: after that no points are
        // given. Without a matching fighter the killer is null, and the boss is defeated with no
        // reward.
        RewardVictory(killer, Config._4VNPCKillScore, Config._4VNPCKillScore);
        OnBossDefeated(killer);
    }
}
