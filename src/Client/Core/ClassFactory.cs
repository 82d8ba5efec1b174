namespace Client.Core;

/// <summary>The classes that scripts can create by name.</summary>
public static class ClassFactory
{
    private static readonly Dictionary<string, Func<object>> s_factories = [];

    public static void Add<T>() where T : class, new() => s_factories[typeof(T).Name] = static () => new T();

    /// <summary>Adds those types that can be created without arguments. Components are left out, since they belong to an object.</summary>
    public static void AddAll(IEnumerable<Type> types)
    {
        foreach (var type in types)
        {
            if (type is { IsClass: true, IsAbstract: false } && !type.IsSubclassOf(typeof(Component)) && type.GetConstructor([]) is { } constructor)
            {
                s_factories[type.Name] = () => constructor.Invoke([]);
            }
        }
    }

    /// <summary>A new object, or null and a line in the log for an unknown name.</summary>
    public static object? Create(string class_name)
    {
        if (s_factories.TryGetValue(class_name, out var make))
        {
            return make();
        }
        Debug.LogError("UnKnown type:" + class_name);
        return null;
    }
}
