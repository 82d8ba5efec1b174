using System.Buffers.Binary;

namespace Server;

/// <summary>
/// The file in which SQLite saves the old state of pages before it changes them. If the computer crashes meanwhile, the next start writes them back to the
/// file that has the database's name by then, which would ruin an older copy that the operator has put there.
/// </summary>
internal static class SqliteJournal
{
    private const int HeaderSize = 28;
    private const int SectorSizeOffset = 20;
    private const int PageSizeOffset = 24;

    /// <summary>Where the first page of a database has its change counter. Every change increments it, so this page is in each journal.</summary>
    private const int ChangeCounterOffset = 24;
    private const int ChangeCounterEnd = ChangeCounterOffset + sizeof(uint);

    /// <summary>Deletes a journal that belongs to another state of the database. Call it before the database is opened.</summary>
    public static void DeleteMismatched(string database)
    {
        var journal = database + "-journal";
        if (!File.Exists(database) || !File.Exists(journal))
        {
            return;
        }
        var changes = ReadChangeCounter(database);
        if (ReadJournaledChangeCounter(journal) is { } journaled && changes != journaled && changes != journaled + 1
            // If the counter has changed since, another program is writing right now.
            && changes == ReadChangeCounter(database))
        {
            File.Delete(journal);
        }
    }

    private static uint? ReadJournaledChangeCounter(string journal)
    {
        using var file = File.OpenRead(journal);
        Span<byte> header = stackalloc byte[HeaderSize];
        if (file.ReadAtLeast(header, HeaderSize, false) < HeaderSize)
        {
            return null;
        }
        // Each page is preceded by its number and followed by a checksum.
        var step = sizeof(uint) + (long)BinaryPrimitives.ReadUInt32BigEndian(header[PageSizeOffset..]) + sizeof(uint);
        Span<byte> page = stackalloc byte[sizeof(uint) + ChangeCounterEnd];
        for (long at = BinaryPrimitives.ReadUInt32BigEndian(header[SectorSizeOffset..]); at > 0 && at + step <= file.Length; at += step)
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

    private static uint ReadChangeCounter(string database)
    {
        using var file = File.OpenRead(database);
        Span<byte> start = stackalloc byte[ChangeCounterEnd];
        return file.ReadAtLeast(start, ChangeCounterEnd, false) < ChangeCounterEnd ? 0 : BinaryPrimitives.ReadUInt32BigEndian(start[ChangeCounterOffset..]);
    }
}
