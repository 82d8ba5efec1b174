using System.Net;
using System.Net.Sockets;
using Client.Net;
using Wire.Battle;

namespace Client.Tests.Net;

public sealed class UdpSocketTests
{
    /// <summary>Attackers can forge the server's address on their datagrams, or be the first to send one.</summary>
    [Fact]
    public void OnlyServerDatagramsAreAccepted()
    {
        using var server = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        var (line, authenticator) = (new UdpSocket(new(7)), new DatagramAuthenticator(7));
        line.Startup("127.0.0.1", ((IPEndPoint)server.Client.LocalEndPoint!).Port);
        line.AddSendMsg(BattleMessage.Pack(new UdpHello(1, 7)));
        IPEndPoint? game = null;
        Assert.True(authenticator.Verify(server.Receive(ref game), out var isSure) && isSure);

        Say(new WeaponThrown(), null);
        Say(new BotStatus(1, default), null);
        Say(new RoundOver(), authenticator);
        Say(new BotStatus(2, default), authenticator);
        Say(new BotStatus(3, default), null);
        Say(new BotStatus(4, default), authenticator);
        List<int> received = [];
        Assert.True(SpinWait.SpinUntil(
            () =>
            {
                if (line.PickOneMsg() is { } message)
                {
                    Assert.True(BattleMessage.TryUnpack<BotStatus>(message, out var status));
                    received.Add(status.Id);
                }
                return received.Contains(4);
            }, TimeSpan.FromSeconds(60)));
        line.Terminal();
        Assert.Equal([1, 2, 4], received);

        void Say<T>(T message, DatagramAuthenticator? with)
        {
            var packed = BattleMessage.Pack(message);
            var frame = new byte[packed.Bytes.Length + 4];
            BattleFrames.ForServer.Write(packed.Bytes, frame);
            with?.Sign(frame);
            server.Send(frame, game);
        }
    }

    /// <summary>Players must see a bad connection while it is bad, not afterwards.</summary>
    [Fact]
    public void MissingReplyIncreasesPing()
    {
        using var server = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        var line = new UdpSocket(new(7));
        line.Startup("127.0.0.1", ((IPEndPoint)server.Client.LocalEndPoint!).Port);
        line.SendPingMsg();
        Assert.True(SpinWait.SpinUntil(() => line.Ping > 0, TimeSpan.FromSeconds(60)));
        line.Terminal();
    }
}
