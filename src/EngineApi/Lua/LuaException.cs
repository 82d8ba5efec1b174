namespace EngineApi.Lua;

/// <summary>An error in a script, or in host code that it called. The message often begins with the script's name and line number.</summary>
public sealed class LuaException(string message, string scriptTrace = "", Exception? cause = null) : Exception(message, cause)
{
    /// <summary>The script functions that were running, innermost first, one a line.</summary>
    public string ScriptTrace { get; } = scriptTrace;

    public override string ToString() =>
        ScriptTrace.Length == 0 ? base.ToString() : $"{Message}\nscript:\n{ScriptTrace}{(InnerException is null ? "" : "\n" + InnerException)}";
}
