namespace Client.Core;

/// <summary>Animates its object for a time, then removes itself.</summary>
public abstract class Actions : ScriptBehaviour
{
    /// <summary>The seconds since the first frame.</summary>
    public float current_time;

    /// <summary>The duration in seconds.</summary>
    public float MAX_TIME = 1;

    public VoidFuncVoid? OnComptele;

    private bool _hasStarted;

    /// <summary>Whether the action has ended. Its component exists until the end of the frame.</summary>
    protected bool IsOver { get; private set; }

    /// <summary>The fraction of the duration that has passed; above 1 in the last frame.</summary>
    protected float Progress => MAX_TIME > 0 ? current_time / MAX_TIME : 1;

    /// <summary>Called in each frame while the action runs.</summary>
    public virtual void UpdateMS() { }

    public virtual void OnExit() { }

    public virtual void OnEnter() { }

    /// <summary>Ends all actions of the object where they are, without their callbacks.</summary>
    public static void Clear(GameObject target)
    {
        foreach (var action in target.GetComponents<Actions>())
        {
            action.End();
        }
    }

    /// <summary>Completes the action immediately.</summary>
    public void Dispose()
    {
        if (IsOver)
        {
            return;
        }
        End();
        Begin();
        OnExit();
        OnComptele?.Invoke();
    }

    protected override void Start() => Begin();

    protected override void Update()
    {
        current_time += Time.deltaTime;
        UpdateMS();
        if (current_time > MAX_TIME)
        {
            Dispose();
        }
    }

    /// <summary>Calls <see cref="OnEnter"/> once, even if the action is completed before its first frame.</summary>
    private void Begin()
    {
        if (!_hasStarted)
        {
            _hasStarted = true;
            OnEnter();
        }
    }

    /// <summary>Disables the component first, since a destroyed one is still called until the end of the frame.</summary>
    private void End()
    {
        IsOver = true;
        enabled = false;
        Destroy(this);
    }

    protected static T Add<T>(GameObject target, float time) where T : Actions
    {
        var action = target.AddComponent<T>();
        action.MAX_TIME = time;
        return action;
    }
}
