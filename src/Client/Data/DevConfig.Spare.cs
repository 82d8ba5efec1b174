/*
 * Collects leftover settings of DevConfig, marked with Spare, in three forms. Fields hold a
 * default, and those that aren't readonly can be overwritten at run time. Getters and methods
 * without a setter derive their result from these fields or from _ServerPlatform, MemoryUseageType
 * and CpuUseageType, or return a constant. The properties at the end are a second way to values
 * that Build stores. Since everything is static, a change is seen by all later readers in the
 * process.
 */
namespace Client.Data;

// Values that nothing of ours reads any more.
public sealed partial class DevConfig
{
    [Spare] public static readonly bool ShowMapGrid = false;
    [Spare] public static readonly bool IsNetOutter = false;
    [Spare] public static readonly bool EnableRandomLevel = true;
    [Spare] public static readonly bool EnableRandomHeight = false;
    [Spare] public static readonly bool EnableKeyCodeShortcut = false;
    [Spare] public static readonly bool EnableJsonFormatable = false;
    /// <summary>
    /// GetDownLoadSource returns this as a number, which can't change because the field is
    /// readonly.
    /// </summary>
    [Spare] public static readonly DownloadSource download_source = DownloadSource._Origned;
    [Spare] public static readonly bool EnableUIAutoBatch = true;
    [Spare] public static readonly bool PATCHER_FORCE_HOTUPDATE = false;
    [Spare] public static readonly bool EnableWeaponBodyPartDamage = false;
    [Spare] public static readonly bool GameMgrEnableParkourDeathSelf = true;
    [Spare] public static readonly GamePlatform _GamePlatform = GamePlatform.Android;
    /// <summary>
    /// From here on the fields are writable.
    /// </summary>
    [Spare] public static int MainVersion = 1;
    [Spare] public static int PatchVersion = 130;
    [Spare] public static int __ENGINE_VERSION__ = 1;
    [Spare] public static bool __IS_OFFICIAL_APP = false;

    /// <summary>The game's web page and its pages in two stores.</summary>
    [Spare] public static string[] download_url = ["", "", ""];

    /// <summary>Whether the home scene has run since the start or the last restart.</summary>
    [Spare] public static bool HasEverRunGame = false;

    [Spare] public static bool RPC_CLIENT_CHECK_PATCH_VERSION = true;
    [Spare] public static float MAX_LUA_RESPONSE_TIMEOUT_LIMIT = 20;
    [Spare] public static float LuaMgrGCInterval = 1;
    [Spare] public static int PhysicsDefaultSolverIterations = 12;
    [Spare] public static int PhysicsDefaultSolverVelocityIterations = 2;
    [Spare] public static int BattleServerPingTimeout = 7;
    [Spare] public static bool EnableRpcClientSendRpcRequestSpeedControll = true;
    [Spare] public static int RpcClientSendRpcRequestSpeedControllNumber = 20;
    [Spare] public static int GatewayServerIntervalMin = 1;
    [Spare] public static int GatewayServerIntervalMax = 10;
    [Spare] public static int RpcClientReconnectIntervalMin = 5;
    [Spare] public static int RpcClientReconnectIntervalMax = 10;
    [Spare] public static bool EnableQuickFallDown = false;
    [Spare] public static bool EnableBattleEnterRoundNow = true;
    [Spare] public static float Team1RewardTimescale = 180;
    [Spare] public static float Team2V2RewardTimescale = 300;
    [Spare] public static bool SettingDisableIOSQualitySettings = true;
    [Spare] public static float BackGroundScaleX = 4.3f;
    [Spare] public static float BackGroundScaleY = 4.3f;
    [Spare] public static float BackGroundScaleZ = 4.3f;
    [Spare] public static int GAME_LOGIN_MAP_EDITOR_ENTER_IDLE_TIME = 1;

    /// <summary>
    /// True if either setting is Normal, even when the other is at its full value.
    /// </summary>
    [Spare]
    public static bool MemoryOrCpuUseageTypeIsNormal =>
        MemoryUseageType == MemoryUseageType.Normal || CpuUseageType == CpuUseageType.Normal;

    /// <summary>
    /// The enums name the full value differently: CacheMore for memory, Full for the processor. A
    /// setting with any value besides these and Normal counts for neither property.
    /// </summary>
    [Spare]
    public static bool MemoryOrCpuUseageTypeIsFull =>
        MemoryUseageType == MemoryUseageType.CacheMore || CpuUseageType == CpuUseageType.Full;

    /// <summary>
    /// Has no setter, so unlike the reward time scales above it can't be overridden.
    /// </summary>
    [Spare] public static float ParkourMaxRoundTimeRev => 110;

    /// <summary>Whether this is a build for the developers' servers, which logs more.</summary>
    [Spare]
    public static bool DebugCheckTestCase1 =>
        (ServerPlatform)_ServerPlatform is ServerPlatform.ServerDev or ServerPlatform.ServerQA or ServerPlatform.ServerTencentDev;

    [Spare] public static string FSFirmVersionListFileName => "FSFirmVersionList.txt";

    [Spare] public static bool IsEngineEditor => false;

    [Spare] public static int _GamePlatformLua => (int)_GamePlatform;

    /// <summary>
    /// Passes on _ServerPlatform, not the similarly named _server_Platform, which reads
    /// Build.CachedPlatform.
    /// </summary>
    [Spare] public static int _ServerPlatformLua => _ServerPlatform;

    /// <summary>Any team icon, from 2 to 11.</summary>
    [Spare] public static int GetTeamId() => Random.Range(2, 12);

    [Spare] public static int GetDownLoadSource() => (int)download_source;

    /// <summary>
    /// Looks at the array at each call, so a replaced download_url takes effect at once. The new
    /// array needs at least one entry, because index 0 of an empty one throws.
    /// </summary>
    [Spare] public static string GetDownloadSource() => download_url[0];

    // The values read from the build's files; scripts may override them.
    [Spare]
    public static string? __version__
    {
        // May be null, as the type says, so callers have to allow for a missing version.
        get => Build.CachedVersion;
        set => Build.CachedVersion = value;
    }

    [Spare]
    public static int _server_Platform
    {
        get => Build.CachedPlatform;
        set => Build.CachedPlatform = value;
    }

    /// <summary>
    /// Reads and writes Build.CachedSources, independently of the readonly download_source.
    /// </summary>
    [Spare]
    public static int __download_sources
    {
        get => Build.CachedSources;
        set => Build.CachedSources = value;
    }
}
