using Client.MapObjects;
using Client.Multiplayer;
using Client.Weapons;
using Wire.Battle;

namespace Client.Player;

/// <summary>
/// Connects a rigid body with its character: hits on the body hurt the character, weapons that it touches are picked up, and deadly objects kill.
/// </summary>
public sealed class RigidbodiesBodyUnit : ScriptBehaviour
{
    private const int HazardDamage = 20000;
    private const float PickUpInterval = 0.3f;

    [NotCloned]
    public PlayerRootScript? controller;

    /// <summary>The damage that a held weapon takes before it is knocked out of the hand.</summary>
    private float _hp = 1;
    private double _lastPickUpTime = double.NegativeInfinity;
    private HitEffects? _effects;

    [NotCloned]
    public bool thisIsWeapon { get; internal set; }

    /// <summary>True for a weapon that can be knocked out of the hand. A boss's weapon counts as part of the boss.</summary>
    internal bool IsHeldWeapon => thisIsWeapon && controller != null && !controller.flyAble;

    /// <summary>Takes the damage of a hit, and shows its sparks. A held weapon is knocked out of the hand instead.</summary>
    public void TakeDamageWithParticle(float damage, Vector3 position, Vector3 direction, PlayerRootScript? damager)
    {
        if (controller == null || controller.info.isNotAlive)
        {
            return;
        }
        if (IsHeldWeapon)
        {
            _hp -= damage;
            if (_hp <= 0 && IBattleConnection.Live.IsHost)
            {
                controller.aggress.DropWeapon(DropWeaponType.SpawnNew);
            }
            return;
        }
        damage = Math.Clamp(damage, 0, controller.health.fullHp);
        _effects.Alive()?.ShowSparks(damage, position, direction);
        if (damager != null)
        {
            IHub.Live?.BroadCastPlayerTakeDamage(controller);
        }
        if (controller.info.CanTakeDamage)
        {
            controller.health.TakeDamage(damager, (int)damage);
        }
    }

    /// <summary>Handles a hit: the host subtracts the hit points, other clients only show the sparks. Held weapons give off none.</summary>
    public void Hurt(float damage, Vector3 position, Vector3 direction, PlayerRootScript? damager)
    {
        if (IBattleConnection.Live.IsHost)
        {
            TakeDamageWithParticle(damage, position, direction, damager);
        }
        else if (!IsHeldWeapon)
        {
            TakeDamageWithParticlePreShow(damage, position, direction);
        }
    }

    /// <summary>Shows the sparks of a hit, without any damage.</summary>
    public void TakeDamageWithParticlePreShow(float damage, Vector3 position, Vector3 direction)
    {
        if (controller != null && !controller.info.isNotAlive)
        {
            _effects.Alive()?.ShowSparks(damage, position, direction);
        }
    }

    /// <summary>Shows the effect of a punch, without any damage.</summary>
    public void TakeDamageWithPunchJustShow(Vector3 position, Vector3 direction, PlayerRootScript puncher)
    {
        if (controller != null && !controller.info.isNotAlive)
        {
            _effects.Alive()?.ShowPunch(position, direction, puncher);
        }
    }

    protected override void Awake() => thisIsWeapon = GetComponent<ArmedForcesGun>() is not null;

    protected override void Start()
    {
        controller = GetComponentInParent<PlayerRootScript>();
        _effects = controller == null ? null : controller.GetComponent<HitEffects>();
    }

    protected override void OnCollisionEnter(Collision collision)
    {
        if (collision.contactCount == 0 || controller == null || controller.info.isNotAlive || HandleDeadlyContact(collision))
        {
            return;
        }
        var root = collision.transform.root;
        if (!CharacterLayers.Contains(root.gameObject.layer) && root.GetComponent<WeaponArmer>() is { } weapon && CanPickUp(weapon))
        {
            _lastPickUpTime = Time.time;
            controller.syncPlayer.SendRequestWeaponPickUp(weapon.SpawnId);
        }
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (controller != null && !thisIsWeapon && !controller.flyAble && other.GetComponent<Kill>() is not null)
        {
            controller.health.TakeDamage(null, HazardDamage);
        }
    }

    /// <summary>
    /// Returns whether the body has touched something deadly. This kills the character, unless the body is a weapon or another client reports the death.
    /// </summary>
    private bool HandleDeadlyContact(Collision collision)
    {
        var hasDeathEffect = collision.gameObject.CompareTag("Death");
        if (!hasDeathEffect && !collision.gameObject.CompareTag("DeathNotEff"))
        {
            return false;
        }
        // In races each client reports the death of its own runner, and the host the deaths of the bots.
        var isRace = IMatch.Live is { IsRace: true };
        if (thisIsWeapon || isRace && !controller!.IsLocalPlayer && !(controller.IsAI && IBattleConnection.Live.IsHost))
        {
            return true;
        }
        if (hasDeathEffect && controller!.IsLocalPlayer)
        {
            _effects.Alive()?.ShowEdgeDeath(collision.GetContact(0).normal);
        }
        if (!isRace)
        {
            controller!.health.TakeDamage(null, HazardDamage);
        }
        else
        {
            controller!.health.TakeDamageSelf(null, HazardDamage);
        }
        return true;
    }

    private bool CanPickUp(WeaponArmer weapon)
    {
        var taker = controller!;
        return taker.IsControlledHere
            && taker.aggress.attachedArmed == null
            && taker.health.hp > 0
            && !taker.flyAble
            && Time.time - _lastPickUpTime > PickUpInterval
            && weapon.hasBeenDiscard
            // A weapon that was thrown or dropped can't be picked up for a moment.
            && (!weapon.hasBeenDependedcs || weapon.canbeArmer < 0 && !(weapon.droper == taker && weapon.dropTime > 0));
    }
}
