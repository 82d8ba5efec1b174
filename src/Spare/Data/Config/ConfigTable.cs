namespace Client.Data;

/// <summary>A record that fills itself from a row of a table.</summary>
public class ConfigTable
{
    public static bool hasInit { get; private set; }

    public static T Create<T>(object? key, object? row) where T : ConfigTable, new()
    {
        var made = new T();
        made.Load(key, row);
        return made;
    }

    public static void InitNormal() => hasInit = true;

    /// <summary>Takes over what the row says; a plain record has nothing to fill.</summary>
    public virtual void Load(object? key, object? row)
    {
    }
}
