/*
 * Checks the framing of RPC packages: known bytes, key derivation, compression, key changes and
 * damaged input. Encode and Decode do what a sender and a receiver would: a four-byte header gives
 * the body's length and a compression flag, and the body follows.
 */
using Google.Protobuf;

namespace Wire.Tests;

public sealed class RpcFramesTests
{
    [Fact]
    public void EncodingHasKnownBytes()
    {
        // The key text is static, so it is set before ForClient creates the frames and restored in
        // the finally block.
        var kept = RpcFrames.DefaultKeyText;
        RpcFrames.DefaultKeyText = "abcdefghijklmnopqrstuv";
        try
        {
            var package = new RpcPackage
            {
                Request = new() { Id = 2, Service = "map", Method = "map_info_public", Content = new Protocol { Type = 1, Json = "uuid:7," }.ToByteString() },
            };
            // The header 00002c00 means 44 body bytes (0x2c), uncompressed.
            Assert.Equal("00002c00cb7edad23ace3091381e18e6d429afe2830cfd8181385ed35924434cdb79345ababe0cb6791d22c8545690a6",
                Convert.ToHexStringLower(Encode(RpcFrames.ForClient(), package.ToByteArray())));
        }
        finally
        {
            RpcFrames.DefaultKeyText = kept;
        }
        // A text of 16 characters gives a key, while 15 give null.
        Assert.Equal("61636567696b6d6f719ac3c5c7c9cb66", Convert.ToHexStringLower(RpcFrames.DeriveKey("0123456789abcdef")!));
        Assert.Null(RpcFrames.DeriveKey("0123456789abcde"));
    }

    /// <summary>
    /// Payloads up to 1024 bytes stay uncompressed, and from 1025 on the flag is 1.
    /// </summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(1024, 0)]
    [InlineData(1025, 1)]
    [InlineData(RpcFrames.LengthLimit - 1, 1)]
    public void FramesRoundTripBeforeAndAfterKeyChange(int length, byte compressionFlag)
    {
        var (client, server) = (RpcFrames.ForClient(), RpcFrames.ForServer());
        var payload = new byte[length];
        payload[^1] = 7;
        var old = Encode(client, payload);
        Assert.Equal(compressionFlag, old[3]);
        // The server accepts the old key until the first frame with the new one arrives. After
        // that, the old frame is refused.
        server.SetNextReceiveKey("0123456789abcdef");
        Assert.Equal(payload, Decode(server, old));
        Assert.True(client.SetSendKey("0123456789abcdef"));
        Assert.Equal(payload, Decode(server, Encode(client, payload)));
        Assert.Null(Decode(server, old));
    }

    [Fact]
    public void CorruptFramesNeverThrow()
    {
        var random = new Random(1);
        // The fixed seed repeats the same damage in each run. Results are ignored, since only an
        // exception counts as failure.
        for (var i = 0; i < 5000; i++)
        {
            var frame = Encode(RpcFrames.ForClient(), new byte[random.Next(1, 3000)]);
            for (var n = random.Next(1, 4); n > 0; n--)
            {
                frame[random.Next(frame.Length)] = (byte)random.Next(256);
            }
            Decode(RpcFrames.ForServer(), frame);
        }
        // A body that claims to be compressed but isn't.
        var mislabeled = Encode(RpcFrames.ForClient(), new byte[1000]);
        // 1000 bytes are below the compression threshold, so the flag was 0.
        mislabeled[3] = 1;
        Decode(RpcFrames.ForServer(), mislabeled);
    }

    private static byte[] Encode(RpcFrames frames, byte[] payload)
    {
        var frame = new byte[frames.GetMaxFrameLength(payload.Length)];
        // The maximum length is only an upper bound, so the frame is cut to what Write returns.
        return frame[..frames.Write(payload, frame)];
    }

    private static byte[]? Decode(RpcFrames frames, byte[] frame)
    {
        var length = frames.GetBodyLength(frame);
        // Damage to the header can give a negative length or one beyond the data.
        if (length < 0 || length > frame.Length - 4)
        {
            return null;
        }
        var body = new Payload(frame[4..], length);
        return frames.TryDecode(frame.AsSpan(0, 4), ref body) ? body.Span.ToArray() : null;
    }
}
