using Base;
using Client.Core;
using Client.Data;
using Client.Player;
using Client.Presentation;

namespace Client.Weapons;

/// <content>The effects and sounds of a hit.</content>
public partial class BallisticCollisionChecker
{
    private const float AttachedSeconds = 3;

    /// <summary>Sparks and splinters; unused if <see cref="effectHitRecycleable"/> is set.</summary>
    public GameObject? effectHit;

    /// <summary>Sparks and splinters from the pool.</summary>
    public GameObject? effectHitRecycleable;

    /// <summary>An additional effect, which may stick to a character, push them about and hurt them later.</summary>
    public GameObject? effectHitAlways;

    /// <summary>One of them is played when the projectile hits a character.</summary>
    public AudioClip[] soundsList = [];

    /// <summary>The direction of flight.</summary>
    protected Vector3 Facing => fly == null || fly.normal == Vector3.zero ? transform.forward : fly.normal;

    /// <summary>Shows only the sparks and splinters.</summary>
    public virtual void PlayBulletHitEffect(in RaycastHit hit)
    {
        if (DevConfig.MemoryOrCpuUseageTypeIsTie)
        {
            return;
        }
        if (effectHitRecycleable != null)
        {
            if (GameObjectPool.Alloc(effectHitRecycleable) is { } pooled)
            {
                pooled.transform.SetParent(null);
                pooled.transform.SetPositionAndRotation(MoveToLevelPlane(hit.point), Quaternion.LookRotation(Facing));
                pooled.SetActive(true);
            }
        }
        else if (OneShotEffect.Show(effectHit, MoveToLevelPlane(hit.point), Quaternion.LookRotation(Facing)) is { } effect)
        {
            AttachParts(effect, hit);
        }
    }

    /// <summary>
    /// Shows the effects of a hit, and plays its sound if a character was hit. Weak devices only show <see cref="effectHitAlways"/>, and only on characters.
    /// </summary>
    public void PlayEffect(in RaycastHit hit)
    {
        PlayBulletHitEffect(hit);
        var victim = hit.collider.transform.root.GetComponent<PlayerRootScript>();
        var hasReducedEffects = DevConfig.MemoryOrCpuUseageTypeIsTie;
        // An effect that sticks to a victim isn't only visible: it hurts them, and the host may be a slow computer with reduced effects.
        if (hasReducedEffects && victim == null)
        {
            return;
        }
        if (OneShotEffect.Show(effectHitAlways, MoveToLevelPlane(hit.point), Quaternion.LookRotation(Facing)) is { } effect)
        {
            AttachParts(effect, hit);
            if (victim != null)
            {
                effect.GetComponent<AddForceToPlayer>()?.Init(victim, Facing);
                effect.GetComponent<TakeDamageWhenDestroy>()?.Init(victim, who, hit.rigidbody?.GetComponent<RigidbodiesBodyUnit>());
            }
        }
        if (victim != null && !hasReducedEffects)
        {
            BattleSound.PlayRandom(who, soundsList, ConfigLoader._ConfigGeneral?.BulletAudioFactor ?? 0, hit.point);
        }
    }

    private static Vector3 MoveToLevelPlane(Vector3 point) => new(0, point.y, point.z);

    /// <summary>Attaches the parts of an effect that stay with the object that was hit.</summary>
    private static void AttachParts(GameObject effect, in RaycastHit hit)
    {
        foreach (var part in effect.GetComponentsInChildren<HitEffectFollow>(true))
        {
            if (part.gameObject != effect)
            {
                part.transform.SetParent(null, true);
                part.FetchComponent<DestroyWhenSceneChanged>();
                if (part.GetComponent<DestroyAfterTime>() is null)
                {
                    part.gameObject.AddComponent<DestroyAfterTime>().time = AttachedSeconds;
                }
            }
            part.FetchComponent<FollowTransformOffset>().Init(hit.collider.transform, MoveToLevelPlane(hit.point));
        }
    }
}
