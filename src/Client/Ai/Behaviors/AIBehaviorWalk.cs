/*
 * Gets a bot moving again by hopping for 0.3 seconds and then running sideways. OnEnter stores the
 * start position and side that OnUpdate works with. Chase follows after 1.5 seconds, or sooner if
 * the height has changed by 3.
 */
using Client.Player;

namespace Client.Ai;

/// <summary>Frees a stuck bot: it hops, then runs a little to a random side, and then chases its target again.</summary>
public sealed class AIBehaviorWalk(PlayerRootScript self, AISystem system) : AAIBehavior(self, system)
{
    private const float MaxSeconds = 1.5f;
    private const float HopSeconds = 0.3f;
    private const float MaxHeightChange = 3;
    private const float Near = 2;

    private Vector3 _enterPos;
    private int _direction;

    public override EBehavior ID => EBehavior.Walk;

    public override void OnEnter()
    {
        base.OnEnter();
        _enterPos = Hip;
        // Range yields 0 or 1, which becomes -1 or 1.
        _direction = Random.Range(0, 2) * 2 - 1;
    }

    public override void OnUpdate()
    {
        if (Target.player.Alive() is { } enemy && IsWithin(enemy.hipRig.position - Hip, Near, Near))
        {
            AISystem.SwitchState(EBehavior.Idle, force: false);
            return;
        }
        if (ActiveTime < HopSeconds)
        {
            Movement.Hop();
        }
        else if (!Movement.Run(_direction, null))
        {
            // A refused run turns the bot around for the next frame.
            _direction = -_direction;
        }
        if (ActiveTime > MaxSeconds || Math.Abs(Hip.y - _enterPos.y) >= MaxHeightChange)
        {
            AISystem.SwitchState(EBehavior.Chase, force: true);
        }
    }
}
