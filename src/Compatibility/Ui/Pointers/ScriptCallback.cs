using EngineApi.Lua;

namespace Client.Ui;

/// <summary>A script function that is called with the pointer's position.</summary>
internal struct ScriptCallback
{
    private LuaFunction? _function;

    /// <summary>Replaces the previous function; null for none.</summary>
    public void Set(LuaFunction? function)
    {
        if (!ReferenceEquals(_function, function))
        {
            _function?.Dispose();
            _function = function;
        }
    }

    public readonly void Call(Vector2 position) => _function?.TryCall(position);
}
