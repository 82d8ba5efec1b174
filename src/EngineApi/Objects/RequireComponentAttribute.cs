using System.Collections.Concurrent;
using System.Reflection;

namespace EngineApi;

/// <summary>On a component type: these components are added first, if they are missing.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class RequireComponentAttribute(params Type[] types) : Attribute
{
    private static readonly ConcurrentDictionary<Type, Type[]> s_cache = new();

    internal static Type[] GetRequired(Type component) =>
        s_cache.GetOrAdd(component, static type => [.. type.GetCustomAttributes<RequireComponentAttribute>(true).SelectMany(need => need._types)]);

    private readonly Type[] _types = types;
}
