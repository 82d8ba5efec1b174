/*
 * Keeps an idle bot busy with one leaf behavior at a time, from a set built in the constructor.
 * OnEnter picks a leaf at random; OnUpdate runs it and draws again whenever the interval has
 * passed. A leaf can itself ask AISystem for another behavior, so idling may also end from within.
 */
using Client.Player;

namespace Client.Ai;

/// <summary>Passes the time with one pastime after another: looks around, runs a little, or punches the air, until another behavior takes over.</summary>
public sealed class AIBehaviorIdle : AAIBehavior
{
    private const float PastimeInterval = 3;

    private readonly AAIBehavior[] _behaviors;
    private AAIBehavior _leaf;
    private float _elapsedTime;

    public AIBehaviorIdle(PlayerRootScript self, AISystem system) : base(self, system)
    {
        _behaviors =
        [
            new IdleLeafIdle(self, system),
            new IdleLeafRun(self, system, EBehavior.LeafRunR),
            new IdleLeafRun(self, system, EBehavior.LeafRunL),
            new IdleLeafAttack(self, system, EBehavior.LeafAttackL),
            new IdleLeafAttack(self, system, EBehavior.LeafAttackR),
        ];
        // StartRandomLeaf reads _leaf.ID, so a leaf must be set before the first OnEnter.
        _leaf = _behaviors[0];
    }

    public override EBehavior ID => EBehavior.Idle;

    public override float Duration => config.idleStateConfig.duration;

    /// <summary>
    /// Both must agree: the idle duration has passed, and the current leaf lets itself be replaced.
    /// </summary>
    public override bool IsStatifySwitch => base.IsStatifySwitch && _leaf.IsStatifySwitch;

    public override void OnEnter()
    {
        base.OnEnter();
        AISystem.Hesitate();
        StartRandomLeaf();
        _elapsedTime = 0;
    }

    public override void OnUpdate()
    {
        _leaf.OnUpdate();
        _elapsedTime += Time.deltaTime;
        if (_elapsedTime >= PastimeInterval)
        {
            _elapsedTime = 0;
            StartRandomLeaf();
            // Lets the bot show an emote.
            AIManager.IdleTimeOut(Self.info.luuid);
        }
    }

    /// <summary>The pastime (a "leaf") for a random number from 1 to 15.</summary>
    internal static EBehavior GetLeafForRoll(int roll) => roll switch
    {
        <= 2 => EBehavior.LeafIdle,
        <= 5 => EBehavior.LeafRunL,
        <= 9 => EBehavior.LeafRunR,
        <= 12 => EBehavior.LeafAttackL,
        _ => EBehavior.LeafAttackR,
    };

    private void StartRandomLeaf()
    {
        // The upper bound is exclusive, so rolls run from 1 to 15; a 7 gives LeafRunR.
        var next = GetLeafForRoll(Random.Range(1, 16));
        // A leaf drawn twice in a row runs on without OnExit or OnEnter, so its ActiveTime isn't
        // reset.
        if (next != _leaf.ID)
        {
            _leaf.OnExit();
            _leaf = Array.Find(_behaviors, leaf => leaf.ID == next)!;
            _leaf.OnEnter();
        }
    }
}
