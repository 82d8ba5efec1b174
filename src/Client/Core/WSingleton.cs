namespace Client.Core;

/// <summary>As <see cref="Singleton{T}"/>, under the name that scripts know.</summary>
public class WSingleton<T> where T : WSingleton<T>, new()
{
    private static T? s_instance;

    public static T Instance => s_instance ??= new T();
}
