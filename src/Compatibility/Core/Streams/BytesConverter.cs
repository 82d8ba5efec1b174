using Google.Protobuf;

namespace Client.Core;

/// <summary>Converts protocol-buffer messages to and from bytes. Invalid bytes throw an exception.</summary>
public static class BytesConverter
{
    public static byte[] ProtoBufToBytes<T>(T message) where T : IMessage => message.ToByteArray();

    public static T BytesToProtoBuf<T>(byte[] bytes, int offset, int size) where T : IMessage<T>, new() =>
        new MessageParser<T>(static () => new T()).ParseFrom(bytes, offset, size);
}
