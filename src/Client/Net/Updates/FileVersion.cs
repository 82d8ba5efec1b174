using System.Text.Json;

namespace Client.Net;

/// <summary>A file of a version, by its path below the patch folder.</summary>
public sealed record FileVersion(string file, string md5, int size);

/// <summary>The files of a version.</summary>
public sealed record FileVersionList(List<FileVersion> files)
{
    /// <summary>All together. Sums of sizes are whole numbers.</summary>
    private const long MostBytes = 1 << 30;

    private const string AnyFolder = "/files";

    /// <summary>
    /// Null for a text that is no list, one that is too much for any machine, and one with other than plain paths: they have to mean the same in
    /// each folder through which a file goes.
    /// </summary>
    public static FileVersionList? Parse(string? text)
    {
        try
        {
            var list = JsonSerializer.Deserialize<FileVersionList>(text ?? "");
            return list?.files?.TrueForAll(static entry => entry is { file: not null, md5: not null, size: >= 0 }
                && SafePath.Below(AnyFolder, entry.file) == $"{AnyFolder}/{entry.file}") == true && list.files.Sum(static entry => (long)entry.size) <= MostBytes
                ? list
                : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
