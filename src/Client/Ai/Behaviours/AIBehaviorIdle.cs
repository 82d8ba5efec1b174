/*
 * Fills a bot's idle time by delegating each frame to one of several leaf behaviors. The leaves
 * live as long as this object and are reused, so switching means OnExit on the old one and OnEnter
 * on the new. A new draw happens on entry and after every FixedTime seconds.
 */
using Client.Player;

namespace Client.Ai;

/// <summary>Has nothing to do: looks about, runs a little, or shadow-boxes, until it has an idea.</summary>
public sealed class AIBehaviorIdle : AAIBehavior
{
    private const float FixedTime = 3;

    private readonly AAIBehavior[] _behaviors;
    private AAIBehavior _leaf;
    private float _elapseTime;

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
        _leaf = _behaviors[0];
    }

    public override EBehavior ID => EBehavior.Idle;

    public override float Duration => config.idleStateConfig.duration;

    /// <summary>
    /// A leaf that isn't done holds the bot here even after the idle duration has passed.
    /// </summary>
    public override bool IsStatifySwitch => base.IsStatifySwitch && _leaf.IsStatifySwitch;

    public override void OnEnter()
    {
        base.OnEnter();
        AISystem.Hesitate();
        StartRandomLeaf();
        _elapseTime = 0;
    }

    public override void OnUpdate()
    {
        // The leaf may call SwitchState in here; the timer code below still runs in the same
        // frame.
        _leaf.OnUpdate();
        _elapseTime += Time.deltaTime;
        if (_elapseTime >= FixedTime)
        {
            _elapseTime = 0;
            StartRandomLeaf();
            AIManager.IdleTimeOut(Self.info.luuid);
        }
    }

    /// <summary>How often the bot does what, of 15 times.</summary>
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
        var next = GetLeafForRoll(Random.Range(1, 16));
        if (next != _leaf.ID)
        {
            _leaf.OnExit();
            // The array must hold a leaf for every ID that GetLeafForRoll returns, or Find gives
            // null and OnEnter throws.
            _leaf = Array.Find(_behaviors, leaf => leaf.ID == next)!;
            _leaf.OnEnter();
        }
    }
}
