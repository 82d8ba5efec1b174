/// <summary>
/// Measures a message's way from the sender's fields to the receiver's, in time and in allocated
/// bytes. WriteAndRead does the whole trip in memory: it fills one stream, scrambles it, opens the
/// other on the result, unscrambles it and reads the fields in the order in which they were
/// written. Both streams are static and reused by each call, so creating them isn't measured.
/// </summary>
internal static class MessageBench
{
    private const int Iterations = 200_000;

    private static readonly MMStream s_sent = new();
    private static readonly MMStream s_received = new();

    [Bench("40-byte message: serialize, encrypt, decrypt, deserialize", 100, "ns")]
    private static double RoundTrip() => Measure.Nanoseconds(WriteAndRead);

    [Bench("40-byte message: allocation", 0, "bytes")]
    private static double RoundTripBytes() => Measure.Bytes(Iterations, WriteAndRead);

    private static void WriteAndRead()
    {
        s_sent.Open();
        s_sent.WriteByte(1);
        s_sent.WriteByte(12);
        s_sent.WriteInt16(3);
        s_sent.WriteInt32(7);
        s_sent.WriteInt64(123456789012);
        // Six floats bring the message to 40 bytes: 1 + 1 + 2 + 4 + 8 + 24.
        for (var i = 0; i < 6; i++)
        {
            s_sent.WriteFloat(i);
        }
        XOREncrypt.Encrypt(s_sent.buffer, s_sent.Length, 0);

        s_received.Open(s_sent.buffer, s_sent.Length);
        // As the server reads it: XOREncrypt.Decrypt is for messages from the server.
        XOREncrypt.Unscramble(s_received.buffer.AsSpan(0, s_received.Length), XOREncrypt.key_encode);
        var sum = s_received.ReadByte() + s_received.ReadByte() + s_received.ReadInt16() + s_received.ReadInt32() + s_received.ReadInt64();
        for (var i = 0; i < 6; i++)
        {
            sum += (long)s_received.ReadFloat();
        }
        // The last term is the sum of the floats, 0 + 1 + 2 + 3 + 4 + 5. The check also makes use
        // of the values that were read.
        if (sum != 1 + 12 + 3 + 7 + 123456789012 + 15)
        {
            throw new InvalidOperationException("The message has other values after the round trip.");
        }
    }
}
