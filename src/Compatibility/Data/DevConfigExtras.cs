namespace Client.Data;

/// <summary>Values that scripts find in <see cref="DevConfig"/>, but that our own code and content don't read.</summary>
public static class DevConfigExtras
{
    public static readonly bool ShowMapGrid = false;
    public static readonly bool IsNetOutter = false;
    public static readonly bool EnableRandomLevel = true;
    public static readonly bool EnableRandomHeight = false;
    public static readonly bool EnableKeyCodeShortcut = false;
    public static readonly bool EnableJsonFormatable = false;
    public static readonly DownloadSource download_source = DownloadSource._Origned;
    public static readonly bool EnableUIAutoBatch = true;
    public static readonly bool PATCHER_FORCE_HOTUPDATE = false;
    public static readonly bool EnableWeaponBodyPartDamage = false;
    public static readonly bool GameMgrEnableParkourDeathSelf = true;
    public static readonly GamePlatform _GamePlatform = GamePlatform.Android;
    public static int MainVersion = 1;
    public static int PatchVersion = 130;
    public static int __ENGINE_VERSION__ = 1;
    public static bool __IS_OFFICIAL_APP = false;

    /// <summary>The game's web page and its pages in two stores.</summary>
    public static string[] download_url = ["", "", ""];

    /// <summary>Seconds after which a video advert counts as watched, even without a report of its end.</summary>
    public static int SeeADValidTime = 20;

    public static bool RPC_CLIENT_CHECK_PATCH_VERSION = true;
    public static float MAX_LUA_RESPONSE_TIMEOUT_LIMIT = 20;
    public static float LuaMgrGCInterval = 1;
    public static int PhysicsDefaultSolverIterations = 12;
    public static int PhysicsDefaultSolverVelocityIterations = 2;
    public static int BattleServerPingTimeout = 7;
    public static bool EnableRpcClientSendRpcRequestSpeedControll = true;
    public static int RpcClientSendRpcRequestSpeedControllNumber = 20;
    public static int GatewayServerIntervalMin = 1;
    public static int GatewayServerIntervalMax = 10;
    public static int RpcClientReconnectIntervalMin = 5;
    public static int RpcClientReconnectIntervalMax = 10;
    public static bool EnableQuickFallDown = false;
    public static bool EnableBattleEnterRoundNow = true;
    public static float Team1RewardTimescale = 180;
    public static float Team2V2RewardTimescale = 300;
    public static bool SettingDisableIOSQualitySettings = true;
    public static float BackGroundScaleX = 4.3f;
    public static float BackGroundScaleY = 4.3f;
    public static float BackGroundScaleZ = 4.3f;
    public static int GAME_LOGIN_MAP_EDITOR_ENTER_IDLE_TIME = 1;

    public static bool MemoryOrCpuUseageTypeIsNormal =>
        DevConfig.MemoryUseageType == MemoryUseageType.Normal || DevConfig.CpuUseageType == CpuUseageType.Normal;

    public static bool MemoryOrCpuUseageTypeIsFull =>
        DevConfig.MemoryUseageType == MemoryUseageType.CacheMore || DevConfig.CpuUseageType == CpuUseageType.Full;

    /// <summary>How many seconds into a round of a race the final countdown begins, by default.</summary>
    public static float ParkourMaxRoundTimeRev => 110;

    /// <summary>Whether this is a build for the developers' servers.</summary>
    public static bool DebugCheckTestCase1 =>
        (ServerPlatform)DevConfig._ServerPlatform is ServerPlatform.ServerDev or ServerPlatform.ServerQA or ServerPlatform.ServerTencentDev;

    /// <summary>Lists the files that the installed game itself contains.</summary>
    public static string FSFirmVersionListFileName => "FSFirmVersionList.txt";

    public static bool IsEngineEditor => false;

    public static int _GamePlatformLua => (int)_GamePlatform;

    public static int _ServerPlatformLua => DevConfig._ServerPlatform;

    /// <summary>A random team icon, from 2 to 11.</summary>
    public static int GetTeamId() => Random.Range(2, 12);

    public static int GetDownLoadSource() => (int)download_source;

    /// <summary>The game's web page, not <see cref="download_source"/>.</summary>
    public static string GetDownloadSource() => download_url[0];

    // The values read from the build's files; scripts may override them.
    public static string? __version__
    {
        get => DevConfig.Build.CachedVersion;
        set => DevConfig.Build.CachedVersion = value;
    }

    public static int _server_Platform
    {
        get => DevConfig.Build.CachedPlatform;
        set => DevConfig.Build.CachedPlatform = value;
    }

    public static int __download_sources
    {
        get => DevConfig.Build.CachedChannel;
        set => DevConfig.Build.CachedChannel = value;
    }
}
