namespace Client.Core;

/// <summary>As <see cref="Singleton{T}"/>, for types whose object scripts know as <see cref="Instance"/>.</summary>
public class WSingleton<T> where T : WSingleton<T>, new()
{
    private static T? s_instance;

    public static T Instance => s_instance ??= new T();
}
