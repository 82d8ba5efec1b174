using Client.Player;

namespace Client.Ai;

/// <summary>Fights the great machine: with a gun from a distance, otherwise with fists, as high as it can jump.</summary>
public sealed class AIBehaviorStorm(PlayerRootScript self, AISystem system) : AAIBehavior(self, system)
{
    /// <summary>Each bot has its own place beside the machine, by its seat, so that nobody shoots at the others.</summary>
    private const float Nearest = 3;
    private const float Apart = 1.5f;
    private const float Roam = 1;
    private const float Shelter = 1.2f;
    private const float Reach = 4.2f;

    private double _nextShot;
    private double _turns;
    private int _step;

    public override EBehavior ID => EBehavior.Storm;

    public override bool IsStatifySwitch => Senses.Machine is null;

    private float Place => (Nearest + Apart * (Self.info.id_in_room / 2)) * (Self.info.id_in_room % 2 == 0 ? 1 : -1);

    public override void OnUpdate()
    {
        if (Senses.Machine is not { } boss)
        {
            AISystem.SwitchState(EBehavior.Idle, false);
            return;
        }
        var way = boss.transform.position - Hip;
        Arms.AimAt(boss.transform.position);
        if (boss.BombAt(Hip) is { } bomb)
        {
            Pilot.Walk(Hip.z > bomb ? 1 : -1);
        }
        else if (boss.IsLightingUp && Math.Abs(way.z) > Shelter)
        {
            Pilot.GoTo(boss.transform.position);
        }
        else if (Arms.HoldsGun)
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
            var away = way.z + (Senses.Machine is { IsLightingUp: true } ? 0 : Place);
            _step = Math.Abs(away) > Roam ? Math.Sign(away) : Random.Range(-1, 2);
        }
        Pilot.Walk(_step);
        if (Arms.Shots < 1)
        {
            Arms.Throw();
        }
        else if (Now > _nextShot && !Senses.HasFriendInWay(Hip + way, true) && Arms.Attack() && !Arms.IsAutomatic)
        {
            _nextShot = Now + config.attackStateConfig.singleShootRange.Draw();
        }
    }

    private void Beat(Vector3 way)
    {
        if (way.magnitude < Reach)
        {
            Pilot.Hop();
            if (!Senses.HasFriendInWay(Hip + way, false))
            {
                Arms.Attack();
            }
        }
        else if (!Pilot.GoTo(Hip + way))
        {
            Pilot.Walk(Math.Sign(way.z));
            Pilot.Jump();
        }
    }
}
