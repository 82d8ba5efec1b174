namespace EngineApi.Lua;

/// <summary>
/// Keeps a Lua value alive for host code. Dispose it when you are done: the garbage collector would do it too, but later.
/// </summary>
public abstract class LuaReference : IDisposable
{
    private readonly int _reference;
    private bool _released;

    private protected LuaReference(LuaState lua, int reference)
    {
        State = lua;
        _reference = reference;
    }

    ~LuaReference()
    {
        if (!_released)
        {
            State.Release(_reference);
        }
    }

    /// <summary>False once disposed or when the state has closed. Then methods whose names begin with "Try" do nothing, and others throw.</summary>
    public bool IsAlive => !_released && !State.IsClosed;

    internal LuaState State { get; }

    internal void Push()
    {
        ObjectDisposedException.ThrowIf(_released, this);
        State.PushReference(_reference);
    }

    public void Dispose()
    {
        if (!_released)
        {
            _released = true;
            GC.SuppressFinalize(this);
            State.Release(_reference);
        }
    }
}
