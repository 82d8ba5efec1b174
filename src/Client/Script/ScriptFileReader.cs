using System.Text;

namespace Client.Script;

/// <summary>
/// Reads scripts for the Lua state: from the plain files below "lua" during development, from encrypted bundles in a packaged build. It outlives
/// the state.
/// </summary>
public sealed class ScriptFileReader : IDisposable
{
    private static ScriptFileReader? _instance;

    /// <summary>Content paths in which "?" stands for the script's name.</summary>
    private readonly List<string> _searchPaths = ["lua/?.lua"];
    private readonly Dictionary<string, ScriptBundle> _bundles = [];

    public static ScriptFileReader Instance => _instance ??= new ScriptFileReader();

    /// <summary>Whether scripts are read from bundles, which is so once there is one.</summary>
    public bool beZip => _bundles.Count > 0;

    /// <summary>The content folder of the bundles.</summary>
    public static string GetOSDir() => "lua";

    /// <summary>Registers a bundle, in place of an earlier one of this name.</summary>
    public void AddSearchBundle(string name, ScriptBundle bundle)
    {
        _bundles.Remove(name, out var replaced);
        replaced?.Dispose();
        _bundles[name] = bundle;
    }

    /// <summary>Forgets all bundles, without releasing them.</summary>
    public void ClearSearchBundle() => _bundles.Clear();

    /// <summary>False if the path was already registered.</summary>
    public bool AddSearchPath(string path, bool front = false)
    {
        if (_searchPaths.Contains(path))
        {
            return false;
        }
        _searchPaths.Insert(front ? 0 : _searchPaths.Count, path);
        return true;
    }

    public bool RemoveSearchPath(string path) => _searchPaths.Remove(path);

    /// <summary>The content of a script, or null.</summary>
    public byte[]? ReadFile(string fileName)
    {
        if (beZip)
        {
            return ReadZipFile(fileName);
        }
        return FindFile(fileName) is { Length: > 0 } file ? ContentFiles.ReadBytes(file) : null;
    }

    public byte[]? ReadZipFile(string fileName)
    {
        var asset = ScriptAsset.FromPath(fileName);
        return _bundles.GetValueOrDefault(asset.Bundle)?.Read(asset.Name, key: LuaScriptLoader.ABC);
    }

    /// <summary>The content path of a plain script; null if there is none, empty for an empty name. Names never lead out of the content.</summary>
    public string? FindFile(string fileName) =>
        fileName.Length == 0 ? "" : _searchPaths.Select(path => path.Replace("?", RemoveExtension(fileName))).FirstOrDefault(ContentFiles.Exists);

    /// <summary>Lists the searched places, for the error message.</summary>
    public string FindFileError(string fileName)
    {
        if (Path.IsPathRooted(fileName))
        {
            return fileName;
        }
        var name = RemoveExtension(fileName);
        var text = new StringBuilder();
        if (!beZip)
        {
            _searchPaths.ForEach(path => text.Append("\n\tno file '").Append(path.Replace("?", name)).Append('\''));
            return text.ToString();
        }
        var slash = name.LastIndexOf('/');
        return slash > 0
            ? $"\n\tno file '{name[(slash + 1)..]}.lua' in lua_{name[..slash].Replace('/', '_')}.ab"
            : $"\n\tno file '{name}.lua' in lua.ab";
    }

    /// <summary>Releases the bundles. The next use creates a new reader.</summary>
    public void Dispose()
    {
        foreach (var bundle in _bundles.Values)
        {
            bundle.Dispose();
        }
        _bundles.Clear();
        if (ReferenceEquals(_instance, this))
        {
            _instance = null;
        }
    }

    private static string RemoveExtension(string name) => name.EndsWith(".lua", StringComparison.Ordinal) ? name[..^4] : name;
}
