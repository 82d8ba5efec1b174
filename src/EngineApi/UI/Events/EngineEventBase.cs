using System.Collections.Concurrent;
using System.Reflection;

namespace EngineApi.Events;

/// <summary>The base of all events, with the listeners that a template has stored by object and method name.</summary>
[Serializable]
public abstract class EngineEventBase
{
    private static readonly ConcurrentDictionary<(Type, string), MethodInfo?> s_methods = new();

    /// <summary>The stored listeners: templates set them, and clones get them too.</summary>
    public List<PersistentCall> calls { get; set; } = [];

    public int GetPersistentEventCount() => calls.Count;

    public Object? GetPersistentTarget(int index) => calls[index].FindTarget();

    public string GetPersistentMethodName(int index) => calls[index].method.text;

    public void SetPersistentListenerState(int index, EngineEventCallState state) => calls[index].state = state;

    /// <summary>Removes the listeners that were added at run time; stored ones stay.</summary>
    public abstract void RemoveAllListeners();

    /// <summary>The object's method with this name and these parameters, or null.</summary>
    public static MethodInfo? GetValidMethodInfo(object? obj, string functionName, Type[] argumentTypes)
    {
        const BindingFlags Flags = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
        for (var type = obj?.GetType(); type is not null && type != typeof(object); type = type.BaseType)
        {
            if (type.GetMethod(functionName, Flags, argumentTypes) is { } method)
            {
                return method;
            }
        }
        return null;
    }

    private protected void InvokePersistentListeners(object? argument)
    {
        foreach (var call in calls)
        {
            if (call.state == EngineEventCallState.Off)
            {
                continue;
            }
            if (call.method.scriptSandbox?.TryCountListenerCall() == false)
            {
                return;
            }
            SafeInvoker.Call(static (call, argument) => call.Invoke(argument), call, argument);
        }
    }

    internal static MethodInfo? FindMethod(Type type, string name) =>
        s_methods.GetOrAdd((type, name), static key =>
            key.Item1.GetMethods().FirstOrDefault(method => method.Name == key.Item2 && method.GetParameters().Length <= 1 && !method.ContainsGenericParameters));
}
