namespace Client.Data;

/// <summary>
/// The build and tuning values of the whole game. Scripts read and write them by these names. Most values stay when the client restarts
/// within its process.
/// </summary>
public sealed partial class DevConfig
{
    // Fixed in the build.
    public static readonly bool IsDebug = false;

    // The build's identity.
    public static string Version = "1.144";

    /// <summary>Whether the build is for an app platform with its own accounts and statistics.</summary>
    public static bool __IS_TOUTIAO_PLATFORM = false;

    /// <summary>The address of players' maps, with a trailing slash; empty while there is no map server.</summary>
    public static string MapDownloadUrl = "";

    /// <summary>The default image for shared texts.</summary>
    public static string ShareImageUrl = "";

    // Update and restart.

    /// <summary>Whether the client must restart to switch to an update or to the program's own files. It does so when the player is idle.</summary>
    public static bool _WillRebotClient;

    public static bool WillRebotClient { get => _WillRebotClient; set => _WillRebotClient = value; }

    /// <summary>Whether the hub has been loaded since the start or the last restart. Only foreign scripts read it.</summary>
    public static bool HasEverRunGame;

    // Script host.

    /// <summary>Whether the scripts' global function <c>_LUA_MGR_UPDATE_</c> is called in each frame.</summary>
    public static bool EnableLuaMgr_LUA_MGR_UPDATE_ = false;

    /// <summary>Whether script objects that C# no longer uses are released in each frame.</summary>
    public static bool EnableLuaMgrUpdateGCCollect = true;

    // The class of the device, chosen at the start.
    public static MemoryUseageType MemoryUseageType = MemoryUseageType.Normal;
    public static CpuUseageType CpuUseageType = CpuUseageType.Normal;

    // Networking.

    /// <summary>Seconds between the <c>RPC_CLIENT_TICK</c> events, on which the scripts send a heartbeat.</summary>
    public static int TimeTickForRPC = 30;

    /// <summary>RPC payloads of more bytes are compressed.</summary>
    public static int RpcTcpSocketCompressBufferLen = 1024;

    /// <summary>Whether the RPC connection sends small packets at once instead of gathering them.</summary>
    public static bool RpcTcpSocketNoDelay = true;

    // Player and weapons.

    /// <summary>Seconds between the status messages of a fighter that this client controls. New actions are sent at once.</summary>
    public static float SyncablePlayerStatusNetSyncInterval = 0.025f;

    /// <summary>How fast remote players' fighters approach the positions that their clients report, per second.</summary>
    public static float SyncablePlayerStatusLerpFactor = 20;

    /// <summary>Whether the jump button on the screen keeps jumping until it is released.</summary>
    public static bool EnableMultiJump = true;

    /// <summary>Whether fighters jump when the move stick is pushed up; a preference sets it.</summary>
    public static bool EnableJump = false;

    /// <summary>Whether there is a shield button.</summary>
    public static bool IsEnableBlockJoystick = false;

    // Matches, modes and the hub.
    public static int BattleJoinOrCreateRoomStartGameCountDownInLobby = 8;
    public static bool GameMgrBlackHoleGenerateEnabled = true;
    public static float GameMgrBlackHoleGenerateAfterSeconds = 120;

    /// <summary>How far from the middle, or from a fighter, a black hole may appear along each axis.</summary>
    public static int GameMgrBlackHoleGenerateRange = 10;

    /// <summary>Whether the emotes of other players are hidden.</summary>
    public static bool GeneralDisableFaceFunction = false;
    public static float ParkourSyncStatusInterval = 10;
    public static float _ParkourMaxRoundTime = 120;
    public static int _ParkourRoundNum = 5;

    /// <summary>The frame rate in the hub above which the computer counts as fast enough to record matches.</summary>
    public static float MinFpsForLowQuality = 55;

    /// <summary>Unused: the tutorial's value is in <see cref="ConfigGeneral"/>.</summary>
    public static float GuideModeWeaponClearTime = 5;

    // Cameras, sound, user interface and platform services.

    /// <summary>Which battle music plays: 0 any, 1 the first, 2 the second.</summary>
    public static int BackGroundMusicMode = 0;

    /// <summary>Whether the operator's news stays off in town. The script of the home screen sets it to false.</summary>
    public static bool IsRuntimeLite = true;

    /// <summary>Whether there is a button that records matches.</summary>
    public static bool IsEnableRecordShare { get; set; }
    public static bool EnableVoice = false;

    // The map editor and its stores.

    /// <summary>The maximum number of solid pieces, without the ground.</summary>
    public static int MapEditorMaxAllowMapObjectNumber = 50;

    /// <summary>The maximum number of ground pieces.</summary>
    public static int MapEditorMaxAllowGridMapObjectNumber = 300;

    /// <summary>Whether everything may overlap. Otherwise start and weapon points mustn't overlap each other, nor any piece except decor.</summary>
    public static bool MapEditorDisableAllConflictCheck = true;

    /// <summary>Whether pieces mustn't overlap each other. Has no effect while everything may overlap.</summary>
    public static bool MapEditorEnableMapObjectToMapObjectConflictCheck = false;

    /// <summary>The maximum number of files; the other two <c>MaxLength</c> values count files, too.</summary>
    public static int LocalStorageMapMaxLength = 51200;
    public static int LocalStorageMapTmpMaxLength = 9999999;

    /// <summary>In megabytes.</summary>
    public static int LocalStorageMapTmpMaxSize = 9999999;
    public static int LocalStorageMapCaptureImageMaxLength = 10000;

    /// <summary>Reads the build's own files, never those of updates.</summary>
    internal static readonly BuildInfo Build = new(static name =>
        Path.Combine(ContentFiles.basePath, "build", name + ".txt") is var file && File.Exists(file) ? File.ReadAllText(file) : null);

    /// <summary>Whether the device is in the lowest class for memory or speed, so that some effects are left out.</summary>
    public static bool MemoryOrCpuUseageTypeIsTie =>
        MemoryUseageType == MemoryUseageType.Tie || CpuUseageType == CpuUseageType.Tie;

    public static float ParkourMaxRoundTime => MatchSetup.Running?.RaceRules?.OverTime ?? _ParkourMaxRoundTime;

    public static int ParkourRoundNum => MatchSetup.Running?.RaceRules?.RoundNum ?? _ParkourRoundNum;

    /// <summary>The list of the files that the build carries.</summary>
    public static string FSFirmVersionList => Build.FirmVersionList;

    /// <summary>The version that the build carries, empty when it has none.</summary>
    public static string __VERSION__ => Build.Version;

    /// <summary>The <see cref="ServerPlatform"/> of the build; <see cref="ServerPlatform.ServerDev"/> if the build doesn't name one.</summary>
    public static int _ServerPlatform => Build.ServerPlatform;

    /// <summary>The number of the channel through which the build is distributed.</summary>
    public static int _DownloadSources => Build.Channel;

    public static int _DownloadSourcesLua => _DownloadSources;
}
