namespace Client.MapObjects;

/// <summary>Moves in a straight line for a while: either by its position, or as a rigid body that is pushed.</summary>
public sealed class MapObjectMove : SyncableMapObject
{
    /// <summary>Seconds from its creation until it stops, including the time before it starts.</summary>
    public float duration = 120;

    /// <summary>Seconds from its creation until it starts.</summary>
    public float startTime = 3;

    /// <summary>True to move by <see cref="speed"/>, false to push by <see cref="force"/>.</summary>
    public bool isLogicOrPhysics = true;
    public float speed = 1;
    public float force = 100;
    public ForceMode eForceMode = ForceMode.VelocityChange;

    /// <summary>True to move along one of its own axes, false for a direction in the world.</summary>
    public bool isLocalOrWorld;
    public MoveDirectionType eLocalMoveDirectionType = MoveDirectionType.Forward;
    public Vector3 localOffsetDirectionVector3;
    public Vector3 worldDirectionVector3;

    private double _createdAt;

    public enum MoveDirectionType
    {
        Back,
        Down,
        Forward,
        Left,
        Right,
        Up,
    }

    private Vector3 Direction => isLocalOrWorld ? GetLocalDirection() + localOffsetDirectionVector3 : worldDirectionVector3;

    /// <summary>Sets the speed, or the force if it is pushed.</summary>
    public void SetSpeed(float pace)
    {
        if (isLogicOrPhysics)
        {
            speed = pace;
        }
        else
        {
            force = pace;
        }
    }

    protected override void OnStart()
    {
        // The host sends its poses.
        mSyncMapObjectType = SyncMapObjectType.Lerp_Linear;
        _createdAt = Time.fixedTime;
    }

    // In physics steps, so that it evenly carries along the objects on it.
    protected override void FixedUpdate()
    {
        if (Time.fixedTime <= _createdAt + startTime || Time.fixedTime >= _createdAt + duration)
        {
            return;
        }
        if (!isLogicOrPhysics)
        {
            GetComponent<Rigidbody>()?.AddForce(Direction * force, eForceMode);
        }
        else if (IsActive && IsHost)
        {
            transform.position += Direction * (speed * Time.fixedDeltaTime);
        }
    }

    private Vector3 GetLocalDirection() => eLocalMoveDirectionType switch
    {
        MoveDirectionType.Back => -transform.forward,
        MoveDirectionType.Down => -transform.up,
        MoveDirectionType.Left => -transform.right,
        MoveDirectionType.Right => transform.right,
        MoveDirectionType.Up => transform.up,
        _ => transform.forward,
    };
}
