using Client.Core;
using Client.Player;
using Client.Presentation;

namespace Client.Weapons;

/// <summary>A beam that doesn't move: it charges, and then hits everything in front of it at once.</summary>
public sealed class BallisticSimulaterOfPhotonCannon : Shot
{
    private const float Length = 9999;

    /// <summary>The three rays that make up the beam, in units above its middle.</summary>
    private static readonly float[] s_lines = [0, 0.2f, 0.5f];
    private static readonly RaycastHit[] s_hits = new RaycastHit[60];
    private static readonly HashSet<Object> s_found = [];

    public LayerMask searchUnitLayerMask = CharacterLayers.MaskWithThings;

    /// <summary>Seconds from the shot to the beam, and from there to the end.</summary>
    public float delaySearchTime = 0.5f;
    public float delayExecuteHitEventTime = 0.3f;

    /// <summary>Shown while it charges.</summary>
    public ParticleSystem? delayShowEffectParticleSystem;

    private double _launched;
    private bool _hasShone;

    public override void Init(GameObject ownner, Vector3 position, Vector3 direction)
    {
        base.Init(ownner, position, direction);
        this.FetchComponent<DestroyWhenSceneChanged>();
        if (delayShowEffectParticleSystem != null)
        {
            delayShowEffectParticleSystem.Play();
        }
        _launched = Time.fixedTime;
        _hasShone = false;
    }

    protected override void FixedUpdate()
    {
        var waited = Time.fixedTime - _launched;
        if (!_hasShone && waited > delaySearchTime)
        {
            _hasShone = true;
            Shine();
        }
        else if (waited > delaySearchTime + delayExecuteHitEventTime)
        {
            Destroy(gameObject);
        }
    }

    /// <summary>Hits everything in its way once, even behind obstacles.</summary>
    private void Shine()
    {
        var start = BeginLine();
        foreach (var height in s_lines)
        {
            var count = Physics.RaycastNonAlloc(
                start + Vector3.up * height, normal, s_hits, Length, searchUnitLayerMask, QueryTriggerInteraction.Ignore);
            foreach (var hit in s_hits.AsSpan(0, count))
            {
                var thing = hit.transform!;
                if (s_found.Add(CharacterLayers.Contains(thing.gameObject.layer) ? thing.root : thing) && !(ignoreSelf && IsShooter(hit)))
                {
                    collisionChecker.HitObject(hit);
                }
            }
        }
        s_found.Clear();
    }
}
