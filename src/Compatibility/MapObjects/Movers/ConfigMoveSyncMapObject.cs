namespace Client.MapObjects;

/// <summary>Moves and rotates at constant speeds on the host; other clients follow its messages.</summary>
public sealed class ConfigMoveSyncMapObject : SyncableMapObject
{
    public Vector3 moveDirection;

    /// <summary>Added to <see cref="moveDirection"/>.</summary>
    public Vector3 dir;

    /// <summary>Degrees per second about each axis, before they are multiplied by <see cref="rotateSpeed1"/>.</summary>
    public Vector3 rotationDirection;
    public float moveSpeed = 10;
    public float rotateSpeed1 = 10;
    public float startMoveAfterTime = 2;

    private Vector3 _angles;

    protected override void OnAwake()
    {
        mSyncMapObjectType = SyncMapObjectType.Lerp_Linear;
        method = RotationMethod.Smooth;
    }

    protected override void OnStart() => _angles = transform.localEulerAngles;

    protected override void FixedUpdate()
    {
        if (!IsActive || !IsHost || CurrentTime <= startMoveAfterTime)
        {
            return;
        }
        transform.position += (dir + moveDirection) * (moveSpeed * Time.fixedDeltaTime);
        _angles += rotationDirection * (rotateSpeed1 * Time.fixedDeltaTime);
        transform.localRotation = Quaternion.Euler(_angles);
    }
}
