using Client.Player;
using Client.Weapons;
using Wire.Battle;

namespace Client.Ai;

/// <summary>Lets a bot aim, attack, and throw or drop its weapon.</summary>
public sealed class BotCombat(PlayerRootScript self)
{
    public bool HoldsGun => self.aggress.attachedArmed is { isGun: true };

    public bool HoldsWeapon => self.aggress.attachedArmed is not null;

    /// <summary>Whether it holds an automatic gun, which fires several shots in a row.</summary>
    public bool HoldsAutomatic => self.aggress.attachedArmed is { isGun: true, enableMultiShoot: true };

    /// <summary>Whether it holds bombs. They count as a gun: an attack tosses one in an arc, and it explodes after landing.</summary>
    public bool HoldsBombGun =>
        self.aggress.attachedArmed?.armerAttackBlasticsSimulaterGameobject.Alive()?.GetComponent<BallisticSimulaterShot>() != null;

    public int ShotsLeft => self.aggress.bulletNumLeft;

    public void AimAt(Vector3 position)
    {
        var offset = position - self.rigTorso.position;
        self.playerOpt.aim = Aiming.FromDirection(-offset.z, offset.y);
    }

    /// <summary>Aims to a side; 1 is to the left.</summary>
    public void AimSideways(int direction) => self.playerOpt.aim = Aiming.FromDirection(-direction, 0);

    /// <summary>Attacks; returns whether a shot was fired.</summary>
    public bool Attack()
    {
        var shootStatus = 1;
        // CheckBullet drops an empty weapon; then there is no attack. A shot sets the status to 0.
        if (!self.aggress.CheckBullet())
        {
            self.aggress.Attack(ref shootStatus);
        }
        return shootStatus == 0;
    }

    public void Throw() => self.aggress.ThrowWeapon();

    /// <summary>Drops the weapon, so that any fighter can pick it up.</summary>
    public void Drop() => self.aggress.DropWeapon(DropWeaponType.SpawnNew);
}
