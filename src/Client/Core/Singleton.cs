namespace Client.Core;

/// <summary>The shared object of a type, created on first use.</summary>
public class Singleton<T> where T : class, new()
{
    private static T? _ins;

    public static T ins => GetInstance();

    public static T GetInstance() => _ins ??= new T();

    /// <summary>Drops the object; the next use creates a new one.</summary>
    public static void DestroyInstance() => _ins = null;

    /// <summary>A further object that its caller owns; <see cref="ins"/> stays as it is.</summary>
    public static T Create() => new();
}
