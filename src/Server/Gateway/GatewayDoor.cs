using System.Net.Sockets;
using Google.Protobuf;

namespace Server;

/// <summary>Answers the requests of players' scripts, one after the other: none of them takes long.</summary>
internal sealed class GatewayDoor : IDisposable
{
    private static readonly TimeSpan LongestSilence = TimeSpan.FromSeconds(90);
    private static readonly TimeSpan TimeToLogin = TimeSpan.FromSeconds(90);
    private static readonly TimeSpan CheckInterval = TimeSpan.FromMilliseconds(250);

    /// <summary>Time for the last messages to be sent.</summary>
    private static readonly TimeSpan s_farewell = TimeSpan.FromMilliseconds(50);

    private readonly Lock _turn = new();
    private readonly List<GatewayLink> _links = [];
    private readonly Budget _budget;
    private readonly Methods _methods;
    private readonly People _people;
    private readonly Messenger _messenger;
    private readonly TimeProvider _clock;
    private readonly bool _saysGoodbye;
    private readonly StreamDoor _door;
    private readonly ITimer _timer;

    /// <summary>Guarded by the lock, like the connections. Once it is set, no request uses parts of the server that are being closed.</summary>
    private bool _isClosed;

    /// <summary>A check may wait for the lock. A second one would only take another thread from the matches.</summary>
    private bool _isChecking;

    public GatewayDoor(ServerOptions options, Budget budget, Methods methods, People people, Messenger messenger)
    {
        (_budget, _methods, _people, _messenger, _clock) = (budget, methods, people, messenger, options.Clock);
        // A server that a game hosts for itself is replaced by another one within a moment.
        _saysGoodbye = !options.MakesWay;
        _door = new StreamDoor(options, options.GatewayPort, budget.GatewayLinks, Welcome);
        _timer = _clock.CreateTimer(_ =>
        {
            if (!Interlocked.Exchange(ref _isChecking, true))
            {
                WireLog.Guard("gateway", Check);
                Volatile.Write(ref _isChecking, false);
            }
        }, null, CheckInterval, CheckInterval);
    }

    public int Port => _door.Port;

    public void Dispose()
    {
        _timer.Dispose();
        GatewayLink[] links;
        lock (_turn)
        {
            _isClosed = true;
            links = [.. _links];
        }
        if (_saysGoodbye && links.Length > 0)
        {
            Array.ForEach(links, static link => link.Push("bye", new { Why = "closing" }));
            Thread.Sleep(s_farewell);
        }
        _door.Dispose();
    }

    private (FramedSocket Link, Func<bool> IsSomebodys) Welcome(Socket socket)
    {
        var link = new GatewayLink(socket, _budget.NewAttention(), _clock);
        link.Socket.Received += (_, payload) => Hear(link, payload);
        link.Socket.Closed += (_, _) => Forget(link);
        lock (_turn)
        {
            _links.Add(link);
        }
        return (link.Socket, () => link.Place is not null);
    }

    private void Hear(GatewayLink link, Payload payload)
    {
        if (!link.TakeRequest())
        {
            link.Socket.Close("it asks too often");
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
            link.Socket.Close("a package can't be read");
            return;
        }
        if (package.Request is { } request && Answer(link, $"{request.Service}.{request.Method}", body) is { } answer)
        {
            link.Answer(request.Id, answer);
            if (!link.Socket.IsConnected)
            {
                // The connection broke during the login.
                Forget(link);
            }
        }
    }

    /// <summary>Null when the server ends.</summary>
    private string? Answer(GatewayLink link, string method, Protocol body)
    {
        try
        {
            var answer = _methods.Read(link, method, body);
            lock (_turn)
            {
                return _isClosed ? null : answer();
            }
        }
        catch (Exception e)
        {
            // An exception in one request must not affect other players. The request's content isn't logged.
            WireLog.Fault(e, $"gateway: {method}");
            return body.Type == 1 && body.Json.StartsWith('{') ? GatewayJson.Write(new Refusal("failed")) : Flatly.No;
        }
    }

    private void Forget(GatewayLink link)
    {
        lock (_turn)
        {
            _links.Remove(link);
            _people.Leave(link);
        }
    }

    private void Check()
    {
        GatewayLink[] silent;
        lock (_turn)
        {
            if (_isClosed)
            {
                return;
            }
            WireLog.Guard("matchmaker", _messenger.Settle);
            silent = [.. _links.Where(static link => link.Silence > LongestSilence || link.Uuid == 0 && link.Age > TimeToLogin)];
        }
        foreach (var link in silent)
        {
            link.Socket.Close("it has gone silent, or never logged in");
        }
    }
}
