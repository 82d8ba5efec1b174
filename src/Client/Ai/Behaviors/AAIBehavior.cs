using Client.Data;
using Client.Player;

namespace Client.Ai;

/// <summary>One of a bot's behaviors. The current one runs once per frame.</summary>
public abstract class AAIBehavior(PlayerRootScript self, AISystem system)
{
    private const float ArmLength = 1.3f;

    /// <summary>The time of the behavior's last start.</summary>
    private double _startTime;

    public abstract EBehavior ID { get; }

    /// <summary>Seconds after which any other behavior may replace this one.</summary>
    public virtual float Duration => 0;

    /// <summary>By default the enemy that the bot fights.</summary>
    public virtual TargetData Target => new(Perception.FindAttack());

    /// <summary>True if any other behavior may replace this one.</summary>
    public virtual bool IsStatifySwitch => ActiveTime >= Duration;

    protected AISystem AISystem => system;

    protected PlayerRootScript Self => self;

    protected ConfigAI.ConfigAIMainfest config => system.Config;

    protected BotPerception Perception => system.Perception;

    protected BotMovement Movement => system.Movement;

    protected BotCombat Combat => system.Combat;

    protected float ActiveTime => (float)(Now - _startTime);

    protected Vector3 Hip => self.hipRig.position;

    protected double Now => system.Now;

    public virtual void OnEnter() => _startTime = Now;

    public virtual void OnExit()
    {
    }

    public virtual void OnUpdate()
    {
    }

    /// <summary>Attacks the enemy that the bot fights, if it is within reach; for behaviors with another goal.</summary>
    protected void AttackEnemyInReach()
    {
        if (Target.player.Alive() is { } enemy && IsWithin(enemy.hipRig.position - Hip, ArmLength, ArmLength))
        {
            Combat.AimAt(enemy.rigTorso.position);
            Combat.Attack();
        }
    }

    protected static bool IsWithin(Vector3 offset, float y, float z) => Math.Abs(offset.y) <= y && Math.Abs(offset.z) <= z;
}
