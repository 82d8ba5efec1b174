namespace Base;

/// <summary>On the root of a pooled object: notifies the object's other components when it leaves the pool, and when it returns or is destroyed.</summary>
public sealed class GameObjectRecycleableRoot : ScriptBehaviour
{
    private readonly List<GameObjectRecycleable> _parts = [];
    private bool _isAllocated;

    public void OnAlloc() => SetAllocated(true, static part => part.OnAlloc());

    public void OnRecycle() => SetAllocated(false, static part => part.OnRecycle());

    protected override void OnDestroy()
    {
        if (_isAllocated)
        {
            OnRecycle();
        }
    }

    private void SetAllocated(bool isAllocated, Action<GameObjectRecycleable> callback)
    {
        if (_isAllocated == isAllocated)
        {
            // The pool ignores a second return, so something else has probably called OnAlloc or OnRecycle.
            Debug.LogError("invalid pool object status " + name);
            return;
        }
        _isAllocated = isAllocated;
        gameObject.GetComponents(_parts);
        for (var i = 0; i < _parts.Count; i++)
        {
            callback(_parts[i]);
        }
    }
}
