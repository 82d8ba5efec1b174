using System.Linq.Expressions;

namespace EngineApi.Lua;

/// <summary>Builds the code of one bound operation.</summary>
internal sealed class LuaOperationBuilder
{
    private readonly ParameterExpression _lua = Expression.Parameter(typeof(LuaState), "lua");
    private readonly ParameterExpression _argumentCount = Expression.Parameter(typeof(int), "count");
    private readonly List<ParameterExpression> _locals = [];
    private readonly List<Expression> _steps = [];
    private readonly List<ParameterExpression> _results = [];

    public ParameterExpression AddLocal(Type type, Expression? value)
    {
        var local = Expression.Variable(type);
        _locals.Add(local);
        if (value is not null)
        {
            _steps.Add(Expression.Assign(local, value));
        }
        return local;
    }

    public void CheckArgumentCount(int expected, string errorMessage) => _steps.Add(Expression.IfThen(
        Expression.NotEqual(_argumentCount, Expression.Constant(expected)),
        Expression.Call(typeof(LuaOperationBuilder), nameof(Fail), null, Expression.Constant(errorMessage))));

    /// <summary>A string argument may be nil, but any other value that can't be converted to text is an error.</summary>
    public void CheckString(Expression text, int slot) => _steps.Add(Expression.IfThen(
        Expression.Equal(text, Expression.Constant(null)),
        Expression.Call(typeof(LuaOperationBuilder), nameof(CheckIsNil), null, _lua, Expression.Constant(slot))));

    public void AddStep(Expression step) => _steps.Add(step);

    public Expression Read(Type type, int slot) => Expression.Call(GetConverter(type), "Read", null, _lua, Expression.Constant(slot));

    public Expression ReadOptional(Type type, int slot, object? defaultValue) =>
        Expression.Call(typeof(LuaOperationBuilder), nameof(ReadOrDefault), [type], _lua, Expression.Constant(slot), Default(type, defaultValue));

    public Expression ReadRest(Type arrayType, int slot) =>
        Expression.Call(typeof(LuaOperationBuilder), nameof(ReadRest), [arrayType.GetElementType()!], _lua, Expression.Constant(slot), _argumentCount);

    /// <summary>The object that the member is called on, from slot 1; a copy if it is a value.</summary>
    /// <param name="mayBeDestroyed">Whether destroyed objects are accepted.</param>
    public ParameterExpression ReadInstance(Type type, bool mayBeDestroyed = false) =>
        AddLocal(type, type.IsValueType ? Read(type, 1)
            : Expression.Call(typeof(LuaOperationBuilder), nameof(ReadSelf), [type], _lua, Expression.Constant(mayBeDestroyed)));

    /// <summary>Adds a result, which is pushed after all steps.</summary>
    public void AddResult(Expression value) => _results.Add(AddLocal(value.Type, value));

    public void WriteBack(ParameterExpression self) => _steps.Add(Expression.Call(GetConverter(self.Type), "WriteBack", null, _lua, self));

    /// <summary>Assigns the value at slot 2 to a delegate member, adds it or removes it (see <see cref="DelegateConverter{T}.Change"/>).</summary>
    public void AssignDelegate(MemberExpression member, bool canRead) => _steps.Add(Expression.Assign(member,
        Expression.Call(Expression.Constant(LuaConverter.Get(member.Type)), "Change", null, _lua, canRead ? member : Expression.Constant(null, member.Type))));

    /// <summary>Ready at once, but slow to run.</summary>
    public LuaOperation Interpret() => Lambda.Compile(preferInterpretation: true);

    public LuaOperation Compile() => Lambda.Compile();

    private Expression<LuaOperation> Lambda =>
        Expression.Lambda<LuaOperation>(Expression.Block(_locals, [.. _steps, .. PushResults]), _lua, _argumentCount);

    /// <summary>The last steps: they push the results and return how many there are.</summary>
    private IEnumerable<Expression> PushResults =>
        [.. _results.Select(result => Expression.Call(GetConverter(result.Type), "Push", null, _lua, result)), Expression.Constant(_results.Count)];

    public static Expression Default(Type type, object? value)
    {
        if (value is null || value is System.Reflection.Missing || value == DBNull.Value)
        {
            return Expression.Default(type);
        }
        return Expression.Constant(type.IsEnum ? Enum.ToObject(type, value) : value, type);
    }

    private static MemberExpression GetConverter(Type type) => Expression.Field(null, typeof(LuaConverter<>).MakeGenericType(type), "Instance");

    private static void Fail(string text) => throw new LuaArgumentException(text);

    private static void CheckIsNil(LuaState lua, int slot)
    {
        // The null of JSON is light userdata.
        if (lua.GetKind(slot) is not (LuaKind.None or LuaKind.Nil or LuaKind.LightUserdata))
        {
            throw LuaArgumentException.WrongType(lua, slot, "string");
        }
    }

    private static T ReadOrDefault<T>(LuaState lua, int slot, T defaultValue) =>
        lua.GetKind(slot) is LuaKind.None or LuaKind.Nil ? defaultValue : LuaConverter<T>.Instance.Read(lua, slot);

    private static T[] ReadRest<T>(LuaState lua, int slot, int count)
    {
        var rest = new T[Math.Max(0, count - slot + 1)];
        for (var i = 0; i < rest.Length; i++)
        {
            // For a parameter of type Type, Read would also accept a type's name; Fits rejects it.
            rest[i] = LuaConverter<T>.Instance.Fits(lua, slot + i)
                ? LuaConverter<T>.Instance.Read(lua, slot + i)
                : throw LuaArgumentException.WrongType(lua, slot + i, typeof(T).Name);
        }
        return rest;
    }

    private static T ReadSelf<T>(LuaState lua, bool mayBeDestroyed) where T : class =>
        lua.Objects.Get(1) is T self && (mayBeDestroyed || self is not Object { isDestroyed: true }) ? self : throw CreateSelfError(lua, typeof(T));

    private static LuaArgumentException CreateSelfError(LuaState lua, Type expected) => new(lua.Objects.Get(1) switch
    {
        null => "arg 1 expect self, but get null",
        var other when expected.IsInstanceOfType(other) => $"this {other.GetType().Name} is destroyed",
        var other => $"Unable to cast object of type '{other.GetType().Name}' to type '{expected.Name}'.",
    });
}
