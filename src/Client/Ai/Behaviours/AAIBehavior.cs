using Client.Data;
using Client.Player;

namespace Client.Ai;

/// <summary>One of a bot's behaviours. The current one runs once per frame.</summary>
public abstract class AAIBehavior(PlayerRootScript self, AISystem system)
{
    private const float ArmLength = 1.3f;

    /// <summary>When the behaviour last began.</summary>
    private double _enterTime;

    public abstract EBehavior ID { get; }

    /// <summary>Seconds after which the behaviour has had its time.</summary>
    public virtual float Duration => 0;

    public virtual TargetData Target => new(Perception.FindAttack());

    /// <summary>True if any other behaviour may replace this one.</summary>
    public virtual bool IsStatifySwitch => ActiveTime >= Duration;

    protected AISystem AISystem => system;

    protected PlayerRootScript Self => self;

    protected ConfigAI.ConfigAIMainfest config => system.Config;

    protected BotPerception Perception => system.Perception;

    protected BotMovement Movement => system.Movement;

    protected Arms Arms => system.Arms;

    protected float ActiveTime => (float)(Now - _enterTime);

    protected Vector3 Hip => self.hipRig.position;

    protected double Now => system.Now;

    public virtual void OnEnter() => _enterTime = Now;

    public virtual void OnExit()
    {
    }

    public virtual void OnUpdate()
    {
    }

    /// <summary>For behaviours with another aim: attacks an enemy who comes within reach.</summary>
    protected void HitWhoeverIsClose()
    {
        if (Target.player.Alive() is { } enemy && IsWithin(enemy.hipRig.position - Hip, ArmLength, ArmLength))
        {
            Arms.AimAt(enemy.rigTorso.position);
            Arms.Attack();
        }
    }

    protected static bool IsWithin(Vector3 way, float y, float z) => Math.Abs(way.y) <= y && Math.Abs(way.z) <= z;
}
