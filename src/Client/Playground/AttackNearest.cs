/*
 * Steers a computer-controlled fighter: each FixedUpdate asks FindNearest for the closest living
 * opponent, aims at it, then walks closer or attacks. Awake needs a PlayerRootScript on the same
 * object. The delay between attacks keeps running down while the fighter is limp or has no
 * opponent.
 */
using CharacterLoop;
using Client.Player;

namespace Client.Playground;

/// <summary>Runs at the nearest fighter and attacks, and jumps now and then.</summary>
internal sealed class AttackNearest : ScriptBehaviour
{
    private const float AttackDistance = 1.6f;

    private PlayerRootScript _fighter = null!;
    private float _attackDelay;

    protected override void Awake()
    {
        _fighter = GetComponent<PlayerRootScript>()!;
        _fighter.IsAI = true;
    }

    protected override void FixedUpdate()
    {
        _attackDelay -= Time.deltaTime;
        if (_fighter.info.isNotAlive || _fighter.physics.posture.isLimp || FindNearest() is not { } other)
        {
            return;
        }
        var offset = other.rigTorso.position - _fighter.rigTorso.position;
        // Movement happens in the y-z plane, so depth must not count as distance. Larger z lies to
        // the left, so aiming gets z negated, while Move gets its plain sign.
        offset.x = 0;
        _fighter.aimTargetTransform!.rotation = Aiming.FromDirection(-offset.z, offset.y);
        if (offset.magnitude > AttackDistance)
        {
            _fighter.Move(MathF.Sign(offset.z));
        }
        else if (_attackDelay < 0)
        {
            _fighter.aggress.Attack();
            _attackDelay = Random.Range(0.3f, 0.9f);
        }
        if (Random.value < 0.006f)
        {
            _fighter.Jump(false, false);
        }
    }

    private PlayerRootScript? FindNearest()
    {
        PlayerRootScript? nearest = null;
        // Infinity lets the first living opponent win; a tie keeps the earlier one, and null means
        // nobody else is alive.
        var minDistance = float.PositiveInfinity;
        for (var i = 0; i < EntityMgr.ins.list.Count; i++)
        {
            var other = EntityMgr.ins.list[i].controller;
            var distance = (other.rigTorso.position - _fighter.rigTorso.position).sqrMagnitude;
            if (other != _fighter && !other.info.isNotAlive && distance < minDistance)
            {
                (nearest, minDistance) = (other, distance);
            }
        }
        return nearest;
    }
}
