/*
 * Maps a group name to a file and hands each typed read or write to a new SlotFile on it. Setters
 * go through Write, which also remembers the operation for FlushChunk, and getters go through
 * Read. SlotFile sets the rules for callers: positions run from 0 to 203, must first be filled in
 * ascending order, and keep the type of their first value.
 */
namespace Client.Data;

/// <summary>Stores numbered values for scripts, in a file for each group. Every change is written to the disk immediately.</summary>
public sealed class PlayerLocalKV
{
    /// <summary>
    /// One operation shared by all groups, so a write to one group replaces that of another.
    /// </summary>
    private static Action? s_lastWrite;

    public static string GetRoot()
    {
        // Runs on every access, reads included, so the folder is created again after DeleteAll.
        var root = Path.Combine(LocalCacheMgr.GetRoot(), "Chunk");
        LocalStorageBase.Try(() => Directory.CreateDirectory(root));
        return root;
    }

    public static void SetBool(string ns, int ns_pos, bool value) => Write(ns, file => file.Write(ns_pos, value));

    public static void SetInt(string ns, int ns_pos, int value) => Write(ns, file => file.Write(ns_pos, value));

    public static void SetFloat(string ns, int ns_pos, float value) => Write(ns, file => file.Write(ns_pos, value));

    public static void SetString(string ns, int ns_pos, string? value) => Write(ns, file => file.Write(ns_pos, value));

    public static bool GetBool(string ns, int ns_pos) => Read(ns, file => file.ReadBool(ns_pos));

    public static int GetInt(string ns, int ns_pos) => Read(ns, file => file.ReadInt(ns_pos));

    public static float GetFloat(string ns, int ns_pos) => Read(ns, file => file.ReadFloat(ns_pos));

    /// <summary>
    /// Read gives null when the group name yields no path; callers get an empty text instead.
    /// </summary>
    public static string GetString(string ns, int ns_pos) => Read(ns, file => file.ReadString(ns_pos)) ?? "";

    /// <summary>Writes the last value again.</summary>
    public static void FlushChunk() => s_lastWrite?.Invoke();

    public static void Delete(string ns)
    {
        if (GetPath(ns) is { } path)
        {
            LocalStorageBase.Try(() => File.Delete(path));
        }
    }

    public static void DeleteAll() => LocalStorageBase.Try(static () => Directory.Delete(GetRoot(), true));

    /// <summary>Forgets the value that <see cref="FlushChunk"/> would write again. Stored values stay.</summary>
    public static void Clear() => s_lastWrite = null;

    private static string? GetPath(string ns) => SafePath.Combine(GetRoot(), ns);

    private static void Write(string ns, Action<SlotFile> write)
    {
        if (GetPath(ns) is { } path)
        {
            // The closure keeps the path, group and value, so that FlushChunk can repeat the write
            // without arguments.
            s_lastWrite = () => LocalStorageBase.Try(() => write(new SlotFile(path, ns)));
            FlushChunk();
        }
    }

    private static T? Read<T>(string ns, Func<SlotFile, T> read)
    {
        // Stays the result if there is no path: false, 0 or null, depending on the type.
        var value = default(T);
        if (GetPath(ns) is { } path)
        {
            LocalStorageBase.Try(() => value = read(new SlotFile(path, ns)));
        }
        return value;
    }
}
