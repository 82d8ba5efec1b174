/*
 * Calls methods of script behaviors by name, with one optional argument; named coroutines start
 * through Call. The first lookup on a type collects its callable methods into a table, which later
 * lookups on that type reuse. Each lookup then checks whether the MethodName may call the method
 * on this target, and Invoke runs it inside the name's sandbox if it has one. Send logs exceptions
 * per receiver, while Call lets them reach its caller.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace EngineApi;

/// <summary>Calls methods of script behaviors by name.</summary>
internal static class MethodsByName
{
    private static readonly ConcurrentDictionary<Type, Dictionary<string, MessageMethod>> s_messageMethods = new();

    private sealed class MessageMethod(MethodInfo method)
    {
        private readonly bool _takesValue = method.GetParameters().Length > 0;
        /// <summary>
        /// Created on the first call, since Collect wraps methods that may never be called.
        /// </summary>
        private MethodInvoker? _invoker;

        public MethodInfo Method => method;

        public object? Invoke(object target, object? value)
        {
            _invoker ??= MethodInvoker.Create(method);
            // A value given to a method without parameters is dropped. Collect admits no method
            // with more than one.
            return _takesValue ? _invoker.Invoke(target, value) : _invoker.Invoke(target);
        }
    }

    /// <summary>Calls the method on every script behavior of the object; false if none has it, or the object is inactive.</summary>
    public static bool Send(GameObject target, MethodName methodName, object? value)
    {
        if (!target.activeInHierarchy)
        {
            return false;
        }
        var received = false;
        foreach (var receiver in target.GetComponents<ScriptBehaviour>())
        {
            // A behavior destroyed by an earlier receiver equals null here and is skipped.
            if (receiver != null && Find(receiver, methodName) is { } method)
            {
                received = true;
                try
                {
                    Invoke(methodName, method, receiver, value);
                }
                catch (Exception e)
                {
                    Debug.LogException(e, receiver);
                }
            }
        }
        return received;
    }

    /// <summary>Calls a behavior's method and returns its result; null if there is no such method.</summary>
    public static object? Call(ScriptBehaviour target, MethodName methodName, object? value) =>
        Find(target, methodName) is { } method ? Invoke(methodName, method, target, value) : null;

    /// <summary>
    /// False can also mean that the method exists but this name may not call it.
    /// </summary>
    public static bool Has(ScriptBehaviour target, MethodName methodName) => Find(target, methodName) is not null;

    private static object? Invoke(MethodName name, MessageMethod method, object target, object? value) =>
        name.scriptSandbox is { } sandbox ? InvokeFor(sandbox, method, target, value) : method.Invoke(target, value);

    /// <summary>
    /// Kept apart from Invoke so that only sandboxed calls allocate the closure.
    /// </summary>
    private static object? InvokeFor(ScriptSandbox sandbox, MessageMethod method, object target, object? value) =>
        sandbox.Run(() => method.Invoke(target, value));

    /// <summary>
    /// Checked on every lookup: the table is shared by all names, whatever their sandbox.
    /// </summary>
    private static MessageMethod? Find(ScriptBehaviour target, MethodName name) =>
        Find(target.GetType(), name.text) is { } found && name.MayCall(target, found.Method) ? found : null;

    private static MessageMethod? Find(Type receiver, string methodName) => s_messageMethods.GetOrAdd(receiver, Collect).GetValueOrDefault(methodName);

    /// <summary>Collects all methods at once, so that names without a method are never cached.</summary>
    private static Dictionary<string, MessageMethod> Collect(Type receiver)
    {
        const BindingFlags Flags = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        var found = new Dictionary<string, MessageMethod>();
        // Stops before ScriptBehaviour, so a hook such as Awake is found only if a derived class
        // declares it.
        for (var type = receiver; type is not null && type != typeof(ScriptBehaviour); type = type.BaseType)
        {
            foreach (var method in type.GetMethods(Flags).Where(static method => method.GetParameters().Length <= 1 && !method.ContainsGenericParameters))
            {
                // The first entry for a name stays: if B derives from A and both declare Hit, B's
                // is kept. Among overloads in one class, the first that reflection returns wins.
                found.TryAdd(method.Name, new MessageMethod(method));
            }
        }
        return found;
    }
}
