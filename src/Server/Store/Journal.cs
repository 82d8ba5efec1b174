using System.Buffers.Binary;

namespace Server;

/// <summary>
/// The file in which SQLite notes the old state of what it is about to change. If the machine goes out meanwhile, the next start writes that back, to
/// whatever has the database's name by then. An older copy that somebody has put there would be ruined by it.
/// </summary>
internal static class Journal
{
    private const int HeaderSize = 28;
    private const int SectorSizeAt = 20;
    private const int PageSizeAt = 24;

    /// <summary>In the first page of each database. Every change counts, so each notes this page, too.</summary>
    private const int ChangesAt = 24;
    private const int ChangesEnd = ChangesAt + sizeof(uint);

    /// <summary>Removes one that was written for another state of the database than what lies there. Before it is opened.</summary>
    public static void DropForeign(string database)
    {
        var journal = database + "-journal";
        if (!File.Exists(database) || !File.Exists(journal))
        {
            return;
        }
        var changes = ReadChanges(database);
        if (ChangesNoted(journal) is { } noted && changes != noted && changes != noted + 1
            // Else another program is writing just now.
            && changes == ReadChanges(database))
        {
            File.Delete(journal);
        }
    }

    private static uint? ChangesNoted(string journal)
    {
        using var file = File.OpenRead(journal);
        Span<byte> header = stackalloc byte[HeaderSize];
        if (file.ReadAtLeast(header, HeaderSize, false) < HeaderSize)
        {
            return null;
        }
        // Each page stands between its number and a checksum.
        var step = sizeof(uint) + (long)BinaryPrimitives.ReadUInt32BigEndian(header[PageSizeAt..]) + sizeof(uint);
        Span<byte> page = stackalloc byte[sizeof(uint) + ChangesEnd];
        for (long at = BinaryPrimitives.ReadUInt32BigEndian(header[SectorSizeAt..]); at > 0 && at + step <= file.Length; at += step)
        {
            file.Position = at;
            file.ReadExactly(page);
            if (BinaryPrimitives.ReadUInt32BigEndian(page) == 1)
            {
                return BinaryPrimitives.ReadUInt32BigEndian(page[^sizeof(uint)..]);
            }
        }
        return null;
    }

    private static uint ReadChanges(string database)
    {
        using var file = File.OpenRead(database);
        Span<byte> start = stackalloc byte[ChangesEnd];
        return file.ReadAtLeast(start, ChangesEnd, false) < ChangesEnd ? 0 : BinaryPrimitives.ReadUInt32BigEndian(start[ChangesAt..]);
    }
}
