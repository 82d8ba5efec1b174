namespace EngineApi.Lua;

/// <summary>A script failed. The message is the script's own text and names its line where Lua knows it.</summary>
public sealed class LuaException(string message, string scriptTrace = "", Exception? cause = null) : Exception(message, cause)
{
    /// <summary>Which script functions were running, innermost first, a line each.</summary>
    public string ScriptTrace { get; } = scriptTrace;

    public override string ToString() =>
        ScriptTrace.Length == 0 ? base.ToString() : $"{Message}\nscript:\n{ScriptTrace}{(InnerException is null ? "" : "\n" + InnerException)}";
}
