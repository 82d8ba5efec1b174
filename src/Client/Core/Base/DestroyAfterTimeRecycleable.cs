namespace Base;

/// <summary>Returns its object to the pool a fixed time after each allocation.</summary>
public sealed class DestroyAfterTimeRecycleable : GameObjectRecycleable
{
    /// <summary>The lifetime in seconds; counts down while the object is in use.</summary>
    public float leftTime = 10;

    // The full lifetime. Awake or the first allocation sets it: a copy of an inactive template is allocated before its Awake.
    private float? _time;
    private bool _isRunning;

    protected override void Awake() => _time ??= leftTime;

    public override void OnAlloc()
    {
        _time ??= leftTime;
        leftTime = _time.Value;
        _isRunning = true;
    }

    public override void OnRecycle() => _isRunning = false;

    protected override void Update()
    {
        if (!_isRunning)
        {
            return;
        }
        leftTime -= Time.deltaTime;
        if (leftTime <= 0)
        {
            var self = (GameObject?)gameObject;
            GameObjectPool.Recycle(ref self);
        }
    }
}
