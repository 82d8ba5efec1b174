namespace Base;

/// <summary>Gives its object back to the pool when the time that its user has set is up.</summary>
public sealed class DestroyAfterTimeRecycleable2 : GameObjectRecycleable
{
    /// <summary>The seconds left; set it after each hand-out.</summary>
    public float time = 10;

    private bool run;

    public override void OnAlloc() => run = true;

    public override void OnRecycle() => run = false;

    protected override void Update()
    {
        if (!run)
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
