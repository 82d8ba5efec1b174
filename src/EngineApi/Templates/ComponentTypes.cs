using System.Reflection;

namespace EngineApi;

/// <summary>The component types that templates and scripts can refer to by name.</summary>
public static class ComponentTypes
{
    private static readonly Dictionary<string, Type> s_byName = [];

    static ComponentTypes() => Register(typeof(Component).Assembly);

    /// <summary>Registers all components of an assembly by name. A simple name that is known from another assembly keeps its meaning.</summary>
    public static void Register(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
        {
            if (type.IsSubclassOf(typeof(Component)) && !type.IsAbstract && !type.ContainsGenericParameters)
            {
                if (Find(type.Name) is not { } known || known.Assembly == assembly)
                {
                    s_byName[type.Name] = type;
                }
                s_byName[type.FullName!] = type;
            }
        }
    }

    public static Type? Find(string name) => s_byName.GetValueOrDefault(name);
}
