using System.Net.Sockets;
using Google.Protobuf;

namespace Server;

/// <summary>Answers clients' requests, starts matches and closes idle connections. Handlers run one after the other: none takes long.</summary>
internal sealed class GatewayListener : IDisposable
{
    private static readonly TimeSpan s_idleTimeout = TimeSpan.FromSeconds(90);
    private static readonly TimeSpan s_loginTimeout = TimeSpan.FromSeconds(90);
    private static readonly TimeSpan s_checkInterval = TimeSpan.FromMilliseconds(250);

    /// <summary>Time for the last messages to be sent.</summary>
    private static readonly TimeSpan s_closeDelay = TimeSpan.FromMilliseconds(50);

    private readonly Lock _requestLock = new();
    private readonly List<GatewayConnection> _connections = [];
    private readonly ServerQuotas _quotas;
    private readonly MethodTable _methodTable;
    private readonly OnlinePlayers _onlinePlayers;
    private readonly MatchmakingCoordinator _coordinator;
    private readonly TimeProvider _clock;
    private readonly bool _announcesClosing;
    private readonly ConnectionListener _listener;
    private readonly ITimer _timer;

    /// <summary>Guarded by the lock, like the connections. Once it is set, no request uses parts of the server that are being closed.</summary>
    private bool _isClosed;

    /// <summary>Keeps checks from overlapping, since each could block another thread while it waits for the lock.</summary>
    private bool _isChecking;

    public GatewayListener(ServerOptions options, ServerQuotas quotas, MethodTable methodTable, OnlinePlayers onlinePlayers, MatchmakingCoordinator coordinator)
    {
        _quotas = quotas;
        _methodTable = methodTable;
        _onlinePlayers = onlinePlayers;
        _coordinator = coordinator;
        _clock = options.Clock;
        // A server that a game hosts for itself is replaced by another one within a moment.
        _announcesClosing = !options.IsReplaceable;
        _listener = new ConnectionListener(options, options.GatewayPort, quotas.GatewayConnections, Accept);
        _timer = _clock.CreateTimer(_ =>
        {
            if (!Interlocked.Exchange(ref _isChecking, true))
            {
                WireLog.SafeInvoke("gateway", CheckMatchesAndConnections);
                Volatile.Write(ref _isChecking, false);
            }
        }, null, s_checkInterval, s_checkInterval);
    }

    public int Port => _listener.Port;

    public void Dispose()
    {
        _timer.Dispose();
        GatewayConnection[] connections;
        lock (_requestLock)
        {
            _isClosed = true;
            connections = [.. _connections];
        }
        if (_announcesClosing && connections.Length > 0)
        {
            Array.ForEach(connections, static connection => connection.Push("bye", new { Why = "closing" }));
            Thread.Sleep(s_closeDelay);
        }
        _listener.Dispose();
    }

    private (FramedSocket Connection, Func<bool> IsLoggedIn) Accept(Socket socket)
    {
        var connection = new GatewayConnection(socket, _quotas.CreateInvitationQuota(), _clock);
        connection.Socket.Received += (_, payload) => HandlePackage(connection, payload);
        connection.Socket.Closed += (_, reason) => RemoveConnection(connection, reason);
        lock (_requestLock)
        {
            _connections.Add(connection);
        }
        return (connection.Socket, () => connection.LoginSlot is not null);
    }

    private void HandlePackage(GatewayConnection connection, Payload payload)
    {
        if (!connection.TryCountRequest())
        {
            connection.Socket.Close("request rate exceeded");
            return;
        }
        RpcPackage package;
        Protocol body;
        try
        {
            package = RpcPackage.Parser.ParseFrom(payload.Span);
            body = package.Request is null ? new() : Protocol.Parser.ParseFrom(package.Request.Content);
        }
        catch (InvalidProtocolBufferException)
        {
            connection.Socket.Close("invalid RPC message");
            return;
        }
        if (package.Request is { } request && HandleRequest(connection, $"{request.Service}.{request.Method}", body) is { } reply)
        {
            connection.Reply(request.Id, reply);
            if (!connection.Socket.IsConnected)
            {
                // A login adds the player even if the connection has broken meanwhile.
                RemoveConnection(connection, FramedSocket.ClosedByPeer);
            }
        }
    }

    /// <summary>Null when the server is closing.</summary>
    private string? HandleRequest(GatewayConnection connection, string method, Protocol body)
    {
        try
        {
            var handle = _methodTable.PrepareRequest(connection, method, body);
            lock (_requestLock)
            {
                return _isClosed ? null : handle();
            }
        }
        catch (Exception e)
        {
            // An exception in one request must not affect other players. The request's content isn't logged.
            WireLog.LogException(e, $"gateway: {method}");
            // JSON requests (type 1 is a text) get a JSON response, all others one of key:value pairs.
            return body.Type == 1 && body.Json.StartsWith('{') ? GatewayJson.Write(new ErrorResponse("failed")) : KeyValueResponses.Failed;
        }
    }

    private void RemoveConnection(GatewayConnection connection, string reason)
    {
        lock (_requestLock)
        {
            _connections.Remove(connection);
            _onlinePlayers.Remove(connection, reason);
        }
    }

    private void CheckMatchesAndConnections()
    {
        GatewayConnection[] timedOut;
        lock (_requestLock)
        {
            if (_isClosed)
            {
                return;
            }
            WireLog.SafeInvoke("matchmaker", _coordinator.StartMatchesAndNotify);
            WireLog.SafeInvoke("different games", _coordinator.ReportDifferentGames);
            timedOut = [.. _connections.Where(
                static connection => connection.IdleTime > s_idleTimeout || connection.Uuid == 0 && connection.ConnectedTime > s_loginTimeout)];
        }
        foreach (var connection in timedOut)
        {
            connection.Socket.Close("idle or login timeout");
        }
    }
}
