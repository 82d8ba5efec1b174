using Client.Player;

namespace Client.Weapons;

/// <summary>
/// A projectile that flies on after a hit. It always flies in its forward direction: turning the object turns its flight.
/// </summary>
public sealed class BallisticSimulaterExtra : BallisticSimulater
{
    public new const float MAX_DISTANCE = 700;

    /// <summary>The wall or the character that it touched in this step, and in the last one.</summary>
    private Object? _hitThisStep;
    private Object? _hitLastStep;

    /// <summary>Raised when the projectile hits an object, but not again while it flies through it.</summary>
    private Action<BallisticSimulaterExtra, RaycastHit>? _hitEvent;

    protected override float Range => MAX_DISTANCE;

    /// <summary>Ignores <see cref="BallisticSimulater.secondToDestroyAfter"/>: the flight usually ends at its range, or by a listener after a hit.</summary>
    protected override float Lifetime => MaxLifetime;

    public override void Init(GameObject owner, Vector3 position, Vector3 direction)
    {
        base.Init(owner, position, direction);
        GetComponent<TrailRenderer>()?.Clear();
        _hitThisStep = _hitLastStep = null;
        Launch();
    }

    public void AddHitEvent(Action<BallisticSimulaterExtra, RaycastHit> listener) => _hitEvent += listener;

    public void RemoveHitEvent(Action<BallisticSimulaterExtra, RaycastHit> listener) => _hitEvent -= listener;

    public void ExecuteHitEvent(in RaycastHit hit) => _hitEvent?.Invoke(this, hit);

    protected override void FixedUpdate()
    {
        _hitLastStep = _hitThisStep;
        _hitThisStep = null;
        base.FixedUpdate();
    }

    protected override Vector3 UpdateVelocity(float dt)
    {
        var velocity = transform.forward * _params.speed;
        return new Vector3(0, velocity.y - MathF.Max(0, _params.gravity) * dt, velocity.z);
    }

    protected override void OnHit(in RaycastHit hit)
    {
        _hitThisStep = GetHitObject(hit);
        ExecuteHitEvent(hit);
    }

    protected override bool PassesThrough(in RaycastHit hit)
    {
        if (base.PassesThrough(hit))
        {
            return true;
        }
        if (_hitLastStep == null || !ReferenceEquals(GetHitObject(hit), _hitLastStep))
        {
            return false;
        }
        _hitThisStep = _hitLastStep;
        return true;
    }

    protected override void OnDestroy() => _hitEvent = null;

    private static Object GetHitObject(in RaycastHit hit)
    {
        var fighter = hit.collider.transform.root.GetComponent<PlayerRootScript>();
        return fighter == null ? hit.collider : fighter;
    }
}
