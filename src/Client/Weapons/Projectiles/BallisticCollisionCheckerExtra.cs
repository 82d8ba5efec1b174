using Client.Player;

namespace Client.Weapons;

/// <summary>A collision checker for projectiles that fly on after a hit. It raises an event with the type of the object that was hit.</summary>
public sealed class BallisticCollisionCheckerExtra : BallisticCollisionChecker
{
    private Action<RaycastHit, PhysicsCommon.CollisionObjectType>? _hitEvent;

    public void AddHitEvent(Action<RaycastHit, PhysicsCommon.CollisionObjectType> listener) => _hitEvent += listener;

    public void RemoveHitEvent(Action<RaycastHit, PhysicsCommon.CollisionObjectType> listener) => _hitEvent -= listener;

    public void ExecuteHitEvent(in RaycastHit hit, PhysicsCommon.CollisionObjectType kind) => _hitEvent?.Invoke(hit, kind);

    protected override void OnObjectHit(in RaycastHit hit, PhysicsCommon.CollisionObjectType kind) => ExecuteHitEvent(hit, kind);

    protected override void OnDestroy() => _hitEvent = null;
}
