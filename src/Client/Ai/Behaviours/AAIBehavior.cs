using Client.Data;
using Client.Player;

namespace Client.Ai;

/// <summary>One of the things that a bot does. Whichever has its turn runs once in each frame.</summary>
public abstract class AAIBehavior(PlayerRootScript self, AISystem system)
{
    private const float ArmLength = 1.3f;

    /// <summary>When it was entered last.</summary>
    private double _enterTime;

    public abstract EBehavior ID { get; }

    /// <summary>After so many seconds it has had its time.</summary>
    public virtual float Duration => 0;

    public virtual TargetData Target => new(Senses.FindAttack());

    /// <summary>It gives way to any other.</summary>
    public virtual bool IsStatifySwitch => ActiveTime >= Duration;

    protected AISystem AISystem => system;

    protected PlayerRootScript Self => self;

    protected ConfigAI.ConfigAIMainfest config => system.Config;

    protected Senses Senses => system.Senses;

    protected Pilot Pilot => system.Pilot;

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

    /// <summary>For those who have something else to do.</summary>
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
