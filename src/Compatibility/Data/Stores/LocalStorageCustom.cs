using Client.Core;

namespace Client.Data;

/// <summary>Stores that scripts create by name.</summary>
public sealed class LocalStorageCustom : LocalStorage<LocalStorageCustom>
{
    /// <summary>The prefix of the folders of named stores.</summary>
    public const string LuaPreName = "Custom_";

    /// <summary>The named stores, by name.</summary>
    private static readonly Dictionary<string, LocalStorageCustom> _list = [];

    /// <summary>The name of the folder, which can't be a path.</summary>
    public string RootName
    {
        get;
        set => field = value.Length > 0 && !value.AsSpan().ContainsAny('/', '\\', '\0') && value is not ("." or "..")
            ? value
            : throw new ArgumentException($"Invalid store name: \"{value}\"", nameof(value));
    } = "CustomDefault";

    private static DirectoryInfo[] NamedFolders => new DirectoryInfo(GetCacheRootDirectory()).GetDirectories(LuaPreName + "*");

    public override string GetRoot() => RootName;

    /// <summary>In megabytes.</summary>
    public override int GetMaxTotalFileSize() => 100;

    public static LocalStorageCustom Create(string root) => new() { RootName = LuaPreName + root };

    /// <summary>The store with this name, created on first use.</summary>
    public static LocalStorageCustom GetLocalStorage(string root_name) =>
        _list.TryGetValue(root_name, out var known) ? known : _list[root_name] = Create(root_name);

    /// <summary>Registers the stores that earlier runs have left, and no others.</summary>
    public static void CreateWithExistDirs()
    {
        _list.Clear();
        foreach (var folder in NamedFolders)
        {
            GetLocalStorage(folder.Name[LuaPreName.Length..]);
        }
    }

    /// <summary>Deletes all named stores.</summary>
    public static void DeleteAll1()
    {
        foreach (var folder in NamedFolders)
        {
            Try(() => folder.Delete(true));
        }
        _list.Clear();
    }

    /// <summary>Does nothing: a named store is only trimmed to its limits when a script requests it.</summary>
    public static void CheckAll()
    {
    }

    /// <summary>The bytes of the files directly in the cache folder; those in stores don't count.</summary>
    public static long GetTotalSize() => UtilsExtras.GetDirectorySize(GetCacheRootDirectory());
}
