using Client.Core;

namespace Client.Data;

/// <summary>A folder of files, with an instance that the whole process shares.</summary>
public abstract class LocalStorage<T> : LocalStorageBase where T : LocalStorage<T>, new()
{
    public static T ins => Singleton<T>.ins;

    public static T GetInstance() => ins;

    /// <summary>A further instance for the same folder, with its own limits on the number and size of the files.</summary>
    public static T Create() => new();
}
