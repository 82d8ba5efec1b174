using Client.Player;

namespace Client.Ai;

/// <summary>Has nothing to do: looks about, runs a little, or boxes with his shadow, until he has an idea.</summary>
public sealed class AIBehaviorIdle : AAIBehavior
{
    private const float m_FixedTime = 3;

    private readonly AAIBehavior[] m_Behaviors;
    private AAIBehavior _leaf;
    private float m_ElapseTime;

    public AIBehaviorIdle(PlayerRootScript self, AISystem system) : base(self, system)
    {
        m_Behaviors =
        [
            new IdleLeafIdle(self, system),
            new IdleLeafRun(self, system, EBehavior.LeafRunR),
            new IdleLeafRun(self, system, EBehavior.LeafRunL),
            new IdleLeafAttack(self, system, EBehavior.LeafAttackL),
            new IdleLeafAttack(self, system, EBehavior.LeafAttackR),
        ];
        _leaf = m_Behaviors[0];
    }

    public override EBehavior ID => EBehavior.Idle;

    public override float Duration => config.idleStateConfig.duration;

    public override bool IsStatifySwitch => base.IsStatifySwitch && _leaf.IsStatifySwitch;

    public override void OnEnter()
    {
        base.OnEnter();
        AISystem.Hesitate();
        PickLeaf();
        m_ElapseTime = 0;
    }

    public override void OnUpdate()
    {
        _leaf.OnUpdate();
        m_ElapseTime += Time.deltaTime;
        if (m_ElapseTime >= m_FixedTime)
        {
            m_ElapseTime = 0;
            PickLeaf();
            AIManager.IdleTimeOut(Self.info.luuid);
        }
    }

    /// <summary>How often he does what, of 15 times.</summary>
    internal static EBehavior LeafFor(int draw) => draw switch
    {
        <= 2 => EBehavior.LeafIdle,
        <= 5 => EBehavior.LeafRunL,
        <= 9 => EBehavior.LeafRunR,
        <= 12 => EBehavior.LeafAttackL,
        _ => EBehavior.LeafAttackR,
    };

    private void PickLeaf()
    {
        var next = LeafFor(Random.Range(1, 16));
        if (next != _leaf.ID)
        {
            _leaf.OnExit();
            _leaf = Array.Find(m_Behaviors, leaf => leaf.ID == next)!;
            _leaf.OnEnter();
        }
    }
}
