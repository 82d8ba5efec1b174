/*
 * Turns one method, constructor or default value of a struct into an operation that scripts can
 * call. Takes and Fits judge by count and by kind whether the arguments on the stack suit this
 * form, without running it. Call compiles at its first use and keeps the result, whereas Compile
 * makes a new operation each time and can add a check of the count. Both rely on _first, the slot
 * of the first parameter, so the slot of parameter i is _first + i throughout.
 */
using System.Linq.Expressions;
using System.Reflection;

namespace EngineApi.Lua;

/// <summary>
/// One form of a member, compiled at its first call to code that reads the arguments, calls it and pushes the results. An <c>out</c>
/// parameter keeps its place, but its value isn't read; it comes back after the result, like that of a <c>ref</c> parameter.
/// </summary>
internal sealed class LuaForm
{
    private readonly MethodBase? _method;
    private readonly Type _owner;
    private readonly ParameterInfo[] _parameters;
    private readonly int _first;
    private readonly int _required;
    private readonly bool _takesRest;
    private LuaOperation? _compiled;

    public LuaForm(MethodBase method)
    {
        _method = method;
        _owner = method.DeclaringType!;
        _parameters = method.GetParameters();
        // Slot 1 is the object for an instance method. Constructors aren't static either, so their
        // arguments start at slot 2 as well, and slot 1 is not read for them.
        _first = method.IsStatic ? 1 : 2;
        _takesRest = _parameters.Length > 0 && _parameters[^1].IsDefined(typeof(ParamArrayAttribute));
        // Counts only up to the first optional parameter. A params array isn't optional itself,
        // but Counts doesn't use this number when there is one.
        _required = _parameters.TakeWhile(static parameter => !parameter.IsOptional).Count();
    }

    /// <summary>The form without arguments that every value type has.</summary>
    public LuaForm(Type valueType)
    {
        _owner = valueType;
        _parameters = [];
        _first = 2;
    }

    public static bool CanCross(Type type) => !type.IsPointer && !type.IsFunctionPointer && !type.IsByRefLike && !type.IsByRef;

    /// <summary>
    /// A ref or out parameter is judged by the type behind it, so ref int passes, but a method that
    /// returns by ref is refused.
    /// </summary>
    public static bool CanCross(MethodBase method) =>
        method.GetParameters().All(static parameter => CanCross(ValueTypeOf(parameter))) && (method is not MethodInfo { ReturnType: var result } || CanCross(result));

    /// <summary>
    /// As ref is ignored, int and ref int count as the same. A static and an instance method differ
    /// in _first and don't hide each other.
    /// </summary>
    public bool IsHiddenBy(LuaForm derived) =>
        _parameters.Select(ValueTypeOf).SequenceEqual(derived._parameters.Select(ValueTypeOf)) && _first == derived._first;

    /// <summary>
    /// The count includes slot 1 of an instance method: M(int a, int b = 1) takes 2 to 3 values
    /// there, but 1 to 2 if it is static. An instance M(string a, params int[] rest) takes 2 or
    /// more if the rest is open, otherwise exactly 3.
    /// </summary>
    public bool Takes(int count, LuaDialect dialect)
    {
        var (least, most) = Counts(dialect.ChecksCounts);
        return count >= least && count <= most;
    }

    public bool Fits(LuaState lua, int count)
    {
        // Constructors and the default value have no object to check in slot 1.
        if (_first == 2 && _method is MethodInfo && !LuaValue.Of(_owner).Fits(lua, 1))
        {
            return false;
        }
        // Parameters beyond the count aren't checked here; whether they may be missing is decided
        // by Takes.
        for (var i = 0; i < _parameters.Length && _first + i <= count; i++)
        {
            var parameter = _parameters[i];
            var type = ValueTypeOf(parameter);
            if (_takesRest && i == _parameters.Length - 1)
            {
                // Only the first value of the rest is compared with the element type;
                // LuaCode.ReadRest checks each one when it reads them.
                type = type.GetElementType()!;
            }
            if (!parameter.IsOut && !LuaValue.Of(type).Fits(lua, _first + i))
            {
                return false;
            }
        }
        return true;
    }

    /// <summary>
    /// Without a text for a wrong count, the compiled code has no check of it.
    /// </summary>
    public int Call(LuaState lua, int count) => (_compiled ??= Compile(null))(lua, count);

    private static Type ValueTypeOf(ParameterInfo parameter) =>
        parameter.ParameterType.IsByRef ? parameter.ParameterType.GetElementType()! : parameter.ParameterType;

    /// <summary>How many values may lie on the stack; where only overloads are counted, a rest counts as one.</summary>
    private (int Least, int Most) Counts(bool restIsOpen) => _takesRest
        ? restIsOpen ? (_first + _parameters.Length - 2, int.MaxValue) : (_first + _parameters.Length - 1, _first + _parameters.Length - 1)
        : (_first + _required - 1, _first + _parameters.Length - 1);

    /// <param name="noneFits">Fails with this text when called with a wrong count; null leaves that to the reading of the arguments.</param>
    public LuaOperation Compile(string? noneFits)
    {
        var code = new LuaCode();
        if (noneFits is not null)
        {
            var (least, most) = Counts(true);
            code.CheckCount(least, most, noneFits);
        }
        var arguments = new List<Expression>();
        var returned = new List<ParameterExpression>();
        for (var i = 0; i < _parameters.Length; i++)
        {
            var parameter = _parameters[i];
            var type = ValueTypeOf(parameter);
            // IsOut alone would also match a parameter that is passed by value and marked [Out],
            // such as an array, which must be read. An optional parameter without a default value
            // falls back to the default of its type.
            var value = code.Local(type, parameter.IsOut && parameter.ParameterType.IsByRef ? null
                : _takesRest && i == _parameters.Length - 1 ? code.ReadRest(type, _first + i)
                : parameter.IsOptional ? code.ReadOptional(type, _first + i, parameter.HasDefaultValue ? parameter.DefaultValue : null)
                : code.Read(type, _first + i));
            arguments.Add(value);
            // An in parameter is passed by reference, too, but the method can't change it, so it
            // doesn't come back.
            if (parameter.ParameterType.IsByRef && !parameter.IsIn)
            {
                returned.Add(value);
            }
        }
        switch (_method)
        {
            case null:
                code.Push(Expression.Default(_owner));
                break;
            case ConstructorInfo constructor:
                code.Push(Expression.New(constructor, arguments));
                break;
            case MethodInfo method:
                // Added after the arguments, so a wrong argument is reported before a wrong or
                // destroyed object.
                var self = method.IsStatic ? null : code.Self(_owner);
                var call = Expression.Call(self, method, arguments);
                if (method.ReturnType == typeof(void))
                {
                    code.Do(call);
                }
                else
                {
                    code.Push(call);
                }
                // The method may have changed the copy in self, unless it is marked readonly.
                if (self is not null && _owner.IsValueType && !method.IsDefined(typeof(System.Runtime.CompilerServices.IsReadOnlyAttribute)))
                {
                    code.WriteBack(self);
                }
                break;
        }
        // The call has changed these locals by now. TryGet(string key, out int value) on an object
        // thus gives true, its own result and then value, 3 in all.
        foreach (var value in returned)
        {
            code.Push(value);
        }
        return code.Compile();
    }
}
