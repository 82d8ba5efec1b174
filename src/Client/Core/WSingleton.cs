namespace Client.Core;

/// <summary>As <see cref="Singleton{T}"/>, for types whose only object is called <see cref="Instance"/> in scripts.</summary>
public class WSingleton<T> where T : WSingleton<T>, new()
{
    private static T? s_instance;

    public static T Instance => s_instance ??= new T();
}
