using System.Collections;
using System.Globalization;
using System.Text.Json;
using Client.Core;
using Client.Data;
using Client.Maps;
using Client.Sdk;

namespace Client.Net;

/// <summary>
/// Looks for new versions and fetches their files, and tells the scripts how it goes. It needs no script for that: they may be what a new version
/// mends. A new one lives from each restart to the next.
/// </summary>
public sealed class Patcher : SceneSingleton<Patcher>
{
    private const float TimeToAnswer = 8;
    private const float PollInterval = 0.1f;
    private const int FramesForOtherService = 600;

    /// <summary>Until the first look: the start screen comes first.</summary>
    private const float TimeToSettle = 3;
    private const float TimeBetweenLooks = 20;
    private const int NothingNew = 2;
    private const string NoSafeLine = "This computer doesn't trust the server's certificate, or it has none. You can play on your own.";

    private bool _isCheckingFiles;
    private bool _isLoading;

    /// <summary>The last that a server has said. A player may answer to it while the next check is on its way.</summary>
    private MAX_VERSION? _record;

    /// <summary>What that server's players use; without a name it is what came with the program.</summary>
    private (string Server, string? Name) _update;
    private Offer? _offer;
    private List<FileVersion> _missing = [];
    private WiseDownload? _download;

    /// <summary>An update whose files were looked through, and what its server said of it then.</summary>
    private sealed record Offer(MAX_VERSION Record, string Server, string Update, FileVersionList List);

    /// <summary>Why the last download failed; empty when it was the line.</summary>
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
        if (!_isCheckingFiles)
        {
            _isCheckingFiles = true;
            StartCoroutine(RunFileCheck());
        }
    }

    /// <summary>Fetches what the file check has missed; false when there is nothing to do or it is being done.</summary>
    public bool StartUpdate(string url_pre)
    {
        if (_missing.Count == 0 || _isLoading || _offer is null || string.IsNullOrEmpty(url_pre))
        {
            return false;
        }
        _isLoading = true;
        StartCoroutine(RunDownload(_offer));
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

    protected override void OnDestroy()
    {
        base.OnDestroy();
        _download?.Dispose();
    }

    private static void Tell(string name, params object?[] args) => Base.Events.ins.FireLua("Patcher", name, args);

    /// <summary>New files become part of the program, so nobody on the way may have changed them. Within this machine there is no way.</summary>
    private static bool IsSafe(string? address) => Uri.TryCreate(address, UriKind.Absolute, out var url)
        && (url.Scheme == Uri.UriSchemeHttps || url.Scheme == Uri.UriSchemeHttp && url.IsLoopback);

    private IEnumerator RunVersionCheck()
    {
        StaticData.ClientVersionHotUpdateStatus = CheckResult.Unknown;
        var result = CheckResult.Unknown;
        if (!ServerAddress.IsSought)
        {
            // Scripts may ask before anybody else has looked for a server.
            yield return ServerAddress.Find();
        }
        // Whoever hears of it may begin the next check at once, so this one goes by its own.
        MAX_VERSION? answer = null;
        var address = ServerAddress.Web;
        if (address.Length > 0 && ClientVersions.Base is { } program)
        {
            var began = Time.realtimeSinceStartup;
            // What is in use may come from another server, and then its number says nothing here.
            var request = WebRequest.Get($"{address}/version/{program}/MAX_VERSION_{DevConfig._DownloadSources}.json", TimeToAnswer);
            // Whoever chooses another server meanwhile doesn't care what this one says.
            yield return new WaitUntil(() => request.isDone || address != ServerAddress.Web);
            ServerAddress.Blame(request.hasNoSafeLine ? NoSafeLine : null);
            if (request.error.Length > 0)
            {
                WireLog.Note($"{address} doesn't answer: {request.error}");
            }
            if (ReadRecord(request.text) is { } record && Version.TryParse(record.Version) is { } latest)
            {
                _record = answer = record;
                result = program.Compare(latest);
                var name = result == CheckResult.NeedHotUpdate ? KnownUpdate.NameOf(latest, record.FileVersionListMD5) : null;
                // Friends on a network without certificates can only use what they have.
                _update = (address, name is not null && (UpdateChoice.Find(name) is not null || IsSafe(address) && IsSafe(record.CDN)) ? name : null);
                // Whoever plays alone goes on with what they had among friends.
                if (result == CheckResult.NeedHotUpdate || result == CheckResult.DoNot && !ServerAddress.IsOwn)
                {
                    var (server, update) = _update;
                    var looking = Task.Run(() => (IsHere: UpdateChoice.Follow(server, update), IsOutdated: UpdateChoice.IsOutdated()));
                    yield return new WaitUntil(() => looking.IsCompleted);
                    result = looking.Result.IsHere ? CheckResult.DoNot : CheckResult.NeedHotUpdate;
                    DevConfig.WillRebotClient |= looking.Result is { IsHere: true, IsOutdated: true };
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
        IsChecking = false;
        if (address != ServerAddress.Web)
        {
            // Another server was found at the last moment, and nobody else will ask it.
            CheckVersion(true);
            yield break;
        }
        GatewayServer.ins?.OnCheckVersionResult(result);
        if (result == CheckResult.NeedForceUpdate)
        {
            Tell("PATCHER_CHECK_VERSION_RESULT", (int)result, answer, ToFileSizeString(answer!.FileSize));
        }
        else
        {
            Tell("PATCHER_CHECK_VERSION_RESULT", (int)result, answer);
        }
        if (result == CheckResult.NeedHotUpdate)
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
            Tell("PATCHER_CHECK_VERSION_RESULT", (int)CheckResult.DoNot, _record);
        }
        else
        {
            Tell("PATCHER_CHECK_VERSION_RESULT", (int)CheckResult.DoNot, _record, answer);
        }
    }

    /// <summary>Also on the start screen, which may be what a new version mends. In the hub the gateway looks while there is no link.</summary>
    private IEnumerator KeepLooking()
    {
        yield return new WaitForSecondsRealtime(TimeToSettle);
        while (true)
        {
            if (!_isCheckingFiles && !_isLoading && !DevConfig.WillRebotClient)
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
        var (record, (server, update)) = (_record, _update);
        FileVersionList? list = null;
        if (record is not null && update is not null && IsSafe(server))
        {
            LocalStorageBase.Try(() => list = File.Exists(VersionListCacheFileName) ? FileVersionList.Parse(File.ReadAllText(VersionListCacheFileName)) : null);
            if (list is null)
            {
                var request = WebRequest.Get($"{server}/version/{record.Version}/FileVersionList.json", TimeToAnswer);
                yield return request;
                // The record vouches for the list, and the list for the files.
                if (request.isOk && Convert.ToHexStringLower(System.Security.Cryptography.MD5.HashData(request.bytes)) == record.FileVersionListMD5)
                {
                    list = FileVersionList.Parse(request.text);
                    LocalStorageBase.Try(() => WholeFile.Write(VersionListCacheFileName, request.bytes));
                }
            }
        }
        if (record is null || update is null || list is null)
        {
            _isCheckingFiles = false;
            yield return new WaitForSecondsRealtime(Random.Range(3f, 4f));
            Tell("PATCHER_FS_DONE", 2);
            yield break;
        }
        var builtIn = FileVersionList.Parse(DevConfig.FSFirmVersionList)?.files.DistinctBy(static entry => entry.file)
            .ToDictionary(static entry => entry.file, static entry => entry.md5);
        var check = new FileCheck(update, list, builtIn ?? []);
        Tell("PATCHER_FS_VERIFYING", 0, check.Total);
        while (!check.IsDone)
        {
            yield return new WaitForSecondsRealtime(PollInterval);
            Tell("PATCHER_FS_VERIFYING", check.Checked, check.Total);
        }
        (_missing, _offer) = (check.Missing, new(record, server, update, list));
        if (_missing.Count > 0)
        {
            _isCheckingFiles = false;
            Tell("PATCHER_FS_DONE", 1, ToFileSizeString(_missing.Sum(static entry => entry.size)));
            StartUpdate(record.CDN ?? "");
            yield break;
        }
        // It only takes files away, or brings back those that came with the program.
        using var turn = PatchFolder.TakeTurn();
        var taking = turn is null ? Task.FromException<bool>(new IOException("it is another window's turn")) : Task.Run(() => Take(_offer));
        yield return new WaitUntil(() => taking.IsCompleted);
        _isCheckingFiles = false;
        DevConfig.WillRebotClient |= taking is { IsCompletedSuccessfully: true, Result: true };
        Tell("PATCHER_FS_DONE", taking.IsCompletedSuccessfully ? 0 : 2, 0);
    }

    /// <summary>True when the game has to start anew for it.</summary>
    private static bool Take(Offer offer)
    {
        PatchFolder.Take(offer.Server, offer.Update, offer.List);
        return UpdateChoice.IsOutdated();
    }

    private IEnumerator RunDownload(Offer offer)
    {
        var record = offer.Record;
        var (all, bytes, done, shown) = (_missing.Count, _missing.Sum(static entry => entry.size), 0, -1);
        using var turn = PatchFolder.TakeTurn();
        if (turn is null)
        {
            // What it brings is for this window too.
            _isLoading = false;
            yield break;
        }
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
                    PatchFolder.FindIncoming(entry.file), entry.size);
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
            var taking = Task.Run(() => Take(offer));
            yield return new WaitUntil(() => taking.IsCompleted);
            failure = taking.Exception?.InnerException?.Message;
            isDiskError = failure is not null;
            DevConfig.WillRebotClient |= taking is { IsCompletedSuccessfully: true, Result: true };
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
