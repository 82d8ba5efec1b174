using Client.Core;
using Client.Player;

namespace Client.Modes;

/// <summary>The player who gets the hat becomes the boss (<c>BossController</c>) and fights all others, until the boss dies or is the only one left.</summary>
public sealed class PlayerBossRules : BossRules
{
    private PlayerRootScript? _announcedBoss;

    protected override string VictoryEvent => "BossSpecialLevelSelfKillBoss";

    /// <summary>The boss and the last opponent or, if nobody has reached the hat yet, the last two players.</summary>
    protected override int LivingFightersWithOneOpponentLeft => 2;

    // Only the boss can fly.
    public override int AddKillBonus(PlayerRootScript victim, PlayerRootScript killer) => victim.flyAble ? RewardVictory(killer, Config._3V1KillScore) : 0;

    public override void OnDeathCounted(PlayerRootScript victim, PlayerRootScript? killer, bool hasLeft)
    {
        if (victim.flyAble)
        {
            OnBossDefeated(killer);
        }
        else if (Match.Players.Alive.Count > 1)
        {
            return;
        }
        else if (Match.BossController == null)
        {
            // Nobody has reached the hat.
            Decide(Match.Players.Alive.FirstOrDefault());
        }
        else
        {
            OnBossWon(Match.BossController);
        }
    }

    protected override void Update()
    {
        base.Update();
        if (Match.BossController.Alive() is { } boss && boss != _announcedBoss)
        {
            _announcedBoss = boss;
            Match.Banner.Show(
                PlayerRootScript.IsSelf(boss) ? Language.Translate("You are the boss!") : Language.Translate("{0} is the boss", boss.info.base_info_name));
        }
    }

    public override void OnMatchEnded()
    {
        if (Match.BossController.Alive() is { info.isNotAlive: false } boss)
        {
            OnBossWon(boss);
        }
    }
}
