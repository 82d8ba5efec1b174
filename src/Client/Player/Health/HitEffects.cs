using Base;
using Client.Data;
using Client.MapObjects;
using Client.Presentation;

namespace Client.Player;

/// <summary>Shows the effects of a hit on a character. They are children of the character's template.</summary>
public sealed class HitEffects : ScriptBehaviour
{
    private PlayerRootScript _fighter = null!;
    private ParticleSystem? _sparks;
    private GameObject? _punchEffect;
    private GameObject? _ownPunchEffect;
    private Transform? _edgeEffect;

    public void ShowSparks(float damage, Vector3 position, Vector3 direction)
    {
        if (_sparks == null)
        {
            return;
        }
        _sparks.transform.position = position;
        if (direction != Vector3.zero)
        {
            _sparks.transform.rotation = Quaternion.LookRotation(direction);
        }
        _sparks.Emit((int)(damage * 0.5f) + 5);
    }

    /// <summary>The local player's own hits are shown bigger.</summary>
    public void ShowPunch(Vector3 position, Vector3 direction, PlayerRootScript puncher)
    {
        if (GameObjectPool.Alloc(puncher.IsLocalPlayer ? _ownPunchEffect : _punchEffect) is { } burst)
        {
            // In front of the fighters.
            burst.transform.SetPositionAndRotation(position + Vector3.left * 2,
                direction == Vector3.zero ? Quaternion.identity : Quaternion.LookRotation(direction));
            burst.SetActive(true);
            if (burst.GetComponent<ParticleSystem>() is { } particles)
            {
                particles.startColor = _fighter.info.myEffectColor;
            }
            OneShotEffect.Restart(burst.transform);
        }
    }

    /// <summary>Shows that the character touched something deadly, such as an edge of the level.</summary>
    public void ShowEdgeDeath(Vector3 normal)
    {
        if (_edgeEffect == null)
        {
            return;
        }
        var hip = _fighter.hipRig.position;
        _edgeEffect.SetPositionAndRotation(new Vector3(-5, hip.y, hip.z), Quaternion.LookRotation(normal));
        foreach (var particles in _edgeEffect.GetComponentsInChildren<ParticleSystem>())
        {
            particles.startColor = _fighter.info.myEffectColor;
        }
        OneShotEffect.Restart(_edgeEffect);
    }

    protected override void Awake()
    {
        _fighter = GetComponent<PlayerRootScript>()!;
        _punchEffect = GetComponentInChildren<PunchHitParticle>(true)?.gameObject;
        // Despite its name, it marks the effect of the local player's punches.
        _ownPunchEffect = GetComponentInChildren<PunchHitOtherParticle>(true)?.gameObject;
        // The weakest devices only show punches.
        if (DevConfig.MemoryOrCpuUseageTypeIsTie)
        {
            return;
        }
        _sparks = GetComponentInChildren<TagPlayerGotDamPart>(true)?.GetComponent<ParticleSystem>();
        _edgeEffect = GetComponentInChildren<EdgeDieParticle>(true)?.transform;
    }
}
