/*
 * Turns each accepted socket into a framed connection whose payloads are JSON requests, answered
 * with one JSON reply each. The ConnectionListener calls Accept, which routes received payloads
 * through a rate limiter to HandleRequest. The reply repeats the request's Id, so a plug-in can
 * match it to its question.
 */
using System.Net.Sockets;
using System.Text;

namespace Server;

/// <summary>Answers the requests that plug-ins send over their own connection: greetings, and the operator's news.</summary>
internal sealed class PluginListener : IDisposable
{
    private const int MaxRequestBytes = 64 * 1024;

    private readonly OperatorFiles _files;
    private readonly TimeProvider _clock;
    private readonly ConnectionListener _listener;

    private sealed record PluginRequest(long Id, string? Call);

    public PluginListener(ServerOptions options, ServerQuotas quotas)
    {
        _clock = options.Clock;
        _files = new OperatorFiles(options.DataFolder is { } folder ? Path.Combine(folder, "www", "text") : null);
        _listener = new ConnectionListener(options, options.PluginPort, quotas.PluginConnections, Accept);
    }

    public int Port => _listener.Port;

    public void Dispose() => _listener.Dispose();

    private (FramedSocket Connection, Func<bool> IsLoggedIn) Accept(Socket socket)
    {
        var format = new PluginFrameFormat(PluginFrameFormat.DefaultKey, MaxRequestBytes) { RepliesInReceivedFormat = true };
        var connection = new FramedSocket(socket, format);
        // Each connection has its own limiter: about 5 requests a second, with up to 20 at once. A
        // request beyond that is dropped without a reply, and the connection stays open.
        var limiter = new RateLimiter(5, 20, _clock);
        connection.Received += (_, payload) =>
        {
            if (limiter.TryTake())
            {
                HandleRequest(connection, Encoding.UTF8.GetString(payload.Span));
            }
        };
        // Plug-ins have no accounts.
        return (connection, static () => false);
    }

    private void HandleRequest(FramedSocket connection, string text)
    {
        if (GatewayJson.Read<PluginRequest>(text) is not { } pluginRequest)
        {
            connection.Close("invalid request");
            return;
        }
        // An unknown or missing call gives null and so Ok = false. Missing news becomes an empty
        // text instead, so that Ok stays true.
        var reply = pluginRequest.Call switch
        {
            "hello" => "Hello!",
            "news" => _files.ReadText("news.txt") ?? "",
            _ => null,
        };
        connection.Send(Encoding.UTF8.GetBytes(GatewayJson.Write(new { pluginRequest.Id, Ok = reply is not null, Text = reply })));
    }
}
