using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using Google.Protobuf;

namespace Server;

/// <summary>One player's line to the gateway. It decides what the player may do, never what a message claims.</summary>
internal sealed class GatewayLink
{
    private const double RequestsASecond = 20;
    private const double RequestsAtOnce = 60;
    private const int MostWaiting = 2 << 20;

    private readonly RpcFrames _frames = RpcFrames.OfServer();
    private readonly TimeProvider _clock;
    private readonly Allowance _requests;
    private readonly long _since;
    private uint _lastPush;
    private long _lastHeard;

    public GatewayLink(Socket socket, Ration attention, TimeProvider clock)
    {
        Socket = new FramedSocket(socket, _frames, MostWaiting);
        (Route, Remote) = (ServerRoute.To(socket.LocalEndPoint), ((IPEndPoint)socket.RemoteEndPoint!).Address);
        (Attention, _clock) = (attention, clock);
        _since = clock.GetTimestamp();
        _requests = new(RequestsASecond, RequestsAtOnce, clock);
        _lastHeard = _since;
    }

    public FramedSocket Socket { get; }

    /// <summary>How this player gets here, as the game says it: for what answers to it say of the other doors, and for nothing else.</summary>
    public ServerRoute Route { get; set; }

    public IPAddress Remote { get; }

    /// <summary>At this very machine sits whoever runs the server. See <see cref="LocalKey"/>.</summary>
    public bool IsLocal { get; set; }

    /// <summary>Whoever wants to log in has to answer it, and an answer that somebody has overheard is none on another link.</summary>
    public string Question { get; } = RandomNumberGenerator.GetHexString(32, true);

    /// <summary>0 before the login.</summary>
    public long Uuid { get; private set; }

    /// <summary>What the player's game says; null as long as it has said nothing.</summary>
    public string? Whereabouts { get; set; }

    /// <summary>What speaks for the account.</summary>
    public Worth Standing { get; set; }

    /// <summary>Among those who are logged in.</summary>
    public IHolder? Place { get; set; }

    public Asker Asker => new(Remote, Uuid, Standing) { IsLocal = IsLocal };

    /// <summary>Maps that the gallery has shown last.</summary>
    public Queue<long> LastShown { get; } = [];

    /// <summary>For what others ask this player.</summary>
    public Ration Attention { get; }

    public TimeSpan Age => _clock.GetElapsedTime(_since);

    public TimeSpan Silence => _clock.GetElapsedTime(Volatile.Read(ref _lastHeard));

    /// <summary>False when it asks too often.</summary>
    public bool TakeRequest()
    {
        Volatile.Write(ref _lastHeard, _clock.GetTimestamp());
        return _requests.Take();
    }

    public void Login(long uuid, string trust)
    {
        Uuid = uuid;
        _frames.ExpectKey(trust);
    }

    public void Answer(uint id, string json) => Send(new RpcPackage { Response = new() { Id = id, Content = Body(json) } });

    /// <summary>Tells the player's scripts something that they haven't asked for.</summary>
    public void Push(string method, object body) =>
        Send(new RpcPackage
        { Request = new() { Id = Interlocked.Increment(ref _lastPush), Service = "lobby", Method = method, Content = Body(GatewayJson.Write(body)) } });

    private ByteString Body(string json) =>
        new Protocol { Type = 1, Json = json, Timestamp = (int)_clock.GetUtcNow().ToUnixTimeSeconds() }.ToByteString();

    private void Send(RpcPackage package) => Socket.Send(package.ToByteArray());
}
