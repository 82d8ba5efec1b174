using Client.Player;

namespace Client.Modes;

/// <summary>Who gets the hat fights all others: it is over when he falls, or when he is the only one left.</summary>
public sealed class PlayerBossRules : BossRules
{
    /// <summary>Real seconds in which a hit still explains a fall.</summary>
    private const float LongestCredit = 3;

    public override void AfterDeath(PlayerRootScript victim, bool hasLeft)
    {
        if (victim.flyAble)
        {
            var killer = victim.lastTakeDamager;
            var isMerit = killer != null && killer != victim && Time.realtimeSinceStartup - victim.LastDamagerTimeStamp < LongestCredit;
            BossFell(isMerit ? killer : null, Config._3V1KillScore);
        }
        else if (Match.Players.Alive.Count <= 1)
        {
            BossWon(Match.Players.Alive.FirstOrDefault());
        }
    }
}
