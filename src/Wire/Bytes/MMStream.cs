using System.Buffers.Binary;
using System.Runtime.InteropServices;
using System.Text;

namespace Wire;

/// <summary>
/// The little-endian bytes of a battle message: either written from empty, or read from received bytes.
/// A disposed stream can be opened again, so that its owner may keep it for the next message.
/// </summary>
public sealed unsafe class MMStream : IDisposable
{
    public const int DefaultBufferSize = 128;

    /// <summary>The most bytes of one write, and the length beyond which a stream no longer grows.</summary>
    public const int MAX_WRITE_BYTES = 20480;

    /// <summary>A single item of this many bytes or more is not read.</summary>
    public const int MAX_READ_BYTES = 20480;

    private static readonly UTF8Encoding s_utf8 = new(false);

    /// <summary>Long enough for nearly every message; kept for the next one.</summary>
    private byte[]? _initialBuffer;
    private byte[]? _buffer;
    private bool _ownsBuffer;
    private int? _readEnd;

    /// <summary>An empty stream to write.</summary>
    public MMStream() => Open();

    /// <summary>Reads the first <paramref name="len"/> bytes in place.</summary>
    public MMStream(byte[] bytes, int len, bool ownsBuffer = false) => Open(bytes, len, ownsBuffer);

    /// <summary>Reads <paramref name="len"/> bytes from the offset on, in place; the length stays 0.</summary>
    public MMStream(byte[] bytes, int len, int offset)
    {
        _buffer = bytes;
        this.offset = read_pos = Math.Clamp(offset, 0, bytes.Length);
        _readEnd = this.offset + Math.Clamp(len, 0, bytes.Length - this.offset);
    }

    /// <summary>The storage. The written bytes are its first <see cref="length"/> bytes.</summary>
    public byte[] buffer => _buffer ?? [];

    /// <summary>The number of bytes written, or of the bytes to read.</summary>
    public int length { get; private set; }

    /// <summary>The index of the next byte to read.</summary>
    public int read_pos { get; private set; }

    /// <summary>Where <see cref="ResetReader"/> returns to.</summary>
    public int offset { get; private set; }

    public int Length => length;

    /// <summary>The bytes written so far.</summary>
    public ReadOnlySpan<byte> Written => _buffer.AsSpan(0, length);

    // A received buffer may be longer than its message: then old bytes follow the end.
    private int UnreadLength => (_readEnd ?? length) - read_pos;

    /// <summary>Starts over as an empty stream to write.</summary>
    public void Open()
    {
        Dispose();
        _buffer = _initialBuffer ??= new byte[DefaultBufferSize];
    }

    /// <summary>
    /// Starts over as a stream that reads the first <paramref name="len"/> bytes in place. A buffer that the stream
    /// is to own goes to the pool when the stream is disposed.
    /// </summary>
    public void Open(byte[] bytes, int len, bool ownsBuffer = false)
    {
        Dispose();
        _buffer = bytes;
        _ownsBuffer = ownsBuffer;
        length = Math.Clamp(len, 0, bytes.Length);
    }

    /// <summary>Gives the buffer back to the pool if the stream owns it.</summary>
    public void Dispose()
    {
        if (_buffer is null)
        {
            return;
        }
        if (_ownsBuffer)
        {
            MemoryPool.Recycle(ref _buffer);
        }
        _buffer = null;
        _ownsBuffer = false;
        _readEnd = null;
        length = read_pos = offset = 0;
    }

    public void WriteByte(byte value) => Write(value);

    public void WriteBool(bool value) => Write(value ? (byte)1 : (byte)0);

    public void WriteInt16(short value) => Write(value);

    public void WriteInt32(int value) => Write(value);

    public void WriteInt64(long value) => Write(value);

    public void WriteFloat(float value) => Write(value);

    public void WriteDouble(double value) => Write(value);

    public void WriteBytes(byte[] data) => WriteBytes(data, data.Length);

    /// <summary>Appends the first bytes of the data; more than <see cref="MAX_WRITE_BYTES"/> are refused.</summary>
    public void WriteBytes(byte[] data, int size)
    {
        if (size <= MAX_WRITE_BYTES)
        {
            data.AsSpan(0, size).CopyTo(Append(size));
        }
    }

    public void WriteBytesWithHead(byte[] data) => WriteBytesWithHead(data, data.Length);

    /// <summary>Appends the count and then the bytes.</summary>
    public void WriteBytesWithHead(byte[] data, int size)
    {
        if (size > MAX_WRITE_BYTES)
        {
            return;
        }
        var source = data.AsSpan(0, size);
        var target = Append(4 + size);
        BinaryPrimitives.WriteInt32LittleEndian(target, size);
        source.CopyTo(target[4..]);
    }

    /// <summary>Appends the count of the UTF-8 bytes and their terminating zero, the bytes, and the zero.</summary>
    public void WriteString(string? text)
    {
        var size = s_utf8.GetByteCount(text ?? "");
        if (size > MAX_WRITE_BYTES)
        {
            return;
        }
        var target = Append(4 + size + 1);
        BinaryPrimitives.WriteInt32LittleEndian(target, size + 1);
        s_utf8.GetBytes(text, target[4..]);
        target[^1] = 0;
    }

    /// <summary>Counts bytes as written that the caller has put directly into the buffer.</summary>
    public void WriteDone(int use_size)
    {
        if (use_size < 0 || use_size > buffer.Length - length)
        {
            throw new ArgumentOutOfRangeException(nameof(use_size));
        }
        length += use_size;
    }

    public bool Readable(int size) => size <= UnreadLength;

    /// <summary>The next number; false and 0 when too few bytes are left.</summary>
    internal bool TryRead<T>(out T value) where T : unmanaged
    {
        var isAvailable = sizeof(T) <= UnreadLength;
        value = default;
        if (isAvailable)
        {
            value = MemoryMarshal.Read<T>(_buffer.AsSpan(read_pos));
            read_pos += sizeof(T);
        }
        return isAvailable;
    }

    public byte ReadByte() => Read<byte>();

    /// <summary>True only for the byte 1.</summary>
    public bool ReadBool() => ReadByte() == 1;

    public short ReadInt16() => Read<short>();

    public int ReadInt32() => Read<int>();

    public long ReadInt64() => Read<long>();

    public float ReadFloat() => Read<float>();

    public double ReadDouble() => Read<double>();

    /// <summary>The next bytes as a new array; null when fewer are left or the size is too large.</summary>
    public byte[]? ReadBytes(int size) => TryTakeItem(size, out var bytes) ? bytes.ToArray() : null;

    /// <summary>Bytes that were written with their count.</summary>
    public byte[]? ReadBytes() => Readable(4) ? ReadBytes(ReadInt32()) : null;

    /// <summary>A text without its terminating zero; empty when it is incomplete.</summary>
    public string ReadString() => TryReadString(out var text) ? text : "";

    /// <summary>False when the text is incomplete.</summary>
    public bool TryReadString(out string text)
    {
        text = "";
        if (!Readable(4) || !TryTakeItem(ReadInt32(), out var bytes))
        {
            return false;
        }
        text = s_utf8.GetString(bytes is [.., 0] ? bytes[..^1] : bytes);
        return true;
    }

    public void Skip(int size) => TryTake(size, out _);

    public void SkipString() => SkipBytes();

    public void SkipBytes()
    {
        if (Readable(4))
        {
            Skip(ReadInt32());
        }
    }

    public void ResetReader() => read_pos = offset;

    private T Read<T>() where T : unmanaged => TryRead<T>(out var value) ? value : default;

    private void Write<T>(T value) where T : unmanaged
    {
        if (_buffer is null || length > MAX_WRITE_BYTES || sizeof(T) > _buffer.Length - length)
        {
            Grow(sizeof(T));
        }
        MemoryMarshal.Write(_buffer.AsSpan(length), value);
        length += sizeof(T);
    }

    private bool TryTakeItem(int size, out ReadOnlySpan<byte> bytes)
    {
        bytes = default;
        return size < MAX_READ_BYTES && TryTake(size, out bytes);
    }

    private bool TryTake(int size, out ReadOnlySpan<byte> bytes)
    {
        if (size < 0 || size > UnreadLength)
        {
            bytes = default;
            return false;
        }
        bytes = new ReadOnlySpan<byte>(_buffer, read_pos, size);
        read_pos += size;
        return true;
    }

    private Span<byte> Append(int size)
    {
        if (length > MAX_WRITE_BYTES || size > buffer.Length - length)
        {
            Grow(size);
        }
        var target = new Span<byte>(_buffer, length, size);
        length += size;
        return target;
    }

    private void Grow(int size)
    {
        ObjectDisposedException.ThrowIf(_buffer == null, this);
        if (length > MAX_WRITE_BYTES)
        {
            // "CheckSize" stands for this method; the text stays as it is.
            WireLog.Error("MMStream.CheckSize size error size=" + size + "  length=" + length);
            if (size > _buffer.Length - length)
            {
                throw new InvalidOperationException("The stream is full.");
            }
            return;
        }

        var old = _buffer;
        _buffer = MemoryPool.Alloc(old.Length + Math.Max(DefaultBufferSize, size))!;
        old.AsSpan(0, length).CopyTo(_buffer);
        if (_ownsBuffer)
        {
            MemoryPool.Recycle(ref old!);
        }
        _ownsBuffer = true;
    }
}
