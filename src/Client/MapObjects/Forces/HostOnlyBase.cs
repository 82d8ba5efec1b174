using Client.Multiplayer;

namespace Client.MapObjects;

/// <summary>Moves an object on the host only; the other clients follow the object's poses.</summary>
public abstract class HostOnlyBase : ScriptBehaviour
{
    public float startAfterTime = 2;
    public float startAfterFixedTime = 2;

    private float _currentTime;
    private float _currentFixedTime;

    protected virtual void OnStart() { }

    /// <summary>Each frame on the host, from <see cref="startAfterTime"/> on.</summary>
    protected virtual void OnUpdate() { }

    /// <summary>Each physics step on the host, from <see cref="startAfterFixedTime"/> on.</summary>
    protected virtual void OnFixedUpdate() { }

    protected sealed override void Start() => OnStart();

    protected sealed override void Update()
    {
        _currentTime += Time.deltaTime;
        if (_currentTime > startAfterTime && IBattleConnection.Live.IsHost)
        {
            OnUpdate();
        }
    }

    protected sealed override void FixedUpdate()
    {
        _currentFixedTime += Time.fixedDeltaTime;
        if (_currentFixedTime > startAfterFixedTime && IBattleConnection.Live.IsHost)
        {
            OnFixedUpdate();
        }
    }
}
