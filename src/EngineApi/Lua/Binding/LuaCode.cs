/*
 * Collects locals and steps as expression trees and turns them into one LuaOperation, which takes
 * the state and the argument count and returns how many values it has pushed. Callers add steps in
 * the order in which they shall run: first the reads of the arguments, then the call, then Push
 * for each result. The first Push, or Whole if there was none, puts true before the results.
 * LuaBound runs the interpreted form first and compiles the same instance later, while LuaForm
 * compiles at once.
 */
using System.Linq.Expressions;

namespace EngineApi.Lua;

/// <summary>Puts the code of one bound operation together.</summary>
internal sealed class LuaCode
{
    private readonly ParameterExpression _lua = Expression.Parameter(typeof(LuaState), "lua");
    private readonly ParameterExpression _count = Expression.Parameter(typeof(int), "count");
    private readonly List<ParameterExpression> _locals = [];
    private readonly List<Expression> _steps = [];
    /// <summary>
    /// Includes the leading true: 1 for a void method, 3 for a method with a result and one out
    /// value.
    /// </summary>
    private int _results;

    public ParameterExpression Local(Type type, Expression? value)
    {
        var local = Expression.Variable(type);
        _locals.Add(local);
        if (value is not null)
        {
            _steps.Add(Expression.Assign(local, value));
        }
        return local;
    }

    public void Do(Expression step) => _steps.Add(step);

    /// <summary>
    /// Read is found by its name on the runtime type of the LuaValue, so renaming it there fails
    /// only when this code is built.
    /// </summary>
    public Expression Read(Type type, int slot) => Expression.Call(Crossing(type), "Read", null, _lua, Expression.Constant(slot));

    /// <summary>
    /// The fallback replaces both a missing argument and an explicit nil.
    /// </summary>
    public Expression ReadOptional(Type type, int slot, object? otherwise) =>
        Expression.Call(typeof(LuaCode), nameof(ReadOr), [type], _lua, Expression.Constant(slot), Default(type, otherwise));

    /// <summary>
    /// Only static methods are searched for this name, so it finds the generic ReadRest below and
    /// not this one.
    /// </summary>
    public Expression ReadRest(Type arrayType, int slot) =>
        Expression.Call(typeof(LuaCode), nameof(ReadRest), [arrayType.GetElementType()!], _lua, Expression.Constant(slot), _count);

    /// <summary>The object that the member is called on, from slot 1; a copy if it is a value.</summary>
    public ParameterExpression Self(Type type) =>
        Local(type, type.IsValueType ? Read(type, 1) : Expression.Call(typeof(LuaCode), nameof(ReadSelf), [type], _lua));

    public void Push(Expression value)
    {
        // The value is computed into a local first, so that a call that throws has pushed nothing
        // yet.
        var result = Local(value.Type, value);
        PushSuccess();
        _results++;
        _steps.Add(Expression.Call(Crossing(value.Type), "Push", null, _lua, result));
    }

    public void WriteBack(ParameterExpression self) => _steps.Add(Expression.Call(Crossing(self.Type), "WriteBack", null, _lua, self));

    /// <summary>
    /// The member gets whatever Change returns for its present value, or for null if it can't be
    /// read.
    /// </summary>
    public void Change(MemberExpression member, bool readable) => _steps.Add(Expression.Assign(member,
        Expression.Call(Crossing(member.Type), "Change", null, _lua, readable ? member : Expression.Constant(null, member.Type))));

    /// <summary>Ready at once, but slow.</summary>
    public LuaOperation Interpret() => Whole.Compile(preferInterpretation: true);

    public LuaOperation Compile() => Whole.Compile();

    private Expression<LuaOperation> Whole
    {
        get
        {
            // Adds a step only if nothing was pushed, and only once, so interpreting and later
            // compiling the same instance gives the same code.
            PushSuccess();
            return Expression.Lambda<LuaOperation>(Expression.Block(_locals, [.. _steps, Expression.Constant(_results)]), _lua, _count);
        }
    }

    public static Expression Default(Type type, object? value)
    {
        if (value is null || value is System.Reflection.Missing || value == DBNull.Value)
        {
            return Expression.Default(type);
        }
        // Expression.Constant refuses a plain number for an enum type, so 2 must first become the
        // enum's value 2.
        return Expression.Constant(type.IsEnum ? Enum.ToObject(type, value) : value, type);
    }

    // True goes before the results, after everything that may fail or read an argument.
    private void PushSuccess()
    {
        if (_results == 0)
        {
            _results = 1;
            _steps.Add(Expression.Call(typeof(LuaCode), nameof(Succeed), null, _lua));
        }
    }

    private static void Succeed(LuaState lua) => LuaJit.lua_pushboolean(lua.L, 1);

    private static ConstantExpression Crossing(Type type) => Expression.Constant(LuaValue.Of(type));

    private static T ReadOr<T>(LuaState lua, int slot, T otherwise) =>
        lua.KindAt(slot) is LuaKind.None or LuaKind.Nil ? otherwise : LuaValue<T>.Instance.Read(lua, slot);

    private static T[] ReadRest<T>(LuaState lua, int slot, int count)
    {
        // With slot 3 and 5 values on the stack, this takes slots 3 to 5; with only 1 value, 3 - 5
        // would be wrong as a length, so the computed -1 becomes 0.
        var rest = new T[Math.Max(0, count - slot + 1)];
        for (var i = 0; i < rest.Length; i++)
        {
            // A text that names a type is none here.
            rest[i] = LuaValue<T>.Instance.Fits(lua, slot + i)
                ? LuaValue<T>.Instance.Read(lua, slot + i)
                : throw LuaArgumentException.Wrong(lua, slot + i, typeof(T).Name);
        }
        return rest;
    }

    private static T ReadSelf<T>(LuaState lua) where T : class
    {
        if (lua.Objects.Get(1) is T self)
        {
            // A destroyed object still has its type, so it needs a check of its own before a
            // member is called on it.
            return self is Object { isDestroyed: true } ? throw new LuaArgumentException($"this {self.GetType().Name} is destroyed") : self;
        }
        throw new LuaArgumentException(lua.Objects.Get(1) is { } other
            ? $"Unable to cast object of type '{other.GetType().Name}' to type '{typeof(T).Name}'."
            : "arg 1 expect self, but get null");
    }
}
