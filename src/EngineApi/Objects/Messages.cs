using System.Collections.Concurrent;
using System.Reflection;

namespace EngineApi;

/// <summary>Calls methods of script behaviours by name.</summary>
internal static class Messages
{
    private static readonly ConcurrentDictionary<(Type, string), Receiver?> s_receivers = new();

    private sealed record Receiver(MethodInvoker Invoker, int ParameterCount);

    /// <summary>Calls the method on every script behaviour of the object; tells whether any had it.</summary>
    public static bool Send(GameObject target, string methodName, object? value)
    {
        if (!target.activeInHierarchy)
        {
            return false;
        }
        var received = false;
        foreach (var receiver in target.GetComponents<ScriptBehaviour>())
        {
            if (receiver != null && Find(receiver, methodName) is { } method)
            {
                received = true;
                try
                {
                    Invoke(method, receiver, value);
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
    public static object? Call(ScriptBehaviour target, string methodName, object? value) =>
        Find(target, methodName) is { } method ? Invoke(method, target, value) : null;

    public static bool Has(ScriptBehaviour target, string methodName) => Find(target, methodName) is not null;

    private static object? Invoke(Receiver method, object target, object? value) =>
        method.ParameterCount == 0 ? method.Invoker.Invoke(target) : method.Invoker.Invoke(target, value);

    private static Receiver? Find(ScriptBehaviour target, string methodName) =>
        s_receivers.GetOrAdd((target.GetType(), methodName), static key =>
        {
            const BindingFlags Flags = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
            for (var type = key.Item1; type is not null && type != typeof(ScriptBehaviour); type = type.BaseType)
            {
                var method = type.GetMethods(Flags).FirstOrDefault(m => m.Name == key.Item2 && m.GetParameters().Length <= 1 && !m.ContainsGenericParameters);
                if (method is not null)
                {
                    return new Receiver(MethodInvoker.Create(method), method.GetParameters().Length);
                }
            }
            return null;
        });
}
