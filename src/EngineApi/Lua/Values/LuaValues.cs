using System.Collections.Concurrent;

namespace EngineApi.Lua;

/// <summary>Chooses the <see cref="LuaValue"/> for each type.</summary>
internal static class LuaValues
{
    private static readonly ConcurrentDictionary<Type, LuaValue> s_known = new();

    public static LuaValue Of(Type type) => s_known.TryGetValue(type, out var known) ? known : s_known.GetOrAdd(type, Create);

    private static LuaValue Create(Type type)
    {
        if (type.IsEnum)
        {
            return Make(typeof(EnumValue<,>), type, type.GetEnumUnderlyingType());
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
                return Make(typeof(FloatValue<>), type);
            case TypeCode.Int64 or TypeCode.UInt64:
                return Make(typeof(Int64Value<>), type);
            case >= TypeCode.SByte and <= TypeCode.UInt32:
                return Make(typeof(IntegerValue<>), type);
        }
        if (type == typeof(object))
        {
            return new AnyValue();
        }
        if (type == typeof(MethodName))
        {
            return new MethodNameValue();
        }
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
            return Make(typeof(ReferenceValue<>), type);
        }
        if (type == typeof(Type) || type.IsSubclassOf(typeof(Type)))
        {
            return type == typeof(Type) ? new TypeValue() : Make(typeof(ObjectValue<>), type);
        }
        if (type.IsSubclassOf(typeof(MulticastDelegate)))
        {
            return Make(typeof(DelegateValue<>), type);
        }
        if (Nullable.GetUnderlyingType(type) is { } underlying)
        {
            return Make(typeof(NullableValue<>), underlying);
        }
        if (LuaVectors.IsVector(type))
        {
            return Make(typeof(VectorValue<>), type);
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
            return Make(typeof(StructValue<>), type);
        }
        return ContainerOf(type) ?? Make(typeof(ObjectValue<>), type);
    }

    /// <summary>Arrays, lists and dictionaries with string keys can be created from a script's table.</summary>
    private static LuaValue? ContainerOf(Type type)
    {
        if (type.IsSZArray)
        {
            return Make(typeof(ArrayValue<>), type.GetElementType()!);
        }
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
        {
            return Make(typeof(ListValue<>), type.GetGenericArguments()[0]);
        }
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>) && !type.GetGenericArguments()[1].IsByRefLike)
        {
            return Make(typeof(DictionaryValue<,>), type.GetGenericArguments());
        }
        return null;
    }

    private static LuaValue Make(Type definition, params Type[] arguments) =>
        (LuaValue)Activator.CreateInstance(definition.MakeGenericType(arguments))!;
}
