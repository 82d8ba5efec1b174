using System.Net;
using Client.Data;
using Google.Protobuf;

namespace Client.Net;

/// <summary>The connection to the gateway. Its threads touch nothing of the game: all events are handled on the main thread.</summary>
public sealed class RpcTcpSocket(RpcClient client)
{
    /// <summary>Enough for a published map.</summary>
    private const int MaxQueuedBytes = 2 << 20;

    private readonly Connector _connector = new("gateway");
    private FramedSocket? _socket;
    private RpcFrames _frames = CreateFrames();
    private bool _hasInvalidKey;

    /// <summary>Scripts know the numbers.</summary>
    public enum Status
    {
        Connecting = 1,
        Connected = 2,
        ConnectFaild = 3,
        Disconnected = 4,
    }

    public bool IsConnected => _socket is { IsConnected: true };

    public bool IsConnecting => _connector.IsConnecting;

    public void Connect(string ip, int port)
    {
        if (IsConnected || IsConnecting)
        {
            return;
        }
        if (!IPAddress.TryParse(ip, out var address))
        {
            PostStatus(Status.Disconnected);
            return;
        }
        PostStatus(Status.Connecting);
        _connector.Start(address, port, OnConnected);
    }

    /// <summary>False when the package can't be sent; its request will time out.</summary>
    internal bool Send(RpcPackage package)
    {
        var bytes = package.ToByteArray();
        return bytes.Length < RpcFrames.LengthLimit && _socket?.Send(bytes) == true;
    }

    internal void SendRequest(ClientRpcWrapper request)
    {
        var package = request.CreatePackage();
        if (_hasInvalidKey)
        {
            request.InVoke(RpcRespone.CreateTimeout());
            return;
        }
        Send(package);
    }

    /// <summary>Derives the key for sending from a text of the server. If the text is too short, all requests fail from then on.</summary>
    public void SetTruseMeString(string text) => _hasInvalidKey |= !_frames.SetSendKey(text);

    /// <summary>Closes the connection, or cancels the attempt to connect.</summary>
    public void Terminal()
    {
        CancelAttempt();
        _socket?.Close("closed by this client");
        OnDisconnected();
    }

    /// <summary>Cancels a connection attempt without reporting a result.</summary>
    internal void CancelAttempt() => _connector.Cancel();

    private static RpcFrames CreateFrames() => RpcFrames.ForClient(DevConfig.RpcTcpSocketCompressBufferLen);

    private void OnConnected(System.Net.Sockets.Socket? socket)
    {
        if (socket is null)
        {
            client.OnTcpStatusChange(Status.ConnectFaild);
            return;
        }
        _frames = CreateFrames();
        var connection = _socket = new FramedSocket(socket, _frames, MaxQueuedBytes);
        socket.NoDelay = DevConfig.RpcTcpSocketNoDelay;
        connection.Received += Receive;
        connection.Closed += (_, reason) => MainThread.ins?.Post(() =>
        {
            if (ReferenceEquals(connection, _socket))
            {
                Debug.Log($"Gateway connection closed: {reason}");
                OnDisconnected();
            }
        });
        connection.Start();
        client.OnTcpStatusChange(Status.Connected);
    }

    private void OnDisconnected()
    {
        if (_socket is not null)
        {
            _socket = null;
            client.OnTcpStatusChange(Status.Disconnected);
        }
    }

    private void PostStatus(Status status) => MainThread.ins?.Post(() => client.OnTcpStatusChange(status));

    private void Receive(FramedSocket connection, Payload payload)
    {
        try
        {
            var package = RpcPackage.Parser.ParseFrom(payload.Span);
            if (package.Response is { } response)
            {
                var result = new RpcRespone { ok = true, protocol = ParseBody(response.Content) };
                Post(() => client.PushResponse(response.Id, result));
            }
            else if (package.Request is { } request)
            {
                Post(() => client.PushRequest(request.Id, request.Service, request.Method, request.Content.ToByteArray()));
            }
            else
            {
                connection.Close("empty package");
            }
        }
        catch (InvalidProtocolBufferException)
        {
            connection.Close("invalid package");
        }

        void Post(Action action) => MainThread.ins?.Post(() =>
        {
            if (ReferenceEquals(connection, _socket))
            {
                action();
            }
        });
    }

    /// <summary>If the response has no text, it gets an empty one.</summary>
    private static Protocol ParseBody(ByteString content)
    {
        var body = Protocol.Parser.ParseFrom(content);
        body.Json = body.Json;
        return body;
    }
}
