/*
 * Passes the scripts' calls on to the platform library and its responses back to the scripts. Init
 * subscribes the handlers and starts the library; the response sets InitCode, and Login logs in
 * only once that is 0. The login result is kept in m_loginRet and also handed to the scripts as
 * JSON. Reports about roles and events take their game and zone from m_gameInfo, so they are
 * dropped until Init has set it, and some are also dropped as repeats.
 */
using System.Globalization;
using Client.Core;
using Client.Data;
using EngineApi.Lua;

namespace Client.Sdk;

/// <summary>Gives scripts access to the platform library, "Ro", "Tarsk" or "Kolvex" in names. Its responses reach the scripts as calls or events.</summary>
public sealed class SDKButtJoint
{
    private const int NotInitialized = -1;

    private static SDKButtJoint? s_instance;

    private readonly HashSet<string> _reportedEvents = [];
    /// <summary>
    /// The role of the last reported login, against which IsLoginUnreported compares.
    /// </summary>
    private string? _lastRoleId;
    private bool _isRegistered;

    public static SDKButtJoint Instance => s_instance ??= new();

    /// <summary>The response to the last login.</summary>
    public LoginRet? m_loginRet { get; set; }

    /// <summary>The values that were passed to <see cref="Init"/>.</summary>
    public GameInfo? m_gameInfo { get; set; }

    public bool IsLogEnable => SDKLoger.IsEnabled;

    /// <summary>0 once the library is ready.</summary>
    public int InitCode { get; private set; } = NotInitialized;

    public int ChannelId => Sdk.GetPlatformId();

    /// <summary>The platform's id for the device, if it has sent one.</summary>
    internal string Did { get; private set; } = "";

    private static TarskSDK Sdk => TarskSDKEngine.Instance;

    /// <param name="args">The game's id and name, the zone's id and name, and an unused value. They may also come as one table.</param>
    public void Init(params object?[] args)
    {
        // A library that is ready isn't started a second time; only the result 0 is passed on
        // again.
        if (InitCode == 0)
        {
            TarskSDKEngine.InitResult(0);
            return;
        }
        // Comes before InitRoSDK, so that the handlers are in place when the response arrives.
        Register();
        args = args is [LuaTable list] ? list.Read<object?[]>() ?? [] : args;
        // A table that can't be read becomes an empty array and ends here too. m_gameInfo is then
        // empty rather than null, so later null checks pass.
        if (args.Length != 5)
        {
            m_gameInfo = new GameInfo();
            // "Wrong parameters for the initialization."
            Debug.LogError("Tarsk SDK 初始化参数错误");
            return;
        }
        m_gameInfo = new GameInfo(ToText(args[0]), ToText(args[1]), ToText(args[2]), ToText(args[3]));
        Sdk.InitRoSDK(m_gameInfo.gameId, m_gameInfo.appName, true);
        if (DevConfig.IsDebug)
        {
            EnableDebugRo();
        }
    }

    public void EnableDebugRo() => Sdk.EnableDebugRo();

    /// <summary>Logs in. If the library isn't ready, initializes it again instead; the scripts log in again after its response.</summary>
    public void Login(bool isAutoLogin, string extra)
    {
        // True before the first response (-1) and after a failed initialization. Without a
        // preceding Init there are no values to retry with, and nothing happens.
        if (InitCode != 0)
        {
            if (m_gameInfo is { } game)
            {
                Sdk.InitRoSDK(game.gameId, game.appName, true);
            }
        }
        else if (DevConfig.__IS_TOUTIAO_PLATFORM)
        {
            Sdk.LoginExtend(type: string.IsNullOrEmpty(Sdk.GetTarskAccountList()) ? 0 : 100);
        }
        else
        {
            Sdk.Login(isAutoLogin, extra);
        }
    }

    public void Share(int platform, string shareParams, int type) => Sdk.Share(platform, shareParams, type);

    /// <summary>Reports a login once, until another player logs in.</summary>
    public void LoginOkKolvex(string roleId, string roleName, string roleLv, long loginOk_time)
    {
        if (m_gameInfo is { } game && IsLoginUnreported(roleId))
        {
            _lastRoleId = roleId;
            Sdk.LoginOkKolvex(roleId, roleName, roleLv, game.zoneId, game.zoneName, MakeParameter("login_ok_create_roletime", loginOk_time));
        }
    }

    /// <summary>
    /// Doesn't remember the role, so LoginOkKolvex still reports the login of a role that was just
    /// created. After that login, a creation report for the same role is dropped.
    /// </summary>
    public void CreateRoleKolvex(string roleId, string roleName, string roleLv, long loginOk_time)
    {
        if (m_gameInfo is { } game && IsLoginUnreported(roleId))
        {
            Sdk.CreateRoleKolvex(roleId, roleName, roleLv, game.zoneId, game.zoneName, MakeParameter("login_ok_create_roletime", loginOk_time));
        }
    }

    /// <summary>
    /// Repeats aren't filtered here, since one role can rise many times.
    /// </summary>
    public void RoleLevelUpKolvex(string roleId, string roleName, string roleLv, long loginOk_time)
    {
        if (m_gameInfo is { } game && !string.IsNullOrEmpty(roleId))
        {
            Sdk.RoleLevelUpKolvex(roleId, roleName, roleLv, game.zoneId, game.zoneName, MakeParameter("login_ok_role_uptime", loginOk_time));
        }
    }

    /// <summary>Each type of event is reported once, until <see cref="ClearCached"/>.</summary>
    public void OnRoEvent(string eventType, string eventData, int policyType, bool isCollectBaseData)
    {
        // The order matters: an event that comes before Init isn't marked as reported and can
        // still be sent later. Only the type counts, so a second event with other data is dropped.
        if (m_gameInfo is { } game && _reportedEvents.Add(eventType))
        {
            Sdk.OnRoEvent(game.gameId, eventType, eventData, policyType, isCollectBaseData);
        }
    }

    public void ClearCached() => _reportedEvents.Clear();

    /// <summary>
    /// Null becomes an empty text, and numbers look the same whatever the computer's culture.
    /// </summary>
    private static string ToText(object? value) => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";

    private static Dictionary<string, string> MakeParameter(string key, long time) => new() { [key] = ToText(time) };

    private static void CallScript(string name, params object?[] args) => IScriptHost.Live?.CallGlobalFunction(name, args);

    /// <summary>
    /// For the logins 7, 7, 8, 7 the second is dropped and the last is reported again, because only
    /// the latest role is remembered.
    /// </summary>
    private bool IsLoginUnreported(string roleId) => !string.IsNullOrEmpty(roleId) && roleId != _lastRoleId;

    private void Register()
    {
        if (_isRegistered)
        {
            return;
        }
        // Without this flag, another Init before the library is ready would subscribe the handlers
        // twice, and the scripts would get each response twice.
        _isRegistered = true;
        RecordScreenButtJoint.Instance.Register();
        ShareButtJoint.Instance.Register();
        TarskSDKEngine.OnInitComplete += OnInit;
        TarskSDKEngine.OnLoginComplete += OnLogin;
        TarskSDKEngine.OnLogoutComplete += static code => Base.Events.fire2Lua("OnLogoutComplete", code);
        TarskSDKEngine.OnShareComplete += static (code, json) => Base.Events.ins.FireLua("SDK", "TARSKSDK_SHARE", code, json);
        TarskSDKEngine.OnQuitGameButtonComplete += static _ => Application.Quit();
        TarskSDKEngine.OnCallFunctionComplete += OnFunction;
    }

    private void OnInit(int code)
    {
        SDKLoger.Log("The platform library has been initialized with result " + code);
        // Set before the scripts are called, so that a script that logs in from within the call
        // already finds the library ready.
        InitCode = code;
        CallScript("TARSKSDK_INITCOMPLETE", code);
        Base.Events.fire2Lua("OnInitCompleteResult", code);
    }

    private void OnLogin(int code, string json)
    {
        SDKLoger.Log("Login: " + code);
        // Invalid JSON gives default values here, while the scripts receive the text unchanged.
        m_loginRet = LoginRet.ParseJson(json);
        CallScript("TARSKSDK_LOGINCOMPLETE", code, json);
        if (DevConfig.__IS_TOUTIAO_PLATFORM)
        {
            // The device id arrives later through OnFunction.
            Sdk.CallFunction("getDidString");
        }
    }

    /// <summary>
    /// Tells responses apart by their text, not by the code. One such as {"msg":{"did":"abc"}} that
    /// also contains "PushDid" sets Did; if a part is missing, Did keeps its value. Otherwise
    /// {"type":"agree"} gives the scripts 0 and "refuse" gives -1, while other types are ignored.
    /// </summary>
    private void OnFunction(int code, string json)
    {
        if (json.Contains("PushDid", StringComparison.Ordinal))
        {
            if (SdkJson.Read<PushDidResult>(json)?.msg?.did is { } did)
            {
                Did = did;
            }
            else
            {
                Debug.LogWarning("parse PushDid.msg failed");
            }
        }
        else if (json.Length > 0 && SdkJson.Read<PrivacyResult>(json)?.type is ("agree" or "refuse") and var privacyResult)
        {
            CallScript("TARSKSDK_CALLFUNCCOMPLETE", privacyResult == "agree" ? 0 : -1);
        }
    }

    /// <summary>
    /// The parameter names of these records must match the JSON exactly, including case, or the
    /// values stay null.
    /// </summary>
    private sealed record PrivacyResult(string? type);

    private sealed record PushDidResult(DeviceIdMessage? msg);

    private sealed record DeviceIdMessage(string? did);
}
