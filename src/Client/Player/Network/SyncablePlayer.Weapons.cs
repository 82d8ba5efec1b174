using Client.Match;

namespace Client.Player;

/// <content>Weapons that he takes and lets go, and his attacks. In a room the server decides; without one it happens at once.</content>
public sealed partial class SyncablePlayer
{
    private const float PickUpPause = 0.6f;

    private float _lastSendWeaponPickupTs = float.NegativeInfinity;

    /// <summary>A punch that the next status message tells about.</summary>
    [NotCopied] public bool has_punch { get; set; }

    /// <summary>A shot that the next status message tells about.</summary>
    [NotCopied] public (Vector3 Position, Vector3 Direction)? FireBullet { get; set; }

    public void SendPlayerAttack(Vector3 position, Vector3 direction) => has_punch = true;

    public void AddSendPlayerAttackShoot(Vector3 position, Vector3 direction) => FireBullet = (position, direction);

    public void SyncPlayerAttack() => _aggress.Attack();

    public void SyncPlayerAttackShoot(Vector3 position, Vector3 direction) => _aggress.SyncAttackShoot(id, position, direction);

    /// <summary>Asks for a loose weapon that he touches, but not with every body that touches it.</summary>
    public void SendRequestWeaponPickUp(int index, int object_id)
    {
        if (Time.time - _lastSendWeaponPickupTs >= PickUpPause)
        {
            _lastSendWeaponPickupTs = Time.time;
            SendWeaponPickUp(index, object_id);
        }
    }

    public void SendWeaponPickUp(int index, int object_id)
    {
        if (IBattleLink.Live.IsNetwork)
        {
            IBattleLink.Live.RequestWeaponPickUp(id, object_id);
        }
        else
        {
            SyncPlayerWeaponPickUp(index, object_id);
        }
    }

    public void SyncPlayerWeaponPickUp(int index, int weaponPickupId)
    {
        if (index > 0)
        {
            _aggress.SyncWeaponPickUp(index, weaponPickupId);
        }
    }

    public void SendThrowWeapon(int object_id, int weapon_id, Vector3 position, Vector3 direction)
    {
        if (IBattleLink.Live.IsNetwork)
        {
            IBattleLink.Live.RequestWeaponThrow(id, weapon_id, position, direction);
        }
        else
        {
            SyncThrowWeapon(object_id, weapon_id, position, direction);
        }
    }

    public void SyncThrowWeapon(int object_id, int weapon_index, Vector3 position, Vector3 direction)
    {
        if (weapon_index > 0)
        {
            _aggress.SyncThrowWeapon(object_id, weapon_index, position, direction);
        }
    }

    public void SendDropWeapon(PlayerAggress.DropWeaponType type, int object_id, int weapon_id, Vector3 position)
    {
        if (IBattleLink.Live.IsNetwork)
        {
            IBattleLink.Live.RequestWeaponDrop(id, (int)type, position);
        }
        else
        {
            SyncDropWeapon(object_id, weapon_id, position);
        }
    }

    public void SendDropWeapon(PlayerAggress.DropWeaponType type)
    {
        if (IBattleLink.Live.IsNetwork)
        {
            IBattleLink.Live.RequestWeaponDrop(id, (int)type, Vector3.zero);
        }
        else
        {
            SyncDropWeapon();
        }
    }

    public void SyncDropWeapon(int object_id, int weapon_index, Vector3 position)
    {
        if (weapon_index > 0)
        {
            _aggress.SyncDropWeapon(object_id, weapon_index, position);
        }
    }

    public void SyncDropWeapon() => _aggress.SyncDropWeapon();
}
