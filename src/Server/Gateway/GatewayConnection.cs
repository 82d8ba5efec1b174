using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using Google.Protobuf;

namespace Server;

/// <summary>A player's connection to the gateway. What the player may do depends on the connection, never on what a message claims.</summary>
internal sealed class GatewayConnection
{
    private const double RequestsPerSecond = 20;
    private const double RequestBurst = 60;
    private const int MaxQueuedBytes = 2 << 20;

    private readonly RpcFrames _frames = RpcFrames.ForServer();
    private readonly TimeProvider _clock;
    private readonly RateLimiter _requests;
    private readonly long _connectedAt;
    private uint _lastPushId;
    private long _lastReceivedAt;

    public GatewayConnection(Socket socket, Quota invitationQuota, TimeProvider clock)
    {
        Socket = new FramedSocket(socket, _frames, MaxQueuedBytes);
        (Route, Address) = (ServerRoute.To(socket.LocalEndPoint), ((IPEndPoint)socket.RemoteEndPoint!).Address);
        (InvitationQuota, _clock) = (invitationQuota, clock);
        _connectedAt = clock.GetTimestamp();
        _requests = new(RequestsPerSecond, RequestBurst, clock);
        _lastReceivedAt = _connectedAt;
    }

    public FramedSocket Socket { get; }

    /// <summary>How the player reaches the server, as reported by the game; until then, as seen here. Login tokens are only valid for this route.</summary>
    public ServerRoute Route { get; set; }

    public IPAddress Address { get; }

    /// <summary>The game runs on the server's computer, under the operator's user account. See <see cref="LocalKey"/>.</summary>
    public bool IsLocal { get; set; }

    /// <summary>Login tokens contain a signature of this challenge, so that an intercepted one is useless on another connection.</summary>
    public string Challenge { get; } = RandomNumberGenerator.GetHexString(32, lowercase: true);

    /// <summary>The number of the player's account; 0 before the login.</summary>
    public long Uuid { get; private set; }

    /// <summary>What the player is doing, as reported by the game: "hub", "battle" or "busy". Null before the first report.</summary>
    public string? Location { get; set; }

    /// <summary>Differs between games whose players would see different fights. Null or empty if the game hasn't sent it.</summary>
    public string? FightDigest { get; set; }

    /// <summary>The account's priority when something is full.</summary>
    public Priority Priority { get; set; }

    /// <summary>Holds the connection's slot among the logged-in players; null if it has none.</summary>
    public IQuotaHolder? LoginSlot { get; set; }

    public Requester Identity => new(Address, Uuid, Priority) { IsLocal = IsLocal };

    /// <summary>Maps that the gallery has shown last.</summary>
    public Queue<long> RecentlyShownMaps { get; } = [];

    /// <summary>Limits how many invitations others can show on this player's screen.</summary>
    public Quota InvitationQuota { get; }

    public TimeSpan ConnectedTime => _clock.GetElapsedTime(_connectedAt);

    public TimeSpan IdleTime => _clock.GetElapsedTime(Volatile.Read(ref _lastReceivedAt));

    /// <summary>False if the client sends too many requests.</summary>
    public bool TryCountRequest()
    {
        Volatile.Write(ref _lastReceivedAt, _clock.GetTimestamp());
        return _requests.TryTake();
    }

    public void Login(long uuid, string connectionKey)
    {
        Uuid = uuid;
        _frames.SetNextReceiveKey(connectionKey);
    }

    public void Reply(uint id, string json) => Send(new RpcPackage { Response = new() { Id = id, Content = CreateBody(json) } });

    /// <summary>Sends the player's scripts a message that isn't a response.</summary>
    public void Push(string method, object body) =>
        Send(new RpcPackage
        { Request = new() { Id = Interlocked.Increment(ref _lastPushId), Service = "lobby", Method = method, Content = CreateBody(GatewayJson.Write(body)) } });

    private ByteString CreateBody(string json) =>
        new Protocol { Type = 1, Json = json, Timestamp = (int)_clock.GetUtcNow().ToUnixTimeSeconds() }.ToByteString();

    private void Send(RpcPackage package) => Socket.Send(package.ToByteArray());
}
