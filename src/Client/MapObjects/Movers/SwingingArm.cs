namespace Client.MapObjects;

/// <summary>
/// Swings between two angles in the plane of the level. Every machine turns its own; at each end it waits for a command of the host, which
/// keeps them all in step.
/// </summary>
public abstract class SwingingArm : SyncableMapObject
{
    /// <summary>How many degrees it turns in a second for each unit of the turn speed.</summary>
    private const float DegreesPerSpeed = 60;

    /// <summary>Seconds until it begins.</summary>
    public float startMoveAfterTime = 2;

    /// <summary>Seconds for which it rests.</summary>
    public float upStopTime = 3;
    public float minAngel;
    public float maxAngel;

    /// <summary>How the piece that it belongs to is turned. All angles count from there.</summary>
    private Quaternion _tilt = Quaternion.identity;

    /// <summary>Degrees, from -180 to 180 at the start.</summary>
    protected float ro { get; private set; }

    protected override void OnStart()
    {
        if (transform.parent != null)
        {
            _tilt = Quaternion.AngleAxis(Vector3.SignedAngle(Vector3.up, transform.parent.up, Vector3.right), Vector3.right);
        }
        ro = Mathf.DeltaAngle(0, (Quaternion.Inverse(_tilt) * transform.rotation).eulerAngles.z);
    }

    /// <summary>What it does in a physics step while the level runs.</summary>
    protected abstract void Step();

    // In steps, so that it hits evenly what is in its way.
    protected override void FixedUpdate()
    {
        if (IsActive)
        {
            Step();
        }
    }

    /// <summary>True once it is there.</summary>
    protected bool TurnTowards(float degrees)
    {
        PutAt(Mathf.MoveTowards(ro, degrees, rotateSpeed * DegreesPerSpeed * Time.fixedDeltaTime));
        return ro == degrees;
    }

    protected void PutAt(float degrees)
    {
        ro = degrees;
        transform.rotation = _tilt * LevelPlane.Turned(degrees);
    }
}
