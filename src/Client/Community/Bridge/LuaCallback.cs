using EngineApi.Lua;

namespace Client.Community;

/// <summary>A global function of the plug-in, by name. It is looked up at each call.</summary>
public sealed class LuaCallback
{
    /// <summary>Dots separate tables and their members. Null for no function.</summary>
    public string? funcName { get; set; }

    /// <summary>Returns null if there is no such function, or if it fails, which is logged.</summary>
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
