/*
 * Drives a fighter without a player. FixedUpdate stops early while the fighter is dead, limp or
 * without a living opponent; otherwise it turns the aim towards the one from FindNearest and moves
 * or hits, depending on the distance. Awake needs a PlayerRootScript on the same object and marks
 * it as AI.
 */
using CharacterLoop;
using Client.Player;

namespace Client.Playground;

/// <summary>Runs at whoever is nearest and hits them, and jumps now and then.</summary>
internal sealed class Hothead : ScriptBehaviour
{
    private const float Reach = 1.6f;

    private PlayerRootScript _me = null!;
    private float _pause;

    protected override void Awake()
    {
        _me = GetComponent<PlayerRootScript>()!;
        _me.IsAI = true;
    }

    protected override void FixedUpdate()
    {
        _pause -= Time.deltaTime;
        if (_me.info.isNotAlive || _me.physics.posture.isLimp || FindNearest() is not { } other)
        {
            return;
        }
        var way = other.rigTorso.position - _me.rigTorso.position;
        way.x = 0;
        _me.aimTargetTransform!.rotation = Aiming.FromDirection(-way.z, way.y);
        if (way.magnitude > Reach)
        {
            _me.Move(MathF.Sign(way.z));
        }
        else if (_pause < 0)
        {
            _me.aggress.Attack();
            // The pause also runs down out of reach, so a fighter that has just caught up can
            // often hit at once.
            _pause = Random.Range(0.3f, 0.9f);
        }
        // Rolled once per step, so a jump comes about every 167 steps on average (1 / 0.006),
        // whether running or hitting.
        if (Random.value < 0.006f)
        {
            _me.Jump(false, false);
        }
    }

    private PlayerRootScript? FindNearest()
    {
        PlayerRootScript? nearest = null;
        var least = float.PositiveInfinity;
        for (var i = 0; i < EntityMgr.ins.list.Count; i++)
        {
            var other = EntityMgr.ins.list[i].controller;
            var distance = (other.rigTorso.position - _me.rigTorso.position).sqrMagnitude;
            if (other != _me && !other.info.isNotAlive && distance < least)
            {
                (nearest, least) = (other, distance);
            }
        }
        return nearest;
    }
}
