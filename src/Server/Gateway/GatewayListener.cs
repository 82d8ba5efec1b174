using System.Net.Sockets;
using Google.Protobuf;

namespace Server;

/// <summary>Answers the requests of players' scripts, one after the other: none of them takes long.</summary>
internal sealed class GatewayListener : IDisposable
{
    private static readonly TimeSpan LongestSilence = TimeSpan.FromSeconds(90);
    private static readonly TimeSpan TimeToLogin = TimeSpan.FromSeconds(90);
    private static readonly TimeSpan CheckInterval = TimeSpan.FromMilliseconds(250);

    /// <summary>Time for the last messages to be sent.</summary>
    private static readonly TimeSpan s_farewell = TimeSpan.FromMilliseconds(50);

    private readonly Lock _turn = new();
    private readonly List<GatewayConnection> _connections = [];
    private readonly ServerQuotas _quotas;
    private readonly MethodTable _methodTable;
    private readonly People _people;
    private readonly PlayerNotifier _notifier;
    private readonly TimeProvider _clock;
    private readonly bool _saysGoodbye;
    private readonly ConnectionListener _listener;
    private readonly ITimer _timer;

    /// <summary>Guarded by the lock, like the connections. Once it is set, no request uses parts of the server that are being closed.</summary>
    private bool _isClosed;

    /// <summary>A check may wait for the lock. A second one would only take another thread from the matches.</summary>
    private bool _isChecking;

    public GatewayListener(ServerOptions options, ServerQuotas quotas, MethodTable methodTable, People people, PlayerNotifier notifier)
    {
        (_quotas, _methodTable, _people, _notifier, _clock) = (quotas, methodTable, people, notifier, options.Clock);
        // A server that a game hosts for itself is replaced by another one within a moment.
        _saysGoodbye = !options.MakesWay;
        _listener = new ConnectionListener(options, options.GatewayPort, quotas.GatewayConnections, Accept);
        _timer = _clock.CreateTimer(_ =>
        {
            if (!Interlocked.Exchange(ref _isChecking, true))
            {
                WireLog.Guard("gateway", Check);
                Volatile.Write(ref _isChecking, false);
            }
        }, null, CheckInterval, CheckInterval);
    }

    public int Port => _listener.Port;

    public void Dispose()
    {
        _timer.Dispose();
        GatewayConnection[] connections;
        lock (_turn)
        {
            _isClosed = true;
            connections = [.. _connections];
        }
        if (_saysGoodbye && connections.Length > 0)
        {
            Array.ForEach(connections, static connection => connection.Push("bye", new { Why = "closing" }));
            Thread.Sleep(s_farewell);
        }
        _listener.Dispose();
    }

    private (FramedSocket Connection, Func<bool> IsLoggedIn) Accept(Socket socket)
    {
        var connection = new GatewayConnection(socket, _quotas.NewInvitationQuota(), _clock);
        connection.Socket.Received += (_, payload) => Hear(connection, payload);
        connection.Socket.Closed += (_, _) => Forget(connection);
        lock (_turn)
        {
            _connections.Add(connection);
        }
        return (connection.Socket, () => connection.Place is not null);
    }

    private void Hear(GatewayConnection connection, Payload payload)
    {
        if (!connection.TakeRequest())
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
            connection.Socket.Close("invalid package");
            return;
        }
        if (package.Request is { } request && Answer(connection, $"{request.Service}.{request.Method}", body) is { } answer)
        {
            connection.Answer(request.Id, answer);
            if (!connection.Socket.IsConnected)
            {
                // The connection broke during the login.
                Forget(connection);
            }
        }
    }

    /// <summary>Null when the server ends.</summary>
    private string? Answer(GatewayConnection connection, string method, Protocol body)
    {
        try
        {
            var answer = _methodTable.Read(connection, method, body);
            lock (_turn)
            {
                return _isClosed ? null : answer();
            }
        }
        catch (Exception e)
        {
            // An exception in one request must not affect other players. The request's content isn't logged.
            WireLog.LogException(e, $"gateway: {method}");
            return body.Type == 1 && body.Json.StartsWith('{') ? GatewayJson.Write(new ErrorResponse("failed")) : PlainResponses.No;
        }
    }

    private void Forget(GatewayConnection connection)
    {
        lock (_turn)
        {
            _connections.Remove(connection);
            _people.Leave(connection);
        }
    }

    private void Check()
    {
        GatewayConnection[] silent;
        lock (_turn)
        {
            if (_isClosed)
            {
                return;
            }
            WireLog.Guard("matchmaker", _notifier.SendChanges);
            silent = [.. _connections.Where(static connection => connection.Silence > LongestSilence || connection.Uuid == 0 && connection.Age > TimeToLogin)];
        }
        foreach (var connection in silent)
        {
            connection.Socket.Close("idle or login timeout");
        }
    }
}
