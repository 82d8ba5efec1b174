/*
 * Holds one value for a script without boxing the common types, by pairing a kind tag with an
 * object field and sixteen bytes of raw number storage. The implicit conversions, Of and From
 * choose the kind when the value is created. Push later reads the same tag to decide how to decode
 * the storage and which converter puts the value on Lua's stack. Each kind must therefore be
 * written and read in the same layout.
 */
using System.Runtime.CompilerServices;

namespace EngineApi.Lua;

/// <summary>
/// A value to pass to a script. Numbers, strings, booleans, vectors, engine objects and Lua references are converted implicitly, without an allocation;
/// <see cref="Of"/> takes anything.
/// </summary>
public readonly struct LuaArgument
{
    private enum Kind : byte
    {
        /// <summary>
        /// Has to stay first: a default LuaArgument has kind 0, and Of returns default for null, so
        /// both are pushed as nil.
        /// </summary>
        Nil,
        Boolean,
        Number,
        Int64,
        Object,
        Vector2,
        Vector3,
        Color,
    }

    private readonly object? _object;
    private readonly Kind _kind;

    // A number in the first, or the four components of a vector in both.
    private readonly double _number;
    private readonly double _secondNumber;

    private LuaArgument(Kind kind, object? value = null, double number = 0)
    {
        _kind = kind;
        _object = value;
        _number = number;
    }

    /// <summary>
    /// The cast only reinterprets the 16 bytes of four floats as two doubles, so these fields hold
    /// no meaningful numbers until Components casts them back.
    /// </summary>
    private LuaArgument(Kind kind, Vector4 vector)
    {
        _kind = kind;
        (_number, _secondNumber) = Unsafe.BitCast<Vector4, (double, double)>(vector);
    }

    /// <summary>Accepts any value, but a number, a boolean or a vector is boxed.</summary>
    public static LuaArgument Of(object? value) => value is null ? default : new(Kind.Object, value);

    /// <summary>Like <see cref="Of"/>, for generic code: simple types use the implicit conversions, which box nothing.</summary>
    internal static LuaArgument From<T>(T value)
    {
        // For a value type the runtime compiles this method separately, so the type tests are
        // constants and the cast through object needs no box. Types that match no test, such as
        // int? or an enum, end in Of.
        if (typeof(T) == typeof(bool)) return (bool)(object)value!;
        if (typeof(T) == typeof(int)) return (int)(object)value!;
        if (typeof(T) == typeof(float)) return (float)(object)value!;
        if (typeof(T) == typeof(double)) return (double)(object)value!;
        if (typeof(T) == typeof(long)) return (long)(object)value!;
        if (typeof(T) == typeof(Vector2)) return (Vector2)(object)value!;
        if (typeof(T) == typeof(Vector3)) return (Vector3)(object)value!;
        if (typeof(T) == typeof(Color)) return (Color)(object)value!;
        return Of(value);
    }

    public static implicit operator LuaArgument(bool value) => new(Kind.Boolean, null, value ? 1 : 0);
    public static implicit operator LuaArgument(int value) => new(Kind.Number, null, value);
    public static implicit operator LuaArgument(float value) => new(Kind.Number, null, value);
    public static implicit operator LuaArgument(double value) => new(Kind.Number, null, value);
    /// <summary>
    /// Keeps the 64 bits as they are instead of converting the value: a double has 53 bits of
    /// precision, so 9007199254740993 would become 9007199254740992. PushConverted reverses this
    /// with DoubleToInt64Bits.
    /// </summary>
    public static implicit operator LuaArgument(long value) => new(Kind.Int64, null, BitConverter.Int64BitsToDouble(value));
    public static implicit operator LuaArgument(string? value) => Of(value);
    public static implicit operator LuaArgument(LuaReference? value) => Of(value);
    public static implicit operator LuaArgument(LuaBytes value) => Of(value);
    public static implicit operator LuaArgument(Object? value) => Of(value);
    public static implicit operator LuaArgument(Delegate? value) => Of(value);
    public static implicit operator LuaArgument(Vector2 value) => new(Kind.Vector2, new Vector4(value.x, value.y, 0, 0));
    public static implicit operator LuaArgument(Vector3 value) => new(Kind.Vector3, new Vector4(value.x, value.y, value.z, 0));
    public static implicit operator LuaArgument(Color value) => new(Kind.Color, new Vector4(value.r, value.g, value.b, value.a));

    private Vector4 Components => Unsafe.BitCast<(double, double), Vector4>((_number, _secondNumber));

    /// <summary>
    /// Plain numbers take this short inlined path without a converter; the switch for the other
    /// kinds stays in a separate method, which keeps the inlined code small.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal void Push(LuaState lua)
    {
        if (_kind == Kind.Number)
        {
            LuaJit.lua_pushnumber(lua.L, _number);
        }
        else
        {
            PushConverted(lua);
        }
    }

    private void PushConverted(LuaState lua)
    {
        switch (_kind)
        {
            case Kind.Nil:
                LuaJit.lua_pushnil(lua.L);
                break;
            case Kind.Boolean:
                LuaJit.lua_pushboolean(lua.L, (int)_number);
                break;
            case Kind.Int64:
                LuaConverter<long>.Instance.Push(lua, BitConverter.DoubleToInt64Bits(_number));
                break;
            case Kind.Vector2:
                LuaConverter<Vector2>.Instance.Push(lua, new(Components.x, Components.y));
                break;
            case Kind.Vector3:
                LuaConverter<Vector3>.Instance.Push(lua, new(Components.x, Components.y, Components.z));
                break;
            case Kind.Color:
                LuaConverter<Color>.Instance.Push(lua, new(Components.x, Components.y, Components.z, Components.w));
                break;
            // Reached by Kind.Object, whose value is never null because Of turns null into Nil.
            // PushAny has to choose the conversion by the value itself.
            default:
                LuaConverter.PushAny(lua, _object);
                break;
        }
    }
}
