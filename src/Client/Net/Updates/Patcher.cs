using System.Collections;
using System.Globalization;
using Client.Core;
using Client.Data;

namespace Client.Net;

/// <summary>
/// Checks for updates now and then, and downloads them. It needs no scripts for that, since an update may be there to repair them. Whenever the game
/// restarts, which it does within its process, it creates a new patcher. Scripts know the members by their names.
/// </summary>
public sealed class Patcher : SceneSingleton<Patcher>
{
    /// <summary>Seconds until the first check: the start screen comes first.</summary>
    private const float FirstCheckDelay = 3;
    private const float CheckInterval = 20;

    /// <summary>The last response of a server. The player may react to it while the next check is running.</summary>
    private NewestVersion? _newest;
    private UpdateDownload? _download;

    /// <summary>Why the last download failed; empty after a connection error, and after a success.</summary>
    public static string LastErrorStr { get; set; } = "";

    public static string PatchRootDir => UpdateStorage.Path;

    public static string WriteablePath => ResourceLoaderBase.WriteablePath;

    public static string VersionListCacheFileName => WriteablePath + "VersionListCache.json";

    public static string __BASE_VERSION__ => ClientVersions.BaseText;

    /// <summary>Whether the scripts have started. Their screens may still be unusable.</summary>
    [NotCloned] public bool _LuaHasResponseOK { get; set; }

    /// <summary>Whether <see cref="OtherService"/> provides the updates.</summary>
    [NotCloned] public bool useLebian { get; set; }

    internal static Func<Patcher, IEnumerator>? OtherService { get; set; }

    /// <summary>While it is true, <see cref="StaticData.ClientVersionHotUpdateStatus"/> isn't valid.</summary>
    internal bool IsChecking { get; set; }

    /// <summary>The last version that a server has offered.</summary>
    internal MAX_VERSION? Newest => _newest?.Record;

    /// <summary>In megabytes with two decimals.</summary>
    public static string ToFileSizeString(int size) =>
        size < 1 ? "0MB" : string.Create(CultureInfo.InvariantCulture, $"{size / 1024.0 / 1024.0:0.00}MB");

    public static string GetVersion() => ClientVersions.CurrentText;

    public void LuaResponseOK() => _LuaHasResponseOK = true;

    public void CheckVersion(bool run_background)
    {
        if (!IsChecking)
        {
            IsChecking = true;
            StartCoroutine(useLebian && OtherService is { } check ? check(this) : RunVersionCheck());
        }
    }

    /// <summary>Finds the files that the update needs, and downloads the missing ones.</summary>
    public void CheckFileVersionList(bool check_md5)
    {
        if (_download is not { IsRunning: true })
        {
            _download = new UpdateDownload(_newest);
            StartCoroutine(_download.Run());
        }
    }

    /// <summary>Downloads the missing files, also after a failed attempt; false when nothing is missing or a download is running.</summary>
    public bool StartUpdate(string url_pre)
    {
        if (_download is not { HasMissingFiles: true, IsDownloading: false } || string.IsNullOrEmpty(url_pre))
        {
            return false;
        }
        // Right after the check for missing files, their download starts by itself.
        if (!_download.IsRunning)
        {
            StartCoroutine(_download.Run());
        }
        return true;
    }

    /// <summary>Opens the page from which the player can download a new installer. The game itself never starts one.</summary>
    public void StartInstallerDownload()
    {
        if (_newest?.Record is { } record)
        {
            Application.OpenURL(string.IsNullOrEmpty(record.CDN) ? record.RollBackUrl : record.Url);
        }
    }

    protected override void Awake()
    {
        base.Awake();
        ClientVersions.Save();
    }

    protected override void Start() => StartCoroutine(CheckPeriodically());

    internal static void FireEvent(string name, params object?[] args) => Base.Events.ins.FireLua("Patcher", name, args);

    private IEnumerator RunVersionCheck()
    {
        StaticData.ClientVersionHotUpdateStatus = CheckResult.Unknown;
        var check = new VersionCheck();
        try
        {
            yield return check.Run();
            _newest = check.Newest ?? _newest;
            StaticData.ClientVersionHotUpdateStatus = check.Result;
            yield return new WaitForEndOfFrame();
        }
        finally
        {
            IsChecking = false;
        }
        if (check.Server != ServerAddress.Web)
        {
            // The server has changed meanwhile, and nothing else would check the new one.
            CheckVersion(true);
            yield break;
        }
        GatewayServer.ins?.OnCheckVersionResult(check.Result);
        // Listeners may begin the next check at once, so this one uses its own result.
        object?[] size = check.Result == CheckResult.NeedForceUpdate ? [ToFileSizeString(check.Newest!.Record.FileSize)] : [];
        FireEvent("PATCHER_CHECK_VERSION_RESULT", [(int)check.Result, check.Newest?.Record, .. size]);
        if (check.Result == CheckResult.NeedHotUpdate)
        {
            CheckFileVersionList(true);
        }
    }

    /// <summary>
    /// Checks on the start screen, too, since an update may be there to repair it. In the hub, <see cref="GatewayServer"/> checks while there is no
    /// connection.
    /// </summary>
    private IEnumerator CheckPeriodically()
    {
        yield return new WaitForSecondsRealtime(FirstCheckDelay);
        while (true)
        {
            if (_download is not { IsRunning: true } && !DevConfig.WillRebotClient)
            {
                if (HomeScreens.IsInStartScene && ServerAddress.HasServer)
                {
                    yield return ServerAddress.FindServer();
                    CheckVersion(true);
                }
                else if (HomeScreens.IsInHub && RpcClient.ins.IsConnected())
                {
                    CheckVersion(true);
                }
            }
            yield return new WaitForSecondsRealtime(CheckInterval);
        }
    }
}
