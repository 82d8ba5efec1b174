/*
 * Compiles, for a record type, one delegate that writes its fields and one that reads them, in the
 * order of its constructor's parameters. The static constructor of Layout gets both as expression
 * trees from FieldExpressions, which descends into enums and nested records; arrays go through
 * WriteList and ReadList, which call the layout of the item type. The bytes carry no field names
 * or types, so Write and Read must decide alike for a type. Reading yields a value even if the
 * stream is broken, so callers check IsBroken afterwards, as BattleMessage.TryUnpack does.
 */
using System.Linq.Expressions;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Wire;

/// <summary>Writes and reads the fields of a record. Compiled once for each type, at its first use.</summary>
internal static class Layout<T>
{
    /// <summary>
    /// Action has no in parameters and would copy the record at each call.
    /// </summary>
    public delegate void Writer(MsgStream to, in T value);

    public static readonly Writer Write;
    public static readonly Func<MsgStream, T> Read;

    static Layout()
    {
        var stream = Expression.Parameter(typeof(MsgStream), "stream");
        var value = Expression.Parameter(typeof(T).MakeByRefType(), "value");
        Write = Expression.Lambda<Writer>(FieldExpressions.Write(stream, value, typeof(T), null), stream, value).Compile();
        Read = Expression.Lambda<Func<MsgStream, T>>(FieldExpressions.Read(stream, typeof(T), null), stream).Compile();
    }
}

/// <summary>Builds the expressions that a layout is compiled from.</summary>
internal static class FieldExpressions
{
    /// <summary>Simple types, and the property of <see cref="MsgStream"/> that reads each. Plain vectors are missing: they would accept any value.</summary>
    private static readonly Dictionary<Type, string> s_simpleTypes = new()
    {
        [typeof(int)] = nameof(MsgStream.Int),
        [typeof(byte)] = nameof(MsgStream.Byte),
        [typeof(short)] = nameof(MsgStream.Short),
        [typeof(bool)] = nameof(MsgStream.Bool),
        [typeof(long)] = nameof(MsgStream.Long),
        [typeof(float)] = nameof(MsgStream.LimitedFloat),
        [typeof(string)] = nameof(MsgStream.String),
        [typeof(PlainText)] = nameof(MsgStream.PlainText),
        [typeof(NetPosition)] = nameof(MsgStream.NetPosition),
        [typeof(NetForce)] = nameof(MsgStream.NetForce),
        [typeof(NetDirection)] = nameof(MsgStream.NetDirection),
    };

    public static Expression Write(Expression stream, Expression value, Type type, ParameterInfo? field)
    {
        // Comes before the other cases, so that the type's own format wins over its parameters.
        // The method is looked up by name among the public ones, so an explicit interface
        // implementation wouldn't be found.
        if (type.IsAssignableTo(typeof(IMessageBody<>).MakeGenericType(type)))
        {
            return Expression.Call(value, type.GetMethod("Write", [typeof(MsgStream)])!, stream);
        }
        if (type.IsEnum)
        {
            return Write(stream, Expression.Convert(value, type.GetEnumUnderlyingType()), type.GetEnumUnderlyingType(), field);
        }
        if (type.IsArray)
        {
            CompileItemLayout(type.GetElementType()!);
            return Expression.Call(GetMethod(nameof(WriteList)).MakeGenericMethod(type.GetElementType()!), stream, value, GetPrefixLength(field));
        }
        if (s_simpleTypes.ContainsKey(type))
        {
            // The attribute fits only float and NetDirection. Pose.Up has it and goes through
            // WriteShortNetDirection; MapObjectPose.Up lacks it and goes through Write.
            var name = field?.IsDefined(typeof(HundredthsAttribute)) != true ? nameof(MsgStream.Write)
                : type == typeof(float) ? nameof(MsgStream.WriteShortFloat)
                : nameof(MsgStream.WriteShortNetDirection);
            return Expression.Call(stream, typeof(MsgStream).GetMethod(name, [type])!, value);
        }
        // Stored in a variable, since each access to a nested record would copy it.
        var record = Expression.Variable(type);
        // Each part brings its own attributes; those on the field that holds the nested record
        // don't reach it.
        var parts = GetParameters(type).Select(part => Write(stream, Expression.Property(record, part.Name!), part.ParameterType, part));
        return Expression.Block(typeof(void), [record], [Expression.Assign(record, value), .. parts, Expression.Empty()]);
    }

    public static Expression Read(Expression stream, Type type, ParameterInfo? field)
    {
        if (type.IsAssignableTo(typeof(IMessageBody<>).MakeGenericType(type)))
        {
            return Expression.Call(type.GetMethod("Read", [typeof(MsgStream)])!, stream);
        }
        if (type.IsEnum)
        {
            // The number is converted without a check, so handlers may get values that the enum
            // doesn't define.
            return Expression.Convert(Read(stream, type.GetEnumUnderlyingType(), field), type);
        }
        if (type.IsArray)
        {
            // The item layout is compiled already, since the static constructor builds Write
            // before Read.
            return Expression.Call(GetMethod(nameof(ReadList)).MakeGenericMethod(type.GetElementType()!), stream, GetPrefixLength(field));
        }
        if (s_simpleTypes.TryGetValue(type, out var usualName))
        {
            var name = field?.IsDefined(typeof(HundredthsAttribute)) != true ? usualName
                : type == typeof(float) ? nameof(MsgStream.ShortFloat)
                : nameof(MsgStream.ShortNetDirection);
            return Expression.Property(stream, name);
        }
        var parts = GetParameters(type);
        // A struct declared without parameters has no constructor that reflection could find. For
        // others, arguments are evaluated from left to right, which keeps the reads in the order
        // of the writes.
        return parts.Length == 0
            ? Expression.Default(type)
            : Expression.New(type.GetConstructor([.. parts.Select(part => part.ParameterType)])!,
                parts.Select(part => part.IsDefined(typeof(OptionalFieldAttribute)) ? ReadOptional(stream, part) : Read(stream, part.ParameterType, part)));
    }

    /// <summary>
    /// Whether the field is there is decided anew for each message: a SnakeTarget that ends after
    /// Target gets the default Head. The parameter must declare a default value; for "= default" of
    /// a struct, reflection returns null, hence the second case.
    /// </summary>
    private static ConditionalExpression ReadOptional(Expression stream, ParameterInfo field) => Expression.Condition(
        Expression.Property(stream, nameof(MsgStream.IsAtEnd)),
        field.DefaultValue is { } value ? Expression.Constant(value, field.ParameterType) : Expression.Default(field.ParameterType),
        Read(stream, field.ParameterType, field));

    private static void WriteList<T>(MsgStream to, T[]? list, int countBytes)
    {
        // Null is sent as an empty list, and comes back as one.
        list ??= [];
        // Checked, because 256 items with a count of one byte would otherwise announce 0. It
        // throws instead.
        _ = countBytes switch
        {
            1 => to.Write(checked((byte)list.Length)),
            2 => to.Write(checked((short)list.Length)),
            4 => to.Write(list.Length),
            _ => to,
        };
        foreach (ref readonly var item in list.AsSpan())
        {
            Layout<T>.Write(to, item);
        }
    }

    private static T[] ReadList<T>(MsgStream from, int countBytes)
    {
        // Without a prefix, the end of the message ends the list. A negative count yields an empty
        // list.
        var count = countBytes switch { 1 => from.Byte, 2 => from.Short, 4 => from.Int, _ => int.MaxValue };
        List<T> list = [];
        // The count may be wrong, so the list only grows with the items that are really there.
        while (list.Count < count && !from.IsBroken && !(countBytes == 0 && from.IsAtEnd))
        {
            list.Add(Layout<T>.Read(from));
        }
        // Items read before the stream broke are dropped too.
        return from.IsBroken ? [] : [.. list];
    }

    /// <summary>
    /// The longest public constructor defines the format, so reordering its parameters changes the
    /// bytes. Without one, the type has no fields.
    /// </summary>
    private static ParameterInfo[] GetParameters(Type type) =>
        type.GetConstructors().OrderByDescending(static constructor => constructor.GetParameters().Length).FirstOrDefault()?.GetParameters() ?? [];

    /// <summary>Compiles the layout of a list's items together with that of the message, so that the first list isn't delayed.</summary>
    private static void CompileItemLayout(Type item) => RuntimeHelpers.RunClassConstructor(typeof(Layout<>).MakeGenericType(item).TypeHandle);

    /// <summary>
    /// 0 means that no count is sent, so such a list must be the last field: PreloadOfferedMaps has
    /// one, while RaceRound.Scores has a prefix of 4.
    /// </summary>
    private static Expression GetPrefixLength(ParameterInfo? field) => Expression.Constant(field?.GetCustomAttribute<LengthPrefixAttribute>()?.Bytes ?? 0);

    /// <summary>
    /// Searches by name alone, so WriteList and ReadList can't have overloads.
    /// </summary>
    private static MethodInfo GetMethod(string name) => typeof(FieldExpressions).GetMethod(name, BindingFlags.Static | BindingFlags.NonPublic)!;
}
