namespace EngineApi.Events;

/// <summary>An event without a value. Exceptions of a listener are logged, and the other listeners are still called.</summary>
[Serializable]
public class EngineEvent : EngineEventBase
{
    private Listeners<Action> _listeners;

    public void AddListener(Action? call) => _listeners.Add(call);

    public void RemoveListener(Action? call) => _listeners.Remove(call);

    public override void RemoveAllListeners() => _listeners.Clear();

    public void Invoke()
    {
        InvokePersistentListeners(null);
        foreach (var listener in _listeners.all)
        {
            SafeInvoker.Call(listener);
        }
    }
}

/// <summary>An event that passes one value to its listeners.</summary>
[Serializable]
public class EngineEvent<T> : EngineEventBase
{
    private Listeners<Action<T>> _listeners;

    public void AddListener(Action<T>? call) => _listeners.Add(CheckListener(call));

    public void RemoveListener(Action<T>? call) => _listeners.Remove(CheckListener(call));

    public override void RemoveAllListeners() => _listeners.Clear();

    public void Invoke(T value)
    {
        if (calls.Count > 0)
        {
            InvokePersistentListeners(value);
        }
        foreach (var listener in _listeners.all)
        {
            SafeInvoker.Call(listener, value);
        }
    }

    /// <summary>Null is ignored if the game's own scripts pass it; plug-ins get an error.</summary>
    private static Action<T>? CheckListener(Action<T>? call) =>
        call is null && Object.scriptContext.sandbox is not null ? throw new ArgumentNullException(nameof(call)) : call;
}
