using System.Reflection;

namespace EngineApi.Lua;

/// <summary>
/// Converts a script function to delegates of any type. If the engine calls one, a script's error is logged and the result is the
/// default; if a script's own call led here, that script gets the error, unless its dialect logs errors of callbacks without a result.
/// </summary>
internal sealed class LuaCallback(LuaFunction function)
{
    private const BindingFlags Adapters = BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    public static MethodInfo? AdapterFor(MethodInfo invoke)
    {
        var types = invoke.GetParameters().Select(static parameter => parameter.ParameterType).ToList();
        var returns = invoke.ReturnType != typeof(void);
        if (types.Exists(static type => type.IsByRef || type.IsPointer || type.IsByRefLike))
        {
            return null;
        }
        var adapter = typeof(LuaCallback).GetMethods(Adapters)
            .FirstOrDefault(method => method.Name == (returns ? nameof(Ask) : nameof(Tell)) && method.GetParameters().Length == types.Count);
        if (returns)
        {
            types.Add(invoke.ReturnType);
        }
        return types.Count == 0 ? adapter : adapter?.MakeGenericMethod([.. types]);
    }

    /// <summary>Two delegates of the same type and function are equal, so that a script can remove what it has added.</summary>
    public Delegate As(Type type, MethodInfo? adapter) =>
        Delegate.CreateDelegate(type, this, adapter ?? throw new LuaArgumentException($"a function can't be a {type.Name}"));

    private void Run(ReadOnlySpan<LuaArgument> arguments)
    {
        var lua = function.State;
        if (lua.IsCalledByScript && (!lua.Dialect.LogsCallbackErrors || lua.IsStopping))
        {
            function.Call(arguments);
        }
        else
        {
            function.TryCall(arguments);
        }
    }

    private T? Get<T>(ReadOnlySpan<LuaArgument> arguments)
    {
        if (function.State.IsCalledByScript)
        {
            return function.Call<T>(arguments);
        }
        function.TryCall<T>(out var result, arguments);
        return result;
    }

    private void Tell() => Run([]);
    private void Tell<A>(A a) => Run([LuaArgument.From(a)]);
    private void Tell<A, B>(A a, B b) => Run([LuaArgument.From(a), LuaArgument.From(b)]);
    private void Tell<A, B, C>(A a, B b, C c) => Run([LuaArgument.From(a), LuaArgument.From(b), LuaArgument.From(c)]);
    private void Tell<A, B, C, D>(A a, B b, C c, D d) =>
        Run([LuaArgument.From(a), LuaArgument.From(b), LuaArgument.From(c), LuaArgument.From(d)]);
    private void Tell<A, B, C, D, E>(A a, B b, C c, D d, E e) =>
        Run([LuaArgument.From(a), LuaArgument.From(b), LuaArgument.From(c), LuaArgument.From(d), LuaArgument.From(e)]);

    private R? Ask<R>() => Get<R>([]);
    private R? Ask<A, R>(A a) => Get<R>([LuaArgument.From(a)]);
    private R? Ask<A, B, R>(A a, B b) => Get<R>([LuaArgument.From(a), LuaArgument.From(b)]);
    private R? Ask<A, B, C, R>(A a, B b, C c) => Get<R>([LuaArgument.From(a), LuaArgument.From(b), LuaArgument.From(c)]);
    private R? Ask<A, B, C, D, R>(A a, B b, C c, D d) =>
        Get<R>([LuaArgument.From(a), LuaArgument.From(b), LuaArgument.From(c), LuaArgument.From(d)]);
}
