using Client.Player;

namespace Client.Weapons;

/// <summary>A laser sight that reaches from the weapon to the first object in front of it, and keeps its length while there is none.</summary>
public sealed class SnipeRayLine : ScriptBehaviour
{
    private const float MaxRange = 52.5f;

    private static readonly RaycastHit[] s_hits = new RaycastHit[16];

    private Transform? _aim;

    protected override void Awake()
    {
        _aim = transform.root.GetComponentInChildren<TagPlayerAim>()?.transform;
        if (_aim == null)
        {
            Destroy(gameObject);
        }
        // The next frame may be drawn before the next physics step.
        UpdateLine();
    }

    protected override void FixedUpdate() => UpdateLine();

    private void UpdateLine()
    {
        if (_aim.Alive() is not { } aim)
        {
            return;
        }
        var start = aim.position + PhysicsCommon.RayOffsetToHitLegs;
        var count = Physics.RaycastNonAlloc(start, aim.forward, s_hits, MaxRange, triggers: QueryTriggerInteraction.Ignore);
        foreach (var hit in s_hits.AsSpan(0, count))
        {
            if (hit.collider.transform.root != transform.root)
            {
                transform.localScale = new Vector3(2 * hit.distance, 0.05f, 1);
                return;
            }
        }
    }
}
