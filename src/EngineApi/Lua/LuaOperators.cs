/*
 * Works out an operator that a script applies to host values, and leaves one result on Lua's
 * stack. Evaluate tries the cases in a fixed order: concatenation, equality, 64-bit integers,
 * delegates, and last an operator found through the type of either operand. The first three need
 * both operands in general, while a delegate counts only on the left. No state is kept between
 * calls, and an operator that nothing supports ends in a LuaArgumentException.
 */
namespace EngineApi.Lua;

/// <summary>Operators between script values of which at least one is a host object or a vector.</summary>
internal static class LuaOperators
{
    /// <summary>(operator's name, left, right) returns the result.</summary>
    public static int Evaluate(LuaState lua, int count)
    {
        var name = LuaString.Read(lua, 1)!;
        // Moves the operands down to slots 1 and 2, where the helpers and the operator's function
        // read them.
        LuaJit.lua_remove(lua.L, 1);
        if (name == "concat")
        {
            LuaString.Push(lua, GetText(lua, 1) + GetText(lua, 2));
            return 1;
        }
        var left = LuaConverter<object>.Instance.Read(lua, 1);
        if (name == "op_Equality")
        {
            var right = LuaConverter<object>.Instance.Read(lua, 2);
            // Vectors have an operator of their own, which tolerates rounding errors.
            if (left is ValueType && left.GetType() == right?.GetType() && Find(lua, left, name) is { } own)
            {
                return own.Run(lua, 2);
            }
            // Engine objects use their own ==, by which a destroyed one equals null.
            var areEqual = left is Object a ? a == right as Object : Equals(left, right);
            LuaJit.lua_pushboolean(lua.L, areEqual ? 1 : 0);
            return 1;
        }
        // Must follow the equality case: EvaluateWideInteger doesn't know that name and would
        // return -a.
        if (left is long or ulong || lua.Objects.Get(2) is long or ulong)
        {
            return EvaluateWideInteger(lua, name);
        }
        if (left is Delegate callback)
        {
            return CombineDelegates(lua, name, callback);
        }
        if (name == "op_UnaryNegation")
        {
            // Lua passes the operand of a unary minus twice, but the operator takes one argument.
            LuaJit.lua_settop(lua.L, 1);
        }
        // The host object or vector may be the second operand, as in 2 * v.
        var found = Find(lua, left, name) ?? Find(lua, LuaConverter<object>.Instance.Read(lua, 2), name)
            ?? throw new LuaArgumentException(IsPrimitive(left) ? "expect luaobject as first argument" : $"No {GetShortName(name)} operator");
        return found.Run(lua, name == "op_UnaryNegation" ? 1 : 2);
    }

    /// <summary>
    /// Null for primitives, so that in 2 * v the search goes on to v.
    /// </summary>
    private static LuaLazyOperation? Find(LuaState lua, object? operand, string name) =>
        IsPrimitive(operand) ? null : lua.Types.Resolve(operand!.GetType()).Find(name, false)?.Function;

    private static bool IsPrimitive(object? operand) => operand is null or double or string or bool;

    private static int EvaluateWideInteger(LuaState lua, string name)
    {
        var a = LuaConverter<long>.Instance.Read(lua, 1);
        var b = LuaConverter<long>.Instance.Read(lua, 2);
        switch (name)
        {
            case "op_LessThan":
                LuaJit.lua_pushboolean(lua.L, a < b ? 1 : 0);
                return 1;
            case "op_LessThanOrEqual":
                LuaJit.lua_pushboolean(lua.L, a <= b ? 1 : 0);
                return 1;
        }
        // C# rules apply: -7 % 3 gives -1, where Lua's own % gives 2, and dividing by zero throws.
        LuaConverter<long>.Instance.Push(lua, name switch
        {
            "op_Addition" => a + b,
            "op_Subtraction" => a - b,
            "op_Multiply" => a * b,
            "op_Division" => a / b,
            "op_Modulus" => a % b,
            _ => -a,
        });
        return 1;
    }

    private static int CombineDelegates(LuaState lua, string name, Delegate callback)
    {
        var other = (Delegate?)LuaConverter.Get(callback.GetType()).ReadObject(lua, 2);
        // Subtracting a delegate from itself leaves null, which is pushed as nil.
        lua.Objects.Push(name switch
        {
            "op_Addition" => Delegate.Combine(callback, other),
            "op_Subtraction" => Delegate.Remove(callback, other),
            _ => throw new LuaArgumentException($"No {GetShortName(name)} operator"),
        });
        return 1;
    }

    /// <summary>
    /// A null result adds nothing to the concatenated text.
    /// </summary>
    private static string? GetText(LuaState lua, int slot) => LuaString.Read(lua, slot) ?? LuaConverter<object>.Instance.Read(lua, slot)?.ToString();

    private static string GetShortName(string name) => name switch
    {
        "op_Addition" => "add",
        "op_Subtraction" => "sub",
        "op_Multiply" => "mul",
        "op_Division" => "div",
        "op_Modulus" => "mod",
        "op_UnaryNegation" => "unm",
        "op_LessThan" => "lt",
        _ => "le",
    };
}
