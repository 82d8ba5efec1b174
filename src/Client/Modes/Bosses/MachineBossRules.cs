using Client.MapObjects;
using Client.Player;

namespace Client.Modes;

/// <summary>All players fight a machine together. The one who destroys it is king; when nobody is alive any more, the machine has won.</summary>
public sealed class MachineBossRules : BossRules
{
    protected override string OwnDeed => "BossSpecialLevelSelfKillNpcBoss";

    protected override int LastOnes => 1;

    public override void OnKillCounted(PlayerRootScript victim, PlayerRootScript? hero, bool hasLeft)
    {
        if (Match.Players.Alive.Count == 0)
        {
            BossWon(null);
        }
    }

    public override void OnMatchEnded()
    {
        if (MapObjectBoss3.ins is { IsDead: false })
        {
            BossWon(null);
        }
    }

    protected override void Awake()
    {
        base.Awake();
        MapObjectBoss3.Died += Fall;
    }

    protected override void OnDestroy() => MapObjectBoss3.Died -= Fall;

    private void Fall(long uuid)
    {
        var hero = Match.characterAllList.Find(fighter => fighter != null && fighter.info.luuid == uuid);
        Praise(hero, Config._4VNPCKillScore, Config._4VNPCKillScore);
        BossFell(hero);
    }
}
