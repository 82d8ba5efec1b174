using Client.Match;
using Client.Player;

namespace Client.Ai;

/// <summary>Fights the machine boss together with the others: with a gun, shooting past them, or with a melee weapon, as high as it can jump.</summary>
public sealed class AIBehaviorStorm(PlayerRootScript self, AISystem system) : AAIBehavior(self, system)
{
    /// <summary>Each bot has its own place below the machine, by its seat, so that nobody stands in the others' way.</summary>
    private const float Nearest = 1.7f;
    private const float Apart = 3;
    private const float Roam = 1;

    /// <summary>The factor by which bots move closer together so that all can reach the machine.</summary>
    private const float Crowd = 0.33f;

    /// <summary>The distance between two bots at which all of them are safe from its beams.</summary>
    private const float Shelter = 1;

    /// <summary>The distance at which melee weapons reach the machine, and fists where it hangs no higher, as in some players' maps.</summary>
    private const float Reach = 5;

    /// <summary>Seconds between two shots, the same for all bots: a newcomer's teammates are beginners, but the machine is just as strong for them.</summary>
    private const float ShortestPause = 0.5f;
    private const float LongestPause = 1;

    private double _nextShot;
    private double _turns;
    private float _aside;

    public override EBehavior ID => EBehavior.Storm;

    public override bool IsStatifySwitch => BotPerception.Machine is null;

    /// <summary>False for bombs, which would fall on those below.</summary>
    private bool HoldsGun => Arms.HoldsGun && !Arms.HoldsBombs;

    private float Place => (Nearest + Apart * ((Self.info.id_in_room - 1) / 2)) * (Self.info.id_in_room % 2 == 0 ? 1 : -1);

    /// <summary>The bots stand there in the order in which they come, so that none has to get past another.</summary>
    private float PlaceInShelter
    {
        get
        {
            var place = 0f;
            foreach (var other in GameMgr.ins!.Players.Alive)
            {
                place += other == null ? 0 : Shelter / 2 * Math.Sign(Hip.z - other.hipRig.position.z);
            }
            return place;
        }
    }

    public override void OnUpdate()
    {
        if (BotPerception.Machine is not { } boss)
        {
            AISystem.SwitchState(EBehavior.Idle, false);
            return;
        }
        var way = boss.transform.position - Hip;
        Arms.AimAt(boss.transform.position);
        if (boss.FindBombNear(Hip) is { } bomb)
        {
            Movement.Walk(Hip.z > bomb ? 1 : -1);
        }
        else if (boss.IsUsingBeams)
        {
            Movement.GoTo(Hip + new Vector3(0, 0, way.z + PlaceInShelter));
        }
        else if (!Arms.HoldsWeapon && Perception.SearchNearestWeapon() is { } weapon)
        {
            if (!Movement.GoTo(weapon.position))
            {
                Perception.GiveUp(weapon);
            }
        }
        else if (!Arms.HoldsGun && (Arms.HoldsWeapon || way.y < Reach))
        {
            Swing(way);
        }
        else
        {
            Wander(way.z + Place);
        }
        if (HoldsGun)
        {
            Shoot();
        }
    }

    private void Wander(float way)
    {
        if (Now > _turns)
        {
            (_turns, _aside) = (Now + Random.Range(0.3f, 1f), Random.Range(-Roam, Roam));
        }
        Movement.GoTo(Hip + new Vector3(0, 0, way + _aside));
        // Bombs explode on the machine when they are thrown. Here the others are far enough away.
        if (Arms.HoldsBombs && Math.Abs(way) < Roam && Perception.HasFreeShot)
        {
            Arms.Throw();
        }
    }

    /// <summary>Shoots, or drops an empty gun: thrown at the machine, it would fall on those below.</summary>
    private void Shoot()
    {
        if (Arms.Shots < 1)
        {
            Arms.Drop();
        }
        else if (Now > _nextShot && Perception.HasFreeShot && Arms.Attack() && !Arms.IsAutomatic)
        {
            _nextShot = Now + Random.Range(ShortestPause, LongestPause);
        }
    }

    private void Swing(Vector3 way)
    {
        if (!Movement.GoTo(Hip + new Vector3(0, 0, way.z + Crowd * Place)))
        {
            Movement.Hop();
        }
        if (way.magnitude < Reach)
        {
            Arms.Attack();
        }
    }
}
