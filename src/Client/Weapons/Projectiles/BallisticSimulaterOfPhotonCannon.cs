using Client.Player;

namespace Client.Weapons;

/// <summary>A ray that stands still: it charges, then goes through everything before it at once.</summary>
public sealed class BallisticSimulaterOfPhotonCannon : BallisticSimulaterExtra
{
    private const float Length = 9999;

    /// <summary>It is as thick as these three lines, in units above its middle.</summary>
    private static readonly float[] s_lines = [0, 0.2f, 0.5f];
    private static readonly RaycastHit[] s_hits = new RaycastHit[60];
    private static readonly HashSet<Object> s_found = [];

    private enum Phase
    {
        Idle,
        Charging,
        Shining,
    }

    public LayerMask searchUnitLayerMask = CharacterLayers.MaskWithThings;

    /// <summary>Seconds from the shot to the ray, and from there to the end.</summary>
    public float delaySearchTime = 0.5f;
    public float delayExecuteHitEventTime = 0.3f;

    /// <summary>Shows that it charges.</summary>
    public ParticleSystem? delayShowEffectParticleSystem;

    private Phase _timingPhase;
    private float _delaySearchMarkTime;
    private RaycastHit _first;

    public override void Init(GameObject ownner, Vector3 position, Vector3 direction)
    {
        base.Init(ownner, position, direction);
        if (delayShowEffectParticleSystem != null)
        {
            delayShowEffectParticleSystem.Play();
        }
        Enter(Phase.Charging);
    }

    protected override void FixedUpdate()
    {
        var waited = Time.fixedTime - _delaySearchMarkTime;
        if (_timingPhase == Phase.Charging && waited > delaySearchTime)
        {
            Enter(Phase.Shining);
            Shine();
        }
        else if (_timingPhase == Phase.Shining && waited > delayExecuteHitEventTime)
        {
            Enter(Phase.Idle);
            ExecuteHitEvent(_first);
        }
    }

    private void Enter(Phase phase)
    {
        _timingPhase = phase;
        _delaySearchMarkTime = Time.fixedTime;
    }

    /// <summary>Everything in its way is hit once, whatever stands before it.</summary>
    private void Shine()
    {
        _first = default;
        var way = transform.forward;
        way.x = 0;
        normal = way.normalized;
        // Who stands beside the barrel is hit too.
        var start = transform.position - normal * Vector3.Distance(transform.position, pos_start);
        foreach (var height in s_lines)
        {
            var count = Physics.RaycastNonAlloc(
                start + Vector3.up * height, normal, s_hits, Length, searchUnitLayerMask, QueryTriggerInteraction.Ignore);
            foreach (var hit in s_hits.AsSpan(0, count))
            {
                Transform thing = hit.transform!;
                if (CharacterLayers.Contains(thing.gameObject.layer))
                {
                    thing = thing.root;
                }
                if (s_found.Add(thing) && !(ignoreSelf && damager != null && thing == damager.transform))
                {
                    _first = _first.collider is null ? hit : _first;
                    collisionChecker.HitObject(hit);
                }
            }
        }
        s_found.Clear();
    }
}
