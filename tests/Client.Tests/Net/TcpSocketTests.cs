using System.Net;
using System.Net.Sockets;
using Client.Net;
using Wire.Battle;

namespace Client.Tests.Net;

public sealed class TcpSocketTests
{
    /// <summary>Otherwise the others in the room would see somebody come and go.</summary>
    [Fact]
    public void CancelledConnectionSendsNothing()
    {
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        var socket = new TcpSocket();
        // So many that the first ones would be on their way before the last ones are queued.
        for (var i = 0; i < 100_000; i++)
        {
            socket.AddSendMsg(BattleMessage.Pack(new MatchOver()));
        }
        socket.Terminal();
        socket.Startup("127.0.0.1", ((IPEndPoint)server.LocalEndpoint).Port);
        using var connection = server.AcceptSocket();
        Assert.Equal(0, connection.Receive(new byte[1]));
    }
}
