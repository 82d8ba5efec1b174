using Client.Match;
using Client.Player;

namespace Client.Ai;

/// <summary>Fights the machine boss together with the other players: with a gun, but without hitting them, or close up with a melee weapon or fists.</summary>
public sealed class AIBehaviorFightBoss(PlayerRootScript self, AISystem system) : AAIBehavior(self, system)
{
    /// <summary>Each bot has its own position below the machine, by its seat, so that bots don't block each other.</summary>
    private const float FirstSlotOffset = 1.7f;
    private const float SlotSpacing = 3;
    private const float WanderRange = 1;

    /// <summary>The factor by which bots move closer together so that all can reach the machine.</summary>
    private const float MeleeSpacingFactor = 0.33f;

    /// <summary>The distance between bots that shelter from the machine's beams. It is so small that all of them are safe.</summary>
    private const float ShelterSpacing = 1;

    /// <summary>The distance at which melee weapons reach the machine. If it hangs no higher, as in some players' maps, bots also use their fists.</summary>
    private const float Reach = 5;

    /// <summary>Seconds between two single shots, for weak and strong bots alike: a new player's teammates are weak, but the machine isn't.</summary>
    private const float MinShotInterval = 0.5f;
    private const float MaxShotInterval = 1;

    private double _nextShot;
    private double _nextTurn;
    private float _sideOffset;

    public override EBehavior ID => EBehavior.FightBoss;

    /// <summary>Until the machine is destroyed, only a behavior with a higher priority may replace this one.</summary>
    public override bool IsStatifySwitch => BotPerception.MachineBoss is null;

    /// <summary>Whether the bot holds a gun that it can shoot upwards. Bombs would fall on the players below.</summary>
    private bool CanShootAtBoss => Combat.HoldsGun && !Combat.HoldsBombGun;

    private float SlotOffset => (FirstSlotOffset + SlotSpacing * ((Self.info.id_in_room - 1) / 2)) * (Self.info.id_in_room % 2 == 0 ? 1 : -1);

    /// <summary>Where the bot shelters, relative to the machine. Fighters line up in their present order, so that none has to get past another.</summary>
    private float ShelterOffset
    {
        get
        {
            var shelterOffset = 0f;
            foreach (var other in GameMgr.ins!.Players.Alive)
            {
                shelterOffset += other == null ? 0 : ShelterSpacing / 2 * Math.Sign(Hip.z - other.hipRig.position.z);
            }
            return shelterOffset;
        }
    }

    public override void OnUpdate()
    {
        if (BotPerception.MachineBoss is not { } boss)
        {
            AISystem.SwitchState(EBehavior.Idle, false);
            return;
        }
        var offset = boss.transform.position - Hip;
        Combat.AimAt(boss.transform.position);
        if (boss.FindBombNear(Hip) is { } bombZ)
        {
            Movement.Walk(Hip.z > bombZ ? 1 : -1);
        }
        else if (boss.IsUsingBeams)
        {
            Movement.GoTo(Hip + new Vector3(0, 0, offset.z + ShelterOffset));
        }
        else if (!Combat.HoldsWeapon && Perception.SearchNearestWeapon() is { } weapon)
        {
            if (!Movement.GoTo(weapon.position))
            {
                Perception.IgnoreWeapon(weapon);
            }
        }
        else if (!Combat.HoldsGun && (Combat.HoldsWeapon || offset.y < Reach))
        {
            FightCloseUp(offset);
        }
        else
        {
            Wander(offset.z + SlotOffset);
        }
        if (CanShootAtBoss)
        {
            Shoot();
        }
    }

    private void Wander(float offset)
    {
        if (Now > _nextTurn)
        {
            (_nextTurn, _sideOffset) = (Now + Random.Range(0.3f, 1f), Random.Range(-WanderRange, WanderRange));
        }
        Movement.GoTo(Hip + new Vector3(0, 0, offset + _sideOffset));
        // Thrown bombs explode on the machine. At this position the other players are far enough away.
        if (Combat.HoldsBombGun && Math.Abs(offset) < WanderRange && Perception.IsShotSafe)
        {
            Combat.Throw();
        }
    }

    /// <summary>Shoots, or drops an empty gun: thrown at the machine, it would fall on the players below.</summary>
    private void Shoot()
    {
        if (Combat.ShotsLeft < 1)
        {
            Combat.Drop();
        }
        else if (Now > _nextShot && Perception.IsShotSafe && Combat.Attack() && !Combat.HoldsAutomatic)
        {
            _nextShot = Now + Random.Range(MinShotInterval, MaxShotInterval);
        }
    }

    private void FightCloseUp(Vector3 offset)
    {
        if (!Movement.GoTo(Hip + new Vector3(0, 0, offset.z + MeleeSpacingFactor * SlotOffset)))
        {
            Movement.Hop();
        }
        if (offset.magnitude < Reach)
        {
            Combat.Attack();
        }
    }
}
