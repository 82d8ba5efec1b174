using System.Globalization;
using System.Reflection;

namespace Client.Community;

/// <summary>The settings of the plug-in service. Plug-ins see and change them under these names.</summary>
public sealed class Config
{
    private const int MaxFileBytes = 1 << 20;
    private const int GroupCount = 10;
    private const string GroupFile = "group_file";
    internal const string ServerFile = "server_config";
    internal const string PluginFile = "plugin_config";

    private static int s_group;
    private static IReadOnlyList<object?>? s_logConfig;

    /// <summary>The version of the service, not of a plug-in.</summary>
    public static string? version = "1.2.0.3";

    /// <summary>Only plug-ins use it.</summary>
    public static bool IsDebug;

    /// <summary>Whether to download test versions of the plug-in and of the server list.</summary>
    public static bool IsDev;

    /// <summary>Whether new versions of the plug-in are downloaded.</summary>
    public static bool IsOpenUpdate = true;
    public static bool IsLogToFile = true;
    public static bool IsLogToConsole = true;
    public static bool IsLogToServer = true;

    /// <summary>Whether <see cref="Loger.showDebugLog"/> logs errors as such, not as plain messages.</summary>
    public static bool IsPrintLogErrorOnCatch;

    /// <summary>What is sent to the log server: 0 for errors, 1 also for warnings, 2 for everything.</summary>
    public static int LOGER_NUM_SERVER;

    /// <summary>What is written to the console, by the same numbers.</summary>
    public static int LOGER_NUM = 2;

    /// <summary>Two numbers that <see cref="Loger"/> sends with each record.</summary>
    public static int log_Cmd_id = 1000;
    public static int log_cmd_type = 1;

    /// <summary>The download server, and the one to use when the first keeps failing.</summary>
    public static string? AssetDownloadCDNUrl_1 = "";
    public static string? AssetDownloadCDNUrl_2 = "";

    /// <summary>Seconds until an attempt times out. With <see cref="AssetDownloadTimeOutState"/>, the timeout restarts whenever data arrives.</summary>
    public static float AssetDownloadTimeOutValue = 30;
    public static bool AssetDownloadTimeOutState = true;

    /// <summary>The attempts at each download server.</summary>
    public static int AssetDownloadAUTO_RETRY_COUNT = 3;
    /// <summary>One less than the number of downloads that an <see cref="AssetDownloadManager"/> may run at a time.</summary>
    public static int AssetDownloadParallelNum = 2;

    /// <summary>
    /// The download server's responses, or the last copies of them if a download fails; null until then. A script can't set its own table here or in
    /// <see cref="LogConfig"/>: the game couldn't read it.
    /// </summary>
    public static IReadOnlyDictionary<string, object?>? PluginConfig;
    public static string? ServerConfig;

    /// <summary>The gateways: servers to which plug-ins connect.</summary>
    public static IReadOnlyList<object?>? GateConfig;

    /// <summary>The game's id on the download servers, set by <see cref="GetRemoteConfig"/>.</summary>
    public static string? game_appId;

    private static readonly (FieldInfo Field, object? Value)[] s_defaults =
        [.. typeof(Config).GetFields(BindingFlags.Public | BindingFlags.Static).Select(static field => (field, field.GetValue(null)))];

    public static string PatchPath => PluginFolders.Patch;

    public static string DataPath => PluginFolders.Data;

    public static string CachePath => PluginFolders.Cache;

    /// <summary>A number from 1 to 10 that never changes, so that something new can be released to some players first.</summary>
    public static int ClientGroup
    {
        get
        {
            if (s_group == 0)
            {
                s_group = LoadGroup();
            }
            return s_group;
        }
    }

    /// <summary>The log servers, of which the first is used; until the download server has responded, those of its last response.</summary>
    public static IReadOnlyList<object?>? LogConfig
    {
        get => s_logConfig ??= (PluginJson.Parse(GetFileContent(DataPath + ServerFile)) as Dictionary<string, object?>)
            ?.GetValueOrDefault("tlog") as List<object?>;
        set => s_logConfig = value;
    }

    /// <summary>"https://", except for the server on this machine.</summary>
    internal static string Scheme { get; set; } = "https://";

    internal static string ServerUrl => $"{Scheme}{AssetDownloadCDNUrl_1}/upload/{ReleaseChannel}/configs/server_list.json";

    internal static string PluginUrl => $"{Scheme}{AssetDownloadCDNUrl_1}/upload/{ReleaseChannel}/{game_appId}/{version}/base_res/data{ClientGroup}.json";

    private static string ReleaseChannel => IsDev ? "test" : "prod";

    public static void GetRemoteConfig(string? appId, Action<bool>? done) => new RemoteConfig().Fetch(appId, done);

    /// <summary>The text of a file. Empty if there is none or it is too long: plug-ins can write there, too.</summary>
    internal static string GetFileContent(string path)
    {
        try
        {
            return new FileInfo(path) is { Exists: true, Length: <= MaxFileBytes } ? File.ReadAllText(path) : "";
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Loger.LogError(e);
            return "";
        }
    }

    /// <summary>Resets the settings for another plug-in or data folder: the last plug-in may have changed them to keep the next one from starting.</summary>
    internal static void Reset()
    {
        (s_group, s_logConfig) = (0, null);
        foreach (var (field, value) in s_defaults)
        {
            field.SetValue(null, value);
        }
    }

    private static int LoadGroup()
    {
        try
        {
            var file = DataPath + GroupFile;
            if (!File.Exists(file))
            {
                AtomicFile.Write(file, System.Random.Shared.Next(1, GroupCount + 1).ToString(CultureInfo.InvariantCulture));
            }
            return Math.Clamp(int.Parse(File.ReadAllText(file), CultureInfo.InvariantCulture), 1, GroupCount);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or FormatException or OverflowException)
        {
            Loger.LogError(e);
            return 1;
        }
    }
}
