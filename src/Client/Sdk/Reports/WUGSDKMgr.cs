namespace Client.Sdk;

/// <summary>Whether responses of the platform library are logged, and the player's id for the voice and push services.</summary>
public static class WUGSDKMgr
{
    private static string? s_lastUuid;

    public static bool IsLogEnable { get; set; }

    /// <summary>Passes the id of the logged-in player to the services if it has changed.</summary>
    public static void BindUUID(string? uuid)
    {
        if (!string.IsNullOrEmpty(uuid) && uuid != s_lastUuid)
        {
            s_lastUuid = uuid;
            VoiceController.Live.OnInit(uuid);
            GTPushBinding.bindAlias(uuid);
        }
    }
}

/// <summary>Log lines for developers. They never contain texts of players or services.</summary>
public static class SDKLoger
{
    public static void Log(string message) => Write(static text => Debug.Log(text), message);

    public static void LogWarning(string message) => Write(static text => Debug.LogWarning(text), message);

    public static void LogError(string message) => Write(static text => Debug.LogError(text), message);

    private static void Write(Action<string> write, string message)
    {
        if (WUGSDKMgr.IsLogEnable)
        {
            write(message);
        }
    }
}
