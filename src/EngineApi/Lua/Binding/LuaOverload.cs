using System.Linq.Expressions;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace EngineApi.Lua;

/// <summary>
/// An overload of a method or constructor: code that reads the arguments, makes the call and pushes the results. A method whose last
/// parameters are optional has several. An <c>out</c> parameter keeps its position, but its value isn't read; it is returned after
/// the result, like that of a <c>ref</c> parameter.
/// </summary>
internal sealed class LuaOverload
{
    private const int MaxCapacity = 1 << 16;

    private readonly MethodBase? _method;
    private readonly Type _owner;
    private readonly ParameterInfo[] _parameters;

    /// <summary>The parameters that take one argument each; the others have their defaults, or take all further arguments.</summary>
    private readonly ParameterInfo[] _passedParameters;

    /// <summary>The type of any number of further arguments, if the overload takes them.</summary>
    private readonly Type? _restType;

    /// <summary>The stack slot of the first argument: 2 after an object or a type's table, otherwise 1.</summary>
    private readonly int _firstSlot;

    private LuaOverload(MethodBase method, ParameterInfo[] parameters, int passed, Type? restType, Type? calledOn = null)
    {
        _method = method;
        _owner = calledOn ?? method.DeclaringType!;
        _parameters = parameters;
        _passedParameters = parameters[..passed];
        _restType = restType;
        _firstSlot = method.IsStatic && calledOn is null ? 1 : 2;
    }

    /// <summary>The constructor without parameters that every value type has.</summary>
    public LuaOverload(Type valueType)
    {
        _owner = valueType;
        _parameters = _passedParameters = [];
        _firstSlot = 2;
    }

    /// <summary>The minimum number of values on the stack, including the object or the type's table.</summary>
    public int MinArguments => _firstSlot + _passedParameters.Length - 1;

    public bool HasRest => _restType is not null;

    public int ResultCount => _parameters.Count(IsReturned) + (_method is MethodInfo { ReturnType: var result } && result == typeof(void) ? 0 : 1);

    /// <summary>All overloads of some methods with the same name, in the order in which they are tried.</summary>
    /// <param name="onType">Whether scripts call them in the type's own table: then static methods come first, otherwise those of objects.</param>
    public static LuaOverload[] CreateAll(IEnumerable<MethodBase> methods, bool onType = false) =>
        [.. methods.SelectMany(CreateAll)
            .OrderBy(overload => overload._method!.IsStatic != onType)
            .ThenBy(static overload => overload.Order)
            .ThenBy(static overload => !overload.HasOutParameter)
            .ThenBy(static overload => !overload.IsComplete)
            .ThenBy(static overload => !overload.HasCallbackParameter)
            .ThenBy(static overload => overload._method!.MetadataToken)];

    /// <summary>The same parameters, but the call does nothing. For methods without a result.</summary>
    public LuaOverload WithoutEffect() => new(_method!, _parameters, _passedParameters.Length, _restType) { HasEffect = false };

    /// <summary>
    /// Adds overloads for static methods that are called on an object: scripts can't see from the name that a method needs none. Calls for which there was an
    /// overload already keep their meaning.
    /// </summary>
    public static LuaOverload[] AddStaticOverloadsForObjects(LuaOverload[] overloads, Type type) => [.. overloads, .. overloads
        .Where(static overload => overload._method is MethodInfo { IsStatic: true, IsSpecialName: false }
            && !overload._method.IsDefined(typeof(ExtensionAttribute)))
        .Select(overload => new LuaOverload(overload._method!, overload._parameters, overload._passedParameters.Length, overload._restType, type))
        .Where(other => !overloads.Any(overload => overload.AcceptsCount(other.MinArguments, int.MaxValue)))];

    public static IEnumerable<LuaOverload> CreateAll(MethodBase method)
    {
        var parameters = method.GetParameters();
        var passed = parameters.Length;
        if (passed > 0 && parameters[^1].IsDefined(typeof(ParamArrayAttribute)))
        {
            yield return new LuaOverload(method, parameters, --passed, parameters[^1].ParameterType.GetElementType());
        }
        else
        {
            yield return new LuaOverload(method, parameters, passed, null);
        }
        while (passed > 0 && parameters[passed - 1].IsOptional)
        {
            yield return new LuaOverload(method, parameters, --passed, null);
        }
    }

    /// <summary>Keeps scripts from reserving huge amounts of memory: a capacity is only a hint at how many elements will be added.</summary>
    public static Expression LimitCapacity(Expression capacity, Expression count) => Expression.Call(typeof(Math), nameof(Math.Min), null,
        capacity, Expression.Call(typeof(Math), nameof(Math.Max), null, count, Expression.Constant(MaxCapacity)));

    public static bool CanConvert(Type type) => !type.IsPointer && !type.IsFunctionPointer && !type.IsByRefLike && !type.IsByRef;

    public static bool CanConvert(MethodBase method) =>
        method.GetParameters().All(static parameter => CanConvert(GetValueType(parameter)))
            && (method is not MethodInfo { ReturnType: var result } || CanConvert(result));

    public bool IsCallOf(MethodInfo method) =>
        _method is MethodInfo own && own.GetBaseDefinition().MetadataToken == method.GetBaseDefinition().MetadataToken && own.Module == method.Module;

    public bool IsHiddenBy(LuaOverload derived) =>
        _firstSlot == derived._firstSlot && _restType == derived._restType
        && _passedParameters.Select(GetValueType).SequenceEqual(derived._passedParameters.Select(GetValueType));

    /// <param name="maxExtraArguments">How many arguments a <c>params</c> array may get.</param>
    public bool AcceptsCount(int count, int maxExtraArguments) =>
        count == MinArguments || _restType is not null && count > MinArguments && count - MinArguments <= maxExtraArguments;

    /// <param name="isExact">Whether the values must fit by <see cref="LuaConverter.FitsExactly"/>.</param>
    public bool Fits(LuaState lua, int count, bool isExact)
    {
        // If the dialect joins static and instance members, a static overload may be meant instead. If not, the call itself reports a wrong object.
        if (lua.Dialect.JoinsStaticAndInstance && _firstSlot == 2 && _method is MethodInfo && !LuaConverter.Get(_owner).Fits(lua, 1))
        {
            return false;
        }
        for (var slot = _firstSlot; slot <= count; slot++)
        {
            var parameter = slot <= MinArguments ? _passedParameters[slot - _firstSlot] : null;
            // Nil stands for a default, or for an out parameter. An out parameter also takes other values if no overload fits exactly: they aren't read.
            if (lua.GetKind(slot) == LuaKind.Nil ? parameter is { IsOut: true } or { IsOptional: true } : parameter is { IsOut: true } && !isExact)
            {
                continue;
            }
            var converter = LuaConverter.Get(parameter is null ? _restType! : GetValueType(parameter));
            if (!(isExact ? converter.FitsExactly(lua, slot) : converter.Fits(lua, slot)))
            {
                return false;
            }
        }
        return true;
    }

    /// <summary>The call, without a check of the number of arguments.</summary>
    public LuaLazyOperation Operation => field ??= new LuaLazyOperation(() => BuildOperation(null));

    /// <summary>The call; a wrong number of arguments is an error with this text.</summary>
    public LuaLazyOperation CreateCheckedOperation(string countError) => new(() => BuildOperation(countError));

    public int Call(LuaState lua, int count) => Operation.Run(lua, count);

    private LuaOperationBuilder BuildOperation(string? countError)
    {
        var builder = new LuaOperationBuilder();
        if (countError is not null)
        {
            builder.CheckArgumentCount(MinArguments, countError);
        }
        // Read first: if a script has a dot instead of the colon, all arguments are shifted by one, and the missing object makes the clearer error.
        var self = _method is MethodInfo && HasEffect && _firstSlot == 2
            ? builder.ReadInstance(_owner, mayBeDestroyed: _method.IsDefined(typeof(LuaAllowDestroyedAttribute)))
            : null;
        var arguments = new List<Expression>();
        var returned = new List<ParameterExpression>();
        for (var i = 0; i < _parameters.Length; i++)
        {
            var parameter = _parameters[i];
            var type = GetValueType(parameter);
            var value = builder.AddLocal(type, ReadArgument(builder, i));
            if (parameter is { Name: "capacity", ParameterType: var parameterType } && parameterType == typeof(int))
            {
                builder.AddStep(Expression.Assign(value, LimitCapacity(value, Expression.Constant(0))));
            }
            if (countError is not null && type == typeof(string) && i < _passedParameters.Length && !parameter.IsOut)
            {
                builder.CheckString(value, _firstSlot + i);
            }
            arguments.Add(value);
            if (IsReturned(parameter))
            {
                returned.Add(value);
            }
        }
        switch (_method)
        {
            case MethodInfo when !HasEffect:
                break;
            case null:
                builder.AddResult(Expression.Default(_owner));
                break;
            case ConstructorInfo constructor:
                builder.AddResult(Expression.New(constructor, arguments));
                break;
            case MethodInfo method:
                var call = Expression.Call(method.IsStatic ? null : self, method, arguments);
                if (method.ReturnType == typeof(void))
                {
                    builder.AddStep(call);
                }
                else
                {
                    builder.AddResult(call);
                }
                if (self is not null && _owner.IsValueType && !method.IsDefined(typeof(IsReadOnlyAttribute)))
                {
                    builder.WriteBack(self);
                }
                break;
        }
        foreach (var value in returned)
        {
            builder.AddResult(value);
        }
        return builder;
    }

    /// <summary>The parameter's value from the script, or its default; null for an out parameter.</summary>
    private Expression? ReadArgument(LuaOperationBuilder builder, int index)
    {
        var parameter = _parameters[index];
        if (parameter.IsOut && parameter.ParameterType.IsByRef)
        {
            return null;
        }
        var type = GetValueType(parameter);
        var slot = _firstSlot + index;
        if (index < _passedParameters.Length)
        {
            return parameter.IsOptional ? builder.ReadOptional(type, slot, GetDefault(parameter)) : builder.Read(type, slot);
        }
        return parameter.IsOptional ? LuaOperationBuilder.Default(type, GetDefault(parameter)) : builder.ReadRest(type, slot);
    }

    private bool HasEffect { get; init; } = true;

    private int Order => _method!.GetCustomAttribute<LuaOverloadOrderAttribute>()?.Order ?? 0;

    /// <summary>Whether it has an out parameter: nil more likely stands for one than for a default.</summary>
    private bool HasOutParameter => _passedParameters.Any(static parameter => parameter.IsOut);

    /// <summary>Whether it has a callback parameter: nil more likely stands for a missing callback than for any other value.</summary>
    private bool HasCallbackParameter => _passedParameters.Any(static parameter => parameter.ParameterType.IsSubclassOf(typeof(Delegate)));

    private bool IsComplete => _passedParameters.Length == _parameters.Length;

    private static bool IsReturned(ParameterInfo parameter) => parameter.ParameterType.IsByRef && !parameter.IsIn;

    private static Type GetValueType(ParameterInfo parameter) =>
        parameter.ParameterType.IsByRef ? parameter.ParameterType.GetElementType()! : parameter.ParameterType;

    private static object? GetDefault(ParameterInfo parameter) => parameter.HasDefaultValue ? parameter.DefaultValue : null;
}
