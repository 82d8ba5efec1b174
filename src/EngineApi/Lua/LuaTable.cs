namespace EngineApi.Lua;

/// <summary>
/// A reference to a script table. <c>Get</c> and <c>Set</c> use the table's metatable, so inherited members are found.
/// <code>
/// panel.Set("gameObject", gameObject);
/// panel.TryInvoke("OnShow");          // panel:OnShow(), if it has one
/// </code>
/// </summary>
public sealed class LuaTable(LuaState lua, int reference) : LuaReference(lua, reference)
{
    /// <summary>The length of the table's list part.</summary>
    public int Length
    {
        get
        {
            var top = State.Begin();
            try
            {
                Push();
                return (int)LuaJit.lua_objlen(State.L, -1);
            }
            finally
            {
                State.End(top);
            }
        }
    }

    /// <summary>The type's default if the entry is missing or has another type.</summary>
    public T? Get<T>(LuaArgument key)
    {
        var top = State.Begin();
        try
        {
            State.Runtime.PushGetter();
            Push();
            key.Push(State);
            State.ExecuteCall(top, 2, 1);
            // Begin has put a tracer at top + 1, so the result is at top + 2.
            return State.GetKind(-1) != LuaKind.Nil && LuaConverter<T>.Instance.Fits(State, top + 2) ? LuaConverter<T>.Instance.Read(State, top + 2) : default;
        }
        finally
        {
            State.End(top);
        }
    }

    /// <summary>Converts the whole table to a list or dictionary.</summary>
    public T? Read<T>()
    {
        var top = State.Begin();
        try
        {
            Push();
            return LuaConverter<T>.Instance.Read(State, top + 2);
        }
        finally
        {
            State.End(top);
        }
    }

    public void Set(LuaArgument key, LuaArgument value)
    {
        var top = State.Begin();
        try
        {
            State.Runtime.PushSetter();
            Push();
            key.Push(State);
            value.Push(State);
            State.ExecuteCall(top, 3, 0);
        }
        finally
        {
            State.End(top);
        }
    }

    /// <summary>
    /// Calls the table's function with the table as first argument. False if there is no such function, or if it fails, which is logged.
    /// For calls in every frame keep the <see cref="LuaFunction"/> instead.
    /// </summary>
    public bool TryInvoke(string function, params ReadOnlySpan<LuaArgument> arguments)
    {
        if (!IsAlive)
        {
            return false;
        }
        try
        {
            using var found = Get<LuaFunction>(function);
            if (found is null)
            {
                return false;
            }
            found.Call([this, .. arguments]);
            return true;
        }
        catch (Exception e)
        {
            State.Report(e);
            return false;
        }
    }
}
