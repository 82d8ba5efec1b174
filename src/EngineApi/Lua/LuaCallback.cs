using System.Reflection;

namespace EngineApi.Lua;

/// <summary>
/// Converts a script function to delegates. If the engine calls one, a script's error is logged, and the result is the default. If a script's
/// own call led here, that script gets the error; in some dialects, errors of callbacks that return nothing are logged instead.
/// </summary>
internal sealed class LuaCallback(LuaFunction function)
{
    private const BindingFlags AdapterFlags = BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>The method of this class that has the parameters and the result of a delegate; null if there is none.</summary>
    public static MethodInfo? FindAdapter(MethodInfo invoke)
    {
        var types = invoke.GetParameters().Select(static parameter => parameter.ParameterType).ToList();
        var hasResult = invoke.ReturnType != typeof(void);
        if (types.Exists(static type => type.IsByRef || type.IsPointer || type.IsByRefLike))
        {
            return null;
        }
        var adapter = typeof(LuaCallback).GetMethods(AdapterFlags)
            .FirstOrDefault(
                method => method.Name == (hasResult ? nameof(InvokeFunction) : nameof(InvokeAction)) && method.GetParameters().Length == types.Count);
        if (hasResult)
        {
            types.Add(invoke.ReturnType);
        }
        return types.Count == 0 ? adapter : adapter?.MakeGenericMethod([.. types]);
    }

    /// <summary>Two delegates of the same type and function are equal, so that a script can remove what it has added.</summary>
    public Delegate ToDelegate(Type type, MethodInfo? adapter) =>
        Delegate.CreateDelegate(type, this, adapter ?? throw new LuaArgumentException($"a function can't be a {type.Name}"));

    private void CallAction(ReadOnlySpan<LuaArgument> arguments)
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

    private T? CallFunction<T>(ReadOnlySpan<LuaArgument> arguments)
    {
        if (function.State.IsCalledByScript)
        {
            return function.Call<T>(arguments);
        }
        function.TryCall<T>(out var result, arguments);
        return result;
    }

    private void InvokeAction() => CallAction([]);
    private void InvokeAction<A>(A a) => CallAction([LuaArgument.From(a)]);
    private void InvokeAction<A, B>(A a, B b) => CallAction([LuaArgument.From(a), LuaArgument.From(b)]);
    private void InvokeAction<A, B, C>(A a, B b, C c) => CallAction([LuaArgument.From(a), LuaArgument.From(b), LuaArgument.From(c)]);
    private void InvokeAction<A, B, C, D>(A a, B b, C c, D d) =>
        CallAction([LuaArgument.From(a), LuaArgument.From(b), LuaArgument.From(c), LuaArgument.From(d)]);
    private void InvokeAction<A, B, C, D, E>(A a, B b, C c, D d, E e) =>
        CallAction([LuaArgument.From(a), LuaArgument.From(b), LuaArgument.From(c), LuaArgument.From(d), LuaArgument.From(e)]);

    private R? InvokeFunction<R>() => CallFunction<R>([]);
    private R? InvokeFunction<A, R>(A a) => CallFunction<R>([LuaArgument.From(a)]);
    private R? InvokeFunction<A, B, R>(A a, B b) => CallFunction<R>([LuaArgument.From(a), LuaArgument.From(b)]);
    private R? InvokeFunction<A, B, C, R>(A a, B b, C c) => CallFunction<R>([LuaArgument.From(a), LuaArgument.From(b), LuaArgument.From(c)]);
    private R? InvokeFunction<A, B, C, D, R>(A a, B b, C c, D d) =>
        CallFunction<R>([LuaArgument.From(a), LuaArgument.From(b), LuaArgument.From(c), LuaArgument.From(d)]);
}
