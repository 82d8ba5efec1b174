/*
 * Converts host objects, structs, nullable values, script references and types, and values of
 * unknown type. Host objects and structs pass through lua.Objects, script functions, tables and
 * coroutines through a reference that PopReference returns. AnyConverter reads by the kind at the
 * slot and pushes by the run-time type, handing most of the work to other converters. Read doesn't
 * rely on an earlier call of Fits: it checks the value itself and throws if it can't convert it.
 */
namespace EngineApi.Lua;

/// <summary>Host objects go by reference: the same object is the same script value as long as a script holds it.</summary>
internal sealed class ObjectConverter<T> : LuaConverter<T?> where T : class
{
    public override bool Fits(LuaState lua, int slot) => IsNil(lua, slot) || lua.Objects.Get(slot) is T;

    public override T? Read(LuaState lua, int slot) =>
        lua.Objects.GetValidated(slot) as T ?? (IsNil(lua, slot) ? null : throw LuaArgumentException.WrongObjectType(lua, slot, typeof(T)));

    public override void Push(LuaState lua, T? value) => lua.Objects.Push(value);
}

/// <summary>Value types without a conversion of their own are passed as an object that holds a copy.</summary>
internal sealed class StructConverter<T> : LuaConverter<T> where T : struct
{
    public override bool Fits(LuaState lua, int slot) => lua.Objects.Get(slot) is T;

    /// <summary>
    /// Unboxing makes a copy, so a change to the result reaches the script's object only through
    /// WriteBack. Nil throws, as a struct has no null.
    /// </summary>
    public override T Read(LuaState lua, int slot) =>
        lua.Objects.Get(slot) is T value ? value : throw LuaArgumentException.WrongObjectType(lua, slot, typeof(T));

    public override void Push(LuaState lua, T value) => lua.Objects.Push(value);

    public override void WriteBack(LuaState lua, T value) => lua.Objects.Replace(1, value);
}

internal sealed class NullableConverter<T> : LuaConverter<T?> where T : struct
{
    public override bool Fits(LuaState lua, int slot) => IsNil(lua, slot) || LuaConverter<T>.Instance.Fits(lua, slot);

    /// <summary>
    /// Forwarded so that the stricter rule of the inner type holds: for int?, 1.5 passes Fits but
    /// not this test.
    /// </summary>
    public override bool FitsExactly(LuaState lua, int slot) => IsNil(lua, slot) || LuaConverter<T>.Instance.FitsExactly(lua, slot);

    public override T? Read(LuaState lua, int slot) => IsNil(lua, slot) ? null : LuaConverter<T>.Instance.Read(lua, slot);

    public override void Push(LuaState lua, T? value)
    {
        if (value is { } some)
        {
            LuaConverter<T>.Instance.Push(lua, some);
        }
        else
        {
            LuaJit.lua_pushnil(lua.L);
        }
    }
}

/// <summary>Accepts any value.</summary>
internal sealed class AnyConverter : LuaConverter<object?>
{
    public override bool Fits(LuaState lua, int slot) => true;

    /// <summary>
    /// Numbers come back as double, even whole ones. A vector is a table too and is tried first;
    /// {1, 2, 3} without a vector's metatable becomes a LuaTable, which is a reference and not a
    /// copy.
    /// </summary>
    public override object? Read(LuaState lua, int slot) => lua.GetKind(slot) switch
    {
        LuaKind.Boolean => LuaJit.lua_toboolean(lua.L, slot) != 0,
        LuaKind.Number => LuaNumber.Read(lua, slot),
        LuaKind.String => LuaString.Read(lua, slot),
        LuaKind.Userdata => lua.Objects.GetValidated(slot),
        LuaKind.Function => LuaConverter<LuaFunction>.Instance.Read(lua, slot),
        LuaKind.Thread => LuaConverter<LuaThread>.Instance.Read(lua, slot),
        LuaKind.Table => LuaVectors.TryRead(lua, slot, out var vector) ? vector : LuaConverter<LuaTable>.Instance.Read(lua, slot),
        _ => null,
    };

    public override void Push(LuaState lua, object? value)
    {
        // A bare object must not reach PushAny: its type leads back to this converter, and the
        // calls would never end.
        if (value is null || value.GetType() == typeof(object))
        {
            lua.Objects.Push(value);
        }
        else
        {
            PushAny(lua, value);
        }
    }
}

/// <summary>References to script functions, tables and coroutines.</summary>
internal sealed class ReferenceConverter<T> : LuaConverter<T?> where T : LuaReference
{
    /// <summary>
    /// LuaReference itself, like LuaTable, gets the kind Table.
    /// </summary>
    private static readonly LuaKind s_kind =
        typeof(T) == typeof(LuaFunction) ? LuaKind.Function : typeof(T) == typeof(LuaThread) ? LuaKind.Thread : LuaKind.Table;

    public override bool Fits(LuaState lua, int slot) => IsNil(lua, slot) || lua.GetKind(slot) == s_kind;

    public override T? Read(LuaState lua, int slot)
    {
        if (IsNil(lua, slot))
        {
            return null;
        }
        if (lua.GetKind(slot) != s_kind)
        {
            throw LuaArgumentException.WrongType(lua, slot, s_kind.ToString().ToLowerInvariant());
        }
        // PopReference takes the value from the top, so a copy goes there and the argument keeps
        // its slot.
        LuaJit.lua_pushvalue(lua.L, slot);
        var reference = lua.PopReference();
        return (T)(LuaReference)(s_kind switch
        {
            LuaKind.Function => new LuaFunction(lua, reference),
            LuaKind.Thread => new LuaThread(lua, reference),
            _ => new LuaTable(lua, reference),
        });
    }

    public override void Push(LuaState lua, T? value)
    {
        if (value is null)
        {
            LuaJit.lua_pushnil(lua.L);
        }
        else if (value.State != lua)
        {
            // A reference belongs to the state that made it and can't be pushed on the stack of
            // another.
            throw new LuaException("this value belongs to another Lua state");
        }
        else
        {
            value.Push();
        }
    }
}

/// <summary>
/// A type as an argument: its script table, an object that holds it, or its name. Plug-ins can name only types that they may use, so that
/// names give them no access to the rest of the program.
/// </summary>
internal sealed class TypeConverter : LuaConverter<Type?>
{
    /// <summary>
    /// A string doesn't fit, though Read takes it as a name: Find returns null for it, so a name
    /// doesn't select an overload with a Type parameter.
    /// </summary>
    public override bool Fits(LuaState lua, int slot) => IsNil(lua, slot) || Find(lua, slot) is not null;

    public override Type? Read(LuaState lua, int slot) => lua.GetKind(slot) == LuaKind.String
        ? lua.Types.FindByName(LuaString.Read(lua, slot)!) ?? throw new LuaArgumentException($"there is no type {LuaString.Read(lua, slot)}")
        : Find(lua, slot) ?? throw LuaArgumentException.WrongType(lua, slot, "type");

    public override void Push(LuaState lua, Type? value) => lua.Objects.Push(value);

    private static Type? Find(LuaState lua, int slot)
    {
        switch (lua.GetKind(slot))
        {
            case LuaKind.Userdata:
                return lua.Objects.Get(slot) as Type;
            case LuaKind.Table:
                // A type's script table has its id at index 0, which a list starting at 1 leaves
                // free; IsListOf relies on this to tell them apart. Without a number there, -1 is
                // looked up. The id must be read before the pop.
                LuaJit.lua_rawgeti(lua.L, slot, 0);
                var id = lua.GetKind(-1) == LuaKind.Number ? LuaJit.lua_tonumber(lua.L, -1) : -1;
                LuaJit.lua_settop(lua.L, -2);
                return lua.Types.GetTypeById(id);
            default:
                return null;
        }
    }
}
