using System.Text.Json;

namespace Client.Net;

/// <summary>One file of an update (not a version of a file), by its path below the update's folder.</summary>
public sealed record FileVersion(string file, string md5, int size);

/// <summary>All files of an update.</summary>
public sealed record FileVersionList(List<FileVersion> files)
{
    /// <summary>The limit for all files together: sums of sizes have to fit into an int.</summary>
    private const long MaxTotalBytes = 1 << 30;

    private const string AnyFolder = "/files";

    /// <summary>
    /// Null for invalid JSON, for files that are too large together, and for paths that aren't plain: a file passes through several folders, and
    /// its path has to mean the same in each.
    /// </summary>
    public static FileVersionList? Parse(string? text)
    {
        try
        {
            var list = JsonSerializer.Deserialize<FileVersionList>(text ?? "");
            return list?.files?.TrueForAll(static entry => entry is { file: not null, md5: not null, size: >= 0 }
                && SafePath.Combine(AnyFolder, entry.file) == $"{AnyFolder}/{entry.file}") == true
                    && list.files.Sum(static entry => (long)entry.size) <= MaxTotalBytes
                ? list
                : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
