namespace EngineApi.Lua;

/// <summary>
/// A reference to a script function.
/// <code>
/// using var update = table.Get&lt;LuaFunction&gt;("Update");
/// update?.TryCall(table, Time.deltaTime);   // an error is logged and the game goes on
/// </code>
/// </summary>
public sealed class LuaFunction(LuaState lua, int reference) : LuaReference(lua, reference)
{
    /// <summary>This many arguments always fit on Lua's stack, with the slots that pushing them needs. More are passed in a table.</summary>
    private const int MaxStackArguments = 14;

    /// <summary>Throws <see cref="LuaException"/> when the script fails.</summary>
    public void Call(params ReadOnlySpan<LuaArgument> arguments)
    {
        var top = State.Begin();
        try
        {
            State.ExecuteCall(top, PushCall(arguments), 0);
        }
        finally
        {
            State.End(top);
        }
    }

    /// <summary>Returns the first result; throws if the script fails or the result is of another type.</summary>
    public T Call<T>(params ReadOnlySpan<LuaArgument> arguments)
    {
        var top = State.Begin();
        try
        {
            State.ExecuteCall(top, PushCall(arguments), 1);
            return LuaConverter<T>.Instance.Read(State, top + 2);
        }
        finally
        {
            State.End(top);
        }
    }

    /// <summary>For callbacks of the engine: false if the script fails, which is logged, or if the function no longer exists.</summary>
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
            State.Report(e);
            return false;
        }
    }

    /// <summary>For callbacks of the engine: false if the script fails or its result can't be read, which is logged, or if the function is gone.</summary>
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
            State.Report(e);
            return false;
        }
    }

    /// <summary>Pushes the function with its arguments, and returns how many arguments are on the stack.</summary>
    private int PushCall(ReadOnlySpan<LuaArgument> arguments)
    {
        if (arguments.Length > MaxStackArguments)
        {
            return PushInTable(arguments);
        }
        Push();
        foreach (ref readonly var argument in arguments)
        {
            argument.Push(State);
        }
        return arguments.Length;
    }

    private int PushInTable(ReadOnlySpan<LuaArgument> arguments)
    {
        State.PushReference(State.Runtime.CallWithTable);
        Push();
        LuaJit.lua_createtable(State.L, arguments.Length, 0);
        for (var i = 0; i < arguments.Length; i++)
        {
            arguments[i].Push(State);
            LuaJit.lua_rawseti(State.L, -2, i + 1);
        }
        LuaJit.lua_pushnumber(State.L, arguments.Length);
        return 3;
    }
}
