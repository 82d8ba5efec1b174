using Client.Data;
using Client.MapObjects;
using Client.Player;
using Client.Presentation;

namespace Client.Weapons;

/// <content>Hits by thrown weapons. The first hit on a fighter or a movable object makes the weapon harmless.</content>
public sealed partial class WeaponArmer
{
    private const int Damage = 55;
    private const float DefaultHitSpeed = 20;
    private const float BodyPartPush = 50;
    private const float TorsoPush = 80;
    private const float ShakeFactor = 0.1f / 20;

    public void PlayHitAudio() => BattleSound.PlayRandom(who, touchSounds, ConfigLoader._ConfigGeneral?.ThrowAudioFactor ?? 0, transform.position);

    protected override void OnCollisionEnter(Collision collision)
    {
        EdgeBox.DisableCollidersOnTouch(this, collision);
        var threshold = ConfigLoader._ConfigGeneral?.WeaponThrowHitVelocity ?? DefaultHitSpeed;
        // hasBeenDependedcs: a character threw or dropped it. canTakeDamage: it can still hurt others.
        if (!hasBeenDependedcs || !canTakeDamage || collision.rigidbody is not { } body || _speed <= threshold)
        {
            return;
        }
        if (body.GetComponent<RigidbodiesBodyUnit>() is { } part && body.transform.root.GetComponent<PlayerRootScript>() is { } victim)
        {
            if (victim == who)
            {
                return;
            }
            Hit(victim, part, body, -collision.relativeVelocity);
            PlayHitAudio();
        }
        MakeHarmless();
    }

    private void Hit(PlayerRootScript victim, RigidbodiesBodyUnit part, Rigidbody body, Vector3 impactVelocity)
    {
        var mayHurt = FriendlyFire.MayHurt(who, victim.gameObject);
        if (victim.GetComponent<PlayerDefence>() is { isDefence: true } shield)
        {
            if (mayHurt)
            {
                shield.BlockHit(Damage, part, transform.position, impactVelocity);
            }
            return;
        }
        if (mayHurt)
        {
            // A hit on the weapon in the victim's hand hurts their chest, but doesn't throw them back, and the thrower gets no credit.
            var wounded = part.thisIsWeapon ? victim.rigTorso.GetComponent<RigidbodiesBodyUnit>() : part;
            wounded?.Hurt(Damage, transform.position, impactVelocity, part.thisIsWeapon ? null : who);
        }
        if (!part.thisIsWeapon)
        {
            BodyPush.AddImpulse(body, impactVelocity.normalized * (BodyPartPush * body.mass));
            BodyPush.AddImpulse(victim.rigTorso, impactVelocity.normalized * (TorsoPush * victim.rigTorso.mass));
        }
        ScreenShocker.Shake(impactVelocity * ShakeFactor);
    }
}
