using System.Collections.Concurrent;
using System.Reflection;

namespace EngineApi;

/// <summary>On a behaviour: its frame hooks run before (below 0) or after (above 0) those of all others.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ExecutionOrder(int order) : Attribute
{
    /// <summary>
    /// From here down, Update even comes before the physics steps of its frame. For what passes on the wishes of players and bots, here and elsewhere:
    /// so the same picture shows what comes of them.
    /// </summary>
    public const int BeforeSteps = -20;

    private static readonly ConcurrentDictionary<Type, int> s_orders = new();

    public int order { get; } = order;

    internal static int Of(Type type) =>
        s_orders.GetOrAdd(type, static key => key.GetCustomAttribute<ExecutionOrder>(true)?.order ?? 0);
}
