/*
 * Picks the converter between Lua and .NET for a type and remembers it. Get looks in a shared,
 * thread-safe cache and runs Create only for a type that isn't there yet. Create tests from
 * special to general, so the order of its checks matters: a type that passes several of them gets
 * the converter of the first. What no check claims ends in ObjectValue.
 */
using System.Collections.Concurrent;

namespace EngineApi.Lua;

/// <summary>Chooses the <see cref="LuaValue"/> for each type.</summary>
internal static class LuaValues
{
    /// <summary>
    /// Grows by one entry for each type asked for; nothing removes them.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, LuaValue> s_converters = new();

    /// <summary>
    /// Threads that meet at a new type may each run Create, but GetOrAdd stores one result and
    /// returns that one to all of them.
    /// </summary>
    public static LuaValue Get(Type type) => s_converters.TryGetValue(type, out var known) ? known : s_converters.GetOrAdd(type, Create);

    private static LuaValue Create(Type type)
    {
        // Must come before the switch, since GetTypeCode reports an enum as its underlying integer
        // type.
        if (type.IsEnum)
        {
            return CreateGeneric(typeof(EnumValue<,>), type, type.GetEnumUnderlyingType());
        }
        switch (Type.GetTypeCode(type))
        {
            case TypeCode.Boolean:
                return new BooleanValue();
            case TypeCode.String:
                return new TextValue();
            case TypeCode.Char:
                return new CharValue();
            case TypeCode.Single or TypeCode.Double:
                return CreateGeneric(typeof(FloatValue<>), type);
            case TypeCode.Int64 or TypeCode.UInt64:
                return CreateGeneric(typeof(Int64Value<>), type);
            // The range covers the integers of 8 to 32 bits. Decimal and DateTime match no case
            // and end up as StructValue.
            case >= TypeCode.SByte and <= TypeCode.UInt32:
                return CreateGeneric(typeof(IntegerValue<>), type);
        }
        if (type == typeof(object))
        {
            return new AnyValue();
        }
        if (type == typeof(MethodName))
        {
            return new MethodNameValue();
        }
        // Must precede CreateContainer, which would make an ArrayValue of it.
        if (type == typeof(byte[]))
        {
            return new ByteArrayValue();
        }
        if (type == typeof(LuaBytes))
        {
            return new BytesValue();
        }
        if (type.IsAssignableTo(typeof(LuaReference)))
        {
            return CreateGeneric(typeof(ReferenceValue<>), type);
        }
        if (type == typeof(Type) || type.IsSubclassOf(typeof(Type)))
        {
            return type == typeof(Type) ? new TypeValue() : CreateGeneric(typeof(ObjectValue<>), type);
        }
        if (type.IsSubclassOf(typeof(MulticastDelegate)))
        {
            return CreateGeneric(typeof(DelegateValue<>), type);
        }
        // Passes on the inner type, so int? gives NullableValue<int>. A nullable is a value type
        // too and would otherwise become a StructValue.
        if (Nullable.GetUnderlyingType(type) is { } underlying)
        {
            return CreateGeneric(typeof(NullableValue<>), underlying);
        }
        if (LuaVectors.IsVector(type))
        {
            return CreateGeneric(typeof(VectorValue<>), type);
        }
        if (type == typeof(System.Numerics.Vector3))
        {
            return new NumericsValue<System.Numerics.Vector3, Vector3>();
        }
        if (type == typeof(System.Numerics.Quaternion))
        {
            return new NumericsValue<System.Numerics.Quaternion, Quaternion>();
        }
        if (type.IsValueType)
        {
            return CreateGeneric(typeof(StructValue<>), type);
        }
        return CreateContainer(type) ?? CreateGeneric(typeof(ObjectValue<>), type);
    }

    /// <summary>Arrays, lists and dictionaries can be created from a script's table.</summary>
    private static LuaValue? CreateContainer(Type type)
    {
        // True only for one-dimensional arrays that start at 0; int[,] becomes an ObjectValue.
        if (type.IsSZArray)
        {
            return CreateGeneric(typeof(ArrayValue<>), type.GetElementType()!);
        }
        // Compares the exact definition, so classes derived from List and interfaces such as IList
        // aren't containers here.
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
        {
            return CreateGeneric(typeof(ListValue<>), type.GetGenericArguments()[0]);
        }
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>) && !type.GetGenericArguments()[1].IsByRefLike)
        {
            return CreateGeneric(typeof(DictionaryValue<,>), type.GetGenericArguments());
        }
        return null;
    }

    /// <summary>
    /// The arguments must match the definition's type parameters in number, order and constraints,
    /// or MakeGenericType throws. The converter needs a public constructor without parameters.
    /// </summary>
    private static LuaValue CreateGeneric(Type definition, params Type[] arguments) =>
        (LuaValue)Activator.CreateInstance(definition.MakeGenericType(arguments))!;
}
