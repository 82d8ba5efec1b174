using Client.Core;

namespace Client.Data;

/// <summary>A store that the whole process shares.</summary>
public abstract class LocalStorage<T> : LocalStorageBase where T : LocalStorage<T>, new()
{
    public static T ins => Singleton<T>.ins;

    public static T GetInstance() => ins;

    /// <summary>A further object for the same folder, with limits of its own.</summary>
    public static T Create() => new();
}
