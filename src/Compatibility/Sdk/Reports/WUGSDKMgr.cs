namespace Client.Sdk;

/// <summary>Whether responses of the platform library are logged, and the player's id for the voice and push services.</summary>
public static class WUGSDKMgr
{
    private static string? s_lastUuid;

    public static bool IsLogEnable
    {
        get => SDKLoger.IsEnabled;
        set => SDKLoger.IsEnabled = value;
    }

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
