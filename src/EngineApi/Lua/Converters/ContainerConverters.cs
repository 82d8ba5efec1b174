/*
 * Copies script tables into new arrays, lists and dictionaries, and passes existing .NET
 * containers through as host objects. Fits helps to choose an overload; Read branches on the kind
 * at the slot: a table is read entry by entry through the converters of the element types,
 * anything else goes to HostObjectReader. Push hands over the container itself, not a table.
 * Reading pushes values on the Lua stack and pops them again, so a slot must be an absolute index:
 * a negative one would point elsewhere after a push.
 */
namespace EngineApi.Lua;

/// <summary>Reads script tables. This takes few slots of the stack, however long a table is.</summary>
internal static class LuaTableReader
{
    /// <summary>A table with a few elements can seem to be very long: for Lua, its length can be any index that is followed by nil.</summary>
    private const int MaxLength = 1 << 24;

    /// <summary>Whether a table can be read as a list of this type; its other keys are ignored. Vectors and tables for .NET types aren't lists.</summary>
    public static bool IsListOf<T>(LuaState lua, int slot)
    {
        if (lua.GetKind(slot) != LuaKind.Table || LuaVectors.GetTypeIndex(lua, slot) >= 0 || LuaConverter<Type>.Instance.Fits(lua, slot))
        {
            return false;
        }
        var fits = true;
        // An empty table skips the loop and so fits a list of any type. Otherwise the first misfit
        // ends the search: {1, 2, "x"} fails as a list of int at index 3, the first one tested.
        for (var i = Length(lua, slot); fits && i > 0; i--)
        {
            LuaJit.lua_rawgeti(lua.L, slot, i);
            fits = LuaConverter<T>.Instance.Fits(lua, LuaJit.lua_gettop(lua.L));
            LuaJit.lua_settop(lua.L, -2);
        }
        return fits;
    }

    public static T[] ReadList<T>(LuaState lua, int slot)
    {
        var items = new T[Length(lua, slot)];
        for (var i = 0; i < items.Length; i++)
        {
            LuaJit.lua_rawgeti(lua.L, slot, i + 1);
            items[i] = LuaConverter<T>.Instance.Read(lua, LuaJit.lua_gettop(lua.L));
            LuaJit.lua_settop(lua.L, -2);
        }
        lua.Validator?.ValidateValue(items);
        return items;
    }

    private static int Length(LuaState lua, int slot)
    {
        // The validator gets the raw length, before the cast to int. 16,777,216 elements still
        // pass the limit below, one more throws.
        var length = LuaJit.lua_objlen(lua.L, slot);
        lua.Validator?.ValidateCount((long)length);
        return length <= MaxLength ? (int)length : throw new LuaArgumentException($"arg {slot}: table too long");
    }
}

internal sealed class ArrayConverter<T> : LuaConverter<T[]?>
{
    public override bool Fits(LuaState lua, int slot) => IsNil(lua, slot) || LuaTableReader.IsListOf<T>(lua, slot) || lua.Objects.Get(slot) is T[];

    public override T[]? Read(LuaState lua, int slot) => lua.GetKind(slot) == LuaKind.Table
        ? LuaTableReader.ReadList<T>(lua, slot)
        : HostObjectReader<T[]>.Read(lua, slot);

    public override void Push(LuaState lua, T[]? value) => lua.Objects.Push(value);
}

internal sealed class ListConverter<T> : LuaConverter<List<T>?>
{
    public override bool Fits(LuaState lua, int slot) => IsNil(lua, slot) || LuaTableReader.IsListOf<T>(lua, slot) || lua.Objects.Get(slot) is List<T>;

    public override List<T>? Read(LuaState lua, int slot) => lua.GetKind(slot) == LuaKind.Table
        ? [.. LuaTableReader.ReadList<T>(lua, slot)]
        : HostObjectReader<List<T>>.Read(lua, slot);

    public override void Push(LuaState lua, List<T>? value) => lua.Objects.Push(value);
}

internal sealed class DictionaryConverter<TKey, T> : LuaConverter<Dictionary<TKey, T>?> where TKey : notnull
{
    /// <summary>
    /// Any table fits, since its entries aren't looked at here; an entry of the wrong kind shows up
    /// when Read converts it.
    /// </summary>
    public override bool Fits(LuaState lua, int slot) =>
        IsNil(lua, slot) || lua.GetKind(slot) == LuaKind.Table || lua.Objects.Get(slot) is Dictionary<TKey, T>;

    public override Dictionary<TKey, T>? Read(LuaState lua, int slot)
    {
        if (lua.GetKind(slot) != LuaKind.Table)
        {
            return HostObjectReader<Dictionary<TKey, T>>.Read(lua, slot);
        }
        var dictionary = new Dictionary<TKey, T>();
        // lua_next pops a key and pushes the next key with its value, or nothing at the end; nil
        // starts the walk. So the key is at top - 1 and the value at top, and the loop must pop
        // just the value.
        LuaJit.lua_pushnil(lua.L);
        while (LuaJit.lua_next(lua.L, slot) != 0)
        {
            var top = LuaJit.lua_gettop(lua.L);
            // Keys that convert to the same TKey overwrite each other: with int keys, 1 and 1.5
            // both become 1 and leave one entry.
            dictionary[LuaConverter<TKey>.Instance.Read(lua, top - 1)] = LuaConverter<T>.Instance.Read(lua, top);
            LuaJit.lua_settop(lua.L, -2);
            lua.Validator?.ValidateCount(dictionary.Count);
        }
        lua.Validator?.ValidateValue(dictionary);
        return dictionary;
    }

    public override void Push(LuaState lua, Dictionary<TKey, T>? value) => lua.Objects.Push(value);
}

/// <summary>
/// Read tests the kind after a failed cast, since null alone can't tell nil from an object of
/// another type.
/// </summary>
internal static class HostObjectReader<T> where T : class
{
    /// <summary>The host object at the slot; null for nil.</summary>
    public static T? Read(LuaState lua, int slot) =>
        lua.Objects.GetValidated(slot) as T
        ?? (lua.GetKind(slot) is LuaKind.Nil or LuaKind.None ? null : throw LuaArgumentException.WrongObjectType(lua, slot, typeof(T)));
}
