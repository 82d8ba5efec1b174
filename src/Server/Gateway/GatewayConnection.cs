using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using Google.Protobuf;

namespace Server;

/// <summary>A player's connection to the gateway. What the player may do depends on the connection, never on what a message claims.</summary>
internal sealed class GatewayConnection
{
    private const double RequestsASecond = 20;
    private const double RequestsAtOnce = 60;
    private const int MostWaiting = 2 << 20;

    private readonly RpcFrames _frames = RpcFrames.ForServer();
    private readonly TimeProvider _clock;
    private readonly RateLimiter _requests;
    private readonly long _since;
    private uint _lastPush;
    private long _lastHeard;

    public GatewayConnection(Socket socket, Quota attention, TimeProvider clock)
    {
        Socket = new FramedSocket(socket, _frames, MostWaiting);
        (Route, Remote) = (ServerRoute.To(socket.LocalEndPoint), ((IPEndPoint)socket.RemoteEndPoint!).Address);
        (InvitationQuota, _clock) = (attention, clock);
        _since = clock.GetTimestamp();
        _requests = new(RequestsASecond, RequestsAtOnce, clock);
        _lastHeard = _since;
    }

    public FramedSocket Socket { get; }

    /// <summary>How this player reaches the server, as reported by the game. Only used to give it the addresses of the server's other ports.</summary>
    public ServerRoute Route { get; set; }

    public IPAddress Remote { get; }

    /// <summary>The game runs on the server's machine, under the operator's user account. See <see cref="LocalKey"/>.</summary>
    public bool IsLocal { get; set; }

    /// <summary>The login has to sign this challenge, so that an overheard answer is useless on another connection.</summary>
    public string Question { get; } = RandomNumberGenerator.GetHexString(32, true);

    /// <summary>0 before the login.</summary>
    public long Uuid { get; private set; }

    /// <summary>Where the player is, as reported by the game; null before the first report.</summary>
    public string? Whereabouts { get; set; }

    /// <summary>The account's priority when something is full.</summary>
    public Priority Priority { get; set; }

    /// <summary>Its slot among the logged-in players.</summary>
    public IQuotaHolder? Place { get; set; }

    public Requester Requester => new(Remote, Uuid, Priority) { IsLocal = IsLocal };

    /// <summary>Maps that the gallery has shown last.</summary>
    public Queue<long> LastShown { get; } = [];

    /// <summary>Limits how many questions others can put on this player's screen.</summary>
    public Quota InvitationQuota { get; }

    public TimeSpan Age => _clock.GetElapsedTime(_since);

    public TimeSpan Silence => _clock.GetElapsedTime(Volatile.Read(ref _lastHeard));

    /// <summary>False if the client sends too many requests.</summary>
    public bool TakeRequest()
    {
        Volatile.Write(ref _lastHeard, _clock.GetTimestamp());
        return _requests.Take();
    }

    public void Login(long uuid, string trust)
    {
        Uuid = uuid;
        _frames.SetNextReceiveKey(trust);
    }

    public void Answer(uint id, string json) => Send(new RpcPackage { Response = new() { Id = id, Content = Body(json) } });

    /// <summary>Sends the player's scripts a message that isn't a response.</summary>
    public void Push(string method, object body) =>
        Send(new RpcPackage
        { Request = new() { Id = Interlocked.Increment(ref _lastPush), Service = "lobby", Method = method, Content = Body(GatewayJson.Write(body)) } });

    private ByteString Body(string json) =>
        new Protocol { Type = 1, Json = json, Timestamp = (int)_clock.GetUtcNow().ToUnixTimeSeconds() }.ToByteString();

    private void Send(RpcPackage package) => Socket.Send(package.ToByteArray());
}
