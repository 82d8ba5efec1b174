namespace Client.MapObjects;

/// <summary>Pushes the broken object away from the hit, and again at each further hit.</summary>
public sealed class MapObjectOfDestructibleOfAddForce : MapObjectOfDestructibleOfSetPropertyBase
{
    public ForceMode eForceMode = ForceMode.Impulse;

    /// <summary>Whether the force depends on the hit's strength and direction.</summary>
    public bool isByCalculateData = true;
    public Vector3 forceMultiplierVector3 = new(0, 50, 50);

    /// <summary>Minimum and maximum along each axis.</summary>
    public int[] clampForces = [-5000, 5000];

    protected override bool IsOnce => false;

    protected override void Apply(MapObjectOfDestructible target)
    {
        if (target.mRigidbody != null)
        {
            var hit = target.forwardVector3 * target.damage;
            target.mRigidbody.AddForce(isByCalculateData
                ? new Vector3(0, Clamped(forceMultiplierVector3.y * hit.y), Clamped(forceMultiplierVector3.z * hit.z))
                : forceMultiplierVector3, eForceMode);
        }
    }

    private float Clamped(float force) => Mathf.Clamp(force, clampForces[0], clampForces[1]);
}

/// <summary>Lets the broken object fall.</summary>
public sealed class MapObjectOfDestructibleOfSetRigidbody : MapObjectOfDestructibleOfSetPropertyBase
{
    public bool useGravity = true;
    public bool isKinematic;

    protected override void Apply(MapObjectOfDestructible target)
    {
        if (target.mRigidbody != null)
        {
            target.mRigidbody.useGravity = useGravity;
            target.mRigidbody.isKinematic = isKinematic;
        }
    }
}

/// <summary>Makes the host send the broken object's poses, which the other clients follow.</summary>
public sealed class MapObjectOfDestructibleOfSetSyncMapObjectType : MapObjectOfDestructibleOfSetPropertyBase
{
    public int mSyncMapObjectTypeValue = (int)(SyncMapObjectType.Cmd | SyncMapObjectType.Lerp_Linear);

    protected override void Apply(MapObjectOfDestructible target) => target.mSyncMapObjectType = (SyncMapObjectType)mSyncMapObjectTypeValue;
}
