namespace Client.MapObjects;

/// <summary>Moves straight on for a while: by its place, or by pushes on its body.</summary>
public sealed class MapObjectMove : SyncableMapObject
{
    /// <summary>Seconds after the start at which it stops.</summary>
    public float duration = 120;

    /// <summary>Seconds until it sets off.</summary>
    public float startTime = 3;

    /// <summary>True to move by <see cref="speed"/>, false to push by <see cref="force"/>.</summary>
    public bool isLogicOrPhysics = true;
    public float speed = 1;
    public float force = 100;
    public ForceMode eForceMode = ForceMode.VelocityChange;

    /// <summary>True to go along an axis of its own, false for a direction of the world.</summary>
    public bool isLocalOrWorld;
    public MoveDirectionType eLocalMoveDirectionType = MoveDirectionType.Forward;
    public Vector3 localOffsetDirectionVector3;
    public Vector3 worldDirectionVector3;

    private double _startMarkTime;

    public enum MoveDirectionType
    {
        Back,
        Down,
        Forward,
        Left,
        Right,
        Up,
    }

    private Vector3 Direction => isLocalOrWorld ? LocalDirection() + localOffsetDirectionVector3 : worldDirectionVector3;

    /// <summary>Sets the speed, or the force of one that is pushed.</summary>
    public void SetPace(float pace)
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
        mSyncMapObjectType = SyncMapObjectType.Lerp_Linear;
        _startMarkTime = Time.fixedTime;
    }

    // In steps, so that it carries along evenly what stands on it.
    protected override void FixedUpdate()
    {
        if (Time.fixedTime <= _startMarkTime + startTime || Time.fixedTime >= _startMarkTime + duration)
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

    private Vector3 LocalDirection() => eLocalMoveDirectionType switch
    {
        MoveDirectionType.Back => -transform.forward,
        MoveDirectionType.Down => -transform.up,
        MoveDirectionType.Left => -transform.right,
        MoveDirectionType.Right => transform.right,
        MoveDirectionType.Up => transform.up,
        _ => transform.forward,
    };
}
