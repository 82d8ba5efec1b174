using System.Collections;
using System.Globalization;
using System.Text.Json;
using Client.Core;
using Client.Data;
using Client.Maps;
using Client.Sdk;

namespace Client.Net;

/// <summary>
/// Looks for new versions and fetches their files, step by step as the scripts ask for it, and tells them how it goes. A new one lives from each
/// restart to the next.
/// </summary>
public sealed class Patcher : SceneSingleton<Patcher>
{
    private const float TimeToAnswer = 8;
    private const float PollInterval = 0.1f;
    private const int FramesForOtherService = 600;
    private const int NothingNew = 2;

    private float _time;
    private bool _isChecking;
    private bool _isCheckingFiles;
    private bool _isLoading;
    private bool _isPatched;
    private MAX_VERSION? _record;
    private string? _maxVersion;
    private List<FileVersion> _missing = [];
    private WiseDownload? _download;

    /// <summary>Why the last download failed; empty when it was the line.</summary>
    public static string LastErrorStr { get; set; } = "";

    public static string PatchRootDir => PatchFolder.Path;

    public static string WriteablePath => ResourceLoaderBase.WriteablePath;

    public static string VersionListCacheFileName => WriteablePath + "VersionListCache.json";

    public static string __BASE_VERSION__ => ClientVersions.BaseText;

    /// <summary>The scripts run. Patched ones that stay silent are thrown away.</summary>
    [NotCopied] public bool _LuaHasResponseOK { get; set; }

    /// <summary>Another service brings the updates; there is none on desktops.</summary>
    [NotCopied] public bool useLebian { get; set; }

    /// <summary>In megabytes with two decimals.</summary>
    public static string ToFileSizeString(int size) =>
        size < 1 ? "0MB" : string.Create(CultureInfo.InvariantCulture, $"{size / 1024.0 / 1024.0:0.00}MB");

    /// <summary>Whether the game has to start anew to use a file.</summary>
    public static bool ForceCheckMD5(string? path) =>
        path is not null && new[] { "/lua/lua", "fsfirm", "AssetBundles/AssetBundles", "/engine/" }.Any(part => path.Contains(part, StringComparison.Ordinal));

    /// <summary>Keeps the text unless it is about the line.</summary>
    public static void MakeLastError(int code, string text) => LastErrorStr = code == 2 ? "" : text;

    /// <summary>The first two numbers of the version.</summary>
    public static string GetVersionWebPre() => ClientVersions.Stored is { } version ? $"{version.MainVersion}.{version.SubVersion}" : "x.x";

    public string GetVersion() => ClientVersions.StoredText;

    public void LuaResponseOK() => _LuaHasResponseOK = true;

    public void CheckVersion(bool run_background)
    {
        if (!_isChecking)
        {
            _isChecking = true;
            StartCoroutine(useLebian ? AskOtherService() : RunVersionCheck());
        }
    }

    public void CheckFileVersionList(bool check_md5)
    {
        if (!_isCheckingFiles)
        {
            _isCheckingFiles = true;
            StartCoroutine(RunFileCheck());
        }
    }

    /// <summary>Fetches what the file check has missed; false when there is nothing to do or it is being done.</summary>
    public bool StartUpdate(string url_pre)
    {
        if (_missing.Count == 0 || _isLoading || _record is null || string.IsNullOrEmpty(url_pre))
        {
            return false;
        }
        _isLoading = true;
        StartCoroutine(RunDownload(_record));
        return true;
    }

    /// <summary>A new program is needed: shows where it can be had. Nothing that comes from the network is ever started.</summary>
    public void StartInstallerDownload()
    {
        if (_record is { } record)
        {
            Application.OpenURL(string.IsNullOrEmpty(record.CDN) ? record.RollBackUrl : record.Url);
        }
    }

    public void GotoInstallURL(string address)
    {
        Application.OpenURL(address);
        Application.Quit();
    }

    public void CheckSaveVersionInfo()
    {
        if (StaticData.ClientVersionHotUpdateStatus != CheckResult.NeedForceUpdate)
        {
            ClientVersions.StoredText = _maxVersion ?? __BASE_VERSION__;
        }
    }

    /// <summary>Back to what came with the program. The player's maps and settings stay.</summary>
    public void RepairClient(bool quiet)
    {
        ClientVersions.StoredText = __BASE_VERSION__;
        LocalStorageMgr.DeleteCacheRootDirectory();
        LocalCacheMgr.DeleteRootDirectory();
        if (!quiet)
        {
            Tell("RepairClientDone");
        }
        PatchFolder.Delete();
    }

    protected override void Awake()
    {
        base.Awake();
        _time = Time.time;
        PatchFolder.Mend();
        _isPatched = PatchFolder.Exists;
        if (ClientVersions.Stored is not { } stored)
        {
            Debug.LogError("Fatal error in Patcher2 reset client to factory with parse");
            DevConfig.WillRebotClient = true;
            RepairClient(false);
        }
        else if (ClientVersions.Base is { } own && own.CompareTo(stored) > 0)
        {
            // The files of older versions would cover those that came with this one.
            ClientVersions.StoredText = __BASE_VERSION__;
            PatchFolder.Delete();
        }
    }

    protected override void Update()
    {
        // Scripts that came with the program can't be mended, however long they take.
        if (!_LuaHasResponseOK && _isPatched && Time.time - _time > DevConfig.MAX_LUA_RESPONSE_TIMEOUT_LIMIT)
        {
            Debug.LogError("LuaResponse Timeout Force End Game Process and Auto RepairClient");
            _isPatched = false;
            RepairClient(true);
            Application.Quit();
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        _download?.Dispose();
    }

    private static void Tell(string name, params object?[] args) => IScriptHost.Live?.CallGlobalEvent("Patcher", name, args);

    /// <summary>New files become part of the program, so nobody on the way may have changed them. Within this machine there is no way.</summary>
    private static bool IsSafe(string? address) => Uri.TryCreate(address, UriKind.Absolute, out var url)
        && (url.Scheme == Uri.UriSchemeHttps || url.Scheme == Uri.UriSchemeHttp && url.IsLoopback);

    private IEnumerator RunVersionCheck()
    {
        StaticData.ClientVersionHotUpdateStatus = CheckResult.Unknown;
        (_record, _maxVersion) = (null, null);
        var result = CheckResult.Unknown;
        var address = NetConfig.GateWayWWW_IP;
        if (address.Length > 0 && ClientVersions.Current is { } own)
        {
            var began = Time.realtimeSinceStartup;
            WebRequest request;
            do
            {
                address = NetConfig.GateWayWWW_IP;
                request = WebRequest.Get($"{address}/version/{own}/MAX_VERSION_{DevConfig._DownloadSources}.json", TimeToAnswer);
                // Whoever chooses another server meanwhile doesn't care what this one says.
                yield return new WaitUntil(() => request.isDone || address != NetConfig.GateWayWWW_IP);
            }
            while (address != NetConfig.GateWayWWW_IP);
            if (ReadRecord(request.text) is { } record && Version.TryParse(record.Version) is { } latest)
            {
                _record = record;
                _maxVersion = (latest.CompareTo(own) > 0 ? latest : own).ToString();
                result = own.Compare(latest);
                if (result == CheckResult.NeedHotUpdate && !(IsSafe(NetConfig.GateWayWWW_IP) && IsSafe(record.CDN)))
                {
                    // Friends on a network without certificates go on with what they have.
                    (result, _maxVersion) = (CheckResult.DoNot, own.ToString());
                }
                CheckListCache(record);
            }
            else if (request.code != 0)
            {
                // A server that is up but confused gets time to find itself.
                yield return new WaitForSecondsRealtime(Mathf.Clamp((int)(Time.realtimeSinceStartup - began), 0, TimeToAnswer));
            }
        }
        StaticData.ClientVersionHotUpdateStatus = result;
        yield return new WaitForEndOfFrame();
        _isChecking = false;
        if (address != NetConfig.GateWayWWW_IP)
        {
            // Another server was found at the last moment, and nobody else will ask it.
            CheckVersion(true);
            yield break;
        }
        GatewayServer.ins?.OnCheckVersionResult(result);
        if (result == CheckResult.NeedForceUpdate)
        {
            Tell("PATCHER_CHECK_VERSION_RESULT", (int)result, _record, ToFileSizeString(_record!.FileSize));
        }
        else
        {
            Tell("PATCHER_CHECK_VERSION_RESULT", (int)result, _record);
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
        _isChecking = false;
        GatewayServer.ins?.OnCheckVersionResult(result);
        if (answer == NothingNew)
        {
            Tell("PATCHER_CHECK_VERSION_RESULT", (int)CheckResult.DoNot, _record);
        }
        else
        {
            Tell("PATCHER_CHECK_VERSION_RESULT", (int)CheckResult.DoNot, _record, answer);
        }
    }

    private static MAX_VERSION? ReadRecord(string text)
    {
        try
        {
            return JsonSerializer.Deserialize<MAX_VERSION>(text) is { } record && record.IsLegal() ? record : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private static void CheckListCache(MAX_VERSION record)
    {
        if (record.FileVersionListMD5 is not { Length: > 3 } digest || MD5Code.GetMD5HashFromFile(VersionListCacheFileName) != digest)
        {
            LocalStorageBase.Try(static () => File.Delete(VersionListCacheFileName));
        }
    }

    private IEnumerator RunFileCheck()
    {
        Tell("PATCHER_FS_START");
        FileVersionList? list = null;
        if (_record is { } record && IsSafe(NetConfig.GateWayWWW_IP))
        {
            LocalStorageBase.Try(() => list = File.Exists(VersionListCacheFileName) ? FileVersionList.Parse(File.ReadAllText(VersionListCacheFileName)) : null);
            if (list is null)
            {
                var request = WebRequest.Get($"{NetConfig.GateWayWWW_IP}/version/{record.Version}/FileVersionList.json", TimeToAnswer);
                yield return request;
                // The record vouches for the list, and the list for the files.
                if (request.isOk && Convert.ToHexStringLower(System.Security.Cryptography.MD5.HashData(request.bytes)) == record.FileVersionListMD5)
                {
                    list = FileVersionList.Parse(request.text);
                    LocalStorageBase.Try(() => WholeFile.Write(VersionListCacheFileName, request.bytes));
                }
            }
        }
        if (list is null)
        {
            _isCheckingFiles = false;
            yield return new WaitForSecondsRealtime(Random.Range(3f, 4f));
            Tell("PATCHER_FS_DONE", 2);
            yield break;
        }
        var builtIn = FileVersionList.Parse(DevConfig.FSFirmVersionList)?.files.DistinctBy(static entry => entry.file)
            .ToDictionary(static entry => entry.file, static entry => entry.md5);
        var check = new FileCheck(list, builtIn ?? []);
        Tell("PATCHER_FS_VERIFYING", 0, check.Total);
        while (!check.IsDone)
        {
            yield return new WaitForSecondsRealtime(PollInterval);
            Tell("PATCHER_FS_VERIFYING", check.Checked, check.Total);
        }
        _missing = check.Missing;
        _isCheckingFiles = false;
        if (_missing.Count > 0)
        {
            Tell("PATCHER_FS_DONE", 1, ToFileSizeString(_missing.Sum(static entry => entry.size)));
            yield break;
        }
        DevConfig.WillRebotClient |= DevConfig.HasEverRunGame;
        CheckSaveVersionInfo();
        Tell("PATCHER_FS_DONE", 0, 0);
    }

    private IEnumerator RunDownload(MAX_VERSION record)
    {
        var (all, bytes, done, shown) = (_missing.Count, _missing.Sum(static entry => entry.size), 0, -1);
        yield return new WaitForEndOfFrame();
        Tell("PATCHER_DL_START");
        var isDiskError = !PatchFolder.HasRoomFor(bytes);
        var failure = isDiskError ? "the disk is full" : IsSafe(record.CDN) ? null : "the address of the files isn't safe";
        for (var i = 0; i < all && failure is null; i++)
        {
            var entry = _missing[i];
            // What came before the line broke needn't come again.
            if (!PatchFolder.HasCome(entry))
            {
                using var download = _download = new WiseDownload(
                    $"{record.CDN}/patch/patch_android/{record.Version}/{Uri.EscapeDataString(entry.file).Replace("%2F", "/")}",
                    PatchFolder.FindIncoming(entry.file));
                while (!download.IsDone)
                {
                    Show(i, done + (int)download.DownloadByte);
                    yield return null;
                }
                failure = download.IsError ? download.ErrorMessage : PatchFolder.HasCome(entry) ? null : "";
                isDiskError = download.IsDiskError;
            }
            done += entry.size;
            Show(i + 1, done);
        }
        if (failure is null)
        {
            var taking = Task.Run(() => PatchFolder.TakeIncoming(_missing));
            yield return new WaitUntil(() => taking.IsCompleted);
            failure = taking.Exception?.InnerException?.Message;
            isDiskError = failure is not null;
        }
        _download = null;
        if (failure is not null)
        {
            if (isDiskError)
            {
                PatchFolder.DropIncoming();
            }
            yield return new WaitForSecondsRealtime(Random.Range(1f, 2f));
            _isLoading = false;
            LastErrorStr = failure;
            Tell("PATCHER_DL_DONE", 0, failure, isDiskError);
            yield break;
        }
        CheckSaveVersionInfo();
        DevConfig.WillRebotClient |= DevConfig.HasEverRunGame || _missing.Exists(static entry => ForceCheckMD5(entry.file));
        _missing = [];
        _isLoading = false;
        Tell("PATCHER_DL_DONE", 2);

        void Show(int files, int now)
        {
            if (now != shown)
            {
                shown = now;
                Tell("PATCHER_DL_RUNNING", files, all, ToFileSizeString(now), ToFileSizeString(bytes), now, bytes);
            }
        }
    }
}
