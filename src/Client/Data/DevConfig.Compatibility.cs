/*
 * Adds static settings to DevConfig that callers can still reach by name, although the game itself
 * has no use for them. The fields hold plain defaults, while the properties work out their result
 * at each read from other members, such as _ServerPlatform and MemoryUseageType, which this code
 * reads but doesn't set. The last three properties keep no value of their own and pass reads and
 * writes on to Build. GetTeamId draws anew at each call; Random.Range leaves out the upper bound
 * for integers, hence 12 for a highest icon of 11.
 */
namespace Client.Data;

// Values that our own code and content no longer read.
public sealed partial class DevConfig
{
    /// <summary>
    /// The readonly fields can't be assigned after the type is initialized, so these switches stay
    /// at their defaults; the plain static fields from MainVersion on can be set while the game
    /// runs.
    /// </summary>
    [CompatibilityOnly] public static readonly bool ShowMapGrid = false;
    [CompatibilityOnly] public static readonly bool IsNetOutter = false;
    [CompatibilityOnly] public static readonly bool EnableRandomLevel = true;
    [CompatibilityOnly] public static readonly bool EnableRandomHeight = false;
    [CompatibilityOnly] public static readonly bool EnableKeyCodeShortcut = false;
    [CompatibilityOnly] public static readonly bool EnableJsonFormatable = false;
    [CompatibilityOnly] public static readonly DownloadSource download_source = DownloadSource._Origned;
    [CompatibilityOnly] public static readonly bool EnableUIAutoBatch = true;
    [CompatibilityOnly] public static readonly bool PATCHER_FORCE_HOTUPDATE = false;
    [CompatibilityOnly] public static readonly bool EnableWeaponBodyPartDamage = false;
    [CompatibilityOnly] public static readonly bool GameMgrEnableParkourDeathSelf = true;
    /// <summary>
    /// Also fixes the result of _GamePlatformLua, which returns this value as a number.
    /// </summary>
    [CompatibilityOnly] public static readonly GamePlatform _GamePlatform = GamePlatform.Android;
    [CompatibilityOnly] public static int MainVersion = 1;
    [CompatibilityOnly] public static int PatchVersion = 130;
    [CompatibilityOnly] public static int __ENGINE_VERSION__ = 1;
    [CompatibilityOnly] public static bool __IS_OFFICIAL_APP = false;

    /// <summary>The game's web page and its pages in two stores.</summary>
    [CompatibilityOnly] public static string[] download_url = ["", "", ""];

    /// <summary>Whether the hub has been loaded since the start or the last restart.</summary>
    [CompatibilityOnly] public static bool HasEverRunGame = false;

    /// <summary>
    /// Neither this field nor those below it, down to GAME_LOGIN_MAP_EDITOR_ENTER_IDLE_TIME, feed
    /// the computed members here, so a new value matters only to callers that read the field
    /// itself.
    /// </summary>
    [CompatibilityOnly] public static bool RPC_CLIENT_CHECK_PATCH_VERSION = true;
    [CompatibilityOnly] public static float MAX_LUA_RESPONSE_TIMEOUT_LIMIT = 20;
    [CompatibilityOnly] public static float LuaMgrGCInterval = 1;
    [CompatibilityOnly] public static int PhysicsDefaultSolverIterations = 12;
    [CompatibilityOnly] public static int PhysicsDefaultSolverVelocityIterations = 2;
    [CompatibilityOnly] public static int BattleServerPingTimeout = 7;
    [CompatibilityOnly] public static bool EnableRpcClientSendRpcRequestSpeedControll = true;
    [CompatibilityOnly] public static int RpcClientSendRpcRequestSpeedControllNumber = 20;
    [CompatibilityOnly] public static int GatewayServerIntervalMin = 1;
    [CompatibilityOnly] public static int GatewayServerIntervalMax = 10;
    [CompatibilityOnly] public static int RpcClientReconnectIntervalMin = 5;
    [CompatibilityOnly] public static int RpcClientReconnectIntervalMax = 10;
    [CompatibilityOnly] public static bool EnableQuickFallDown = false;
    [CompatibilityOnly] public static bool EnableBattleEnterRoundNow = true;
    [CompatibilityOnly] public static float Team1RewardTimescale = 180;
    [CompatibilityOnly] public static float Team2V2RewardTimescale = 300;
    [CompatibilityOnly] public static bool SettingDisableIOSQualitySettings = true;
    [CompatibilityOnly] public static float BackGroundScaleX = 4.3f;
    [CompatibilityOnly] public static float BackGroundScaleY = 4.3f;
    [CompatibilityOnly] public static float BackGroundScaleZ = 4.3f;
    [CompatibilityOnly] public static int GAME_LOGIN_MAP_EDITOR_ENTER_IDLE_TIME = 1;

    /// <summary>
    /// One of the two settings is enough. With memory at Normal and the processor at Full, both
    /// this property and MemoryOrCpuUseageTypeIsFull are true, so neither can stand for the
    /// opposite of the other. Left of each comparison is the current setting, right of it a value
    /// of the enum with the same name.
    /// </summary>
    [CompatibilityOnly]
    public static bool MemoryOrCpuUseageTypeIsNormal =>
        MemoryUseageType == MemoryUseageType.Normal || CpuUseageType == CpuUseageType.Normal;

    [CompatibilityOnly]
    public static bool MemoryOrCpuUseageTypeIsFull =>
        MemoryUseageType == MemoryUseageType.CacheMore || CpuUseageType == CpuUseageType.Full;

    /// <summary>How many seconds into a round of a race the final countdown begins, by default.</summary>
    [CompatibilityOnly] public static float ParkourMaxRoundTimeRev => 110;

    /// <summary>Whether this is a build for the developers' servers.</summary>
    [CompatibilityOnly]
    public static bool DebugCheckTestCase1 =>
        (ServerPlatform)_ServerPlatform is ServerPlatform.ServerDev or ServerPlatform.ServerQA or ServerPlatform.ServerTencentDev;

    /// <summary>Lists the files that the installed game itself contains.</summary>
    [CompatibilityOnly] public static string FSFirmVersionListFileName => "FSFirmVersionList.txt";

    [CompatibilityOnly] public static bool IsEngineEditor => false;

    /// <summary>
    /// A plain number for callers that can't use the enum type.
    /// </summary>
    [CompatibilityOnly] public static int _GamePlatformLua => (int)_GamePlatform;

    /// <summary>
    /// Needs no cast, since _ServerPlatform is stored as a number; DebugCheckTestCase1 has to cast
    /// it to the enum before it compares.
    /// </summary>
    [CompatibilityOnly] public static int _ServerPlatformLua => _ServerPlatform;

    /// <summary>A random team icon, from 2 to 11.</summary>
    [CompatibilityOnly] public static int GetTeamId() => Random.Range(2, 12);

    /// <summary>
    /// Differs from GetDownloadSource only in the capital L, but returns a number instead of text.
    /// </summary>
    [CompatibilityOnly] public static int GetDownLoadSource() => (int)download_source;

    /// <summary>The game's web page, not <see cref="download_source"/>.</summary>
    [CompatibilityOnly] public static string GetDownloadSource() => download_url[0];

    // The values read from the build's files; scripts may override them.
    [CompatibilityOnly]
    public static string? __version__
    {
        get => Build.CachedVersion;
        // Replaces the value in Build itself, so whoever reads CachedVersion there gets the new
        // one, too.
        set => Build.CachedVersion = value;
    }

    [CompatibilityOnly]
    public static int _server_Platform
    {
        get => Build.CachedPlatform;
        set => Build.CachedPlatform = value;
    }

    /// <summary>
    /// Goes to Build.CachedChannel and has no link to download_source, so setting it doesn't change
    /// what GetDownLoadSource returns.
    /// </summary>
    [CompatibilityOnly]
    public static int __download_sources
    {
        get => Build.CachedChannel;
        set => Build.CachedChannel = value;
    }
}
