namespace Client.Sdk;

/// <summary>
/// Calls the platform library for the rest of the game, and receives its responses. Functions that a library doesn't have do nothing. This object outlives
/// scenes.
/// </summary>
public sealed class TarskSDK : ScriptBehaviour
{
    public void SetListener(string functionName) => Call("nativeRegister", name, functionName);

    /// <summary>Initializes the platform library.</summary>
    public void InitRoSDK(string gameId, string gameName, bool isLandScape)
    {
        SetListener(nameof(TarskSDKListener));
        Call("nativeInit", gameId, gameName, isLandScape);
    }

    public void EnableDebugRo() => Call("nativeDebugMode");

    public void Login(bool isAutologin, string extra) => Call("nativeLogin", isAutologin, extra);

    public void LoginExtend(int type, Dictionary<string, string>? parameters = null) => Call("nativeLoginExtend", type, SdkParameters.Join(parameters));

    public string? GetTarskAccountList() => Call("nativeGetTarskAccountList") as string;

    public int GetPlatformId() => Call("nativeGetPlatformId") as int? ?? 0;

    /// <summary>Reports an event to the platform library.</summary>
    public void OnRoEvent(string gameId, string eventType, string eventData, int policyType, bool isCollectBaseData) =>
        Call("nativeOnEvent", gameId, eventType, eventData, policyType, isCollectBaseData);

    /// <summary>Reports that the player has logged in; the next two functions report a new role and a new level.</summary>
    public void LoginOkKolvex(string roleId, string roleName, string roleLevel, string zoneId, string zoneName, Dictionary<string, string> parameters) =>
        Call("nativeLoginOkKolvex", roleId, roleName, roleLevel, zoneId, zoneName, SdkParameters.Join(parameters));

    public void CreateRoleKolvex(string roleId, string roleName, string roleLevel, string zoneId, string zoneName, Dictionary<string, string> parameters) =>
        Call("nativeCreateRoleKolvex", roleId, roleName, roleLevel, zoneId, zoneName, SdkParameters.Join(parameters));

    public void RoleLevelUpKolvex(string roleId, string roleName, string roleLevel, string zoneId, string zoneName, Dictionary<string, string> parameters) =>
        Call("nativeRoleLevelUpKolvex", roleId, roleName, roleLevel, zoneId, zoneName, SdkParameters.Join(parameters));

    /// <summary>Calls one of the platform library's functions by its name; returns whether it succeeded.</summary>
    public bool CallFunction(string functionName, IEnumerable<KeyValuePair<string, string>>? parameters = null) =>
        CallBool("nativeCallFunction", functionName, SdkParameters.Join(parameters));

    public void Share(int platform, string shareParams, int type) => Call("nativeShare", platform, shareParams, type);

    /// <summary>Receives the library's responses.</summary>
    public void TarskSDKListener(string message)
    {
        if (SdkResponse.Parse(message) is { } response)
        {
            TarskSDKEngine.RaiseEvent(response);
        }
        else
        {
            Debug.LogError("The platform library sent an invalid response.");
        }
    }

    private static object? Call(string entryPoint, params object?[] args) => IPlatformLibrary.Live.Call(entryPoint, args);

    private static bool CallBool(string entryPoint, params object?[] args) => Call(entryPoint, args) is true;
}
