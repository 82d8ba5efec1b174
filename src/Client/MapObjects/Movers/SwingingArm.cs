namespace Client.MapObjects;

/// <summary>
/// Swings between two angles in the plane of the level. Each client turns it by itself, and at each end waits for the host's command, so that all
/// stay synchronized.
/// </summary>
public abstract class SwingingArm : SyncableMapObject
{
    /// <summary>How many degrees it turns in a second for each unit of the turn speed.</summary>
    private const float DegreesPerSpeedUnit = 60;

    /// <summary>Seconds until it begins.</summary>
    public float startMoveAfterTime = 2;

    /// <summary>Seconds for which it rests.</summary>
    public float upStopTime = 3;
    public float minAngel;
    public float maxAngel;

    /// <summary>Its angle in degrees, at the start from -180 to 180.</summary>
    protected float Angle { get; private set; }

    protected override void OnStart() => Angle = Mathf.DeltaAngle(0, transform.localEulerAngles.z);

    /// <summary>Called in each physics step while the level runs.</summary>
    protected abstract void Step();

    // In physics steps, so that it evenly hits the objects in its way.
    protected override void FixedUpdate()
    {
        if (IsActive)
        {
            Step();
        }
    }

    /// <summary>Returns true once the angle is reached.</summary>
    protected bool TurnTowards(float degrees)
    {
        SetAngle(Mathf.MoveTowards(Angle, degrees, rotateSpeed * DegreesPerSpeedUnit * Time.fixedDeltaTime));
        return Angle == degrees;
    }

    protected void SetAngle(float degrees)
    {
        Angle = degrees;
        transform.localRotation = LevelPlane.GetRotation(degrees);
    }
}
