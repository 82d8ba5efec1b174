namespace Client.MapObjects;

/// <summary>Is pushed at set times, counted from its start.</summary>
public sealed class MoveAlongPathWithForceLerp : SyncableMapObject
{
    /// <summary>Seconds.</summary>
    public float[] times = [];

    /// <summary>The acceleration of each push, which lasts one physics step.</summary>
    public Vector3[] force = [];
    public float forceMultiplier;

    private float _time;
    private int _index;

    protected override void OnAwake() => mSyncMapObjectType = SyncMapObjectType.Cmd | SyncMapObjectType.Lerp_Linear;

    protected override void FixedUpdate()
    {
        if (_index >= times.Length || _index >= force.Length)
        {
            return;
        }
        _time += Time.fixedDeltaTime;
        if (_time > times[_index])
        {
            GetComponent<Rigidbody>()?.AddForce(force[_index] * forceMultiplier, ForceMode.Acceleration);
            _index++;
        }
    }
}
