using Client.Core;
using Client.Player;
using Client.Presentation;

namespace Client.Weapons;

/// <summary>A beam that doesn't move: it charges, and then hits everything in front of it at once.</summary>
public sealed class BallisticSimulaterOfPhotonCannon : Shot
{
    private const float Length = 9999;

    /// <summary>The heights of the beam's three rays above the line of fire.</summary>
    private static readonly float[] s_rayHeights = [0, 0.2f, 0.5f];
    private static readonly RaycastHit[] s_hits = new RaycastHit[60];
    private static readonly HashSet<Object> s_found = [];

    public LayerMask searchUnitLayerMask = CharacterLayers.MaskWithObjects;

    /// <summary>Seconds from the shot to the beam, and from there to the end.</summary>
    public float delaySearchTime = 0.5f;
    public float delayExecuteHitEventTime = 0.3f;

    /// <summary>Shown while it charges.</summary>
    public ParticleSystem? delayShowEffectParticleSystem;

    private double _launchTime;
    private bool _hasFired;

    public override void Init(GameObject owner, Vector3 position, Vector3 direction)
    {
        base.Init(owner, position, direction);
        this.FetchComponent<DestroyWhenSceneChanged>();
        if (delayShowEffectParticleSystem != null)
        {
            delayShowEffectParticleSystem.Play();
        }
        _launchTime = Time.fixedTime;
        _hasFired = false;
    }

    protected override void FixedUpdate()
    {
        var waited = Time.fixedTime - _launchTime;
        if (!_hasFired && waited > delaySearchTime)
        {
            _hasFired = true;
            FireBeam();
        }
        else if (waited > delaySearchTime + delayExecuteHitEventTime)
        {
            Destroy(gameObject);
        }
    }

    /// <summary>Hits each object in front of it once, even behind obstacles.</summary>
    private void FireBeam()
    {
        var start = AimAndGetBeamStart();
        foreach (var height in s_rayHeights)
        {
            var count = Physics.RaycastNonAlloc(
                start + Vector3.up * height, direction: normal, s_hits, Length, searchUnitLayerMask, QueryTriggerInteraction.Ignore);
            foreach (var hit in s_hits.AsSpan(0, count))
            {
                var target = hit.transform!;
                if (s_found.Add(CharacterLayers.Contains(target.gameObject.layer) ? target.root : target) && !(ignoreSelf && IsShooter(hit)))
                {
                    collisionChecker.HitObject(hit);
                }
            }
        }
        s_found.Clear();
    }
}
