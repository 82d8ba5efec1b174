namespace Base;

/// <summary>On the root of a pooled object: notifies its other components when it leaves the pool and when it returns.</summary>
public sealed class GameObjectRecycleableRoot : ScriptBehaviour
{
    private readonly List<GameObjectRecycleable> _parts = [];
    private bool _isOut;

    public void OnAlloc() => Switch(true, static part => part.OnAlloc());

    public void OnRecycle() => Switch(false, static part => part.OnRecycle());

    protected override void OnDestroy()
    {
        if (_isOut)
        {
            OnRecycle();
        }
    }

    private void Switch(bool toOut, Action<GameObjectRecycleable> tell)
    {
        if (_isOut == toOut)
        {
            Debug.LogError("invalid pool object status " + name);
            return;
        }
        _isOut = toOut;
        gameObject.GetComponents(_parts);
        for (var i = 0; i < _parts.Count; i++)
        {
            tell(_parts[i]);
        }
    }
}
