/*
 * Shifts the object in world space by a step scaled with the frame time; a moveDirection of length
 * 2 doubles the speed.
 */
namespace Client.MapObjects;

/// <summary>Moves at a constant speed.</summary>
public sealed class HostOnlyNormalMoveAlways : HostOnlyBase
{
    public Vector3 moveDirection;
    public float moveSpeed = 10;

    protected override void OnUpdate() => transform.position += moveDirection * (moveSpeed * Time.deltaTime);
}
