using Client.Data;
using Client.Player;

namespace Client.Ai;

/// <summary>Shoots at an enemy, with single shots or in bursts, and throws the empty gun at them.</summary>
public sealed class AIBehaviorShoot(PlayerRootScript self, AISystem system) : AIBehaviorSearch(self, system)
{
    private const float MaxSeconds = 5;

    /// <summary>If the last shot or burst began within this time before the behavior starts, the seconds already waited count toward the first delay.</summary>
    private const float RecentShotSeconds = 0.5f;

    private const float FirstShotDelay = 0.1f;

    /// <summary>The range of distances at which guns work best.</summary>
    private const float MinDistance = 3;
    private const float MaxDistance = 9;

    private double _nextMoveChange;
    private int _moveDirection;
    private float _secondsWaited;
    private float _shootInterval;
    private double _lastShotOrBurstTime;
    private int _burstShotsLeft;
    private Vector3 _aimOffset;

    public override EBehavior ID => EBehavior.Shoot;

    /// <summary>Any other behavior may replace this one after some seconds, or when the gun is empty.</summary>
    public override bool IsStatifySwitch => ActiveTime > MaxSeconds || IsEmpty;

    private bool IsEmpty => !Combat.HoldsGun || Combat.ShotsLeft < 1;

    private ConfigAI.CAttackBehavior AttackConfig => config.attackStateConfig;

    public override void OnEnter()
    {
        base.OnEnter();
        _burstShotsLeft = 0;
        _shootInterval = FirstShotDelay;
        if (Now - _lastShotOrBurstTime > RecentShotSeconds)
        {
            _secondsWaited = 0;
        }
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (!Combat.HoldsGun)
        {
            AISystem.SwitchState(EBehavior.Beat, force: true);
            return;
        }
        if (Target.player.Alive() is not { } enemy)
        {
            return;
        }
        Combat.AimAt(enemy.rigTorso.position + _aimOffset);
        Dodge(enemy.hipRig.position.z - Hip.z);
        if (!Perception.IsShotSafe)
        {
            return;
        }
        if (_burstShotsLeft > 0)
        {
            ContinueBurst();
            return;
        }
        _secondsWaited += Time.deltaTime;
        if (_secondsWaited < _shootInterval)
        {
            return;
        }
        _lastShotOrBurstTime = Now;
        _aimOffset = new Vector3(0, AttackConfig.aimRange.GetRandom() * (Random.Range(0, 2) * 2 - 1), 0);
        if (Combat.HoldsAutomatic)
        {
            // At least one shot, even if the configuration allows bursts of zero.
            _burstShotsLeft = Math.Max(1, AttackConfig.mulitBulletRange.GetRandomInt());
            return;
        }
        StartShotInterval(AttackConfig.singleShootRange);
        Shoot();
    }

    /// <summary>Moves back and forth, keeps some distance, and hops, since a bot that stands still gets hit.</summary>
    private void Dodge(float enemyOffset)
    {
        if (Now > _nextMoveChange)
        {
            _nextMoveChange = Now + Random.Range(0.2f, 0.8f);
            var away = enemyOffset > 0 ? -1 : 1;
            _moveDirection = Math.Abs(enemyOffset) switch
            {
                < MinDistance => away,
                > MaxDistance => -away,
                _ => Random.Range(-1, 2),
            };
            if (Random.value < config.skill.hops * 0.5f)
            {
                Movement.Jump();
            }
        }
        Movement.Walk(_moveDirection);
    }

    private void ContinueBurst()
    {
        if (Shoot() && --_burstShotsLeft == 0)
        {
            StartShotInterval(AttackConfig.multiShootRange);
        }
    }

    private void StartShotInterval(ConfigAI.RangeF length) => (_secondsWaited, _shootInterval) = (0, length.GetRandom());

    private bool Shoot()
    {
        if (Combat.ShotsLeft > 0)
        {
            return Combat.Attack();
        }
        // The throw ends a burst.
        _burstShotsLeft = 1;
        Combat.Throw();
        AISystem.SwitchState(EBehavior.Beat, force: true);
        return true;
    }
}
