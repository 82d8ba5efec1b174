/*
 * Finds the converter for a .NET type and keeps it for later calls. Get asks the cache and runs
 * Create on a miss; Create tests the type from special to general and falls back to
 * ObjectConverter. LuaConverter<T>.Instance casts the result, so a branch must return a converter
 * whose T is that very type. The cache is shared by the Lua states, so converters get the state as
 * an argument and must not store anything about it.
 */
using System.Collections.Concurrent;

namespace EngineApi.Lua;

/// <summary>Chooses the <see cref="LuaConverter"/> for each type.</summary>
internal static class LuaConverters
{
    private static readonly ConcurrentDictionary<Type, LuaConverter> s_converters = new();

    public static LuaConverter Get(Type type) => s_converters.TryGetValue(type, out var known) ? known : s_converters.GetOrAdd(type, Create);

    private static LuaConverter Create(Type type)
    {
        // Must come before the type codes: an enum has the code of its underlying type, so an int
        // enum would end up at IntegerConverter, whose constraint it doesn't meet.
        if (type.IsEnum)
        {
            return CreateGeneric(typeof(EnumConverter<,>), type, type.GetEnumUnderlyingType());
        }
        switch (Type.GetTypeCode(type))
        {
            case TypeCode.Boolean:
                return new BooleanConverter();
            case TypeCode.String:
                return new TextConverter();
            case TypeCode.Char:
                return new CharConverter();
            case TypeCode.Single or TypeCode.Double:
                return CreateGeneric(typeof(FloatConverter<>), type);
            case TypeCode.Int64 or TypeCode.UInt64:
                return CreateGeneric(typeof(Int64Converter<>), type);
            // Covers the integers of 8 to 32 bits. Decimal and DateTime match no case and end at
            // StructConverter.
            case >= TypeCode.SByte and <= TypeCode.UInt32:
                return CreateGeneric(typeof(IntegerConverter<>), type);
        }
        if (type == typeof(object))
        {
            return new AnyConverter();
        }
        if (type == typeof(MethodName))
        {
            return new MethodNameConverter();
        }
        if (type == typeof(byte[]))
        {
            return new ByteArrayConverter();
        }
        if (type == typeof(LuaBytes))
        {
            return new LuaBytesConverter();
        }
        if (type.IsAssignableTo(typeof(LuaReference)))
        {
            return CreateGeneric(typeof(ReferenceConverter<>), type);
        }
        if (type == typeof(Type) || type.IsSubclassOf(typeof(Type)))
        {
            // PushAny asks with the run-time type, which for a Type object is a subclass of Type.
            // TypeConverter converts Type itself and couldn't be cast to the converter of a
            // subclass.
            return type == typeof(Type) ? new TypeConverter() : CreateGeneric(typeof(ObjectConverter<>), type);
        }
        // Delegate and MulticastDelegate themselves have no Invoke method, which DelegateConverter
        // needs; they go to ObjectConverter.
        if (type.IsSubclassOf(typeof(MulticastDelegate)))
        {
            return CreateGeneric(typeof(DelegateConverter<>), type);
        }
        // Has to precede the test for value types: int? is one too, but the constraint of
        // StructConverter excludes nullable types.
        if (Nullable.GetUnderlyingType(type) is { } underlying)
        {
            return CreateGeneric(typeof(NullableConverter<>), underlying);
        }
        if (LuaVectors.IsVector(type))
        {
            return CreateGeneric(typeof(VectorConverter<>), type);
        }
        if (type == typeof(System.Numerics.Vector3))
        {
            return new NumericsConverter<System.Numerics.Vector3, Vector3>();
        }
        if (type == typeof(System.Numerics.Quaternion))
        {
            return new NumericsConverter<System.Numerics.Quaternion, Quaternion>();
        }
        if (type.IsValueType)
        {
            return CreateGeneric(typeof(StructConverter<>), type);
        }
        return CreateContainer(type) ?? CreateGeneric(typeof(ObjectConverter<>), type);
    }

    /// <summary>Arrays, lists and dictionaries can be created from a script's table.</summary>
    private static LuaConverter? CreateContainer(Type type)
    {
        if (type.IsSZArray)
        {
            return CreateGeneric(typeof(ArrayConverter<>), type.GetElementType()!);
        }
        // Just List itself matches; a class derived from it or an interface such as IList goes by
        // reference, as a host object.
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
        {
            return CreateGeneric(typeof(ListConverter<>), type.GetGenericArguments()[0]);
        }
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>) && !type.GetGenericArguments()[1].IsByRefLike)
        {
            return CreateGeneric(typeof(DictionaryConverter<,>), type.GetGenericArguments());
        }
        return null;
    }

    private static LuaConverter CreateGeneric(Type definition, params Type[] arguments) =>
        (LuaConverter)Activator.CreateInstance(definition.MakeGenericType(arguments))!;
}
