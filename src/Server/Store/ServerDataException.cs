using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Server;

/// <summary>The server's data can't be used, and stays as it is. The message is for the operator.</summary>
/// <param name="messageFormat">The message; {0} stands for the file.</param>
public class ServerDataException(string messageFormat, string file = "", Exception? inner = null) : Exception(messageFormat.Replace("{0}", file), inner)
{
    private const long MinFreeBytes = 1 << 20;

    public string MessageFormat => messageFormat;

    public string File => file;

    internal static ServerDataException Create(string file, Exception e)
    {
        var code = (e as SqliteException)?.SqliteErrorCode;
        return new ServerDataException(
            code is raw.SQLITE_CORRUPT or raw.SQLITE_NOTADB ? "The server's file {0} is damaged. Restore a backup of its folder, or move it away to start over."
            : code is raw.SQLITE_BUSY or raw.SQLITE_LOCKED ? "Another program is using the server's file {0}."
            : code is raw.SQLITE_FULL || HasNoSpace(file) ? "There is no space left on the disk for the server's file {0}."
            : "The server's file {0} can't be written.", file, e);
    }

    /// <summary>A full disk also causes errors with other codes.</summary>
    private static bool HasNoSpace(string file)
    {
        try
        {
            return new DriveInfo(Path.GetDirectoryName(Path.GetFullPath(file))!).AvailableFreeSpace < MinFreeBytes;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return false;
        }
    }
}

/// <summary>The data was written by a newer version of the game.</summary>
public sealed class NewerDataException(string file = "") : ServerDataException(
    "The server's file {0} comes from a newer version of the game. Start that one, or move the file's folder away to start over.", file);
