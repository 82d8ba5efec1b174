/*
 * Steers an AI character along z. FixedUpdate counts down to the next HaveIdea, which picks a
 * direction from the prize's position and may jump or attack. The direction stays in _way, so the
 * steps in between keep walking by it. Awake sets _me, so it must have run before HasLeft is
 * asked.
 */
using Client.Player;

namespace Client.Ui;

/// <summary>A fighter on the title screen, which runs after the prize, jumps around it and hits whoever is in the way.</summary>
internal sealed class Quarreler : ScriptBehaviour
{
    private const float Near = 2.2f;
    private const float Edge = 7;
    private const float SkyHeight = 4;

    /// <summary>Seconds that a beaten fighter lies about.</summary>
    private const float Rest = 1.5f;

    private PlayerRootScript _me = null!;
    private float _nextIdea;
    private float _way;

    public int Seat { get; set; }

    public Func<Transform?> Prize { get; set; } = static () => null;

    public bool HasLeft(float abyss) => _me.hipRig.position.y < abyss || _me.health.timeForDeath > Rest;

    protected override void Awake()
    {
        _me = GetComponent<PlayerRootScript>()!;
        _me.IsAI = true;
    }

    protected override void FixedUpdate()
    {
        if (_me.info.isNotAlive || _me.physics.posture.isLimp)
        {
            return;
        }
        // Starts at 0, so the first step on which the fighter can act already brings an idea.
        _nextIdea -= Time.deltaTime;
        if (_nextIdea < 0)
        {
            _nextIdea = Random.Range(0.25f, 0.9f);
            HaveIdea();
        }
        var place = _me.hipRig.position.z;
        // Overwrites the stored direction, not just this step's move: at 7.3 it becomes -1, and
        // the fighter keeps walking inwards until the next idea.
        _way = MathF.Abs(place) > Edge ? -MathF.Sign(place) : _way;
        if (_way != 0)
        {
            _me.Move(_way);
        }
    }

    private void HaveIdea()
    {
        var prize = Prize();
        if (prize == null || prize.position.y > SkyHeight)
        {
            // The integer overload excludes its upper bound: -1, 0 or 1, where 0 skips Move.
            _way = Random.Range(-1, 2);
            return;
        }
        var distance = prize.position.z - _me.hipRig.position.z;
        var isNear = MathF.Abs(distance) < Near;
        _way = isNear ? Random.Range(-1, 2) : MathF.Sign(distance);
        if (Random.value < (isNear ? 0.4f : 0.15f))
        {
            _me.Jump(false, false);
        }
        if (isNear && Random.value < 0.5f)
        {
            _me.aimTargetTransform!.rotation = Aiming.FromDirection(-distance, prize.position.y - _me.hipRig.position.y);
            _me.aggress.Attack();
        }
    }
}
