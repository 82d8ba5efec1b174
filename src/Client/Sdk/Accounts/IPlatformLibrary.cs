namespace Client.Sdk;

/// <summary>
/// The platform's library for accounts and other services, called by the names of its entry points. Asynchronous responses arrive as a text
/// <c>what=1&amp;code=0&amp;msg=...</c> at the object and method that were registered with <c>nativeRegister</c>.
/// </summary>
public interface IPlatformLibrary
{
    static IPlatformLibrary Live { get; set; } = new DesktopPlatform();

    /// <summary>Returns a bool, a number, a text or null, depending on the entry point.</summary>
    object? Call(string entryPoint, params object?[] args);
}
