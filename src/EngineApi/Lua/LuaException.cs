namespace EngineApi.Lua;

/// <summary>An error in a script, or in host code that it called. The message often begins with the script's name and line number.</summary>
public sealed class LuaException(string message, string scriptTrace = "", Exception? cause = null) : Exception(message, cause)
{
    /// <summary>The script functions that were running, innermost first, one a line.</summary>
    public string ScriptTrace { get; } = scriptTrace;

    public override string ToString()
    {
        if (ScriptTrace.Length == 0)
        {
            return base.ToString();
        }
        var text = $"{Message}\nscript:\n{ScriptTrace}";
        return InnerException is null ? text : $"{text}\n{InnerException}";
    }
}
