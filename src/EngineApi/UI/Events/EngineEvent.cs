namespace EngineApi.Events;

/// <summary>An event without a value. One listener's failure is logged and doesn't keep the others from being called.</summary>
[Serializable]
public class EngineEvent : EngineEventBase
{
    private Listeners<Action> _listeners;

    public void AddListener(Action? call) => _listeners.Add(call);

    public void RemoveListener(Action? call) => _listeners.Remove(call);

    public override void RemoveAllListeners() => _listeners.Clear();

    public void Invoke()
    {
        InvokeStored(null);
        foreach (var listener in _listeners.all)
        {
            Guard.Call(listener);
        }
    }
}

/// <summary>An event that hands its listeners one value.</summary>
[Serializable]
public class EngineEvent<T> : EngineEventBase
{
    private Listeners<Action<T>> _listeners;

    public void AddListener(Action<T>? call) => _listeners.Add(Checked(call));

    public void RemoveListener(Action<T>? call) => _listeners.Remove(Checked(call));

    public override void RemoveAllListeners() => _listeners.Clear();

    public void Invoke(T value)
    {
        if (calls.Count > 0)
        {
            InvokeStored(value);
        }
        foreach (var listener in _listeners.all)
        {
            Guard.Call(listener, value);
        }
    }

    /// <summary>Menus of others go on without the function; plug-ins hear that it is missing.</summary>
    private static Action<T>? Checked(Action<T>? call) =>
        call is null && Object.scriptsAtWork.stranger is not null ? throw new ArgumentNullException(nameof(call)) : call;
}
