using EngineApi.Lua;

namespace Client.Community;

/// <summary>A global function of the plug-in, by name. It is looked up at each call.</summary>
public sealed class LuaCallback
{
    /// <summary>Dots lead through tables. Null for none.</summary>
    public string? funcName { get; set; }

    /// <summary>Null when there is no such function, and when it fails: that is logged.</summary>
    public object? Call(params object?[] args)
    {
        if (funcName is null || LuaManager.scriptHost?.GetFunction(funcName) is not { } function)
        {
            return null;
        }
        using (function)
        {
            try
            {
                return function.Call<object?>(Array.ConvertAll(args, LuaArgument.Of));
            }
            catch (LuaException e)
            {
                Loger.LogError(e.ScriptTrace.Length == 0 ? e.Message : $"{e.Message}\nscript:\n{e.ScriptTrace}");
                return null;
            }
        }
    }
}
