using System.Diagnostics;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Server;

/// <summary>
/// New versions of the game's files. The operator provides one by making a folder in "updates", named like the version, with the changed files:
/// "Content/lua/..." and so on. Such files can only bring a version whose third number is higher. If another number is higher, players need a new build of
/// the game, which is only offered when the operator names the page that has it, in "updates/page.txt".
/// </summary>
internal sealed class Updates(string? folder)
{
    /// <summary>Skips hidden files of file managers and editors, which clients couldn't download.</summary>
    private static readonly EnumerationOptions s_visible = new() { RecurseSubdirectories = true };

    private const int MaxReportedSkips = 200;

    /// <summary>A new update has a new folder name, so it is found at once. If an existing one is changed, games get that a little later.</summary>
    private static readonly TimeSpan s_cacheLifetime = TimeSpan.FromMinutes(1);

    private readonly string? _folder = folder is null ? null : Path.Combine(folder, "updates");
    private readonly Dictionary<(string Path, long Size, DateTime Changed), string> _digests = [];

    /// <summary>By folder. Cached, since reading one takes a while, and every game asks repeatedly.</summary>
    private readonly Dictionary<string, FileList> _lists = [];
    private readonly Lock _gate = new();

    /// <summary>The players and updates that are already in the log.</summary>
    private readonly HashSet<(long, string)> _reportedSkips = [];

    /// <summary>The names are part of the protocol.</summary>
    public sealed record VersionRecord(string Version, string MD5, int FileSize, string Url, string RollBackUrl, string FileVersionListMD5, string CDN);

    private sealed record FileList(string Text, string Digest, long Since);

    private sealed record ListedFile(string file, string md5, long size);

    /// <summary>The newest version; if the player has it, or there is none, the player's own.</summary>
    public VersionRecord GetVersionRecord(string version, string address)
    {
        var page = ReadDownloadPage();
        var newest = _folder is not null && Directory.Exists(_folder) && Version.TryParse(version, out var own)
            ? new DirectoryInfo(_folder).EnumerateDirectories()
                .Select(static entry => ParseVersion(entry.Name))
                .Where(parsed => parsed > own && (page is not null || (parsed.Major, parsed.Minor) == (own.Major, own.Minor)))
                .Max()
            : null;
        return newest is not null
            ? new(newest.ToString(), MD5: "0", FileSize: 1, page ?? address + "/", RollBackUrl: "", FindFileList(newest.ToString())?.Digest ?? "0", address)
            : new(version, MD5: "0", FileSize: 1, address + "/", RollBackUrl: "", FileVersionListMD5: "0", address);
    }

    public string GetFileList(string version) => FindFileList(version)?.Text ?? SerializeFileList([]);

    /// <summary>
    /// Logs that a player's game skips an update. Games report that at each login, but the operator needs to know only once. Any thread may call it.
    /// </summary>
    /// <param name="name">The version and the digest of its file list. Names that don't match an update here are ignored, since anybody can send them.</param>
    public void ReportSkipped(long player, string? name)
    {
        if (name?.Split('-') is not [var version, var digest] || FindFileList(version)?.Digest != digest)
        {
            return;
        }
        lock (_gate)
        {
            if (_reportedSkips.Count == MaxReportedSkips || !_reportedSkips.Add((player, name)))
            {
                return;
            }
        }
        WireLog.Info($"The game of player {player} has crashed with the update {version}. It skips the update for some starts, then tries it again.");
    }

    public string? FindFile(string version, string name) => GetFolder(version) is { } root ? new OperatorFiles(root).Find(name) : null;

    /// <summary>Null where there is no such update.</summary>
    private FileList? FindFileList(string version)
    {
        if (GetFolder(version) is not { } root || !Directory.Exists(root))
        {
            return null;
        }
        lock (_gate)
        {
            if (!_lists.TryGetValue(root, out var list) || Stopwatch.GetElapsedTime(list.Since) > s_cacheLifetime)
            {
                var text = SerializeFileList(ListFiles(root));
                _lists[root] = list = new(text, Digest(Encoding.UTF8.GetBytes(text)), Stopwatch.GetTimestamp());
            }
            return list;
        }
    }

    private IEnumerable<ListedFile> ListFiles(string root)
    {
        foreach (var file in new DirectoryInfo(root).EnumerateFiles("*", s_visible)
            // The game rejects empty responses.
            .Where(static file => file.Length > 0)
            .OrderBy(static file => file.FullName, StringComparer.Ordinal))
        {
            var key = (file.FullName, file.Length, file.LastWriteTimeUtc);
            if (!_digests.TryGetValue(key, out var digest))
            {
                _digests[key] = digest = Digest(File.ReadAllBytes(file.FullName));
            }
            yield return new(Path.GetRelativePath(root, file.FullName).Replace('\\', '/'), digest, file.Length);
        }
    }

    /// <summary>The folder of a new build may have only two numbers in its name, but games expect three.</summary>
    private static Version? ParseVersion(string name)
    {
        if (!Version.TryParse(name, out var parsed))
        {
            return null;
        }
        return parsed.Build < 0 ? new Version(parsed.Major, parsed.Minor, 0) : parsed;
    }

    private static string SerializeFileList(IEnumerable<ListedFile> files) => JsonSerializer.Serialize(new { files });

    private string? ReadDownloadPage() => _folder is not null && new OperatorFiles(_folder).ReadText("page.txt")?.Trim() is { } text
        && Uri.TryCreate(text, UriKind.Absolute, out var page) && page.Scheme is ("http" or "https") ? page.AbsoluteUri : null;

    private static string Digest(byte[] bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));

    private string? GetFolder(string version) =>
        _folder is not null && Version.TryParse(version, out var parsed) ? Path.Combine(_folder, parsed.ToString()) : null;
}
