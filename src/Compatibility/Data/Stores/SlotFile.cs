using System.Buffers.Binary;
using System.Text;

namespace Client.Data;

/// <summary>
/// A small file of numbered values, which can be changed in place: a header has the type and position of each slot, and a written slot keeps its type, so
/// that the slots behind it never move.
/// </summary>
/// <param name="name">The name in log messages, which call the file a chunk.</param>
public sealed class SlotFile(string path, string name)
{
    public const int SlotCount = HeaderSize / RecordSize;

    private const int HeaderSize = 1024;
    private const int RecordSize = 5;
    private const int MaxTextLength = 1024;

    private enum Kind : byte
    {
        None = 0,
        Bool = 1,
        Int = 2,
        Float = 3,
        String = 4,
    }

    public void Write(int slot, bool value) => Write(slot, Kind.Bool, [value ? (byte)1 : (byte)0]);

    public void Write(int slot, int value)
    {
        Span<byte> bytes = stackalloc byte[sizeof(int)];
        BinaryPrimitives.WriteInt32LittleEndian(bytes, value);
        Write(slot, Kind.Int, bytes);
    }

    public void Write(int slot, float value)
    {
        Span<byte> bytes = stackalloc byte[sizeof(float)];
        BinaryPrimitives.WriteSingleLittleEndian(bytes, value);
        Write(slot, Kind.Float, bytes);
    }

    public void Write(int slot, string? value)
    {
        Span<byte> bytes = stackalloc byte[MaxTextLength];
        bytes.Clear();
        if (value is null || !Encoding.UTF8.TryGetBytes(value, bytes, out _))
        {
            Debug.LogError($"string buffer length is more then io buffer length. max length = {MaxTextLength}");
            return;
        }
        Write(slot, Kind.String, bytes);
    }

    // A slot that isn't written, or holds another kind, reads as false, 0 or the empty text.

    public bool ReadBool(int slot) => Read(slot, Kind.Bool) is [1];

    public int ReadInt(int slot) => Read(slot, Kind.Int) is { } bytes ? BinaryPrimitives.ReadInt32LittleEndian(bytes) : 0;

    public float ReadFloat(int slot) => Read(slot, Kind.Float) is { } bytes ? BinaryPrimitives.ReadSingleLittleEndian(bytes) : 0;

    public string ReadString(int slot) => Read(slot, Kind.String) is { } bytes ? Encoding.UTF8.GetString(bytes).TrimEnd('\0') : "";

    private static int GetSize(Kind kind) => kind switch
    {
        Kind.Bool => 1,
        Kind.Int or Kind.Float => 4,
        Kind.String => MaxTextLength,
        _ => 0,
    };

    private void Write(int slot, Kind kind, ReadOnlySpan<byte> value)
    {
        if (slot is < 0 or >= SlotCount)
        {
            Debug.LogError($"chunk [{name}] write local key={slot} is out of range ");
            return;
        }
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using var file = new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite);
        var (storedKind, offset) = GetRecord(file, slot);
        // A slot can only be written after the one before it, from which its offset follows.
        var (kindBefore, offsetBefore) = slot == 0 ? (Kind.None, HeaderSize) : GetRecord(file, slot - 1);
        if (storedKind != Kind.None && storedKind != kind || slot > 0 && kindBefore == Kind.None)
        {
            Debug.LogError($"chunk [{name}] key={slot} current write type is not match last write type");
            return;
        }
        offset = storedKind != Kind.None ? offset : offsetBefore + GetSize(kindBefore);
        file.Position = offset;
        file.Write(value);
        // The header entry is written last, so that a slot never exists without its value.
        Span<byte> record = stackalloc byte[RecordSize];
        record[0] = (byte)kind;
        BinaryPrimitives.WriteInt32LittleEndian(record[1..], offset);
        file.Position = slot * RecordSize;
        file.Write(record);
    }

    private byte[]? Read(int slot, Kind kind)
    {
        if (slot is < 0 or >= SlotCount || !File.Exists(path))
        {
            return null;
        }
        using var file = File.OpenRead(path);
        var (storedKind, offset) = GetRecord(file, slot);
        var value = new byte[GetSize(kind)];
        file.Position = Math.Max(0, offset);
        return storedKind == kind && file.ReadAtLeast(value, value.Length, false) == value.Length ? value : null;
    }

    private static (Kind Kind, int Offset) GetRecord(FileStream file, int slot)
    {
        Span<byte> record = stackalloc byte[RecordSize];
        record.Clear();
        file.Position = slot * RecordSize;
        _ = file.ReadAtLeast(record, RecordSize, false);
        return ((Kind)record[0], BinaryPrimitives.ReadInt32LittleEndian(record[1..]));
    }
}
