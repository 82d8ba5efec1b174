using System.Text.Json;

namespace Client.Sdk;

/// <summary>The response of the platform library (<see cref="DesktopPlatform"/>) to a login.</summary>
public sealed class LoginRet
{
    private const int RealNameFlag = 16;

    public int retCode { get; set; }
    public string account { get; set; } = "";
    public string token { get; set; } = "";
    public string accid { get; set; } = "";
    public int channel { get; set; } = 1;
    public string mobile_type { get; set; } = "";
    public string imei { get; set; } = "";
    public string ip { get; set; } = "";
    public string mac { get; set; } = "";
    public int type { get; set; }
    public string sign { get; set; } = "";
    public LoginEntity? entity { get; set; }
    public LoginExtraData? extra_data { get; set; }

    public bool HasRealNameAuth => entity is not null && (entity.account_type & RealNameFlag) != 0;

    /// <summary>Returns default values if the text can't be parsed.</summary>
    public static LoginRet ParseJson(string json) => SdkJson.Read<LoginRet>(json) ?? new LoginRet();

    public sealed record LoginEntity(string open_id = "", string account = "", int account_type = 0, int type = 0, int time = 0);

    public sealed record LoginExtraData(int createtime = 0, int is_bind_mobile = 0, int original_type = 0);
}

/// <summary>The game's data for the platform library, set by scripts.</summary>
public sealed record GameInfo(string gameId = "", string appName = "", string zoneId = "", string zoneName = "");

/// <summary>Parses JSON responses of the platform library.</summary>
internal static class SdkJson
{
    /// <summary>Null for invalid JSON. The warning in the log doesn't contain the text.</summary>
    public static T? Read<T>(string? json) where T : class
    {
        try
        {
            return JsonSerializer.Deserialize<T>(json ?? "");
        }
        catch (JsonException e)
        {
            SDKLoger.LogWarning($"Invalid {typeof(T).Name}: {e.Message}");
            return null;
        }
    }
}
