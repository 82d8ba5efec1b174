namespace EngineApi;

/// <summary>A part of a scene object.</summary>
public class Component : Object
{
    private GameObject? _gameObject;
    private bool _isActivated;
    private bool _isEnding;

    public GameObject gameObject => _gameObject!;

    public Transform transform => _gameObject!.transform;

    public override string name
    {
        get => _gameObject is null ? "" : _gameObject.name;
        set => _gameObject!.name = value;
    }

    public string tag
    {
        get => gameObject.tag;
        set => gameObject.tag = value;
    }

    public Component? GetComponent(string typeName) => gameObject.GetComponent(typeName);

    public Component? GetComponent(Type type) => gameObject.GetComponent(type);

    public T? GetComponent<T>() where T : class => gameObject.GetComponent<T>();

    public bool TryGetComponent<T>([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out T? found) where T : class =>
        (found = gameObject.GetComponent<T>()) != null;

    public Component? GetComponentInChildren(Type type, bool includeInactive = false) => gameObject.GetComponentInChildren(type, includeInactive);

    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class => gameObject.GetComponentInChildren<T>(includeInactive);

    public Component[] GetComponentsInChildren(Type type, bool includeInactive = false) => gameObject.GetComponentsInChildren(type, includeInactive);

    public T[] GetComponentsInChildren<T>(bool includeInactive = false) where T : class => gameObject.GetComponentsInChildren<T>(includeInactive);

    public void GetComponentsInChildren<T>(bool includeInactive, List<T> results) where T : class => gameObject.GetComponentsInChildren(includeInactive, results);

    public Component? GetComponentInParent(Type type) => gameObject.GetComponentInParent(type);

    public T? GetComponentInParent<T>(bool includeInactive = false) where T : class => gameObject.GetComponentInParent<T>(includeInactive);

    public Component[] GetComponentsInParent(Type type, bool includeInactive = false) => gameObject.GetComponentsInParent(type, includeInactive);

    public T[] GetComponentsInParent<T>(bool includeInactive = false) where T : class => gameObject.GetComponentsInParent<T>(includeInactive);

    public void GetComponents(Type type, List<Component> results) => gameObject.GetComponents(type, results);

    public void GetComponents<T>(List<T> results) where T : class => gameObject.GetComponents(results);

    public Component[] GetComponents(Type type) => gameObject.GetComponents(type);

    public T[] GetComponents<T>() where T : class => gameObject.GetComponents<T>();

    public bool CompareTag(string tag) => gameObject.CompareTag(tag);

    public void SendMessageUpwards(MethodName methodName) => gameObject.SendMessageUpwards(methodName);

    public void SendMessageUpwards(MethodName methodName, SendMessageOptions options) => gameObject.SendMessageUpwards(methodName, null, options);

    public void SendMessageUpwards(MethodName methodName, object? value, SendMessageOptions options = SendMessageOptions.RequireReceiver) =>
        gameObject.SendMessageUpwards(methodName, value, options);

    public void SendMessage(MethodName methodName) => gameObject.SendMessage(methodName);

    public void SendMessage(MethodName methodName, SendMessageOptions options) => gameObject.SendMessage(methodName, null, options);

    public void SendMessage(MethodName methodName, object? value, SendMessageOptions options = SendMessageOptions.RequireReceiver) =>
        gameObject.SendMessage(methodName, value, options);

    public void BroadcastMessage(MethodName methodName) => gameObject.BroadcastMessage(methodName);

    public void BroadcastMessage(MethodName methodName, SendMessageOptions options) => gameObject.BroadcastMessage(methodName, null, options);

    public void BroadcastMessage(MethodName methodName, object? value, SendMessageOptions options = SendMessageOptions.RequireReceiver) =>
        gameObject.BroadcastMessage(methodName, value, options);

    /// <summary>True while the component takes part in the game: its object is active and, for a <see cref="Behaviour"/>, it is enabled.</summary>
    internal virtual bool shouldBeActive => gameObject.activeInHierarchy;

    /// <summary>Whether <see cref="OnAwake"/> has been called, which happens as soon as the object is active.</summary>
    internal bool isAwake { get; private set; }

    internal void Attach(GameObject owner) => _gameObject = owner;

    /// <summary>Calls <see cref="OnAwake"/> if the object is active and it hasn't been called yet.</summary>
    internal void RunAwake()
    {
        if (!isAwake && !isDestroyed && gameObject.activeInHierarchy)
        {
            isAwake = true;
            OnAwake();
        }
    }

    /// <summary>Calls <see cref="OnActivated"/> or <see cref="OnDeactivated"/> if the object or the component was switched on or off.</summary>
    internal void RefreshActivation()
    {
        var isActive = isAwake && !isDestroyed && shouldBeActive;
        if (isActive == _isActivated)
        {
            return;
        }
        _isActivated = isActive;
        if (isActive)
        {
            OnActivated();
        }
        else
        {
            OnDeactivated();
        }
    }

    /// <summary>For engine components: once, as soon as the object is active.</summary>
    private protected virtual void OnAwake()
    {
    }

    /// <summary>For engine components: register with your <see cref="EngineModule"/> here.</summary>
    private protected virtual void OnActivated()
    {
    }

    /// <summary>For engine components: unregister from your <see cref="EngineModule"/> here.</summary>
    private protected virtual void OnDeactivated()
    {
    }

    /// <summary>For engine components: the object, or one above it, has got another parent.</summary>
    internal virtual void OnTreeChanged()
    {
    }

    /// <summary>For engine components: called when the component is destroyed, but only if <see cref="OnAwake"/> was called.</summary>
    private protected virtual void OnEnd()
    {
    }

    internal override void DestroyNow()
    {
        if (isDestroyed)
        {
            return;
        }
        if (_gameObject is null)
        {
            isDestroyed = true;
            return;
        }
        End();
        gameObject.Remove(this);
    }

    /// <summary>Destroys the component, but doesn't remove it from its object.</summary>
    internal void End()
    {
        if (isDestroyed || _isEnding)
        {
            return;
        }
        _isEnding = true;
        if (_isActivated)
        {
            _isActivated = false;
            OnDeactivated();
        }
        if (isAwake)
        {
            OnEnd();
        }
        isDestroyed = true;
        OnDestroyed();
    }
}
