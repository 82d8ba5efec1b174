using Client.Data;
using Client.Player;

namespace Client.Ai;

/// <summary>Shoots at an enemy, with single shots or in bursts, and throws the empty gun at them.</summary>
public sealed class AIBehaviorShoot(PlayerRootScript self, AISystem system) : AIBehaviorSearch(self, system)
{
    private const float LongestTime = 5;

    /// <summary>After a shorter absence, in seconds, the pause between two shots continues.</summary>
    private const float ShortAbsence = 0.5f;

    private const float FirstPause = 0.1f;

    /// <summary>Guns are best at a distance between these two.</summary>
    private const float NearBy = 3;
    private const float FarAway = 9;

    private double _nextStep;
    private int _step;
    private float _pausedFor;
    private float _shootInterval;
    private double _histroyTime;
    private int _shotsLeft;
    private Vector3 _aimPoint;

    public override EBehavior ID => EBehavior.Shoot;

    public override bool IsStatifySwitch => ActiveTime > LongestTime || IsEmpty;

    private bool IsEmpty => !Arms.HoldsGun || Arms.Shots < 1;

    private ConfigAI.CAttackBehavior Pace => config.attackStateConfig;

    public override void OnEnter()
    {
        base.OnEnter();
        _shotsLeft = 0;
        _shootInterval = FirstPause;
        if (Now - _histroyTime > ShortAbsence)
        {
            _pausedFor = 0;
        }
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (!Arms.HoldsGun)
        {
            AISystem.SwitchState(EBehavior.Beat, true);
            return;
        }
        if (Target.player.Alive() is not { } enemy)
        {
            return;
        }
        Arms.AimAt(enemy.rigTorso.position + _aimPoint);
        Dodge(enemy.hipRig.position.z - Hip.z);
        if (!Perception.HasFreeShot)
        {
            return;
        }
        if (_shotsLeft > 0)
        {
            Burst();
            return;
        }
        _pausedFor += Time.deltaTime;
        if (_pausedFor < _shootInterval)
        {
            return;
        }
        _histroyTime = Now;
        _aimPoint = new Vector3(0, Pace.aimRange.Draw() * (Random.Range(0, 2) * 2 - 1), 0);
        if (Arms.IsAutomatic)
        {
            // At least one shot, even if the configuration allows bursts of none.
            _shotsLeft = Math.Max(1, Pace.mulitBulletRange.GetRandomInt());
            return;
        }
        Pause(Pace.singleShootRange);
        Shoot();
    }

    /// <summary>Moves to and fro, keeps some distance, and hops, since a bot that stands still gets hit.</summary>
    private void Dodge(float way)
    {
        if (Now > _nextStep)
        {
            _nextStep = Now + Random.Range(0.2f, 0.8f);
            var away = way > 0 ? -1 : 1;
            _step = Math.Abs(way) switch
            {
                < NearBy => away,
                > FarAway => -away,
                _ => Random.Range(-1, 2),
            };
            if (Random.value < config.skill.hops * 0.5f)
            {
                Movement.Jump();
            }
        }
        Movement.Walk(_step);
    }

    private void Burst()
    {
        if (Shoot() && --_shotsLeft == 0)
        {
            Pause(Pace.multiShootRange);
        }
    }

    private void Pause(ConfigAI.RangeF length) => (_pausedFor, _shootInterval) = (0, length.Draw());

    private bool Shoot()
    {
        if (Arms.Shots > 0)
        {
            return Arms.Attack();
        }
        _shotsLeft = 1;
        Arms.Throw();
        AISystem.SwitchState(EBehavior.Beat, true);
        return true;
    }
}
