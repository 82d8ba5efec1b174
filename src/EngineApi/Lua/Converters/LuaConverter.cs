namespace EngineApi.Lua;

/// <summary>Converts values of one .NET type to Lua and back. Arguments, results, callbacks and fields all use it.</summary>
internal abstract class LuaConverter
{
    /// <summary>Whether the value at the slot looks like one of this type; used to resolve overloads. <see cref="ReadObject"/> may accept others.</summary>
    public abstract bool Fits(LuaState lua, int slot);

    /// <summary>Whether it fits well enough for the first attempt to resolve an overload: no fraction for an integer, no string for a number.</summary>
    public virtual bool FitsExactly(LuaState lua, int slot) => Fits(lua, slot);

    /// <summary>Throws <see cref="LuaArgumentException"/> when the value is of the wrong kind; for strings, returns null instead.</summary>
    public abstract object? ReadObject(LuaState lua, int slot);

    public abstract void PushObject(LuaState lua, object? value);

    public static LuaConverter Get(Type type) => LuaConverters.Get(type);

    /// <summary>Pushes a value according to its type at run time.</summary>
    public static void PushAny(LuaState lua, object? value)
    {
        if (value is null)
        {
            LuaJit.lua_pushnil(lua.L);
        }
        else
        {
            LuaConverters.Get(value.GetType()).PushObject(lua, value);
        }
    }
}

internal abstract class LuaConverter<T> : LuaConverter
{
    public static readonly LuaConverter<T> Instance = (LuaConverter<T>)LuaConverters.Get(typeof(T));

    public abstract T Read(LuaState lua, int slot);

    public abstract void Push(LuaState lua, T value);

    /// <summary>Stores a changed copy of a value type in the script's value at slot 1.</summary>
    public virtual void WriteBack(LuaState lua, T value)
    {
    }

    public sealed override object? ReadObject(LuaState lua, int slot) => Read(lua, slot);

    public sealed override void PushObject(LuaState lua, object? value) => Push(lua, (T)value!);

    protected static bool IsNil(LuaState lua, int slot) => lua.GetKind(slot) is LuaKind.Nil or LuaKind.None;
}
