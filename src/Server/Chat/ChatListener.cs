using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Server;

/// <summary>Relays chat messages to everybody or to the players of one room. The sender is known from the login, never from the message.</summary>
internal sealed class ChatListener : IDisposable
{
    private const int LongestText = 200;

    /// <summary>As many as are sent within five seconds.</summary>
    private const int MostWaiting = 50;
    private static readonly TimeSpan TimeToSayHi = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan Breath = TimeSpan.FromMilliseconds(100);

    private readonly ConcurrentDictionary<FramedSocket, Guest> _guests = new();
    private readonly Players _players;
    private readonly BattleRooms _rooms;
    private readonly PlayerTexts _texts;
    private readonly Quota _speech;

    /// <summary>Messages waiting to be sent: clients take one a frame and drop the rest, so a burst is spread out.</summary>
    private readonly Queue<Spoken> _lines = [];
    private readonly RateLimiter _pace;
    private readonly ITimer _timer;
    private readonly TimeProvider _clock;
    private readonly ConnectionListener _listener;

    public ChatListener(ServerOptions options, ServerQuotas quotas, Players players, BattleRooms rooms, PlayerTexts texts)
    {
        (_players, _rooms, _texts, _speech, _clock) = (players, rooms, texts, quotas.ChatLines, options.Clock);
        _pace = new(10, 10, _clock);
        _timer = _clock.CreateTimer(_ => WireLog.Guard("chat", PassOn), null, Breath, Breath);
        _listener = new ConnectionListener(options, options.ChatPort, quotas.ChatConnections, Accept);
    }

    public int Port => _listener.Port;

    public LoginTokens Tokens { get; } = new();

    public void Dispose()
    {
        _timer.Dispose();
        _listener.Dispose();
    }

    private (FramedSocket Connection, Func<bool> IsLoggedIn) Accept(Socket socket)
    {
        var link = new FramedSocket(socket, TextFrames.Instance);
        var guest = _guests[link] = new Guest(((IPEndPoint)socket.RemoteEndPoint!).Address);
        guest.Patience = _clock.CreateTimer(_ => link.Close("login timeout"), null, TimeToSayHi, Timeout.InfiniteTimeSpan);
        link.Received += (_, payload) => Hear(link, guest, Encoding.UTF8.GetString(payload.Span));
        link.Closed += (_, _) =>
        {
            guest.Patience.Dispose();
            _guests.TryRemove(link, out var _);
        };
        return (link, () => guest.Uuid != 0);
    }

    private void Hear(FramedSocket link, Guest guest, string text)
    {
        var line = GatewayJson.Read<Line>(text);
        if (guest.Uuid == 0)
        {
            if (line is { T: "hi" } && Tokens.Open(line.Token, guest.Address) is > 0 and var uuid && uuid == line.Uuid)
            {
                guest.Patience!.Dispose();
                foreach (var (old, _) in _guests.Where(other => other.Value.Uuid == uuid))
                {
                    old.Close("replaced by a newer connection");
                }
                guest.Uuid = uuid;
                return;
            }
            link.Close("invalid login");
        }
        else if (line is { T: "say" } && _texts.Clean(line.Text, LongestText) is { Length: > 0 } clean)
        {
            var spoken = new Spoken(link);
            if (_speech.TryTake(new(guest.Address, guest.Uuid), spoken))
            {
                Say(spoken, guest.Uuid, line.To == "room" ? "room" : "all", clean);
            }
            else
            {
                Refuse(spoken);
            }
        }
    }

    private static void Refuse(Spoken line) => line.Speaker.Send(Encoding.UTF8.GetBytes(GatewayJson.Write(new { T = "no" })));

    private void Say(Spoken line, long from, string to, string text)
    {
        line.Text = Encoding.UTF8.GetBytes(GatewayJson.Write(new { T = "say", To = to, From = from, _players.Find(from)?.Profile.Name, Text = text }));
        line.Room = to == "room" ? _rooms.RoomOf(from)?.Players ?? [] : null;
        if (line.Room is { Count: 0 })
        {
            return;
        }
        lock (_lines)
        {
            if (_lines.Count == MostWaiting)
            {
                Refuse(line);
                return;
            }
            _lines.Enqueue(line);
        }
        PassOn();
    }

    private void PassOn()
    {
        lock (_lines)
        {
            while (_lines.TryPeek(out var line) && (line.IsEvicted || _pace.Take()))
            {
                _lines.Dequeue();
                if (line.IsEvicted)
                {
                    Refuse(line);
                    continue;
                }
                foreach (var (link, guest) in _guests)
                {
                    if (guest.Uuid != 0 && (line.Room is null || line.Room.Contains(guest.Uuid)))
                    {
                        link.Send(line.Text);
                    }
                }
            }
        }
    }

    /// <summary>A queued message. If its share of the chat quota goes to another player before it is sent, it is refused.</summary>
    private sealed class Spoken(FramedSocket speaker) : IQuotaHolder
    {
        public FramedSocket Speaker => speaker;

        public Priority Priority => Priority.New;

        public byte[] Text { get; set; } = [];

        /// <summary>The receivers; null for all.</summary>
        public IReadOnlyList<long>? Room { get; set; }

        public bool IsEvicted { get; private set; }

        public void Evict() => IsEvicted = true;
    }

    private sealed class Guest(IPAddress address)
    {
        public long Uuid { get; set; }

        public IPAddress Address => address;

        public ITimer? Patience { get; set; }
    }

    private sealed record Line(string? T, long Uuid, string? Token, string? To, string? Text);
}
