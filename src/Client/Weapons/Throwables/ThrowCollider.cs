/*
 * Catches hits in two ways: the engine's collision callback, and a search in each physics step
 * along the path flown since the last one, which finds what a fast object has jumped over. Both
 * end in HitObject, which calls PlayEffect and destroys the object.
 */
namespace Client.Weapons;

/// <summary>Ends its object when that touches anything but its thrower, however fast it flies.</summary>
public class ThrowCollider : ScriptBehaviour
{
    protected GameObject? effectHit { get; private set; }

    protected Vector3 hit_position { get; private set; }

    [NotCopied] public int ownnerId { get; private set; }

    private GameObject? ownner;
    private Vector3? mLastPosition;

    public void Init(int ownnerId, GameObject ownner, GameObject? effectHit) =>
        (this.ownnerId, this.ownner, this.effectHit) = (ownnerId, ownner, effectHit);

    /// <summary>False for the thrower and for the thing itself.</summary>
    public bool HitObject(Collider collider)
    {
        // Comparing roots makes a hit on any child of the thrower count as the thrower, so Init
        // needs the thrower's root object.
        var root = collider.transform.root.gameObject;
        if (root == gameObject || root == ownner)
        {
            return false;
        }
        PlayEffect();
        Destroy(gameObject);
        return true;
    }

    protected virtual void PlayEffect() { }

    protected override void FixedUpdate()
    {
        // The first step only records a position. Later, moving from x = 0 to x = 3 searches 3
        // units, so a wall at x = 1 is found.
        if (mLastPosition is { } last && transform.position - last is var way && way != Vector3.zero)
        {
            // The tube is only tried if the line has ended nothing.
            _ = Examine(FlightPath.Line(last, way, way.magnitude, Physics.AllLayers))
                || Examine(FlightPath.Tube(last, way, way.magnitude, Physics.AllLayers));
        }
        mLastPosition = transform.position;
    }

    protected override void OnCollisionEnter(Collision collision) => HitObject(collision.collider);

    private bool Examine(ReadOnlySpan<RaycastHit> hits)
    {
        foreach (var hit in hits)
        {
            // Set before HitObject, so that an override of PlayEffect can read it.
            hit_position = hit.point;
            if (HitObject(hit.collider))
            {
                return true;
            }
        }
        return false;
    }
}
