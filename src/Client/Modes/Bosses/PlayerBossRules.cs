using Client.Player;

namespace Client.Modes;

/// <summary>Whoever gets the hat fights all others: it is over when they fall, or when they are the only one left.</summary>
public sealed class PlayerBossRules : BossRules
{
    /// <summary>Real seconds in which a hit still explains a fall.</summary>
    private const float LongestCredit = 3;

    protected override string OwnDeed => "BossSpecialLevelSelfKillBoss";

    public override void AfterDeath(PlayerRootScript victim, bool hasLeft)
    {
        if (victim.flyAble)
        {
            var killer = victim.lastTakeDamager;
            var isMerit = killer != null && killer != victim && Time.realtimeSinceStartup - victim.LastDamagerTimeStamp < LongestCredit;
            BossFell(isMerit ? killer : null, Config._3V1KillScore);
        }
        else if (Match.Players.Alive.Count > 1)
        {
            return;
        }
        else if (Match.BossController == null)
        {
            // Nobody has got as far as the hat.
            Decide(Match.Players.Alive.FirstOrDefault());
        }
        else
        {
            BossWon(Match.BossController);
        }
    }

    public override void MatchEnds()
    {
        if (Match.BossController.Alive() is { info.isNotAlive: false } boss)
        {
            BossWon(boss);
        }
    }
}
