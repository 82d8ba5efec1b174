/*
 * Runs Kestrel on one TCP port and passes its requests to a single handler. Listen puts
 * WebConnections in front of the HTTP layer, so connections are counted before any request is
 * read. For each request Kestrel calls CreateContext and then ProcessRequestAsync, which marks the
 * connection as busy, waits for the request quota and runs the handler.
 */
using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Options;

namespace Server;

/// <summary>Kestrel without the rest of its framework, which would delay the start of the game.</summary>
internal sealed class WebServer : IHttpApplication<HttpContext>, IDisposable
{
    /// <summary>
    /// Applies unless a handler raises it for its own request before reading the body, as
    /// VoiceMail.HandleUpload does.
    /// </summary>
    private const int MaxBodyBytes = 16 * 1024;
    private static readonly TimeSpan s_headerTimeout = TimeSpan.FromSeconds(10);

    private static readonly TimeSpan s_retryInterval = TimeSpan.FromMilliseconds(50);

    private readonly Func<HttpContext, Task> _handler;
    private readonly Quota _requestQuota;
    private readonly WebConnections _connections;
    private readonly KestrelServer _server;

    public WebServer(ServerOptions options, ServerQuotas quotas, Func<HttpContext, Task> handler)
    {
        (_handler, _requestQuota, _connections) = (handler, quotas.WebRequests, new(quotas.WebConnections, options.Clock));
        // The fields have to be set before this, since requests can arrive as soon as Listen has
        // started Kestrel.
        _server = Ports.Open(options, Ports.Tcp, options.WebPort, port => Listen(options.Address, port));
        Port = new Uri(_server.Features.Get<IServerAddressesFeature>()!.Addresses.First().Replace("*", "localhost")).Port;
    }

    public int Port { get; }

    public HttpContext CreateContext(IFeatureCollection contextFeatures) => new DefaultHttpContext(contextFeatures);

    public async Task ProcessRequestAsync(HttpContext context)
    {
        // Set before the wait for the quota, so that a waiting request's connection doesn't rank
        // as idle and get closed first.
        _connections.SetBusy(context, true);
        try
        {
            // One connection can carry thousands of requests a second, which would slow down matches and logins.
            while (!_requestQuota.TryTake(new(context.Connection.RemoteIpAddress!)))
            {
                // Requests over the quota are delayed, not refused. If the client disconnects, the
                // wait ends with an OperationCanceledException, which isn't logged below.
                await Task.Delay(s_retryInterval, context.RequestAborted).ConfigureAwait(false);
            }
            await _handler(context).ConfigureAwait(false);
        }
        catch (Exception e) when (e is not (OperationCanceledException or ConnectionResetException or Microsoft.AspNetCore.Http.BadHttpRequestException))
        {
            WireLog.LogException(e, $"web: {context.Request.Path}");
            // The status can't be changed any more once the headers are sent; trying to would
            // throw.
            if (!context.Response.HasStarted)
            {
                context.Response.StatusCode = StatusCodes.Status500InternalServerError;
            }
        }
        finally
        {
            // This also renews the time of last use, so the connection keeps its priority for
            // another second while the response is on its way.
            _connections.SetBusy(context, false);
        }
    }

    public void DisposeContext(HttpContext context, Exception? exception)
    {
    }

    /// <summary>
    /// Blocks for about a second at most while running requests finish. Running out of time is
    /// expected here, and the server is disposed either way.
    /// </summary>
    public void Dispose()
    {
        using var timeout = new CancellationTokenSource(TimeSpan.FromSeconds(1));
        try
        {
            _server.StopAsync(timeout.Token).GetAwaiter().GetResult();
        }
        catch (OperationCanceledException)
        {
        }
        _server.Dispose();
    }

    private KestrelServer Listen(IPAddress address, int port)
    {
        var options = new KestrelServerOptions { AddServerHeader = false };
        options.Limits.MaxRequestBodySize = MaxBodyBytes;
        options.Limits.RequestHeadersTimeout = s_headerTimeout;
        // Clients that send a request byte by byte only want to block others.
        options.Limits.MinRequestBodyDataRate = new(bytesPerSecond: 4096, gracePeriod: TimeSpan.FromSeconds(2));
        options.Listen(address, port, listen => listen.Use(next => connection => _connections.Serve(connection, next)));
        var server = new KestrelServer(Options.Create(options),
            new SocketTransportFactory(Options.Create(new SocketTransportOptions()), NullLoggerFactory.Instance), NullLoggerFactory.Instance);
        try
        {
            // Binds the port. GetResult throws the original exception, not an AggregateException.
            server.StartAsync(this, CancellationToken.None).GetAwaiter().GetResult();
            return server;
        }
        catch
        {
            // A failed start, such as on a port in use, must not leave a server behind; the caller
            // still gets the exception.
            server.Dispose();
            throw;
        }
    }
}
