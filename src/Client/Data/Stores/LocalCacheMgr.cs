namespace Client.Data;

/// <summary>Stores small texts of the player by a namespace and a key, each in a file of its own.</summary>
public static class LocalCacheMgr
{
    /// <summary>The player's layout of the controls, and values that scripts have stored. <see cref="SwitchAccount"/> doesn't delete them.</summary>
    private static readonly string[] s_permanentFolders = ["CacheMovementUI", "Chunk"];

    public const string ext = ".txt";

    public static string _Root => GetRoot();

    public static void Awake() => LocalStorageBase.Try(static () => Directory.CreateDirectory(GetRoot()));

    public static string GetRoot() => Path.Combine(Application.persistentDataPath, "LocalCache");

    /// <summary>Creates the folder of a namespace; false if that fails.</summary>
    public static bool CheckNameSpace(string ns) =>
        GetFilePath(ns, "") is { } file && LocalStorageBase.Try(() => Directory.CreateDirectory(Path.GetDirectoryName(file)!));

    /// <summary>False if the text couldn't be saved.</summary>
    public static bool SetString(string name_space, string name_space_sub, string content) =>
        GetFilePath(name_space, name_space_sub) is { } file && LocalStorageBase.Try(() => AtomicFile.Write(file, content));

    /// <summary>Empty when there is none.</summary>
    public static string GetString(string name_space, string name_space_sub)
    {
        var text = "";
        if (GetFilePath(name_space, name_space_sub) is { } file && File.Exists(file))
        {
            LocalStorageBase.Try(() => text = File.ReadAllText(file));
        }
        return text;
    }

    /// <summary>Deletes the previous account's texts. False if the root folder doesn't exist or something couldn't be deleted.</summary>
    public static bool SwitchAccount(string new_uuid) => Directory.Exists(GetRoot()) && LocalStorageBase.Try(static () =>
    {
        foreach (var folder in Directory.GetDirectories(GetRoot()).Where(static folder => !s_permanentFolders.Contains(Path.GetFileName(folder))))
        {
            Directory.Delete(folder, true);
        }
        Array.ForEach(Directory.GetFiles(GetRoot()), File.Delete);
    });

    /// <summary>Deletes everything but the permanent folders.</summary>
    public static void DeleteRootDirectory() => SwitchAccount("");

    private static string? GetFilePath(string name_space, string name_space_sub) => SafePath.Combine(GetRoot(), $"./{name_space}/{name_space_sub}{ext}");
}
