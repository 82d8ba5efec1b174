using System.Collections;
using System.Security.Cryptography;
using Client.Core;
using Client.Data;

namespace Client.Net;

/// <summary>
/// Downloads and installs one update: gets the list of its files, finds out which are missing, and fetches those. Reports the progress to the scripts.
/// </summary>
/// <param name="newest">Null when no server has answered.</param>
internal sealed class UpdateDownload(NewestVersion? newest)
{
    private const float PollInterval = 0.1f;

    private FileVersionList? _list;
    private List<FileVersion> _missing = [];
    private string? _failure;

    /// <summary>
    /// The event that reports the end. It is raised last, since its listeners may start the next run at once. Its first argument is the result: after the
    /// check, 0 means that nothing has to be downloaded, and 2 a failure; after the download, 0 means a failure, and 2 success.
    /// </summary>
    private (string Name, object?[] Args)? _endEvent;

    /// <summary>Whether it checks or downloads files. No other download may start meanwhile.</summary>
    public bool IsRunning { get; private set; }

    /// <summary>Whether the check has found missing files that aren't installed yet.</summary>
    public bool HasMissingFiles => _missing.Count > 0;

    public bool IsDownloading { get; private set; }

    private static string ListCachePath => Patcher.VersionListCacheFileName;

    /// <summary>A coroutine. After a failed download, the next call tries it again without checking the files first.</summary>
    public IEnumerator Run()
    {
        (IsRunning, _endEvent) = (true, null);
        try
        {
            if (!HasMissingFiles)
            {
                yield return CheckFiles();
            }
            if (HasMissingFiles)
            {
                IsDownloading = true;
                yield return DownloadMissing();
            }
        }
        finally
        {
            IsRunning = IsDownloading = false;
        }
        if (_endEvent is var (name, args))
        {
            Patcher.FireEvent(name, args);
        }
    }

    private IEnumerator CheckFiles()
    {
        Patcher.FireEvent("PATCHER_FS_START");
        if (newest is { Update: null })
        {
            // There is no update to download. Scripts get the same events as when files are checked.
            Patcher.FireEvent("PATCHER_FS_VERIFYING", 0, 0);
            yield return new WaitForEndOfFrame();
            Patcher.FireEvent("PATCHER_FS_VERIFYING", 0, 0);
            _endEvent = ("PATCHER_FS_DONE", [0, 0]);
            yield break;
        }
        yield return LoadFileList();
        if (_list is null)
        {
            yield return new WaitForSecondsRealtime(Random.Range(3f, 4f));
            _endEvent = ("PATCHER_FS_DONE", [2]);
            yield break;
        }
        var builtIn = FileVersionList.Parse(DevConfig.FSFirmVersionList)?.files.DistinctBy(static entry => entry.file)
            .ToDictionary(static entry => entry.file, static entry => entry.md5);
        var check = new FileCheck(newest!.Update!, _list, builtIn ?? []);
        Patcher.FireEvent("PATCHER_FS_VERIFYING", 0, check.Total);
        for (var isDone = false; !isDone;)
        {
            yield return new WaitForSecondsRealtime(PollInterval);
            isDone = check.IsDone;
            Patcher.FireEvent("PATCHER_FS_VERIFYING", check.CheckedFiles, check.Total);
        }
        _missing = check.Missing;
        if (HasMissingFiles)
        {
            Patcher.FireEvent("PATCHER_FS_DONE", 1, Patcher.ToFileSizeString(_missing.Sum(static entry => entry.size)));
            yield break;
        }
        // All files are there already, for example if the update only removes some.
        using var downloadLock = UpdateStorage.TryLockDownloads();
        _failure = "another running game is downloading files";
        if (downloadLock is not null)
        {
            yield return Install();
        }
        _endEvent = ("PATCHER_FS_DONE", [_failure is null ? 0 : 2, 0]);
    }

    private IEnumerator LoadFileList()
    {
        if (newest is null || !NewestVersion.IsSafe(newest.Server))
        {
            yield break;
        }
        // The record has the digest of the list, and the list has those of the files.
        var digest = newest.Record.FileVersionListMD5;
        if (MD5Code.GetMD5HashFromFile(ListCachePath) == digest)
        {
            LocalStorageBase.Try(() => _list = FileVersionList.Parse(File.ReadAllText(ListCachePath)));
        }
        if (_list is null)
        {
            var request = WebRequest.Get($"{newest.Server}/version/{newest.Record.Version}/FileVersionList.json", VersionCheck.ResponseTimeout);
            yield return request;
            if (request.isOk && Convert.ToHexStringLower(MD5.HashData(request.bytes)) == digest)
            {
                _list = FileVersionList.Parse(request.text);
                LocalStorageBase.Try(() => AtomicFile.Write(ListCachePath, request.bytes));
            }
        }
    }

    private IEnumerator DownloadMissing()
    {
        using var downloadLock = UpdateStorage.TryLockDownloads();
        if (downloadLock is null)
        {
            // Another running game is downloading the files; this one will use them, too.
            yield break;
        }
        yield return new WaitForEndOfFrame();
        Patcher.FireEvent("PATCHER_DL_START");
        var (cdn, version) = (newest!.Record.CDN, newest.Record.Version);
        var bytes = _missing.Sum(static entry => entry.size);
        var isDiskError = !UpdateStorage.HasSpaceFor(bytes);
        _failure = isDiskError ? "the disk is full"
            : NewestVersion.IsSafe(cdn) ? null
            : "the address of the files isn't safe";
        if (_failure is null)
        {
            // Despite its name, this folder has the files for all devices.
            using var download = new WiseDownload($"{cdn}/patch/patch_android/{version}", _missing);
            for (var (reported, isDone) = ((0, 0), false); !isDone;)
            {
                yield return null;
                isDone = download.IsDone;
                var (files, received) = (download.Files, download.Bytes);
                if ((files, received) != reported)
                {
                    reported = (files, received);
                    Patcher.FireEvent("PATCHER_DL_RUNNING", files, _missing.Count, Patcher.ToFileSizeString(received), Patcher.ToFileSizeString(bytes),
                        received, bytes);
                }
            }
            (_failure, isDiskError) = (download.Failure, download.IsDiskError);
        }
        if (_failure is null)
        {
            yield return Install();
            isDiskError = _failure is not null;
        }
        Patcher.LastErrorStr = _failure ?? "";
        if (_failure is null)
        {
            _missing = [];
            _endEvent = ("PATCHER_DL_DONE", [2]);
            yield break;
        }
        if (isDiskError)
        {
            UpdateStorage.DeleteIncoming();
        }
        yield return new WaitForSecondsRealtime(Random.Range(1f, 2f));
        _endEvent = ("PATCHER_DL_DONE", [0, _failure, isDiskError]);
    }

    /// <summary>Installs the update, and has the game restart if it needs to.</summary>
    private IEnumerator Install()
    {
        var installation = Task.Run(() =>
        {
            UpdateStorage.Install(newest!.Server, newest.Update!, _list!);
            return UpdateSelection.NeedsRestart();
        });
        yield return new WaitUntil(() => installation.IsCompleted);
        _failure = installation.Exception?.InnerException?.Message;
        DevConfig.WillRebotClient |= _failure is null && installation.Result;
    }
}
