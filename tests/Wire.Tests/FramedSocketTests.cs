/*
 * Runs FramedSocket over real loopback connections and checks framing, closing reasons, size
 * limits and progress counting. ConnectPair or the test itself connects to the listener and
 * accepts the other end, and RecordEvents turns what that end receives, and why it closes, into
 * lines of text. The tests then take these lines in order with NextEvent.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Wire.Tests;

public sealed class FramedSocketTests : IDisposable
{
    /// <summary>
    /// Port 0 lets the system choose a free port. xUnit creates an instance for each test case, so
    /// listener and events aren't shared.
    /// </summary>
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly BlockingCollection<string> _events = [];

    public FramedSocketTests() => _listener.Start();

    public void Dispose() => _listener.Dispose();

    [Fact]
    public async Task PayloadsArriveCompleteAndInOrder()
    {
        var (player, server) = await ConnectPair();
        for (var i = 0; i < 100; i++)
        {
            // Payload i has its number in the second byte and a length of i * 19 + 2, up to 1883
            // bytes, so a lost, merged or reordered payload changes the text of an event.
            Assert.True(player.Send([1, (byte)i, .. new byte[i * 19]]));
        }
        for (var i = 0; i < 100; i++)
        {
            Assert.Equal($"{i} {i * 19 + 2}", NextEvent());
        }
        server.Close("enough");
        Assert.Equal("enough", NextEvent());
    }

    /// <summary>
    /// The length is a little-endian int in front of the body: A0 0F 00 00 is 4000 and four FF
    /// bytes are -1. The last case has a valid length of 1, but a body that can't be decoded.
    /// </summary>
    [Theory]
    [InlineData(new byte[] { 0xA0, 0x0F, 0, 0 }, "invalid frame length")]
    [InlineData(new byte[] { 0xFF, 0xFF, 0xFF, 0xFF }, "invalid frame length")]
    [InlineData(new byte[] { 1, 0, 0, 0, 0 }, "frame can't be decoded")]
    public async Task InvalidFrameClosesConnection(byte[] bytes, string reason)
    {
        // Connect returns a plain socket, which lets the test send bytes without framing.
        using var peer = await FramedSocket.Connect((IPEndPoint)_listener.LocalEndpoint, TimeSpan.FromSeconds(60));
        RecordEvents(new FramedSocket(await _listener.AcceptSocketAsync(), BattleFrameFormat.ForServer));
        await peer.SendAsync(bytes);
        Assert.Equal(reason, NextEvent());
    }

    [Fact]
    public async Task ResetByPeerCountsAsClosedByPeer()
    {
        var peer = await FramedSocket.Connect((IPEndPoint)_listener.LocalEndpoint, TimeSpan.FromSeconds(60));
        var server = RecordEvents(new FramedSocket(await _listener.AcceptSocketAsync(), BattleFrameFormat.ForServer));
        server.Send([1, 0]);
        // Disposing a socket that still holds unread data makes TCP reset the connection instead
        // of ending it normally, so the data has to arrive first.
        Assert.True(SpinWait.SpinUntil(() => peer.Available > 0, TimeSpan.FromSeconds(60)));
        peer.Dispose();
        Assert.Equal("connection closed by peer", NextEvent());
    }

    [Fact]
    public async Task OversizedMessageDoesntCloseConnection()
    {
        var (player, _) = await ConnectPair();
        // The limit is inclusive and counts the two leading bytes. One byte more makes Send return
        // false, and the next message must still get through.
        Assert.True(player.Send([1, 0, .. new byte[BattleFrameFormat.MaxMessageLength - 2]]));
        Assert.False(player.Send(new byte[BattleFrameFormat.MaxMessageLength + 1]));
        Assert.True(player.Send([1, 5]));
        Assert.Equal($"0 {BattleFrameFormat.MaxMessageLength}", NextEvent());
        Assert.Equal("5 2", NextEvent());
    }

    [Fact]
    public async Task SentBytesShowProgressOfSlowPeer()
    {
        using var peer = await FramedSocket.Connect((IPEndPoint)_listener.LocalEndpoint, TimeSpan.FromSeconds(60));
        // A small receive buffer keeps most of the data waiting on the server's side.
        peer.ReceiveBufferSize = 64 * 1024;
        // The 8000 messages come to about 8 MB, which has to fit into the 16 MB allowed to be
        // pending.
        var server = RecordEvents(new FramedSocket(await _listener.AcceptSocketAsync(), BattleFrameFormat.ForServer, maxPendingBytes: 16 << 20));
        for (var i = 0; i < 8000; i++)
        {
            server.Send([1, 0, .. new byte[1000]]);
        }
        var bytes = new byte[1000];
        for (var i = 0; i < 10; i++)
        {
            var sentBefore = server.SentBytes;
            // Ten rounds read about 2 MB in all, so there is still a backlog in the last round and
            // SentBytes can grow in each.
            for (var read = 0; read < 200_000;)
            {
                read += await peer.ReceiveAsync(bytes);
            }
            Assert.True(SpinWait.SpinUntil(() => server.SentBytes > sentBefore, TimeSpan.FromSeconds(10)));
        }
    }

    [Fact]
    public async Task PluginBodyOfMaxLengthArrives()
    {
        var format = new PluginFrameFormat(PluginFrameFormat.DefaultKey) { SendsEncrypted = false };
        // A body of maximum length must fit into the sender's pending bytes, hence the raised
        // limit.
        var (plugin, _) = await ConnectPair(format, format, 2 * PluginFrameFormat.MaxBodyLength);
        Assert.True(plugin.Send(new byte[PluginFrameFormat.MaxBodyLength]));
        Assert.Equal($"0 {PluginFrameFormat.MaxBodyLength}", NextEvent());

        // The limit applies to the compressed size.
        format.SendsCompressed = true;
        // Zeros compress to far less than the limit, so a body one byte above it is still accepted
        // and arrives at full length.
        var packed = format.Encode(new byte[PluginFrameFormat.MaxBodyLength + 1]);
        Assert.True(plugin.SendFrame(packed, packed.Length));
        Assert.Equal($"0 {PluginFrameFormat.MaxBodyLength + 1}", NextEvent());
    }

    private Task<(FramedSocket Player, FramedSocket Server)> ConnectPair() => ConnectPair(BattleFrameFormat.ForClient, BattleFrameFormat.ForServer);

    private async Task<(FramedSocket Player, FramedSocket Server)> ConnectPair(FrameFormat player, FrameFormat server, int maxPendingBytes = 256 * 1024)
    {
        // The connection is established by the listener's backlog, so connecting can finish before
        // the accept below.
        var sender = new FramedSocket(await FramedSocket.Connect((IPEndPoint)_listener.LocalEndpoint, TimeSpan.FromSeconds(60)), player, maxPendingBytes);
        sender.Start();
        return (sender, RecordEvents(new FramedSocket(await _listener.AcceptSocketAsync(), server)));
    }

    /// <summary>
    /// Handlers are attached before Start, or early events could be missed. Payloads need at least
    /// two bytes, because the second one is recorded.
    /// </summary>
    private FramedSocket RecordEvents(FramedSocket socket)
    {
        socket.Received += (_, payload) => _events.Add($"{payload.Bytes[1]} {payload.Length}");
        socket.Closed += (_, reason) => _events.Add(reason);
        socket.Start();
        return socket;
    }

    /// <summary>
    /// A timeout becomes a line of its own, so the caller's comparison fails instead of hanging.
    /// </summary>
    private string NextEvent() => _events.TryTake(out var line, TimeSpan.FromSeconds(60)) ? line : "nothing came";
}
