namespace Client.Sdk;

/// <summary>Log lines for developers. They never contain texts of players or services.</summary>
public static class SDKLoger
{
    public static bool IsEnabled { get; set; }

    public static void Log(string message) => Write(static text => Debug.Log(text), message);

    public static void LogWarning(string message) => Write(static text => Debug.LogWarning(text), message);

    public static void LogError(string message) => Write(static text => Debug.LogError(text), message);

    private static void Write(Action<string> write, string message)
    {
        if (IsEnabled)
        {
            write(message);
        }
    }
}
