/*
 * Checks that NetworkErrors.IsNetworkError recognises what HttpClient throws when a server resets
 * each connection after accepting it, 300 times over because timing varies.
 */
using System.Net;
using System.Net.Sockets;

namespace Wire.Tests;

public sealed class NetworkErrorsTests
{
    [Fact]
    public async Task ImmediateDisconnectIsNetworkError()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        _ = Task.Run(() =>
        {
            while (true)
            {
                using var caller = listener.AcceptSocket();
                // Lingering for zero seconds turns the close into a reset.
                caller.LingerState = new(true, 0);
            }
        });
        using var web = new HttpClient(new SocketsHttpHandler { UseProxy = false });
        for (var i = 0; i < 300; i++)
        {
            Assert.True(NetworkErrors.IsNetworkError(await Assert.ThrowsAnyAsync<Exception>(() => web.GetStringAsync($"http://{listener.LocalEndpoint}/"))));
        }
    }
}
