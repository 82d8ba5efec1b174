using Client.Player;

namespace Client.Ai;

/// <summary>Fights with fists or a melee weapon.</summary>
public sealed class AIBehaviorBeat(PlayerRootScript self, AISystem system) : AAIBehavior(self, system)
{
    /// <summary>The distance from which a punch is sure to hit, since it carries the bot forward.</summary>
    private const float PunchReach = 1.7f;

    /// <summary>The bot doesn't walk closer than this: there would be no room for a punch.</summary>
    private const float MinPunchDistance = 1.1f;

    /// <summary>The chance that the bot steps back for a moment after an attack.</summary>
    private const float RetreatChance = 0.35f;

    /// <summary>How much the interval between two attacks varies. Without it, similar bots would punch at the same time and block each other's fists.</summary>
    private const float IntervalVariation = 0.25f;

    /// <summary>A fight counts as a new one if the bot could have attacked for more than these seconds, but didn't.</summary>
    private const float MinPauseBetweenFights = 0.3f;

    private double _nextAttack;
    private double _retreatEnd;

    public override EBehavior ID => EBehavior.Beat;

    public override void OnEnter()
    {
        base.OnEnter();
        // Two bots come within reach of each other at the same time, but shouldn't both attack at once.
        if (Now - _nextAttack > MinPauseBetweenFights && Target.player.Alive() is { IsAI: true })
        {
            _nextAttack = Now + config.attackStateConfig.beatInterval * Random.value;
        }
    }

    public override void OnUpdate()
    {
        if (Target.player.Alive() is not { } enemy)
        {
            return;
        }
        var offset = enemy.hipRig.position - Hip;
        if (!IsWithin(offset, PunchReach, PunchReach))
        {
            AISystem.SwitchState(EBehavior.Chase, force: false);
            return;
        }
        if (Combat.HoldsGun)
        {
            AISystem.SwitchState(EBehavior.Shoot, force: true);
            return;
        }
        var side = offset.z > 0 ? 1 : -1;
        Combat.AimAt(enemy.rigTorso.position);
        var direction = Now < _retreatEnd ? -side
            : Math.Abs(offset.z) > MinPunchDistance ? side
            : 0;
        Movement.Walk(direction);
        if (Now >= _nextAttack)
        {
            _nextAttack = Now + config.attackStateConfig.beatInterval * Random.Range(1 - IntervalVariation, 1 + IntervalVariation);
            Attack();
        }
    }

    private void Attack()
    {
        // Hops are configured per second; this is the chance at each attack.
        if (Random.value < config.skill.hops * config.attackStateConfig.beatInterval)
        {
            Movement.Jump();
        }
        Combat.Attack();
        if (Random.value < RetreatChance)
        {
            _retreatEnd = Now + Random.Range(0.2f, 0.5f);
        }
    }
}
