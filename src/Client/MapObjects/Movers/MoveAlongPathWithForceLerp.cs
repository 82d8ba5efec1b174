namespace Client.MapObjects;

/// <summary>Gets its pushes at set times, counted from its start.</summary>
public sealed class MoveAlongPathWithForceLerp : SyncableMapObject
{
    /// <summary>Seconds.</summary>
    public float[] times = [];

    /// <summary>The acceleration of each push, which lasts one physics step.</summary>
    public Vector3[] force = [];
    public float forceMultiplier;

    private float time;
    private int index;

    protected override void OnAwake() => mSyncMapObjectType = SyncMapObjectType.Cmd | SyncMapObjectType.Lerp_Linear;

    protected override void FixedUpdate()
    {
        if (index >= times.Length || index >= force.Length)
        {
            return;
        }
        time += Time.fixedDeltaTime;
        if (time > times[index])
        {
            GetComponent<Rigidbody>()?.AddForce(force[index] * forceMultiplier, ForceMode.Acceleration);
            index++;
        }
    }
}
