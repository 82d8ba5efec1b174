using System.Collections;
using System.Globalization;
using Client.Core;
using Client.Data;
using Client.Maps;
using Client.Sdk;

namespace Client.Net;

/// <summary>
/// Looks for new versions now and then, and lets their files come. It needs no script for that: they may be what a new version mends. A new one
/// lives from each restart to the next. Its names are those that scripts know.
/// </summary>
public sealed class Patcher : SceneSingleton<Patcher>
{
    private const int FramesForOtherService = 600;

    /// <summary>Until the first look: the start screen comes first.</summary>
    private const float TimeToSettle = 3;
    private const float TimeBetweenLooks = 20;
    private const int NothingNew = 2;

    /// <summary>The last that a server has said. A player may answer to it while the next check is on its way.</summary>
    private NewestVersion? _newest;
    private UpdateFetch? _fetch;

    /// <summary>Why the last download failed; empty when it was the line, and when all has come.</summary>
    public static string LastErrorStr { get; set; } = "";

    public static string PatchRootDir => PatchFolder.Path;

    public static string WriteablePath => ResourceLoaderBase.WriteablePath;

    public static string VersionListCacheFileName => WriteablePath + "VersionListCache.json";

    public static string __BASE_VERSION__ => ClientVersions.BaseText;

    /// <summary>The scripts run. Whether players can use them is for the screens to tell.</summary>
    [NotCopied] public bool _LuaHasResponseOK { get; set; }

    /// <summary>Another service brings the updates; there is none on desktops.</summary>
    [NotCopied] public bool useLebian { get; set; }

    /// <summary>Until then <see cref="StaticData.ClientVersionHotUpdateStatus"/> says nothing.</summary>
    internal bool IsChecking { get; private set; }

    /// <summary>In megabytes with two decimals.</summary>
    public static string ToFileSizeString(int size) =>
        size < 1 ? "0MB" : string.Create(CultureInfo.InvariantCulture, $"{size / 1024.0 / 1024.0:0.00}MB");

    /// <summary>Whether the game has to start anew to use a file.</summary>
    public static bool ForceCheckMD5(string? path) =>
        path is not null && new[] { "/lua/lua", "fsfirm", "AssetBundles/AssetBundles", "/engine/" }.Any(part => path.Contains(part, StringComparison.Ordinal));

    /// <summary>Keeps the text unless it is about the line.</summary>
    public static void MakeLastError(int code, string text) => LastErrorStr = code == 2 ? "" : text;

    /// <summary>The first two numbers of the version.</summary>
    public static string GetVersionWebPre() => ClientVersions.Current is { } version ? $"{version.MainVersion}.{version.SubVersion}" : "x.x";

    public static string GetVersion() => ClientVersions.CurrentText;

    public void LuaResponseOK() => _LuaHasResponseOK = true;

    public void CheckVersion(bool run_background)
    {
        if (!IsChecking)
        {
            IsChecking = true;
            StartCoroutine(useLebian ? AskOtherService() : RunVersionCheck());
        }
    }

    public void CheckFileVersionList(bool check_md5)
    {
        if (_fetch is not { IsAtWork: true })
        {
            _fetch = new UpdateFetch(_newest);
            StartCoroutine(_fetch.Run());
        }
    }

    /// <summary>Fetches what is missing, also after a download has failed; false when there is nothing to do or it is being done.</summary>
    public bool StartUpdate(string url_pre)
    {
        if (_fetch is not { IsOpen: true, IsLoading: false } || string.IsNullOrEmpty(url_pre))
        {
            return false;
        }
        // Whoever has just heard what is missing needn't ask for it: that comes by itself.
        if (!_fetch.IsAtWork)
        {
            StartCoroutine(_fetch.Run());
        }
        return true;
    }

    /// <summary>A new program is needed: shows where it can be had. Nothing that comes from the network is ever started.</summary>
    public void StartInstallerDownload()
    {
        if (_newest?.Record is { } record)
        {
            Application.OpenURL(string.IsNullOrEmpty(record.CDN) ? record.RollBackUrl : record.Url);
        }
    }

    public void GotoInstallURL(string address)
    {
        Application.OpenURL(address);
        Application.Quit();
    }

    public void CheckSaveVersionInfo() => ClientVersions.Save();

    /// <summary>Back to what came with the program. The player's maps and settings stay.</summary>
    public void RepairClient(bool quiet)
    {
        LocalStorageMgr.DeleteCacheRootDirectory();
        LocalCacheMgr.DeleteRootDirectory();
        if (!quiet)
        {
            Tell("RepairClientDone");
        }
        UpdateChoice.Forget();
        DevConfig.WillRebotClient |= UpdateChoice.InUse is not null;
    }

    protected override void Awake()
    {
        base.Awake();
        ClientVersions.Save();
    }

    protected override void Start() => StartCoroutine(KeepLooking());

    internal static void Tell(string name, params object?[] args) => Base.Events.ins.FireLua("Patcher", name, args);

    private IEnumerator RunVersionCheck()
    {
        StaticData.ClientVersionHotUpdateStatus = CheckResult.Unknown;
        var check = new VersionCheck();
        try
        {
            yield return check.Run();
            _newest = check.Answer ?? _newest;
            StaticData.ClientVersionHotUpdateStatus = check.Result;
            yield return new WaitForEndOfFrame();
        }
        finally
        {
            IsChecking = false;
        }
        if (check.Server != ServerAddress.Web)
        {
            // Another server was found at the last moment, and nobody else will ask it.
            CheckVersion(true);
            yield break;
        }
        GatewayServer.ins?.OnCheckVersionResult(check.Result);
        // Whoever hears of it may begin the next check at once, so this one goes by its own.
        object?[] size = check.Result == CheckResult.NeedForceUpdate ? [ToFileSizeString(check.Answer!.Record.FileSize)] : [];
        Tell("PATCHER_CHECK_VERSION_RESULT", [(int)check.Result, check.Answer?.Record, .. size]);
        if (check.Result == CheckResult.NeedHotUpdate)
        {
            CheckFileVersionList(true);
        }
    }

    /// <summary>The scripts judge by its answer; the game only wants to know whether it may go on.</summary>
    private IEnumerator AskOtherService()
    {
        WPermissionUtils.CallLebianCheckVersion();
        for (var frames = 0; WPermissionUtils.LebianResult == 0 && frames < FramesForOtherService; frames++)
        {
            yield return new WaitForEndOfFrame();
        }
        var answer = WPermissionUtils.LebianResult;
        var result = answer switch
        {
            NothingNew => CheckResult.DoNot,
            3 or 4 => CheckResult.NeedHotUpdate,
            _ => CheckResult.Unknown,
        };
        StaticData.ClientVersionHotUpdateStatus = result;
        IsChecking = false;
        GatewayServer.ins?.OnCheckVersionResult(result);
        if (answer == NothingNew)
        {
            Tell("PATCHER_CHECK_VERSION_RESULT", (int)CheckResult.DoNot, _newest?.Record);
        }
        else
        {
            Tell("PATCHER_CHECK_VERSION_RESULT", (int)CheckResult.DoNot, _newest?.Record, answer);
        }
    }

    /// <summary>Also on the start screen, which may be what a new version mends. In the hub the gateway looks while there is no link.</summary>
    private IEnumerator KeepLooking()
    {
        yield return new WaitForSecondsRealtime(TimeToSettle);
        while (true)
        {
            if (_fetch is not { IsAtWork: true } && !DevConfig.WillRebotClient)
            {
                if (HomeScenes.IsStart && ServerAddress.IsKnown)
                {
                    yield return ServerAddress.Find();
                    CheckVersion(true);
                }
                else if (HomeScenes.IsHub && RpcClient.ins.IsConnected())
                {
                    CheckVersion(true);
                }
            }
            yield return new WaitForSecondsRealtime(TimeBetweenLooks);
        }
    }
}
