using System.Collections.Concurrent;
using System.Reflection;

namespace EngineApi;

/// <summary>On a behaviour: its frame hooks run before (below 0) or after (above 0) those of all others.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ExecutionOrder(int order) : Attribute
{
    private static readonly ConcurrentDictionary<Type, int> s_orders = new();

    public int order { get; } = order;

    internal static int Of(Type type) =>
        s_orders.GetOrAdd(type, static key => key.GetCustomAttribute<ExecutionOrder>(true)?.order ?? 0);
}
