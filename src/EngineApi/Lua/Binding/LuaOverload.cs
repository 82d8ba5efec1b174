using System.Linq.Expressions;
using System.Reflection;

namespace EngineApi.Lua;

/// <summary>
/// An overload of a member: code that reads the arguments, calls it and pushes the results. A method whose last
/// parameters are optional has several. An <c>out</c> parameter keeps its place, but its value isn't read; it is returned after
/// the result, like that of a <c>ref</c> parameter.
/// </summary>
internal sealed class LuaOverload
{
    private const int MostCapacity = 1 << 16;

    private readonly MethodBase? _method;
    private readonly Type _owner;
    private readonly ParameterInfo[] _parameters;

    /// <summary>The parameters for which a script passes arguments; the others have their defaults.</summary>
    private readonly ParameterInfo[] _given;

    /// <summary>The type of any number of further arguments, if the overload takes them.</summary>
    private readonly Type? _rest;
    private readonly int _first;

    private LuaOverload(MethodBase method, ParameterInfo[] parameters, int given, Type? rest, bool isOnObject = false)
    {
        _method = method;
        _owner = method.DeclaringType!;
        _parameters = parameters;
        _given = parameters[..given];
        _rest = rest;
        _first = method.IsStatic && !isOnObject ? 1 : 2;
    }

    /// <summary>The constructor without parameters that every value type has.</summary>
    public LuaOverload(Type valueType)
    {
        _owner = valueType;
        _parameters = _given = [];
        _first = 2;
    }

    /// <summary>The least number of values on the stack, including the object or the type's table.</summary>
    public int MinArguments => _first + _given.Length - 1;

    public bool HasRest => _rest is not null;

    public int Results => _parameters.Count(IsReturned) + (_method is MethodInfo { ReturnType: var result } && result == typeof(void) ? 0 : 1);

    /// <summary>All overloads of some methods with the same name, in the order in which they are tried: those that leave nothing out first.</summary>
    /// <param name="onType">Prefers static methods, which are meant in the type's own table; otherwise those of objects.</param>
    public static LuaOverload[] Of(IEnumerable<MethodBase> methods, bool onType = false) =>
        [.. methods.SelectMany(Of).OrderBy(overload => overload._method!.IsStatic != onType).ThenBy(static overload => overload.Order).
            ThenBy(static overload => !overload.FillsPlace)
            .ThenBy(static overload => !overload.IsWhole).ThenBy(static overload => !overload.TakesCallback).
                ThenBy(static overload => overload._method!.MetadataToken)];

    /// <summary>The same parameters, but the call does nothing. For methods without a result.</summary>
    public LuaOverload WithoutEffect() => new(_method!, _parameters, _given.Length, _rest) { HasEffect = false };

    /// <summary>
    /// Adds overloads for static methods that are called on an object. They don't need it, but scripts can't see that from a name. Calls for which there was
    /// an overload already keep their meaning.
    /// </summary>
    public static LuaOverload[] WithObject(LuaOverload[] overloads) => [.. overloads, .. overloads
        .Where(static overload => overload._method is MethodInfo { IsStatic: true, IsSpecialName: false })
        .Select(static overload => new LuaOverload(overload._method!, overload._parameters, overload._given.Length, overload._rest, isOnObject: true))
        .Where(other => !overloads.Any(overload => overload.Takes(other.MinArguments, int.MaxValue)))];

    public static IEnumerable<LuaOverload> Of(MethodBase method)
    {
        var parameters = method.GetParameters();
        var given = parameters.Length;
        if (given > 0 && parameters[^1].IsDefined(typeof(ParamArrayAttribute)))
        {
            yield return new LuaOverload(method, parameters, --given, parameters[^1].ParameterType.GetElementType());
        }
        else
        {
            yield return new LuaOverload(method, parameters, given, null);
        }
        while (given > 0 && parameters[given - 1].IsOptional)
        {
            yield return new LuaOverload(method, parameters, --given, null);
        }
    }

    /// <summary>A capacity is only a hint at how many elements will be added.</summary>
    public static Expression LimitCapacity(Expression capacity, Expression count) => Expression.Call(typeof(Math), nameof(Math.Min), null,
        capacity, Expression.Call(typeof(Math), nameof(Math.Max), null, count, Expression.Constant(MostCapacity)));

    public static bool CanCross(Type type) => !type.IsPointer && !type.IsFunctionPointer && !type.IsByRefLike && !type.IsByRef;

    public static bool CanCross(MethodBase method) =>
        method.GetParameters().All(static parameter => CanCross(ValueTypeOf(parameter)))
            && (method is not MethodInfo { ReturnType: var result } || CanCross(result));

    public bool Calls(MethodInfo method) =>
        _method is MethodInfo own && own.GetBaseDefinition().MetadataToken == method.GetBaseDefinition().MetadataToken && own.Module == method.Module;

    public bool IsHiddenBy(LuaOverload derived) =>
        _first == derived._first && _rest == derived._rest && _given.Select(ValueTypeOf).SequenceEqual(derived._given.Select(ValueTypeOf));

    /// <param name="mostFurther">The most further arguments, if the overload takes any number of them.</param>
    public bool Takes(int count, int mostFurther) => count == MinArguments || _rest is not null && count > MinArguments && count - MinArguments <= mostFurther;

    /// <param name="whole">Whether each value must be kept as it is, without conversion.</param>
    public bool Fits(LuaState lua, int count, bool whole)
    {
        // Only with this dialect a static overload may be meant instead. Otherwise the call itself reports what is wrong with its object.
        if (lua.Dialect.JoinsStaticAndInstance && _first == 2 && _method is MethodInfo && !LuaValue.Of(_owner).Fits(lua, 1))
        {
            return false;
        }
        for (var slot = _first; slot <= count; slot++)
        {
            var parameter = slot <= MinArguments ? _given[slot - _first] : null;
            // Nil stands for a default, or for an out parameter. Any other value would be lost there.
            if (lua.KindAt(slot) == LuaKind.Nil ? parameter is { IsOut: true } or { IsOptional: true } : parameter is { IsOut: true } && !whole)
            {
                continue;
            }
            var value = LuaValue.Of(parameter is null ? _rest! : ValueTypeOf(parameter));
            if (!(whole ? value.Holds(lua, slot) : value.Fits(lua, slot)))
            {
                return false;
            }
        }
        return true;
    }

    /// <summary>The call, if there is only one overload.</summary>
    public LuaLazyOperation Bound => field ??= new LuaLazyOperation(() => Write(null));

    /// <summary>The same, but a different number of arguments is an error with this text.</summary>
    public LuaLazyOperation Checked(string misfit) => new(() => Write(misfit));

    public int Call(LuaState lua, int count) => Bound.Run(lua, count);

    private LuaOperationBuilder Write(string? misfit)
    {
        var builder = new LuaOperationBuilder();
        if (misfit is not null)
        {
            builder.CheckCount(MinArguments, misfit);
        }
        // A script that has a dot instead of the colon gets an error about the missing object, not about the arguments, which have all moved up.
        var self = _method is MethodInfo && HasEffect && _first == 2 ? builder.Self(_owner, mayBeGone: _method.IsDefined(typeof(LuaAllowDestroyedAttribute)))
            : null;
        var arguments = new List<Expression>();
        var returned = new List<ParameterExpression>();
        for (var i = 0; i < _parameters.Length; i++)
        {
            var parameter = _parameters[i];
            var type = ValueTypeOf(parameter);
            var value = builder.Local(type, parameter.IsOut && parameter.ParameterType.IsByRef ? null
                : i < _given.Length ? parameter.IsOptional ? builder.ReadOptional(type, _first + i, DefaultOf(parameter)) : builder.Read(type, _first + i)
                : parameter.IsOptional ? LuaOperationBuilder.Default(type, DefaultOf(parameter))
                : builder.ReadRest(type, _first + i));
            if (parameter is { Name: "capacity", ParameterType: var whole } && whole == typeof(int))
            {
                builder.Do(Expression.Assign(value, LimitCapacity(value, Expression.Constant(0))));
            }
            if (misfit is not null && type == typeof(string) && i < _given.Length && !parameter.IsOut)
            {
                builder.CheckText(value, _first + i);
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
                builder.Push(Expression.Default(_owner));
                break;
            case ConstructorInfo constructor:
                builder.Push(Expression.New(constructor, arguments));
                break;
            case MethodInfo method:
                var call = Expression.Call(method.IsStatic ? null : self, method, arguments);
                if (method.ReturnType == typeof(void))
                {
                    builder.Do(call);
                }
                else
                {
                    builder.Push(call);
                }
                if (self is not null && _owner.IsValueType && !method.IsDefined(typeof(System.Runtime.CompilerServices.IsReadOnlyAttribute)))
                {
                    builder.WriteBack(self);
                }
                break;
        }
        foreach (var value in returned)
        {
            builder.Push(value);
        }
        return builder;
    }

    private bool HasEffect { get; init; } = true;

    private int Order => _method!.GetCustomAttribute<LuaOverloadOrderAttribute>()?.Order ?? 0;

    /// <summary>If so, nil more likely stands for an out parameter than for a default.</summary>
    private bool FillsPlace => _given.Any(static parameter => parameter.IsOut);

    /// <summary>If so, nil more likely stands for a missing callback than for anything else.</summary>
    private bool TakesCallback => _given.Any(static parameter => parameter.ParameterType.IsSubclassOf(typeof(Delegate)));

    private bool IsWhole => _given.Length == _parameters.Length;

    private static bool IsReturned(ParameterInfo parameter) => parameter.ParameterType.IsByRef && !parameter.IsIn;

    private static Type ValueTypeOf(ParameterInfo parameter) =>
        parameter.ParameterType.IsByRef ? parameter.ParameterType.GetElementType()! : parameter.ParameterType;

    private static object? DefaultOf(ParameterInfo parameter) => parameter.HasDefaultValue ? parameter.DefaultValue : null;
}
