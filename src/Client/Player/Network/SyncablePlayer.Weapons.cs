using Client.Multiplayer;
using Wire.Battle;

namespace Client.Player;

/// <content>Messages about attacks, and about weapons that the fighter picks up, throws and drops. The server decides what becomes of a weapon.</content>
public sealed partial class SyncablePlayer
{
    private const float PickUpInterval = 0.6f;

    private double _lastPickUpRequest = double.NegativeInfinity;
    private bool _hasPendingPunch;

    /// <summary>The shot that the next status message reports.</summary>
    private (Vector3 Position, Vector3 Direction)? _pendingShot;

    /// <summary>Lets the next status message report a punch or swing.</summary>
    public void QueuePunch() => _hasPendingPunch = true;

    public void AddSendPlayerAttackShoot(Vector3 position, Vector3 direction) => _pendingShot = (position, direction);

    /// <summary>Applies a reported punch or swing. If the fighter has been given a gun since then, it isn't fired.</summary>
    public void SyncPlayerAttack()
    {
        if (_aggress.attachedArmed is not { isGun: true })
        {
            _aggress.Attack();
        }
    }

    public void SyncPlayerAttackShoot(Vector3 position, Vector3 direction) => _aggress.SyncAttackShoot(position, direction);

    /// <summary>Requests a loose weapon that the fighter touches, but not once for each body part that touches it.</summary>
    public void SendRequestWeaponPickUp(int objectId)
    {
        if (Time.time - _lastPickUpRequest >= PickUpInterval)
        {
            _lastPickUpRequest = Time.time;
            SendWeaponPickUp(objectId);
        }
    }

    /// <summary>Requests a loose weapon, however soon after the last request.</summary>
    public void SendWeaponPickUp(int objectId) => IBattleConnection.Live.Request(new PickUpRequest((byte)id, objectId), this);

    /// <summary>Gives the fighter a loose weapon, as the server has decided.</summary>
    /// <param name="weaponNumber">Which type of weapon it is, counted from 1.</param>
    /// <param name="objectId">The id of the loose object.</param>
    public void SyncPlayerWeaponPickUp(int weaponNumber, int objectId)
    {
        // Weapons may still fall on fighters while the results are shown.
        if (weaponNumber <= 0 || IMatch.IsOver)
        {
            return;
        }
        _aggress.SyncWeaponPickUp(weaponNumber, objectId);
        if (_fighter.info.isNotAlive)
        {
            // The fighter has died since they asked for the weapon, so it is left for other fighters.
            SendDropWeapon(DropWeaponType.SpawnNew, _fighter.hipRig.position);
        }
    }

    public void SendThrowWeapon(int weaponNumber, Vector3 position, Vector3 direction) =>
        IBattleConnection.Live.Request(new ThrowRequest((byte)id, (short)weaponNumber, new(position), new(direction)), this);

    public void SyncThrowWeapon(int objectId, int weaponNumber, Vector3 position, Vector3 direction)
    {
        if (weaponNumber > 0)
        {
            _aggress.SyncThrowWeapon(objectId, weaponNumber, position, direction);
        }
    }

    /// <param name="position">Only matters if the weapon stays in the level.</param>
    public void SendDropWeapon(DropWeaponType type, Vector3 position) => IBattleConnection.Live.Request(new DropRequest(type, (byte)id, new(position)), this);

    public void SyncDropWeapon(int objectId, int weaponNumber, Vector3 position)
    {
        if (weaponNumber > 0)
        {
            _aggress.SyncDropWeapon(objectId, weaponNumber, position);
        }
    }

    /// <summary>Discards the weapon: it falls out of the level, and nobody can pick it up.</summary>
    public void SyncDropWeapon() => _aggress.SyncDropWeapon();
}
