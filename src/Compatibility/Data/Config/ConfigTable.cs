namespace Client.Data;

/// <summary>A record that fills itself from a row of a table.</summary>
public class ConfigTable
{
    public static bool hasInit { get; private set; }

    public static T Create<T>(object? key, object? row) where T : ConfigTable, new()
    {
        var instance = new T();
        instance.Load(key, row);
        return instance;
    }

    /// <summary>Only sets <see cref="hasInit"/>: records need no preparation.</summary>
    public static void InitNormal() => hasInit = true;

    /// <summary>Reads the values of the row; this base class has none.</summary>
    public virtual void Load(object? key, object? row)
    {
    }
}
