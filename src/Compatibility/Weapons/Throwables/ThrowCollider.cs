namespace Client.Weapons;

/// <summary>Destroys its object when it touches anything but its thrower, even at high speed.</summary>
public class ThrowCollider : ScriptBehaviour
{
    /// <summary>The effect of the impact, for derived classes that show one.</summary>
    public GameObject? effectHit;

    protected Vector3 hit_position { get; private set; }

    [NotCloned] public int ownnerId { get; private set; }

    private GameObject? _owner;
    private Vector3? _lastPosition;

    public void Init(int ownnerId, GameObject owner, GameObject? effectHit) =>
        (this.ownnerId, this._owner, this.effectHit) = (ownnerId, owner, effectHit);

    /// <summary>Destroys the object, unless it has touched its thrower or itself. Returns whether it was destroyed.</summary>
    public bool HitObject(Collider collider)
    {
        var root = collider.transform.root.gameObject;
        if (root == gameObject || root == _owner)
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
        if (_lastPosition is { } last && transform.position - last is var movement && movement != Vector3.zero)
        {
            _ = HandleHits(ProjectileCast.CastRay(last, movement, movement.magnitude, Physics.AllLayers))
                || HandleHits(ProjectileCast.CastSphere(last, movement, movement.magnitude, Physics.AllLayers));
        }
        _lastPosition = transform.position;
    }

    protected override void OnCollisionEnter(Collision collision) => HitObject(collision.collider);

    private bool HandleHits(ReadOnlySpan<RaycastHit> hits)
    {
        foreach (var hit in hits)
        {
            hit_position = hit.point;
            if (HitObject(hit.collider))
            {
                return true;
            }
        }
        return false;
    }
}
