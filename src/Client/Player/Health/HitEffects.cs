using Base;
using Client.Data;
using Client.MapObjects;
using Client.Presentation;

namespace Client.Player;

/// <summary>Shows the effects of a hit on a character. They are inactive children of the character's template.</summary>
public sealed class HitEffects : ScriptBehaviour
{
    private PlayerRootScript _fighter = null!;
    private ParticleSystem? _sparks;
    private GameObject? _punched;
    private GameObject? _punchedByMe;
    private Transform? _edge;

    public void Sparks(float damage, Vector3 position, Vector3 direction)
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
    public void Punch(Vector3 position, Vector3 direction, PlayerRootScript puncher)
    {
        if (GameObjectPool.Alloc(puncher.IsLocal ? _punchedByMe : _punched) is { } burst)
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

    /// <summary>Shows that the character touched something deadly at the edge of the level.</summary>
    public void Die(Vector3 normal)
    {
        if (_edge == null)
        {
            return;
        }
        var hip = _fighter.hipRig.position;
        _edge.SetPositionAndRotation(new Vector3(-5, hip.y, hip.z), Quaternion.LookRotation(normal));
        foreach (var particles in _edge.GetComponentsInChildren<ParticleSystem>())
        {
            particles.startColor = _fighter.info.myEffectColor;
        }
        OneShotEffect.Restart(_edge);
    }

    protected override void Awake()
    {
        _fighter = GetComponent<PlayerRootScript>()!;
        _punched = GetComponentInChildren<PunchHitParticle>(true)?.gameObject;
        _punchedByMe = GetComponentInChildren<PunchHitOtherParticle>(true)?.gameObject;
        if (DevConfig.MemoryOrCpuUseageTypeIsTie)
        {
            return;
        }
        _sparks = GetComponentInChildren<TagPlayerGotDamPart>(true)?.GetComponent<ParticleSystem>();
        _edge = GetComponentInChildren<EdgeDieParticle>(true)?.transform;
    }
}
