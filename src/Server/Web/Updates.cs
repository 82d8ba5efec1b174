using System.Diagnostics;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Server;

/// <summary>
/// New versions of the game's files. There are none until the operator makes a folder in "updates", named like the version, with what has changed:
/// "Content/lua/..." and so on. Files can only bring a new third number. For the others players need a new program, and hear of it only when the
/// operator names the page that has it, in "updates/page.txt".
/// </summary>
internal sealed class Updates(string? folder)
{
    /// <summary>Not what file managers and editors hide there: nobody could fetch it.</summary>
    private static readonly EnumerationOptions s_visible = new() { RecurseSubdirectories = true };

    private const int MostNoted = 200;

    /// <summary>An update comes whole, by its new name. Should somebody change it there all the same, games get that a little later.</summary>
    private static readonly TimeSpan s_timeToTrust = TimeSpan.FromMinutes(1);

    private readonly string? _folder = folder is null ? null : Path.Combine(folder, "updates");
    private readonly Dictionary<(string Path, long Size, DateTime Changed), string> _digests = [];

    /// <summary>By their folders. Looking through one takes a while, and every game asks again and again.</summary>
    private readonly Dictionary<string, FileList> _lists = [];
    private readonly Lock _gate = new();

    /// <summary>Whose game the log has already, and which update.</summary>
    private readonly HashSet<(long, string)> _leftBehind = [];

    /// <summary>The names travel.</summary>
    public sealed record VersionRecord(string Version, string MD5, int FileSize, string Url, string RollBackUrl, string FileVersionListMD5, string CDN);

    private sealed record FileList(string Text, string Digest, long Since);

    private sealed record ListedFile(string file, string md5, long size);

    /// <summary>The newest version there is; for players who have it, or when there is none, their own.</summary>
    public VersionRecord RecordFor(string version, string address)
    {
        var page = FindPage();
        var newest = _folder is not null && Directory.Exists(_folder) && Version.TryParse(version, out var own)
            ? new DirectoryInfo(_folder).EnumerateDirectories()
                .Select(static entry => VersionOf(entry.Name))
                .Where(known => known > own && (page is not null || (known.Major, known.Minor) == (own.Major, own.Minor)))
                .Max()
            : null;
        return newest is not null
            ? new(newest.ToString(), "0", 1, page ?? address + "/", "", Find(newest.ToString())?.Digest ?? "0", address)
            : new(version, "0", 1, address + "/", "", "0", address);
    }

    public string ListOf(string version) => Find(version)?.Text ?? Write([]);

    /// <summary>A player's game says at each login that it goes without an update. The operator has to hear it once. On any thread.</summary>
    /// <param name="name">The version and the digest of its list. What isn't here is just a stranger's text.</param>
    public void NoteLeftBehind(long player, string? name)
    {
        if (name?.Split('-') is not [var version, var digest] || Find(version)?.Digest != digest)
        {
            return;
        }
        lock (_gate)
        {
            if (_leftBehind.Count == MostNoted || !_leftBehind.Add((player, name)))
            {
                return;
            }
        }
        WireLog.Info($"The game of player {player} has ended badly with the update {version}. It goes without it, and tries again some starts later.");
    }

    public string? FileOf(string version, string name) => FolderOf(version) is { } root ? new OperatorFiles(root).Find(name) : null;

    /// <summary>Null where there is no such update.</summary>
    private FileList? Find(string version)
    {
        if (FolderOf(version) is not { } root || !Directory.Exists(root))
        {
            return null;
        }
        lock (_gate)
        {
            if (!_lists.TryGetValue(root, out var list) || Stopwatch.GetElapsedTime(list.Since) > s_timeToTrust)
            {
                var text = Write(Read(root));
                _lists[root] = list = new(text, Digest(Encoding.UTF8.GetBytes(text)), Stopwatch.GetTimestamp());
            }
            return list;
        }
    }

    private IEnumerable<ListedFile> Read(string root)
    {
        foreach (var file in new DirectoryInfo(root).EnumerateFiles("*", s_visible)
            // The game takes no empty answers.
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

    /// <summary>Two numbers are enough to name a new program, but games don't understand them.</summary>
    private static Version? VersionOf(string name) =>
        !Version.TryParse(name, out var known) ? null : known.Build < 0 ? new Version(known.Major, known.Minor, 0) : known;

    private static string Write(IEnumerable<ListedFile> files) => JsonSerializer.Serialize(new { files });

    private string? FindPage() => _folder is not null && new OperatorFiles(_folder).ReadText("page.txt")?.Trim() is { } text
        && Uri.TryCreate(text, UriKind.Absolute, out var page) && page.Scheme is ("http" or "https") ? page.AbsoluteUri : null;

    private static string Digest(byte[] bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));

    private string? FolderOf(string version) => _folder is not null && Version.TryParse(version, out var known) ? Path.Combine(_folder, known.ToString()) : null;
}
