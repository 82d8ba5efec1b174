using Client.Data;
using Client.Multiplayer;
using Client.Weapons;
using Wire.Battle;

namespace Client.Player;

/// <content>The weapon in the fighter's hand: using it up, dropping it, throwing it.</content>
public sealed partial class PlayerAggress
{
    /// <summary>Seconds for which the trigger of an empty automatic weapon is held before the weapon is dropped.</summary>
    private const float EmptyClickSeconds = 0.15f;

    /// <summary>The distance from the chest to the muzzle of a gun that points forward.</summary>
    private const float ArmAndGunLength = 1.8f;

    /// <summary>A gun without room to point forward turns aside in steps of this size.</summary>
    private const int AimStepDegrees = 15;

    /// <summary>Played when a weapon is thrown.</summary>
    public AudioClip[] dropClips = [];

    /// <summary>Played when a loose weapon is picked up.</summary>
    public AudioClip[] takeClips = [];

    private ArmedForcesGun? _attachedArmed;
    private Transform? _weaponParent;
    private WeaponGrip? _grip;
    private float _emptyClickTime;

    /// <summary>Raised when any fighter gets a weapon.</summary>
    public static event Action? Armed;

    /// <summary>Raised when the fighter gets another weapon, or loses theirs.</summary>
    public event Action? WeaponChangeEvent;

    /// <summary>Null while the fighter uses fists.</summary>
    public ArmedForcesGun? attachedArmed => _attachedArmed.Alive();

    /// <summary>Counted from 1; 0 for none.</summary>
    [NotCloned] public int WeaponId { get; private set; }

    /// <summary>Shots or swings left in the weapon. Without a weapon, the number means nothing.</summary>
    [NotCloned] public int bulletNumLeft { get; private set; }

    /// <summary>Fighters without a weapon walk a little faster.</summary>
    public float motivateFactor => attachedArmed is null ? 1.01f : 1;

    /// <summary>Replaces the weapon in hand. If no weapon has that number, the old one stays.</summary>
    public void AssignArmer(int i)
    {
        var index = WeaponNumbers.ToZeroBased(i);
        // The next frame may be drawn before the hand reaches for the weapon, and would show it somewhere else.
        var spawnPoint = miaTargetTransform == null ? transform : miaTargetTransform;
        if (WeaponsLoader.ins?.LoadPlayer(index, false, null, false) is { } kind
            && Instantiate(kind, spawnPoint.position, spawnPoint.rotation, _weaponParent).GetComponent<ArmedForcesGun>() is { } weapon)
        {
            AssignNewArmed(weapon, index);
            SafeInvoker.CallAll(Armed);
        }
        else
        {
            Debug.LogWarning("there is no weapon " + i);
        }
    }

    public void AssignNewArmed(ArmedForcesGun newWeapon, int index)
    {
        RemoveWeapon();
        newWeapon.gameObject.SetActive(true);
        _attachedArmed = newWeapon;
        foreach (var part in newWeapon.GetComponentsInChildren<Transform>(true))
        {
            part.gameObject.layer = gameObject.layer;
        }
        if (IHub.Live is not null)
        {
            newWeapon.gameObject.AddComponent<WeaponDestroyInLogin>();
        }
        bulletNumLeft = newWeapon.armrNumberOfbulletStartup;
        newWeapon.weaponIndex = index;
        WeaponId = WeaponNumbers.ToOneBased(index);
        GrabWeapon();
        SafeInvoker.CallAll(WeaponChangeEvent);
    }

    /// <summary>Lets the hand reach for the weapon and hold it.</summary>
    public void GrabWeapon()
    {
        if (attachedArmed is { } weapon && miaTargetTransform != null)
        {
            _grip?.Release();
            _grip = new WeaponGrip(weapon, _fighter.rigidbodyRightHand, _fighter.rigTorso, miaTargetTransform);
        }
    }

    public void UseBulletOne() => bulletNumLeft--;

    /// <summary>Drops the weapon if it is empty and its last swing is over; true if so.</summary>
    public bool CheckBullet()
    {
        if (attachedArmed is null or { isSwinging: true } || bulletNumLeft > 0)
        {
            return false;
        }
        DropWeapon(DropWeaponType.BulletUseOut);
        return true;
    }

    public void DropWeapon(DropWeaponType type)
    {
        if (attachedArmed is not { } weapon)
        {
            return;
        }
        _fighter.syncPlayer.SendDropWeapon(type, weapon.transform.position);
    }

    /// <summary>Throws the weapon where the fighter aims. A living boss keeps it.</summary>
    public void ThrowWeapon()
    {
        var isBossWeapon = WeaponId == ArmedForcesGun.Boss3v1WeaponId || _fighter.flyAble;
        if (attachedArmed is { } weapon && (!isBossWeapon || _fighter.info.isNotAlive))
        {
            _fighter.syncPlayer.SendThrowWeapon(WeaponId, weapon.transform.position, aim);
        }
    }

    /// <summary>Called when the fighter gets the loose weapon with that id. The number counts from 1, like <see cref="WeaponId"/>.</summary>
    public void SyncWeaponPickUp(int weaponNumber, int objectId)
    {
        if (attachedArmed is not null)
        {
            // Despite this message, the new weapon replaces the old one.
            Debug.Log("has weapon ignore weapon pick up");
        }
        var loose = WeaponArmer.Find(objectId);
        if (loose == null)
        {
            // There is no such file: the loose weapon is missing.
            Debug.LogWarning("can not find WeaponPickUp.cs id=" + objectId);
        }
        else
        {
            Destroy(loose.gameObject);
        }
        // The fighter may have become the boss since they asked for the weapon.
        if (!_fighter.flyAble)
        {
            AssignArmer(weaponNumber);
        }
        BattleSound.PlayActionSound(_fighter, takeClips);
    }

    /// <summary>Throws the weapon: spawns a loose one with this id, and removes the one in the hand.</summary>
    public void SyncThrowWeapon(int objectId, int weaponNumber, Vector3 position, Vector3 direction)
    {
        if (SpawnLooseWeapon(weaponNumber, objectId) is not { } loose)
        {
            return;
        }
        if (weaponNumber != WeaponId)
        {
            // On this client the fighter holds another weapon than the one that is thrown, or none.
            Debug.LogWarning("  weapon index error from host gen a new weapon when throw");
        }
        WeaponFlight.Throw(loose, position, direction);
        BattleSound.PlayRandom(_fighter, dropClips);
        if (loose.GetComponent<WeaponArmer>() is { } armer)
        {
            armer.SetThrowThisArmer(_fighter, gameObject.layer);
            armer.canbeArmer = WeaponArmer.DEFAULT_CANBEPICKUP_TIME;
        }
        foreach (var collider in loose.GetComponentsInChildren<Collider>(true))
        {
            collider.gameObject.layer = gameObject.layer;
        }
        _fighter.mSkatingWidget.AddImpulse(direction.normalized.z * -3 * (attachedArmed?.atached.Alive()?.mass ?? 0));
        GiveupArm();
        // The hand follows the throw.
        DoStamping(_fighter.rigidbodyRightHand, 1, timeStampHit, stampHitSpline, false);
        sinceAttack = 0;
        Presentation.ScreenShocker.Shake(aim * 0.3f);
    }

    /// <summary>Drops the weapon: spawns a loose one with this id, and removes the one in the hand.</summary>
    public void SyncDropWeapon(int objectId, int weaponNumber, Vector3 position)
    {
        if (SpawnLooseWeapon(weaponNumber, objectId) is { } loose)
        {
            WeaponFlight.Drop(loose, position, rotation: new Vector3(0, 1, 0));
            loose.GetComponent<WeaponArmer>()?.SetDropThisArmer(_fighter);
            GiveupArm();
        }
    }

    /// <summary>Discards the weapon: it can't be used any more and falls out of the level.</summary>
    public void SyncDropWeapon()
    {
        if (attachedArmed is not { } weapon)
        {
            return;
        }
        if (WeaponsLoader.ins is { } loader && loader.LoadPlayer(weapon.weaponIndex, true, null, true) is { } discarded)
        {
            var spawnPoint = (miaTargetTransform == null ? transform.position : miaTargetTransform.position) - aim * 0.3f;
            var turn = weapon.transform.eulerAngles;
            discarded.transform.SetPositionAndRotation(new Vector3(0, spawnPoint.y, spawnPoint.z), Quaternion.Euler(0, turn.y, turn.z));
            WeaponFlight.Discard(discarded);
        }
        GiveupArm();
    }

    /// <summary>Removes the weapon from the hand. Callers that leave it in the level create a loose one first.</summary>
    public void GiveupArm()
    {
        var hadWeapon = attachedArmed is not null;
        RemoveWeapon();
        if (hadWeapon)
        {
            SafeInvoker.CallAll(WeaponChangeEvent);
        }
    }

    internal static GameObject? SpawnLooseWeapon(int weaponNumber, int objectId) =>
        MultiPlayerMgr.ins is { } battle ? battle.OnSpawnWeapon(weaponNumber, objectId) : IHub.Live?.OnSpawnWeapon(weaponNumber);

    private void RemoveWeapon()
    {
        _grip?.Release();
        _grip = null;
        if (attachedArmed is { } weapon)
        {
            // A click that is still pending was meant for the weapon, and must not become a punch.
            _fighter.playerOpt.fire.ClearTap();
            weapon.OnDisarm();
            Destroy(weapon.gameObject);
        }
        _attachedArmed = null;
        WeaponId = 0;
    }

    private void UpdateHeldWeapon(float dt)
    {
        if (attachedArmed is not { } weapon)
        {
            return;
        }
        if (IsFiringBurst(weapon))
        {
            // Otherwise the gun would lag behind the aim between two shots, and jump with the next one. Remote players' aim arrives unevenly, and is smoothed.
            weapon.PointTo(Quaternion.Slerp(weapon.transform.rotation, Aiming.FromDirection(-aim.z, aim.y), _fighter.IsControlledHere ? 1 : 0.5f));
        }
        _grip?.UpdateGrip(dt);
    }

    /// <summary>True while a player fires a burst and the gun has room. Always false for bots, which would hit too often.</summary>
    private bool IsFiringBurst(ArmedForcesGun weapon) =>
        !_fighter.IsAI && weapon is { isGun: true, enableMultiShoot: true } && sinceAttack < 2 * weapon.timeForCountDown
            && FindFreeRotation(aim, 0) is not null;

    private bool IsReady(ArmedForcesGun weapon) =>
        sinceAttack > (_fighter.IsControlledHere ? weapon.timeForCountDown : weapon.timeForCountDown / 2);

    /// <summary>Attacks in a direction. A gun is turned there at once: by itself it would take a sixth of a second, and shoot into the sky meanwhile.</summary>
    private void AttackTowards(Vector3 attackDirection, ArmedForcesGun weapon)
    {
        if (!weapon.isGun || !IsReady(weapon) || !_fighter.IsControlledHere && IsFiringBurst(weapon))
        {
            Attack();
            return;
        }
        var (previousRotation, angle) = (weapon.transform.rotation, Vector3.Angle(weapon.transform.forward, attackDirection));
        weapon.PointTo(Aiming.FromDirection(-attackDirection.z, attackDirection.y));
        Attack();
        // A gun points into a wall or the floor only for the shot, or it would get stuck there.
        weapon.PointTo(FindFreeRotation(attackDirection, angle) ?? previousRotation);
    }

    /// <summary>Returns the rotation nearest to a direction at which the gun isn't stuck in anything; null if there is none within the maximum angle.</summary>
    private Quaternion? FindFreeRotation(Vector3 attackDirection, float maxAngle)
    {
        // Alternates between both sides, farther out each time.
        for (var angle = 0; Math.Abs(angle) <= maxAngle; angle = angle > 0 ? -angle : AimStepDegrees - angle)
        {
            var direction = Quaternion.Euler(angle, 0, 0) * attackDirection;
            if (!Physics.Raycast(_fighter.rigTorso.position, direction, ArmAndGunLength, ConstLayers.Solid, QueryTriggerInteraction.Ignore))
            {
                return Aiming.FromDirection(-direction.z, direction.y);
            }
        }
        return null;
    }

    /// <summary>Shoots or swings. A shot sets the status from 1 to 0. Returns true if the caller has to report the attack to the other clients.</summary>
    private bool UseWeapon(ArmedForcesGun weapon, ref int shootStatus)
    {
        if (!IsReady(weapon))
        {
            return false;
        }
        if (bulletNumLeft <= 0)
        {
            return !weapon.isGun;
        }
        _hasAttacked = true;
        sinceAttack = 0;
        UseBulletOne();
        if (weapon.isGun)
        {
            shootStatus = 0;
            weapon.WillAttackThisArmerInterface(!_fighter.IsControlledHere,
                _fighter.IsControlledHere ? Vector3.zero : _remoteShot.Position, _fighter.IsControlledHere ? Vector3.zero : _remoteShot.Direction);
            return false;
        }
        weapon.PlaySoundOneShot();
        // Some weapons move the fighter forward in a dash.
        weapon.trailer.Alive()?.Trail(_fighter, _fighter.LeavesAfterimages);
        var swing = weapon.splineData ?? stampHitSpline;
        _fighter.mSkatingWidget.AddImpulse(aim.z * weapon.forUseageRangeForceFactor * 10);
        DoStamping(weapon.atached, weapon.forUseageRangeForceFactor * 0.1f, weapon.timeForUseageRange, swing, true);
        DoStamping(_fighter.rigTorso, weapon.forUseageRangeForceFactor * 0.04f, weapon.timeForUseageRange, swing, false);
        return true;
    }

    /// <summary>Drops an empty weapon once its trigger has been held for a moment.</summary>
    private void DropEmptyWeapon(float dt)
    {
        _emptyClickTime += dt;
        if (_emptyClickTime > EmptyClickSeconds)
        {
            _emptyClickTime = 0;
            DropWeapon(DropWeaponType.BulletUseOut);
        }
    }
}
