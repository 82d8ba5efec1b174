using Client.Core;
using Client.Player;

namespace Client.MapObjects;

/// <summary>The visible part of a beam: one unit high, stretched to the beam's length. It can also kill characters on touch.</summary>
public sealed class MapRayLine : ScriptBehaviour
{
    private const int BeamLayer = 30;

    /// <summary>Whether a touch kills. Off for beams that each client simulates, and for some blinking ones; their collider stays enabled.</summary>
    public bool isUseCollider = true;

    protected override void Awake()
    {
        var isStandalone = GetComponentInParent<RayMapObjectStandalone>(true) != null;
        if (!isStandalone && (name != "Cube" || GetComponentInParent<ConfigMapRayObject>(true) == null))
        {
            return;
        }
        isUseCollider = false;
        if (!isStandalone)
        {
            gameObject.layer = BeamLayer;
        }
        if ((isStandalone ? GetComponent<BoxCollider>() : this.FetchComponent<BoxCollider>()) is { } box)
        {
            (box.enabled, box.isTrigger) = (true, true);
        }
    }

    protected override void OnTriggerEnter(Collider other) => Kill(other.attachedRigidbody is { } body ? body.gameObject : other.gameObject);

    protected override void OnCollisionEnter(Collision collision) => Kill(collision.gameObject);

    private void Kill(GameObject touched)
    {
        if (isUseCollider && TouchedFighter.TryFind(touched, out var touchedFighter))
        {
            touchedFighter.Hurt(Beam.DeadlyDamage);
        }
    }
}

/// <summary>The sparks where a beam ends.</summary>
public sealed class MapRayLineParticle : ScriptBehaviour
{
    protected override void Start() => GetComponent<ParticleSystem>()?.Play();
}
