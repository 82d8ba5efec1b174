using System.Collections;

namespace EngineApi;

/// <summary>
/// The base of all game components. Override only the hooks that you need: a hook that isn't overridden costs nothing.
/// Order: Awake, OnEnable, Start, then per frame FixedUpdate for each physics step, Update and LateUpdate; OnDisable and OnDestroy at the end.
/// </summary>
public partial class ScriptBehaviour : Behaviour
{
    internal FrameHookSlots slots;

    internal bool hasStarted;

    /// <summary>On creation, or on first activation when the object was created inactive.</summary>
    protected virtual void Awake() { }

    protected virtual void OnEnable() { }

    /// <summary>Before the component's first Update, LateUpdate or FixedUpdate.</summary>
    protected virtual void Start() { }

    protected internal virtual void Update() { }

    /// <summary>After every Update of the frame.</summary>
    protected internal virtual void LateUpdate() { }

    /// <summary>Before each physics step.</summary>
    protected internal virtual void FixedUpdate() { }

    protected virtual void OnDisable() { }

    protected virtual void OnDestroy() { }

    protected internal virtual void OnApplicationPause(bool paused) { }

    protected internal virtual void OnApplicationFocus(bool focused) { }

    protected internal virtual void OnApplicationQuit() { }

    protected internal virtual void OnTransformParentChanged() { }

    protected internal virtual void OnTransformChildrenChanged() { }

    /// <summary>Starts a coroutine; its first part runs at once. It ends with this component or when the object is deactivated.</summary>
    public Coroutine StartCoroutine(IEnumerator routine) => Engine.current.tasks.Start(this, routine, null);

    public Coroutine StartCoroutine(MethodName methodName) => StartNamed(methodName, null);

    public Coroutine StartCoroutine(MethodName methodName, object? value) => StartNamed(methodName, value);

    public void StopCoroutine(string methodName) => Engine.current.tasks.Stop(this, methodName);

    public void StopCoroutine(Coroutine? task) => task?.Stop();

    public void StopCoroutine(IEnumerator routine) => Engine.current.tasks.Stop(this, routine);

    public void StopAllCoroutines() => Engine.current.tasks.StopAll(this);

    public bool IsInvoking() => Engine.current.tasks.IsInvoking(this, null);

    public bool IsInvoking(string methodName) => Engine.current.tasks.IsInvoking(this, methodName);

    public void CancelInvoke() => Engine.current.tasks.CancelInvoke(this, null);

    public void CancelInvoke(string methodName) => Engine.current.tasks.CancelInvoke(this, methodName);

    /// <summary>Calls a method by name after a number of scaled seconds.</summary>
    public void Invoke(MethodName methodName, float time) => Engine.current.tasks.Invoke(this, methodName, time, 0);

    public void InvokeRepeating(MethodName methodName, float time, float interval) =>
        Engine.current.tasks.Invoke(this, methodName, time, interval);

    public static void print(object? message) => Debug.Log(message);

    private Coroutine StartNamed(MethodName methodName, object? value) =>
        MethodsByName.Call(this, methodName, value) is IEnumerator routine
            ? Engine.current.tasks.Start(this, routine, methodName.text)
            : throw new ArgumentException($"{GetType().Name} has no coroutine {methodName}.", nameof(methodName));

    internal sealed override void OnTreeChanged() => OnTransformParentChanged();

    private protected sealed override void OnAwake() => RunGuarded(static self => self.Awake());

    private protected override void OnActivated()
    {
        Engine.current.frameHooks.Add(this);
        RunGuarded(static self => self.OnEnable());
    }

    private protected override void OnDeactivated()
    {
        Engine.current.frameHooks.Remove(this);
        RunGuarded(static self => self.OnDisable());
    }

    private protected sealed override void OnEnd()
    {
        Engine.current.tasks.StopAll(this);
        Engine.current.tasks.CancelInvoke(this, null);
        RunGuarded(static self => self.OnDestroy());
    }

    internal void RunStart() => RunGuarded(static self => self.Start());

    // Exceptions in a hook only affect that component.
    private void RunGuarded(Action<ScriptBehaviour> hook) => SafeInvoker.Call(hook, this, this);
}
