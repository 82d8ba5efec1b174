using System.Numerics;

namespace Wire;

/// <summary>One battle message: a short header, then its fields. Written once and sent, or received and read once from front to back.</summary>
public sealed class MsgStream : IDisposable
{
    private const byte Format = 1;

    /// <summary>Short floats are sent as hundredths.</summary>
    private const double Hundredths = 100.0;

    private readonly MMStream _bytes = new([], 0);

    /// <summary>The bytes, or null once disposed.</summary>
    public MMStream? stream { get; set; }

    /// <summary><see cref="Type"/> as a number, for scripts.</summary>
    public int mType { get; set; } = (int)MsgType.NONE;

    /// <summary><see cref="CustomType"/> as a number.</summary>
    public int mcType { get; private set; } = (int)CustomMsgType.none;

    /// <summary>Received with a custom type.</summary>
    public bool IsCustomCmd { get; set; }

    public MsgType Type => (MsgType)mType;

    public CustomMsgType CustomType => (CustomMsgType)mcType;

    /// <summary>The message itself, under a name that scripts use.</summary>
    public MsgStream MsgDataObject => this;

    /// <summary>A field was missing or invalid, so the whole message can't be trusted.</summary>
    public bool IsBroken { get; private set; }

    public int Int => ReadValue<int>();

    public byte Byte => ReadValue<byte>();

    public short Short => ReadValue<short>();

    public bool Bool => Byte == 1;

    public long Long => ReadValue<long>();

    public float Float => CheckFinite(ReadValue<float>());

    public double Double => ReadValue<double>();

    public string String
    {
        get
        {
            var text = "";
            IsBroken |= stream is null || !stream.TryReadString(out text);
            return text;
        }
    }

    public float ShortFloat => Short / 100f;

    /// <summary>Levels are flat, so x isn't sent.</summary>
    public Vector3 ShortVector3 => new(0, ShortFloat, ShortFloat);

    public Vector3 Vector3 => new(0, Float, Float);

    public Vector3 Position => Vector3;

    public NetPosition NetPosition => CheckLimit(Vector3, Wire.NetPosition.MaxComponent);

    public NetForce NetForce => CheckLimit(Vector3, Wire.NetForce.MaxComponent);

    public NetDirection NetDirection => CheckLimit(Vector3, Wire.NetDirection.MaxComponent);

    /// <summary>Needs no check: its range is within the limits.</summary>
    public NetDirection ShortNetDirection => ShortVector3;

    /// <summary>A number that is checked against <see cref="ValueLimits.MaxNumber"/>.</summary>
    public float LimitedFloat
    {
        get
        {
            var value = Float;
            IsBroken |= !(Math.Abs(value) <= ValueLimits.MaxNumber);
            return value;
        }
    }

    public PlainText PlainText => String;

    public Quaternion Quaternion => new(Float, Float, Float, Float);

    public Quaternion Rotation => Quaternion;

    /// <summary>Nothing is left to read.</summary>
    public bool IsAtEnd => stream is null || !stream.Readable(1);

    /// <summary>All bytes of the message, header included.</summary>
    public ReadOnlySpan<byte> Bytes => stream is null ? default : stream.Written;

    public static MsgStream Create(MsgType type, CustomMsgType custom = CustomMsgType.none)
    {
        var message = MsgStreamPool.Alloc();
        message._bytes.Open();
        message.Begin(type);
        message.WriteByte(Format).WriteByte((byte)type);
        return type == MsgType.CUSTOM_CMD ? message.WriteByte((byte)custom) : message;
    }

    public static MsgStream Create(MsgTypeGameLogic type) => Create(MsgType.CUSTOM_CMD, CustomMsgType._game_logic_root_).WriteInt16((short)type);

    /// <summary>Wraps received bytes without copying them. If the message owns the buffer, both go back to their pools together.</summary>
    public static MsgStream Create(byte[] bytes, int len, bool ownsBuffer = false)
    {
        var message = MsgStreamPool.Alloc();
        message._bytes.Open(bytes, len, ownsBuffer);
        message.Begin(MsgType.NONE);
        message._bytes.ReadByte();
        message.mType = message._bytes.ReadByte();
        if (message.IsCustomCmd = message.Type == MsgType.CUSTOM_CMD)
        {
            message.mcType = message._bytes.ReadByte();
        }
        return message;
    }

    public static MsgStream Create(CustomMsgObject obj)
    {
        var message = MsgStreamPool.Alloc();
        message._bytes.Open();
        message.Begin(MsgType.NONE);
        message.WriteByte(Format);
        obj.Encode(message);
        obj.CustomEncode(message);
        return message;
    }

    public T Decode<T>() where T : CustomMsgObject, new()
    {
        var result = new T();
        result.Decode(this);
        result.CustomDecode(this);
        return result;
    }

    public MsgStream Write(int value) => WriteInt32(value);

    public MsgStream Write(byte value) => WriteByte(value);

    public MsgStream Write(short value) => WriteInt16(value);

    public MsgStream Write(bool value) => WriteBool(value);

    public MsgStream Write(long value) => WriteInt64(value);

    public MsgStream Write(float value) => WriteFloat(value);

    public MsgStream Write(double value) => WriteDouble(value);

    public MsgStream Write(string? value)
    {
        StreamOrThrow.WriteString(value);
        return this;
    }

    public MsgStream Write(Vector3 value) => WriteVector3(value.X, value.Y, value.Z);

    public MsgStream Write(NetPosition value) => Write(value.Value);

    public MsgStream Write(NetForce value) => Write(value.Value);

    public MsgStream Write(NetDirection value) => Write(value.Value);

    public MsgStream Write(PlainText value) => Write(value.Value);

    public MsgStream Write(Quaternion value) => WriteQuaternion(value.X, value.Y, value.Z, value.W);

    /// <summary>Values of other types aren't supported.</summary>
    public MsgStream Write(object value) => throw new NotSupportedException("you can not write data whic was none-suprot");

    public MsgStream WriteInt32(int value)
    {
        StreamOrThrow.WriteInt32(value);
        return this;
    }

    public MsgStream WriteByte(byte value)
    {
        StreamOrThrow.WriteByte(value);
        return this;
    }

    public MsgStream WriteInt16(short value)
    {
        StreamOrThrow.WriteInt16(value);
        return this;
    }

    public MsgStream WriteBool(bool value)
    {
        StreamOrThrow.WriteBool(value);
        return this;
    }

    public MsgStream WriteInt64(long value)
    {
        StreamOrThrow.WriteInt64(value);
        return this;
    }

    public MsgStream WriteFloat(float value)
    {
        StreamOrThrow.WriteFloat(value);
        return this;
    }

    public MsgStream WriteDouble(double value)
    {
        StreamOrThrow.WriteDouble(value);
        return this;
    }

    public MsgStream WriteVector3(float x, float y, float z) => WriteFloat(y).WriteFloat(z);

    public MsgStream WriteQuaternion(float x, float y, float z, float w) => WriteFloat(x).WriteFloat(y).WriteFloat(z).WriteFloat(w);

    /// <summary>Keeps two decimals. The range is -327 to 327; larger numbers overflow.</summary>
    public MsgStream WriteShortFloat(float v) => WriteInt16(unchecked((short)(int)(v * Hundredths)));

    public MsgStream WriteShortVector3(Vector3 v) => WriteShortFloat(v.Y).WriteShortFloat(v.Z);

    public MsgStream WriteShortNetDirection(NetDirection netDirection) => WriteShortVector3(netDirection.Value);

    public MsgStream WriteShortQuaternion(Quaternion q) => WriteShortFloat(q.X).WriteShortFloat(q.Y).WriteShortFloat(q.Z).WriteShortFloat(q.W);

    public void Skip(int n) => stream?.Skip(n);

    /// <summary>Returns the buffer to its pool if the message owns it; may be called repeatedly.</summary>
    public void Dispose()
    {
        _bytes.Dispose();
        stream = null;
    }

    private MMStream StreamOrThrow => stream ?? throw new ObjectDisposedException(nameof(MsgStream));

    private void Begin(MsgType type)
    {
        (stream, mType, mcType) = (_bytes, (int)type, (int)CustomMsgType.none);
        (IsCustomCmd, IsBroken) = (false, false);
    }

    private T ReadValue<T>() where T : unmanaged
    {
        if (stream is not null && stream.TryRead<T>(out var value))
        {
            return value;
        }
        IsBroken = true;
        return default;
    }

    private Vector3 CheckLimit(Vector3 value, float max)
    {
        IsBroken |= !ValueLimits.IsWithin(value, max);
        return value;
    }

    private float CheckFinite(float value)
    {
        if (!float.IsFinite(value))
        {
            IsBroken = true;
        }
        return value;
    }
}
