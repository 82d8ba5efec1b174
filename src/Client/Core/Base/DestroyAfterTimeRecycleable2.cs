namespace Base;

/// <summary>Returns its object to the pool when <see cref="time"/> is up.</summary>
public sealed class DestroyAfterTimeRecycleable2 : GameObjectRecycleable
{
    /// <summary>The seconds left; set it after each allocation.</summary>
    public float time = 10;

    private bool _isRunning;

    public override void OnAlloc() => _isRunning = true;

    public override void OnRecycle() => _isRunning = false;

    protected override void Update()
    {
        if (!_isRunning)
        {
            return;
        }
        time -= Time.deltaTime;
        if (time <= 0)
        {
            var self = (GameObject?)gameObject;
            GameObjectPool.Recycle(ref self);
        }
    }
}
