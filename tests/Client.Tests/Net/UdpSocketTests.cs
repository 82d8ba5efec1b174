/*
 * Tests the game's UDP socket against a plain UdpClient that plays the server on the loopback
 * address. One test sends datagrams with and without tokens and compares which ones come out of
 * the socket, and the other never answers a ping.
 */
using System.Net;
using System.Net.Sockets;
using Client.Net;
using Wire.Battle;

namespace Client.Tests.Net;

public sealed class UdpSocketTests
{
    /// <summary>Attackers can forge the server's address, and may send the first datagram. So datagrams may only report fighters' states, not events.</summary>
    [Fact]
    public void DatagramsWithoutTokenAreDroppedAfterOneWithToken()
    {
        using var server = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        // Both sides need the same key, 7, or the tokens wouldn't match.
        var (socket, authenticator) = (new UdpSocket(new(7)), new DatagramAuthenticator(7));
        socket.Startup("127.0.0.1", ((IPEndPoint)server.Client.LocalEndPoint!).Port);
        socket.AddSendMsg(BattleMessage.Pack(new UdpHello(1, 7)));
        IPEndPoint? client = null;
        // Receiving the greeting also fills in the client's address, which Send needs.
        Assert.True(authenticator.IsAcceptable(server.Receive(ref client), out var isAuthentic) && isAuthentic);

        // WeaponThrown and MatchOver are events and are dropped, MatchOver even with its token.
        // Status 1 has no token but arrives before any datagram with one, so it counts. Status 3
        // comes too late for that.
        Send(new WeaponThrown(), null);
        Send(new BotStatus(1, default), null);
        Send(new MatchOver(), authenticator);
        Send(new BotStatus(2, default), authenticator);
        Send(new BotStatus(3, default), null);
        Send(new BotStatus(4, default), authenticator);
        List<int> received = [];
        Assert.True(SpinWait.SpinUntil(
            () =>
            {
                if (socket.PickOneMsg() is { } message)
                {
                    Assert.True(BattleMessage.TryUnpack<BotStatus>(message, out var status));
                    received.Add(status.Id);
                }
                // Status 4 was sent last, so the earlier ones have had their chance by then.
                return received.Contains(4);
            }, TimeSpan.FromSeconds(60)));
        socket.Terminal();
        Assert.Equal([1, 2, 4], received);

        void Send<T>(T message, DatagramAuthenticator? writer)
        {
            var packed = BattleMessage.Pack(message);
            var frame = new byte[packed.Bytes.Length + 4];
            BattleFrameFormat.ForServer.Write(packed.Bytes, frame);
            writer?.WriteToken(frame);
            server.Send(frame, client);
        }
    }

    /// <summary>Players must see a bad connection while it is bad, not afterwards.</summary>
    [Fact]
    public void MissingReplyIncreasesPing()
    {
        using var server = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        var socket = new UdpSocket(new(7));
        socket.Startup("127.0.0.1", ((IPEndPoint)server.Client.LocalEndPoint!).Port);
        socket.SendPingMsg();
        // The server never replies, so only the time spent waiting can raise the ping above 0.
        Assert.True(SpinWait.SpinUntil(() => socket.Ping > 0, TimeSpan.FromSeconds(60)));
        socket.Terminal();
    }
}
