/*
 * Resolves a method of a script behaviour from its name by reflection and calls it with at most
 * one argument. Send and Call both go through Find, which takes the method from a cache and then
 * asks the MethodName whether it may call it on this target. Invoke then runs it directly, or
 * through the name's givenBy when that is set.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace EngineApi;

/// <summary>Calls methods of script behaviours by name.</summary>
internal static class Messages
{
    /// <summary>
    /// A null value records that the type has no such method, so a failed search isn't repeated.
    /// </summary>
    private static readonly ConcurrentDictionary<(Type, string), Receiver?> s_receivers = new();

    private sealed record Receiver(MethodInfo Method, MethodInvoker Invoker, int ParameterCount)
    {
        public object? Invoke(object target, object? value) => ParameterCount == 0 ? Invoker.Invoke(target) : Invoker.Invoke(target, value);
    }

    /// <summary>Calls the method on every script behaviour of the object; tells whether any had it.</summary>
    public static bool Send(GameObject target, MethodName methodName, object? value)
    {
        if (!target.activeInHierarchy)
        {
            return false;
        }
        var received = false;
        foreach (var receiver in target.GetComponents<ScriptBehaviour>())
        {
            // The overloaded comparison also skips a behaviour that an earlier receiver in this
            // loop has destroyed.
            if (receiver != null && Find(receiver, methodName) is { } method)
            {
                // Set before the call, so a method that throws still counts as received.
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

    /// <summary>Calls one behaviour's method and gives its result; null when it has no such method.</summary>
    public static object? Call(ScriptBehaviour target, MethodName methodName, object? value) =>
        Find(target, methodName) is { } method ? Invoke(methodName, method, target, value) : null;

    public static bool Has(ScriptBehaviour target, MethodName methodName) => Find(target, methodName) is not null;

    private static object? Invoke(MethodName name, Receiver method, object target, object? value) =>
        name.givenBy is { } stranger ? InvokeFor(stranger, method, target, value) : method.Invoke(target, value);

    private static object? InvokeFor(Stranger stranger, Receiver method, object target, object? value) =>
        stranger.Do(() => method.Invoke(target, value));

    /// <summary>
    /// The permission check stays outside the cache, because names with different rights share its
    /// entries. A refused method looks like a missing one.
    /// </summary>
    private static Receiver? Find(ScriptBehaviour target, MethodName name) =>
        Find(target.GetType(), name.text) is { } found && name.MayCall(target, found.Method) ? found : null;

    private static Receiver? Find(Type receiver, string methodName) =>
        s_receivers.GetOrAdd((receiver, methodName), static key =>
        {
            const BindingFlags Flags = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
            // Going up level by level also finds private methods of base classes, and a derived
            // declaration wins over a base one.
            for (var type = key.Item1; type is not null && type != typeof(ScriptBehaviour); type = type.BaseType)
            {
                var method = type.GetMethods(Flags).FirstOrDefault(m => m.Name == key.Item2 && m.GetParameters().Length <= 1 && !m.ContainsGenericParameters);
                if (method is not null)
                {
                    return new Receiver(method, MethodInvoker.Create(method), method.GetParameters().Length);
                }
            }
            return null;
        });
}
