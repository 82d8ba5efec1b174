using System.Collections.Concurrent;
using System.Reflection;

namespace EngineApi;

/// <summary>On a component type: these components are added first, if they are missing.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class RequireComponent(params Type[] types) : Attribute
{
    private static readonly ConcurrentDictionary<Type, Type[]> s_needs = new();

    internal static Type[] Of(Type component) =>
        s_needs.GetOrAdd(component, static type => [.. type.GetCustomAttributes<RequireComponent>(true).SelectMany(need => need._types)]);

    private readonly Type[] _types = types;
}
