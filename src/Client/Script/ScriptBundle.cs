using System.IO.Compression;

namespace Client.Script;

/// <summary>The encrypted scripts of one folder, for a packaged build: an archive whose entries are called "Name.lua.bytes".</summary>
public sealed class ScriptBundle(byte[] file) : IDisposable
{
    private readonly ZipArchive _archive = new(new MemoryStream(file));

    /// <summary>The content of a script, or null when the bundle has none of that name or the key is wrong.</summary>
    public byte[]? Read(string asset, ReadOnlySpan<byte> key)
    {
        if (_archive.GetEntry(asset) is not { } entry)
        {
            return null;
        }
        using var content = entry.Open();
        using var bytes = new MemoryStream();
        content.CopyTo(bytes);
        return XXTEA.Decrypt(bytes.GetBuffer().AsSpan(0, (int)bytes.Length), key);
    }

    public void Dispose() => _archive.Dispose();

    /// <summary>Creates the bundles for a packaged build from a folder of plain scripts.</summary>
    public static void CreateBundles(string scripts, string target, ReadOnlySpan<byte> key)
    {
        Directory.CreateDirectory(target);
        foreach (var bundle in Directory.EnumerateFiles(scripts, "*.lua", SearchOption.AllDirectories)
            .GroupBy(file => ScriptAsset.FromPath(Path.GetRelativePath(scripts, file).Replace('\\', '/')).Bundle))
        {
            using var archive = new ZipArchive(File.Create(Path.Combine(target, bundle.Key + ".ab")), ZipArchiveMode.Create);
            foreach (var file in bundle.Order(StringComparer.Ordinal))
            {
                using var entry = archive.CreateEntry(ScriptAsset.FromPath(Path.GetFileName(file)).Name).Open();
                entry.Write(XXTEA.Encrypt(File.ReadAllBytes(file), key));
            }
        }
    }
}
