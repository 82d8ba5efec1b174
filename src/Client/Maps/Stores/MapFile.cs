using Client.Data;

namespace Client.Maps;

/// <summary>
/// A map file with its previous version, which is read if the file is missing or damaged. Reading and writing may happen on any
/// thread.
/// </summary>
public sealed class MapFile(string path)
{
    private string PreviousPath => path + ".earlier";

    public string Path => path;

    public bool Exists => File.Exists(path) || File.Exists(PreviousPath);

    /// <summary>False while the disk or another program prevents reading: then nobody can tell whether the map is damaged.</summary>
    public bool IsReadable => LocalStorageBase.Try(() =>
    {
        foreach (var file in new[] { path, PreviousPath }.Where(File.Exists))
        {
            File.ReadAllBytes(file);
        }
    });

    /// <summary>False if it can't be written; the file keeps its content then.</summary>
    public bool Write(string json) => LocalStorageBase.Try(() =>
    {
        // A damaged file must not replace the good previous version.
        if (ReadMap(path) is { } before && before != json)
        {
            AtomicFile.Write(PreviousPath, before);
        }
        AtomicFile.Write(path, json);
    });

    /// <summary>The newest version that is a readable map; null if there is none.</summary>
    public string? Read() => Read(out _);

    /// <param name="isPrevious">Whether the newest version is missing or damaged, so that the previous one was tried instead.</param>
    public string? Read(out bool isPrevious)
    {
        var json = ReadMap(path);
        isPrevious = json is null;
        return json ?? ReadMap(PreviousPath);
    }

    public bool Delete() => LocalStorageBase.Try(() =>
    {
        File.Delete(path);
        File.Delete(PreviousPath);
    });

    private static string? ReadMap(string file)
    {
        string? json = null;
        LocalStorageBase.Try(() => json = File.Exists(file) ? File.ReadAllText(file) : null);
        try
        {
            return Serializable.Map.IsMapJson(json) && Serializable.Map.FromJson(json) is not null ? json : null;
        }
        catch (FormatException)
        {
            return null;
        }
    }
}
