using Client.Player;

namespace Client.Ai;

/// <summary>Fights the great machine: with a gun from where he stands, otherwise with his fists, as high as he can jump.</summary>
public sealed class AIBehaviorStorm(PlayerRootScript self, AISystem system) : AAIBehavior(self, system)
{
    /// <summary>From the side one sees its attacks coming.</summary>
    private const float Distance = 6;
    private const float Near = 3;
    private const float Reach = 4.2f;

    private float _nextShot;
    private float _turns;
    private int _step;

    public override EBehavior ID => EBehavior.Storm;

    public override bool IsStatifySwitch => Senses.Machine is null;

    public override void OnUpdate()
    {
        if (Senses.Machine is not { } boss)
        {
            AISystem.SwitchState(EBehavior.Idle, false);
            return;
        }
        var way = boss.transform.position - Hip;
        Arms.AimAt(boss.transform.position);
        if (Arms.HoldsGun)
        {
            Shoot(way);
        }
        else if (Arms.HoldsWeapon || Senses.SearchNearestWeapon() is not { } weapon)
        {
            Beat(way);
        }
        else if (!Pilot.GoTo(weapon.position))
        {
            Senses.GiveUp(weapon);
        }
    }

    private void Shoot(Vector3 way)
    {
        if (Now > _turns)
        {
            _turns = Now + Random.Range(0.3f, 1f);
            _step = Math.Abs(way.z) switch
            {
                < Near => -Math.Sign(way.z),
                > Distance => Math.Sign(way.z),
                _ => Random.Range(-1, 2),
            };
        }
        Pilot.Walk(_step);
        if (Arms.Shots < 1)
        {
            Arms.Throw();
        }
        else if (Now > _nextShot && Arms.Attack() && !Arms.IsAutomatic)
        {
            _nextShot = Now + config.attackStateConfig.singleShootRange.Draw();
        }
    }

    private void Beat(Vector3 way)
    {
        if (way.magnitude < Reach)
        {
            Pilot.Hop();
            Arms.Attack();
        }
        else if (!Pilot.GoTo(Hip + way))
        {
            Pilot.Walk(Math.Sign(way.z));
            Pilot.Jump();
        }
    }
}
