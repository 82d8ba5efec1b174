using System.Collections.Concurrent;
using System.Reflection;

namespace EngineApi;

/// <summary>On a behavior type: its frame hooks are called after those of types with a lower order. Types without the attribute have order 0.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ExecutionOrderAttribute(int order) : Attribute
{
    /// <summary>
    /// At this order or below, Update is called before the physics steps of its frame. For behaviors that pass on the input of players and bots, local or
    /// remote, so that the same frame shows its effect.
    /// </summary>
    public const int BeforeSteps = -20;

    private static readonly ConcurrentDictionary<Type, int> s_orders = new();

    public int order { get; } = order;

    internal static int Get(Type type) =>
        s_orders.GetOrAdd(type, static key => key.GetCustomAttribute<ExecutionOrderAttribute>(true)?.order ?? 0);
}
