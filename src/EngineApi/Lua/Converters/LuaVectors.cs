using System.Runtime.CompilerServices;

namespace EngineApi.Lua;

/// <summary>
/// The small value types that are tables of numbers in Lua, with a metatable for each type (see binding.lua). They are always copied:
/// no .NET object is behind them.
/// </summary>
internal static class LuaVectors
{
    public static readonly Type[] Types = [typeof(Vector2), typeof(Vector3), typeof(Vector4), typeof(Quaternion), typeof(Color)];

    public static bool IsVector(Type type) => Array.IndexOf(Types, type) >= 0;

    /// <summary>The index in <see cref="Types"/> of the vector at the slot, or -1.</summary>
    public static int GetTypeIndex(LuaState lua, int slot)
    {
        if (lua.GetKind(slot) != LuaKind.Table || LuaJit.lua_getmetatable(lua.L, slot) == 0)
        {
            return -1;
        }
        var index = lua.Runtime.FindVector(LuaJit.lua_topointer(lua.L, -1));
        LuaJit.lua_settop(lua.L, -2);
        return index;
    }

    public static bool TryRead(LuaState lua, int slot, out object? value)
    {
        var index = GetTypeIndex(lua, slot);
        value = index < 0 ? null : LuaConverter.Get(Types[index]).ReadObject(lua, slot);
        return index >= 0;
    }
}

internal sealed unsafe class VectorConverter<T> : LuaConverter<T> where T : unmanaged
{
    private static readonly int s_index = Array.IndexOf(LuaVectors.Types, typeof(T));
    private static readonly int s_length = sizeof(T) / sizeof(float);

    public override bool Fits(LuaState lua, int slot) => LuaVectors.GetTypeIndex(lua, slot) == s_index;

    public override T Read(LuaState lua, int slot)
    {
        if (lua.GetKind(slot) != LuaKind.Table)
        {
            return lua.Objects.Get(slot) is Color32 bytes && typeof(T) == typeof(Color)
                ? Unsafe.BitCast<Color, T>(bytes)
                : throw CreateError(slot);
        }
        // A plain table of numbers is accepted, another kind of vector isn't.
        var top = LuaJit.lua_gettop(lua.L);
        if (LuaJit.lua_getmetatable(lua.L, slot) != 0 && LuaJit.lua_topointer(lua.L, -1) != lua.Runtime.GetVectorMetatableAddress(s_index))
        {
            throw CreateError(slot);
        }
        T value;
        var numbers = (float*)&value;
        for (var i = 0; i < s_length; i++)
        {
            LuaJit.lua_rawgeti(lua.L, slot, i + 1);
            numbers[i] = (float)LuaJit.lua_tonumber(lua.L, -1);
            // Lua returns 0 for a value that it can't convert to a number.
            if (numbers[i] == 0 && lua.GetKind(-1) != LuaKind.Number)
            {
                throw CreateError(slot);
            }
            lua.Validator?.ValidateNumber(numbers[i]);
        }
        LuaJit.lua_settop(lua.L, top);
        return value;
    }

    public override void Push(LuaState lua, T value)
    {
        LuaJit.lua_createtable(lua.L, s_length, 0);
        Fill(lua, -2, value);
        lua.PushReference(lua.Runtime.GetVectorMetatable(s_index));
        LuaJit.lua_setmetatable(lua.L, -2);
    }

    public override void WriteBack(LuaState lua, T value) => Fill(lua, 1, value);

    /// <param name="slot">The slot of the table while a number is on top of the stack.</param>
    private static void Fill(LuaState lua, int slot, T value)
    {
        var numbers = (float*)&value;
        for (var i = 0; i < s_length; i++)
        {
            LuaJit.lua_pushnumber(lua.L, numbers[i]);
            // A faster lua_rawseti: the table already has room for all elements.
            LuaJit.lua_rawreplace(lua.L, slot, i + 1);
        }
    }

    private static LuaArgumentException CreateError(int slot) => new($"Invalid {typeof(T).Name.ToLowerInvariant()} argument at {slot}");
}
