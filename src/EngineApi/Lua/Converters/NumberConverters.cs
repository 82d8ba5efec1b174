using System.Numerics;
using System.Runtime.CompilerServices;

namespace EngineApi.Lua;

internal static class LuaNumber
{
    /// <summary>Integers up to this one are exact in a Lua number.</summary>
    public const long MaxExactInteger = 1L << 53;

    public static double Read(LuaState lua, int slot)
    {
        var number = LuaJit.lua_tonumber(lua.L, slot);
        lua.Validator?.ValidateNumber(number);
        // Lua converts strings that look like numbers, but they aren't accepted here.
        return lua.GetKind(slot) == LuaKind.Number ? number : throw LuaArgumentException.WrongType(lua, slot, "number");
    }

    /// <summary>Whether the type can hold the number exactly, so that the conversion doesn't change it.</summary>
    public static bool IsRepresentable<T>(LuaState lua, int slot) where T : IBinaryInteger<T> => lua.GetKind(slot) == LuaKind.Number
        && LuaJit.lua_tonumber(lua.L, slot) is var number && double.CreateTruncating(T.CreateSaturating(number)) == number;

    public static long ReadInteger(LuaState lua, int slot)
    {
        var number = Read(lua, slot);
        return double.IsFinite(number) ? (long)number : throw new LuaArgumentException($"arg {slot} expect integer, got {number}");
    }
}

internal sealed class FloatConverter<T> : LuaConverter<T> where T : INumber<T>
{
    public override bool Fits(LuaState lua, int slot) => lua.GetKind(slot) == LuaKind.Number;

    /// <summary>Here the number may be rounded, but mustn't become infinite.</summary>
    public override bool FitsExactly(LuaState lua, int slot) =>
        Fits(lua, slot) && LuaJit.lua_tonumber(lua.L, slot) is var number && T.IsInfinity(T.CreateTruncating(number)) == double.IsInfinity(number);

    public override T Read(LuaState lua, int slot)
    {
        var number = T.CreateTruncating(LuaNumber.Read(lua, slot));
        lua.Validator?.ValidateNumber(double.CreateTruncating(number));
        return number;
    }

    public override void Push(LuaState lua, T value) => LuaJit.lua_pushnumber(lua.L, double.CreateTruncating(value));
}

internal sealed class IntegerConverter<T> : LuaConverter<T> where T : IBinaryInteger<T>
{
    public override bool Fits(LuaState lua, int slot) => lua.GetKind(slot) == LuaKind.Number;

    public override bool FitsExactly(LuaState lua, int slot) => LuaNumber.IsRepresentable<T>(lua, slot);

    public override T Read(LuaState lua, int slot) => T.CreateTruncating(LuaNumber.ReadInteger(lua, slot));

    public override void Push(LuaState lua, T value) => LuaJit.lua_pushnumber(lua.L, double.CreateTruncating(value));
}

/// <summary>A character is its code; the game's scripts can also pass it as a string.</summary>
internal sealed class CharConverter : LuaConverter<char>
{
    public override bool Fits(LuaState lua, int slot) =>
        lua.GetKind(slot) == LuaKind.Number || lua.Dialect.StringsFitChars && LuaString.Read(lua, slot) is { Length: 1 };

    public override char Read(LuaState lua, int slot) =>
        lua.GetKind(slot) == LuaKind.String && Fits(lua, slot) ? LuaString.Read(lua, slot)![0] : (char)LuaNumber.ReadInteger(lua, slot);

    public override void Push(LuaState lua, char value) => LuaJit.lua_pushnumber(lua.L, value);
}

/// <summary>An enumeration's value is the number behind it.</summary>
internal sealed class EnumConverter<T, TNumber> : LuaConverter<T> where T : unmanaged, Enum where TNumber : unmanaged
{
    public override bool Fits(LuaState lua, int slot) => LuaConverter<TNumber>.Instance.Fits(lua, slot);

    public override bool FitsExactly(LuaState lua, int slot) => LuaConverter<TNumber>.Instance.FitsExactly(lua, slot);

    public override T Read(LuaState lua, int slot) => Unsafe.BitCast<TNumber, T>(LuaConverter<TNumber>.Instance.Read(lua, slot));

    public override void Push(LuaState lua, T value) => LuaConverter<TNumber>.Instance.Push(lua, Unsafe.BitCast<T, TNumber>(value));
}

/// <summary>
/// 64-bit integers. If the dialect keeps them whole, one that a Lua number can't hold is an object of its own: the same object for the same value, so
/// that it can be compared and used as a key in tables. In such a dialect, scripts may also pass the digits as a string.
/// </summary>
internal sealed class Int64Converter<T> : LuaConverter<T> where T : struct, IBinaryInteger<T>
{
    public override bool Fits(LuaState lua, int slot) =>
        lua.GetKind(slot) == LuaKind.Number || lua.Dialect.KeepsWideIntegers && TryReadWide(lua, slot, out _);

    public override bool FitsExactly(LuaState lua, int slot) =>
        lua.GetKind(slot) == LuaKind.Userdata ? Fits(lua, slot) : LuaNumber.IsRepresentable<T>(lua, slot);

    public override T Read(LuaState lua, int slot) =>
        lua.Dialect.KeepsWideIntegers && TryReadWide(lua, slot, out var wideInteger) ? wideInteger
            : LuaNumber.ReadInteger(lua, slot) is < long.MaxValue and var integer ? T.CreateTruncating(integer)
            : T.CreateSaturating(LuaNumber.Read(lua, slot));

    public override void Push(LuaState lua, T value)
    {
        if (lua.Dialect.KeepsWideIntegers
            && (value > T.CreateTruncating(LuaNumber.MaxExactInteger) || long.CreateTruncating(value) < -LuaNumber.MaxExactInteger))
        {
            // Converted to long where possible: equal numbers have to be the same object.
            lua.Objects.Push(value is ulong and <= long.MaxValue ? long.CreateTruncating(value) : value);
        }
        else
        {
            LuaJit.lua_pushnumber(lua.L, double.CreateTruncating(value));
        }
    }

    private static bool TryReadWide(LuaState lua, int slot, out T value)
    {
        value = default;
        switch (lua.GetKind(slot))
        {
            case LuaKind.Userdata when lua.Objects.Get(slot) is long or ulong:
                value = lua.Objects.Get(slot) is long signed ? T.CreateTruncating(signed) : T.CreateTruncating((ulong)lua.Objects.Get(slot)!);
                return true;
            case LuaKind.String:
                return T.TryParse(LuaString.Read(lua, slot), null, out value);
            default:
                return false;
        }
    }
}

/// <summary>In some dialects a number can select an overload with a boolean, but it is never read as one.</summary>
internal sealed class BooleanConverter : LuaConverter<bool>
{
    public override bool Fits(LuaState lua, int slot) =>
        lua.GetKind(slot) == LuaKind.Boolean || lua.Dialect.NumbersFitBooleans && lua.GetKind(slot) == LuaKind.Number;

    public override bool Read(LuaState lua, int slot) =>
        lua.GetKind(slot) == LuaKind.Boolean ? LuaJit.lua_toboolean(lua.L, slot) != 0 : throw LuaArgumentException.WrongType(lua, slot, "boolean");

    public override void Push(LuaState lua, bool value) => LuaJit.lua_pushboolean(lua.L, value ? 1 : 0);
}
