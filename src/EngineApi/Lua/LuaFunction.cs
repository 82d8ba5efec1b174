namespace EngineApi.Lua;

/// <summary>
/// A script function held by host code.
/// <code>
/// using var update = table.Get&lt;LuaFunction&gt;("Update");
/// update?.TryCall(table, Time.deltaTime);   // an error is logged and the game goes on
/// </code>
/// </summary>
public sealed class LuaFunction(LuaState lua, int reference) : LuaReference(lua, reference)
{
    /// <summary>What surely finds room on Lua's stack (see border.lua).</summary>
    private const int MostArguments = 20;

    /// <summary>Throws <see cref="LuaException"/> when the script fails.</summary>
    public void Call(params ReadOnlySpan<LuaArgument> arguments)
    {
        var top = State.Begin();
        try
        {
            PushWith(arguments);
            State.Finish(top, arguments.Length, 0);
        }
        finally
        {
            State.End(top);
        }
    }

    /// <summary>The first result; throws when the script fails or gives something else.</summary>
    public T Call<T>(params ReadOnlySpan<LuaArgument> arguments)
    {
        var top = State.Begin();
        try
        {
            PushWith(arguments);
            State.Finish(top, arguments.Length, 1);
            return LuaValue<T>.Instance.Read(State, top + 2);
        }
        finally
        {
            State.End(top);
        }
    }

    /// <summary>For callbacks of the engine: a script's error is logged, and the answer is false.</summary>
    public bool TryCall(params ReadOnlySpan<LuaArgument> arguments)
    {
        if (!IsAlive)
        {
            return false;
        }
        try
        {
            Call(arguments);
            return true;
        }
        catch (Exception e)
        {
            LuaState.Report(e);
            return false;
        }
    }

    /// <summary>For callbacks of the engine: a script's error is logged, and the answer is false.</summary>
    public bool TryCall<T>(out T? result, params ReadOnlySpan<LuaArgument> arguments)
    {
        result = default;
        if (!IsAlive)
        {
            return false;
        }
        try
        {
            result = Call<T>(arguments);
            return true;
        }
        catch (Exception e)
        {
            LuaState.Report(e);
            return false;
        }
    }

    private void PushWith(ReadOnlySpan<LuaArgument> arguments)
    {
        if (arguments.Length > MostArguments)
        {
            throw new LuaException("stack overflow");
        }
        Push();
        foreach (ref readonly var argument in arguments)
        {
            argument.Push(State);
        }
    }
}
