using System.Text.Json;

namespace Client.Net;

/// <summary>A file of a version, by its path below the patch folder.</summary>
public sealed record FileVersion(string file, string md5, int size);

/// <summary>The files of a version.</summary>
public sealed record FileVersionList(List<FileVersion> files)
{
    /// <summary>Null for a text that is no list, or one that names files outside the patch folder.</summary>
    public static FileVersionList? Parse(string? text)
    {
        try
        {
            var list = JsonSerializer.Deserialize<FileVersionList>(text ?? "");
            return list?.files?.TrueForAll(static entry => entry is { file: not null, md5: not null, size: >= 0 }
                && SafePath.Below(PatchFolder.Path, entry.file) is not null) == true
                ? list
                : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
