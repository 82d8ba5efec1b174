using System.Net;
using Client.Data;
using Google.Protobuf;

namespace Client.Net;

/// <summary>The connection to the gateway. Its threads touch nothing of the game: all events are handled on the main thread.</summary>
public sealed class RpcTcpSocket(RpcClient client)
{
    /// <summary>A published map has to fit in.</summary>
    private const int MostWaiting = 2 << 20;

    private readonly ServerCall _call = new("gateway");
    private FramedSocket? _socket;
    private RpcFrames _frames = NewFrames();
    private bool _hasBadKey;

    /// <summary>Scripts know the numbers.</summary>
    public enum Status
    {
        Connecting = 1,
        Connected = 2,
        ConnectFaild = 3,
        Disconnected = 4,
    }

    public bool IsConnected => _socket is { IsConnected: true };

    public bool IsConnecting => _call.IsUnderWay;

    public void Connect(string ip, int port)
    {
        if (IsConnected || IsConnecting)
        {
            return;
        }
        if (!IPAddress.TryParse(ip, out var address))
        {
            Tell(Status.Disconnected);
            return;
        }
        Tell(Status.Connecting);
        _call.Begin(address, port, Begin);
    }

    /// <summary>False when the package can't be sent; its request will time out.</summary>
    internal bool Send(RpcPackage package)
    {
        var bytes = package.ToByteArray();
        return bytes.Length < RpcFrames.LengthLimit && _socket?.Send(bytes) == true;
    }

    internal void SendRequest(ClientRpcWrapper request)
    {
        var package = request.Leave();
        if (_hasBadKey)
        {
            request.InVoke(RpcRespone.TimedOut());
            return;
        }
        Send(package);
    }

    /// <summary>Derives the key of all further packages from the server's text. If that is too short, all requests fail from then on.</summary>
    public void SetTruseMeString(string text) => _hasBadKey |= !_frames.SetSendKey(text);

    public void Terminal()
    {
        Abandon();
        _socket?.Close("closed by this client");
        Forget();
    }

    /// <summary>Gives up a connection attempt without reporting its result.</summary>
    internal void Abandon() => _call.GiveUp();

    private static RpcFrames NewFrames() => RpcFrames.ForClient(DevConfig.RpcTcpSocketCompressBufferLen);

    private void Begin(System.Net.Sockets.Socket? socket)
    {
        if (socket is null)
        {
            client.OnTcpStatusChange(Status.ConnectFaild);
            return;
        }
        _frames = NewFrames();
        var link = _socket = new FramedSocket(socket, _frames, MostWaiting);
        socket.NoDelay = DevConfig.RpcTcpSocketNoDelay;
        link.Received += Receive;
        link.Closed += (_, why) => MainThread.ins?.Post(() =>
        {
            if (ReferenceEquals(link, _socket))
            {
                Debug.Log($"Gateway connection closed: {why}");
                Forget();
            }
        });
        link.Start();
        client.OnTcpStatusChange(Status.Connected);
    }

    private void Forget()
    {
        if (_socket is not null)
        {
            _socket = null;
            client.OnTcpStatusChange(Status.Disconnected);
        }
    }

    private void Tell(Status status) => MainThread.ins?.Post(() => client.OnTcpStatusChange(status));

    private void Receive(FramedSocket link, Payload payload)
    {
        try
        {
            var package = RpcPackage.Parser.ParseFrom(payload.Span);
            if (package.Response is { } response)
            {
                var answer = new RpcRespone { ok = true, protocol = Read(response.Content) };
                Post(() => client.PushResponse(response.Id, answer));
            }
            else if (package.Request is { } request)
            {
                Post(() => client.PushRequest(request.Id, request.Service, request.Method, request.Content.ToByteArray()));
            }
            else
            {
                link.Close("empty package");
            }
        }
        catch (InvalidProtocolBufferException)
        {
            link.Close("invalid package");
        }

        void Post(Action tell) => MainThread.ins?.Post(() =>
        {
            if (ReferenceEquals(link, _socket))
            {
                tell();
            }
        });
    }

    /// <summary>Sets the text if it is missing, so that callbacks needn't check for it.</summary>
    private static Protocol Read(ByteString content)
    {
        var protocol = Protocol.Parser.ParseFrom(content);
        protocol.Json = protocol.Json;
        return protocol;
    }
}
