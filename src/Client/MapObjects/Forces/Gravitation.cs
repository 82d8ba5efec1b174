using Client.Player;

namespace Client.MapObjects;

/// <summary>Pulls nearby bodies towards itself, characters by their torso. A negative force pushes away.</summary>
public sealed class Gravitation : ScriptBehaviour
{
    private readonly HashSet<Rigidbody> _nearBodies = [];
    private double _lastSearchTime = double.NegativeInfinity;
    private double _lastForceTime = double.NegativeInfinity;

    public LayerMask searchUnitLayerMask = CharacterLayers.MaskWithObjects;
    /// <summary>Seconds between two searches for bodies.</summary>
    public float searchUnitFrequency = 0.5f;
    /// <summary>Seconds between two pulls.</summary>
    public float addForceFrequency = 0.1666f;

    /// <summary>Sorted from the widest range to the narrowest. The last entry whose range reaches a body applies to it.</summary>
    public RangeAndForce[] mRangeAndForces = [new() { range = 3, force = 5 }];

    /// <summary>Shows the range. Like the range, it ignores the piece's scale.</summary>
    public Transform? whirl;

    /// <summary>How strongly it pulls within a distance.</summary>
    [Serializable]
    public sealed class RangeAndForce
    {
        public float range;
        public float force;
    }

    protected override void Start()
    {
        if (whirl != null && transform.lossyScale is { x: not 0, y: not 0, z: not 0 } scale)
        {
            whirl.localScale = new Vector3(1 / scale.x, 1 / scale.y, 1 / scale.z);
        }
    }

    protected override void FixedUpdate()
    {
        if (Time.fixedTime > _lastSearchTime + searchUnitFrequency)
        {
            _lastSearchTime = Time.fixedTime;
            Search();
        }
        if (Time.fixedTime > _lastForceTime + addForceFrequency)
        {
            _lastForceTime = Time.fixedTime;
            foreach (var body in _nearBodies)
            {
                if (body != null)
                {
                    Pull(body);
                }
            }
        }
    }

    private void Search()
    {
        using var near = PhysicsCommon.FindNearby(transform.position, mRangeAndForces[0].range, searchUnitLayerMask);
        // If the search finds nothing, the bodies found before are kept: those that come back into range are pulled without waiting for the next search.
        if (!near.Hits.IsEmpty)
        {
            _nearBodies.Clear();
        }
        foreach (var hit in near.Hits)
        {
            if (FindPulledBody(hit.transform!) is { } body)
            {
                _nearBodies.Add(body);
            }
        }
    }

    private static Rigidbody? FindPulledBody(Transform hit)
    {
        if (!CharacterLayers.Contains(hit.gameObject.layer))
        {
            return hit.GetComponent<Rigidbody>();
        }
        var fighter = hit.root.GetComponent<PlayerRootScript>();
        return fighter != null ? fighter.rigTorso : hit.root.GetComponent<Rigidbody>();
    }

    private void Pull(Rigidbody body)
    {
        var offset = transform.position - body.transform.position;
        offset.x = 0;
        if (Array.FindLast(mRangeAndForces, band => offset.sqrMagnitude < band.range * band.range) is { } band)
        {
            body.AddForce(offset.normalized * band.force, ForceMode.VelocityChange);
        }
    }
}
