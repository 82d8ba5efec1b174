using System.IO.Compression;
using System.Security.Cryptography;

namespace Server;

/// <summary>
/// The plug-in that clients download: the operator's, in "www/plugin", or the one that came with the game. Any change in its folder makes a new
/// version.
/// </summary>
internal sealed class PluginPackage(ServerOptions options)
{
    /// <summary>The same for all files, so that archives of the same files are identical.</summary>
    private static readonly DateTimeOffset s_fixedTimestamp = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    private readonly Lock _gate = new();
    private string _state = "";
    private byte[]? _archive;

    /// <summary>Null without a plug-in.</summary>
    public byte[]? Archive
    {
        get
        {
            lock (_gate)
            {
                var files = Folder is { } folder
                    ? new DirectoryInfo(folder).EnumerateFiles("*", SearchOption.AllDirectories)
                        .OrderBy(static file => file.FullName, StringComparer.Ordinal).ToList()
                    : [];
                var state = string.Join('|', files.Select(static file => $"{file.FullName}:{file.Length}:{file.LastWriteTimeUtc.Ticks}"));
                if (state != _state)
                {
                    (_state, _archive) = (state, files.Count == 0 ? null : CreateArchive(Folder!, files));
                }
                return _archive;
            }
        }
    }

    private string? Folder => new[] { options.DataFolder is { } data ? Path.Combine(data, "www", "plugin") : null, options.PluginFolder }
        .FirstOrDefault(static folder => folder is not null && Directory.Exists(folder));

    /// <summary>The description that clients read; 32-bit and 64-bit ones get the same archive. Null without a plug-in.</summary>
    public object? Describe(string address)
    {
        if (Archive is not { } archive)
        {
            return null;
        }
        var digest = Convert.ToHexStringLower(MD5.HashData(archive));
        var package = new { url = $"{address}/upload/plugin/nimbra_lua.zip", md5 = digest };
        return new { nimbra_plugin = new { version = digest, resource = new { lua_32 = package, lua_64 = package } } };
    }

    private static byte[] CreateArchive(string folder, List<FileInfo> files)
    {
        using var packed = new MemoryStream();
        using (var archive = new ZipArchive(packed, ZipArchiveMode.Create, leaveOpen: true))
        {
            foreach (var file in files)
            {
                var entry = archive.CreateEntry(Path.GetRelativePath(folder, file.FullName).Replace('\\', '/'));
                entry.LastWriteTime = s_fixedTimestamp;
                using var target = entry.Open();
                using var source = file.OpenRead();
                source.CopyTo(target);
            }
        }
        return packed.ToArray();
    }
}
