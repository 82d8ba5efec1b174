using Client.Core;
using Client.Data;
using Client.Script;
using Google.Protobuf;

namespace Client.Net;

/// <summary>
/// Sends requests to the gateway. Each callback is called once, on the main thread, with the response or a timeout, unless the game restarts first.
/// Lives as long as the program.
/// </summary>
public sealed class RpcClient : Singleton<RpcClient>
{
    private const int FramesBetweenDisconnects = 21;

    /// <summary>
    /// Gateways disconnect clients that send more than 60 requests at once, or 20 a second after that. On an unsteady connection, many requests arrive
    /// there at once.
    /// </summary>
    private const float RequestBurst = 40;
    private const float RequestsPerSecond = 10;

    /// <summary>Requests, sent or not, that wait for a response, by id.</summary>
    private readonly Dictionary<uint, ClientRpcWrapper> _request = [];

    /// <summary>Requests that wait until the server accepts more.</summary>
    private readonly Queue<ClientRpcWrapper> _unsent = [];
    private readonly Dictionary<string, RpcService> _services = [];
    private readonly RpcTcpSocket _socket;
    private RpcTcpSocket.Status _status = RpcTcpSocket.Status.Disconnected;
    private float _secondsSinceTick;
    private int _pendingResponses;
    private float _recentRequests;
    private int _lastDisconnectFrame = -FramesBetweenDisconnects;

    public RpcClient() => _socket = new(this);

    public bool IsConnected() => _socket.IsConnected;

    internal bool IsConnecting => _socket.IsConnecting;

    /// <summary>The server still has to respond to a request that was sent on this connection.</summary>
    internal bool IsAwaitingResponse => IsConnected() && _pendingResponses > 0;

    /// <summary>Some requests, sent or not, still wait for a response or a timeout.</summary>
    internal bool HasPendingRequests => _request.Count > 0;

    /// <summary>Connects to the gateway, unless there is a connection.</summary>
    public void TryCheckConnection() => GatewayServer.ins?.CheckStatus();

    public void Connect(string ip, int port) => _socket.Connect(ip, port);

    /// <summary>Unless forced, does nothing within a few frames of the last disconnect.</summary>
    public void Disconnect(bool force)
    {
        if (force || Time.frameCount - _lastDisconnectFrame >= FramesBetweenDisconnects)
        {
            _socket.Terminal();
            _lastDisconnectFrame = Time.frameCount;
        }
    }

    /// <summary>Derives the key of all further messages to the server from a text that the server has sent.</summary>
    public void SetTrustMe(string text)
    {
        if (IsConnected())
        {
            _socket.SetTruseMeString(text);
        }
    }

    /// <summary>Called when the game restarts within its process.</summary>
    public void ResetForHotUpdate()
    {
        _socket.CancelAttempt();
        // The old scripts end now. New ones number their requests from 1 again, so old responses would reach the wrong callbacks.
        _request.Clear();
        _unsent.Clear();
        (_lastDisconnectFrame, _status, _secondsSinceTick) = (-FramesBetweenDisconnects, RpcTcpSocket.Status.Disconnected, 0);
    }

    /// <param name="json">Null for a request without parameters.</param>
    public void SendRequest(string service, string method, string? json, Action<RpcRespone>? callback) =>
        SendRequest(service, method, json is null ? new Protocol() : new Protocol { Type = 1, Json = json }, callback);

    public void SendRequest(string service, string method, IMessage message, Action<RpcRespone>? callback) =>
        SendRequest(service, method, new Protocol { Type = 2, Pb = message.ToByteString() }, callback);

    /// <summary>From now on the server can call this service.</summary>
    public void AddService(RpcService service) => _services[service.GetServiceName()] = service;

    /// <summary>Responds to a request of the server.</summary>
    /// <param name="content">The body of the response: a serialized <see cref="Protocol"/>.</param>
    public void SendResponse(uint id, byte[] content)
    {
        if (IsConnected())
        {
            _socket.Send(new RpcPackage { Response = new() { Id = id, Content = ByteString.CopyFrom(content) } });
        }
    }

    /// <summary>Sends waiting requests, but no more than the server accepts. <see cref="GatewayServer"/> calls this in each frame.</summary>
    public void SendQueued(float elapsed)
    {
        _recentRequests = Math.Max(0, _recentRequests - elapsed * RequestsPerSecond);
        while (_recentRequests < RequestBurst && _unsent.TryDequeue(out var request))
        {
            _recentRequests++;
            _pendingResponses++;
            _socket.SendRequest(request);
        }
    }

    /// <summary><see cref="GatewayServer"/> calls this about every second, with the time that has passed.</summary>
    public void UpdateTimeOut(float delta)
    {
        foreach (var request in _request.Values)
        {
            request.time -= delta;
        }
        foreach (var request in _request.Values.Where(static request => request.time <= 0).ToArray())
        {
            _request.Remove(request.id);
            request.InVoke(RpcRespone.CreateTimeout());
        }
        _secondsSinceTick += delta;
        if (IsConnected() && _status == RpcTcpSocket.Status.Connected && _secondsSinceTick > DevConfig.TimeTickForRPC)
        {
            _secondsSinceTick = 0;
            Base.Events.ins.FireLua("Net", "RPC_CLIENT_TICK");
        }
    }

    internal void OnTcpStatusChange(RpcTcpSocket.Status status)
    {
        var previous = _status;
        _status = status;
        if (status == RpcTcpSocket.Status.Connected)
        {
            _pendingResponses = 0;
            // Clients that have lost their server together shouldn't all send their regular messages at the same time.
            _secondsSinceTick = Random.Range(0, DevConfig.TimeTickForRPC / 2) - Random.Range(-3f, -1f);
        }
        else if (status == RpcTcpSocket.Status.Disconnected && previous == RpcTcpSocket.Status.Connected)
        {
            _secondsSinceTick = 0;
            // Unsent requests are dropped: they time out at the next check.
            while (_unsent.TryDequeue(out var request))
            {
                request.time = 0;
            }
        }
        Base.Events.ins.FireLua("Net", "ON_RPC_SERVER_STATUS_CHANGE", (int)status);
    }

    /// <summary>Handles a response that has arrived from the server.</summary>
    internal void PushResponse(uint id, RpcRespone resp)
    {
        UpdateServerTime(resp.protocol!);
        _pendingResponses--;
        if (_request.Remove(id, out var request))
        {
            // So far, timesend was the time of arrival. Callbacks get how long the response took.
            resp.timesend -= request.ts;
            request.InVoke(resp);
        }
    }

    /// <summary>Handles a request that has arrived from the server. Services whose names begin with "l" belong to the scripts.</summary>
    internal void PushRequest(uint id, string service, string method, byte[] content)
    {
        var isForScripts = service.StartsWith('l');
        if (!isForScripts && !_services.ContainsKey(service))
        {
            Debug.LogWarning("UnKnown services:Services." + service);
            return;
        }
        Protocol body;
        try
        {
            body = Protocol.Parser.ParseFrom(content);
        }
        catch (InvalidProtocolBufferException)
        {
            return;
        }
        UpdateServerTime(body);
        if (!isForScripts)
        {
            if (_services[service].Invoke(method, body) is { } response)
            {
                SendResponse(id, response.ToByteArray());
            }
        }
        else if (body.Type == 1)
        {
            LuaMgr.ins?.CallRpcRequestJSON((int)id, service, method, body.Json);
        }
        else if (body.Type == 2)
        {
            LuaMgr.ins?.CallRpcRequestPB((int)id, service, method, body.Pb.ToByteArray());
        }
    }

    private static void UpdateServerTime(Protocol body)
    {
        if (body.Timestamp > 0)
        {
            Utils.SetCurrentServerTime(body.Timestamp);
        }
    }

    private void SendRequest(string service, string method, Protocol body, Action<RpcRespone>? callback)
    {
        if (!IsConnected())
        {
            callback?.Invoke(RpcRespone.CreateTimeout());
            return;
        }
        var request = new ClientRpcWrapper(service, method, body, callback);
        _request.Add(request.id, request);
        _unsent.Enqueue(request);
        SendQueued(0);
    }
}
