using System.Reflection;

namespace Client.Core;

/// <summary>
/// The assemblies in which scripts, templates, configuration files and the playground look up names: this one, and those that a program adds before it
/// starts.
/// </summary>
public static class TypeAssemblies
{
    private static readonly List<Assembly> s_all = [typeof(TypeAssemblies).Assembly];
    private static bool s_isInUse;

    public static IReadOnlyList<Assembly> All
    {
        get
        {
            s_isInUse = true;
            return s_all;
        }
    }

    public static IEnumerable<Type> Types => All.SelectMany(static assembly => assembly.GetTypes());

    public static void Add(Assembly assembly)
    {
        if (s_isInUse)
        {
            throw new InvalidOperationException($"{assembly.GetName().Name} must be added before the first lookup of a type");
        }
        s_all.Add(assembly);
    }

    /// <summary>The embedded texts with this name, each with its assembly.</summary>
    public static IEnumerable<(string Text, Assembly Library)> ReadResources(string name)
    {
        foreach (var assembly in All)
        {
            if (assembly.GetManifestResourceStream(name) is { } stream)
            {
                using var reader = new StreamReader(stream);
                yield return (reader.ReadToEnd(), assembly);
            }
        }
    }
}
