using Client.Player;

namespace Client.Ai;

/// <summary>Fights with fists or a melee weapon.</summary>
public sealed class AIBehaviorBeat(PlayerRootScript self, AISystem system) : AAIBehavior(self, system)
{
    /// <summary>The distance from which a punch is sure to hit, since it carries the bot forward.</summary>
    private const float PunchReach = 1.7f;

    /// <summary>Nearer than this there is no room for a punch, only for a hug.</summary>
    private const float ArmLength = 1.1f;

    /// <summary>How often the bot steps back after a blow, and waits for an opening.</summary>
    private const float RetreatChance = 0.35f;

    /// <summary>How much the time between two attacks varies. Otherwise similar bots would punch in the same moments, and stop each other's fists.</summary>
    private const float IntervalVariation = 0.25f;

    /// <summary>Seconds beyond the usual pause after which a fight counts as a new one.</summary>
    private const float NewFightDelay = 0.3f;

    private double _nextBeat;
    private double _retreatEnd;

    public override EBehavior ID => EBehavior.Beat;

    public override void OnEnter()
    {
        base.OnEnter();
        // Two bots come within reach of each other in the same moment, but shouldn't both attack in it.
        if (Now - _nextBeat > NewFightDelay && Target.player.Alive() is { IsAI: true })
        {
            _nextBeat = Now + config.attackStateConfig.beatInterval * Random.value;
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
            AISystem.SwitchState(EBehavior.Chase, false);
            return;
        }
        if (Combat.HoldsGun)
        {
            AISystem.SwitchState(EBehavior.Shoot, true);
            return;
        }
        var side = offset.z > 0 ? 1 : -1;
        Combat.AimAt(enemy.rigTorso.position);
        Movement.Walk(Now < _retreatEnd ? -side : Math.Abs(offset.z) > ArmLength ? side : 0);
        if (Now >= _nextBeat)
        {
            _nextBeat = Now + config.attackStateConfig.beatInterval * Random.Range(1 - IntervalVariation, 1 + IntervalVariation);
            Beat();
        }
    }

    private void Beat()
    {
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
