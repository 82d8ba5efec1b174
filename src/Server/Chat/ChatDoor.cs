/*
 * Relays chat lines between players over framed socket links. Welcome, the callback given to
 * StreamDoor, registers each link with a Guest in _guests and starts the login deadline. Hear
 * takes texts as a login until the guest has a Uuid, and as speech afterwards; Say then writes a
 * line once and sends it to each guest it is meant for. A Uuid of 0 marks a guest who can neither
 * speak nor hear yet.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Server;

/// <summary>Passes on what players say, to all or to those in the same battle. The login tells who speaks, never the message.</summary>
internal sealed class ChatDoor : IDisposable
{
    private const int LongestText = 200;
    private static readonly TimeSpan TimeToSayHi = TimeSpan.FromSeconds(5);

    private readonly ConcurrentDictionary<FramedSocket, Guest> _guests = new();
    private readonly Players _players;
    private readonly BattleRooms _rooms;
    private readonly PlayerTexts _texts;
    private readonly Ration _speech;
    private readonly TimeProvider _clock;
    private readonly StreamDoor _door;

    public ChatDoor(ServerOptions options, Budget budget, Players players, BattleRooms rooms, PlayerTexts texts)
    {
        (_players, _rooms, _texts, _speech, _clock) = (players, rooms, texts, budget.Speech, options.Clock);
        _door = new StreamDoor(options, options.ChatPort, budget.ChatLinks, Welcome);
    }

    public int Port => _door.Port;

    public LoginTokens Tokens { get; } = new();

    public void Dispose()
    {
        _door.Dispose();
        // Keys is a snapshot, so the Closed handlers may remove entries from _guests during the
        // loop.
        foreach (var link in _guests.Keys)
        {
            link.Close("the server ends");
        }
    }

    private (FramedSocket Link, Func<bool> IsSomebodys) Welcome(Socket socket)
    {
        var link = new FramedSocket(socket, TextFrames.Instance);
        var guest = _guests[link] = new Guest(((IPEndPoint)socket.RemoteEndPoint!).Address, _clock);
        guest.Patience = _clock.CreateTimer(_ => link.Close("it never said who it is"), null, TimeToSayHi, Timeout.InfiniteTimeSpan);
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
            // The token decides who it is: the uuid it yields must be positive and match the one
            // the line claims.
            if (line is { T: "hi" } && Tokens.Open(line.Token, guest.Address) is > 0 and var uuid && uuid == line.Uuid)
            {
                guest.Patience!.Dispose();
                // Has to run before this guest gets its uuid, or the search would find and close
                // the new link, too.
                foreach (var (old, _) in _guests.Where(other => other.Value.Uuid == uuid))
                {
                    old.Close("its player is back by another way");
                }
                guest.Uuid = uuid;
                return;
            }
            link.Close("a stranger");
        }
        else if (line is { T: "say" } && _speech.TryTake(new(guest.Address, guest.Uuid)) && _texts.Clean(line.Text, LongestText) is { Length: > 0 } clean)
        {
            // The ration was asked before the text was cleaned, so a text that comes out empty has
            // passed it as well. Whatever isn't "room", null included, goes to all.
            Say(guest.Uuid, line.To == "room" ? "room" : "all", clean);
        }
    }

    private void Say(long from, string to, string text)
    {
        // Null means everybody, while an empty list means nobody: that is what a speaker without a
        // room gets when talking to "room".
        var room = to == "room" ? _rooms.RoomOf(from)?.Players ?? [] : null;
        var line = Encoding.UTF8.GetBytes(GatewayJson.Write(new { T = "say", To = to, From = from, _players.Find(from)?.Profile.Name, Text = text }));
        // TakeHearing comes last in the condition below, so only lines meant for a guest count
        // against that guest's allowance.
        foreach (var (link, guest) in _guests)
        {
            // Players' machines take one text a frame and drop what is too much for them.
            if (guest.Uuid != 0 && (room is null || room.Contains(guest.Uuid)) && guest.TakeHearing())
            {
                link.Send(line);
            }
        }
    }

    private sealed class Guest(IPAddress address, TimeProvider clock)
    {
        private readonly Allowance _hearing = new(10, 10, clock);

        public long Uuid { get; set; }

        public IPAddress Address => address;

        public ITimer? Patience { get; set; }

        /// <summary>Several may speak at once.</summary>
        public bool TakeHearing()
        {
            lock (_hearing)
            {
                return _hearing.Take();
            }
        }
    }

    private sealed record Line(string? T, long Uuid, string? Token, string? To, string? Text);
}
