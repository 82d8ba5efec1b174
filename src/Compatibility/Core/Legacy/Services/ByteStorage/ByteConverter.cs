using Client.Core;
using Google.Protobuf;

namespace ViviZoz.Service.ByteStorage;

/// <summary>Like <see cref="BytesConverter"/>, but also converts messages to and from a region of a <see cref="ByteBlock"/>.</summary>
public static class ByteConverter
{
    public static byte[] ProtoBufToBytes<T>(T t) where T : IMessage => BytesConverter.ProtoBufToBytes(t);

    public static T BytesToProtoBuf<T>(byte[] bytes, int offset, int size) where T : IMessage<T>, new() =>
        BytesConverter.BytesToProtoBuf<T>(bytes, offset, size);

    /// <summary>Throws if the message is longer than <paramref name="size"/>; the region then stays open for writing.</summary>
    public static bool ProtoBufToByteArray<T>(T t, IByteArray output, int size) where T : IMessage
    {
        var length = t.CalculateSize();
        ArgumentOutOfRangeException.ThrowIfGreaterThan(length, size);
        t.WriteTo(output.Buffer.AsSpan(output.Offset, length));
        output.SetSize(length);
        output.Submit();
        return true;
    }

    public static T ByteArrayToProtoBuf<T>(IByteArray bytes, int offset, int size) where T : IMessage<T>, new() =>
        BytesConverter.BytesToProtoBuf<T>(bytes.Buffer, bytes.Offset + offset, size);
}
