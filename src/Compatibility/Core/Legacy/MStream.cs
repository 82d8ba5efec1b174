namespace Client.Core.Legacy;

/// <summary>The older form of a battle message: a header byte, the type, then values in the order of writing.</summary>
public sealed class MStream : IDisposable
{
    private const byte Header = 1;
    private const byte CustomCommand = 7;
    private const int MaxMessageLength = 3999;

    private readonly MemoryStream _stream;
    private readonly BinaryWriter? _writer;
    private readonly BinaryReader? _reader;

    /// <summary>A message to write.</summary>
    public MStream(byte type)
    {
        _stream = new MemoryStream(1000);
        _writer = new BinaryWriter(_stream);
        _writer.Write(Header);
        _writer.Write(type);
        Type = type;
        if (type == CustomCommand)
        {
            // Such messages need a second type byte, which this class doesn't write.
            Debug.LogError(" can not************************ ");
        }
    }

    /// <summary>A message to read.</summary>
    public MStream(byte[] bytes)
    {
        _stream = new MemoryStream(bytes);
        _reader = new BinaryReader(_stream);
        _reader.ReadByte();
        Type = _reader.ReadByte();
    }

    public byte Type { get; }

    /// <summary>Whether unread values are left.</summary>
    public bool Readable => _stream.Position < _stream.Length;

    public byte Byte => Reader.ReadByte();

    public bool Bool => Reader.ReadBoolean();

    public int Int => Reader.ReadInt32();

    public long Long => Reader.ReadInt64();

    public float Float => Reader.ReadSingle();

    public string String => Reader.ReadString();

    public Quaternion Quaternion => new(Float, Float, Float, Float);

    /// <summary>Levels are flat, so only y and z are sent.</summary>
    public Vector3 Vector3 => new(0, Float, Float);

    private BinaryWriter Writer => _writer ?? throw new InvalidOperationException("The message is read-only.");

    private BinaryReader Reader => _reader ?? throw new InvalidOperationException("The message is write-only.");

    public MStream Write(float value) => WriteWith(() => Writer.Write(value));

    public MStream Write(int value) => WriteWith(() => Writer.Write(value));

    public MStream Write(long value) => WriteWith(() => Writer.Write(value));

    public MStream Write(byte value) => WriteWith(() => Writer.Write(value));

    public MStream Write(bool value) => WriteWith(() => Writer.Write(value));

    public MStream Write(string value) => WriteWith(() => Writer.Write(value));

    public MStream Write(Quaternion value) => Write(value.x).Write(value.y).Write(value.z).Write(value.w);

    public MStream Write(Vector3 value) => Write(value.y).Write(value.z);

    /// <summary>The length of the other stream and its bytes.</summary>
    public MStream Write(MMStream value) => Write(value.Length).WriteWith(() => Writer.Write(value.Written));

    public byte[] GetBytes() => _stream.ToArray();

    /// <summary>The bytes of a message that is short enough to be sent; else null.</summary>
    public byte[]? ToArray()
    {
        if (_stream.Length <= MaxMessageLength)
        {
            return _stream.ToArray();
        }
        // There is no Msg.cs: this message is too long.
        Debug.LogError("Msg.cs invalid buffer length");
        return null;
    }

    /// <summary>Closes the message: nothing more can be written or read.</summary>
    public void Release() => _stream.Dispose();

    public void Dispose() => Release();

    private MStream WriteWith(Action write)
    {
        write();
        return this;
    }
}
