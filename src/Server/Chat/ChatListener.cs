/*
 * Relays chat messages over framed connections and spreads bursts with a queue. ConnectionListener
 * passes each socket to Accept; HandleMessage then expects a login, and after it chat messages,
 * which must pass the filter and get a share of the quota. QueueMessage fixes text and receivers,
 * enqueues the message and calls SendQueued, which sends what the rate allows and leaves the rest
 * to the timer. The lock on _queue also guards _sendRate, because RateLimiter has no lock of its
 * own.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Server;

/// <summary>Relays chat messages to everybody or to the players of one room. The sender is known from the login, never from the message.</summary>
internal sealed class ChatListener : IDisposable
{
    private const int MaxTextLength = 200;

    /// <summary>As many as are sent within five seconds.</summary>
    private const int MaxQueuedMessages = 50;
    private static readonly TimeSpan s_loginTimeout = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan s_sendInterval = TimeSpan.FromMilliseconds(100);

    private readonly ConcurrentDictionary<FramedSocket, ChatClient> _chatClients = new();
    private readonly AccountStore _accounts;
    private readonly BattleRooms _rooms;
    private readonly TextFilter _filter;
    private readonly Quota _quota;

    /// <summary>Messages waiting to be sent: clients take one a frame and keep only a few for later, so a burst is spread out.</summary>
    private readonly Queue<QueuedMessage> _queue = [];
    private readonly RateLimiter _sendRate;
    private readonly ITimer _timer;
    private readonly TimeProvider _clock;
    private readonly ConnectionListener _listener;

    public ChatListener(ServerOptions options, ServerQuotas quotas, AccountStore accounts, BattleRooms rooms, TextFilter textFilter)
    {
        _accounts = accounts;
        _rooms = rooms;
        _filter = textFilter;
        _quota = quotas.ChatMessages;
        _clock = options.Clock;
        // Ten messages may go out at once after a quiet second, then one per s_sendInterval: with
        // 10 used, 100 ms later 10 - 0.1 * 10 = 9 are left, so one more fits into the burst of 10.
        _sendRate = new(10, 10, _clock);
        _timer = _clock.CreateTimer(_ => WireLog.SafeInvoke("chat", SendQueued), null, s_sendInterval, s_sendInterval);
        // Comes last: the listener starts accepting in its constructor, so Accept may run on
        // another thread before this one returns.
        _listener = new ConnectionListener(options, options.ChatPort, quotas.ChatConnections, Accept);
    }

    public int Port => _listener.Port;

    public SessionTokens Tokens { get; } = new();

    public void Dispose()
    {
        _timer.Dispose();
        _listener.Dispose();
    }

    private (FramedSocket Connection, Func<bool> IsLoggedIn) Accept(Socket socket)
    {
        var connection = new FramedSocket(socket, ChatFrameFormat.Instance);
        var chatClient = _chatClients[connection] = new ChatClient(((IPEndPoint)socket.RemoteEndPoint!).Address);
        chatClient.LoginTimer = _clock.CreateTimer(_ => connection.Close("login timeout"), null, s_loginTimeout, Timeout.InfiniteTimeSpan);
        // No frame can be missed here, as ConnectionListener starts the connection only after
        // Accept has returned.
        connection.Received += (_, payload) => HandleMessage(connection, chatClient, Encoding.UTF8.GetString(payload.Span));
        connection.Closed += (_, _) =>
        {
            chatClient.LoginTimer.Dispose();
            _chatClients.TryRemove(connection, out var _);
        };
        // Asked again whenever the connection quota compares priorities: a login lifts the
        // connection above those without one, which are evicted first.
        return (connection, () => chatClient.Uuid != 0);
    }

    private void HandleMessage(FramedSocket connection, ChatClient chatClient, string text)
    {
        var chatRequest = GatewayJson.Read<ChatRequest>(text);
        if (chatClient.Uuid == 0)
        {
            if (chatRequest is { T: "hi" } && Tokens.FindAccount(chatRequest.Token, chatClient.Address) is > 0 and var uuid && uuid == chatRequest.Uuid)
            {
                chatClient.LoginTimer!.Dispose();
                // The new connection still has Uuid 0 here, so it isn't among those closed.
                // Setting it earlier would end the login that has just succeeded.
                foreach (var (old, _) in _chatClients.Where(other => other.Value.Uuid == uuid))
                {
                    old.Close("replaced by a newer connection");
                }
                chatClient.Uuid = uuid;
                return;
            }
            connection.Close("invalid login");
        }
        else if (chatRequest is { T: "say" } && _filter.Clean(chatRequest.Text, MaxTextLength) is { Length: > 0 } clean)
        {
            var queuedMessage = new QueuedMessage(connection);
            var sender = new Requester(chatClient.Address, chatClient.Uuid);
            // The share is never released but expires after the quota's five seconds, sent or not.
            // With 5 per account, a sixth message from the same account and address within that
            // time is refused.
            if (_quota.TryTake(sender, queuedMessage))
            {
                QueueMessage(queuedMessage, chatClient.Uuid, chatRequest.To == "room" ? "room" : "all", clean);
            }
            else
            {
                _rooms.Log?.AddRefusal(sender, "chat message (too many)");
                SendRefusal(queuedMessage);
            }
        }
    }

    private static void SendRefusal(QueuedMessage message) => message.Sender.Send(Encoding.UTF8.GetBytes(GatewayJson.Write(new { T = "no" })));

    private void QueueMessage(QueuedMessage message, long from, string to, string text)
    {
        message.Text = Encoding.UTF8.GetBytes(GatewayJson.Write(new { T = "say", To = to, From = from, _accounts.Find(from)?.Profile.Name, Text = text }));
        message.Receivers = to == "room" ? _rooms.FindRoomOf(from)?.Players ?? [] : null;
        // A message to "room" from somebody without one ends here, before it takes up a place in
        // the queue or any of the send rate.
        if (message.Receivers is { Count: 0 })
        {
            return;
        }
        lock (_queue)
        {
            // Evicted messages keep their place until SendQueued reaches them, so they count here,
            // too.
            if (_queue.Count == MaxQueuedMessages)
            {
                SendRefusal(message);
                return;
            }
            _queue.Enqueue(message);
        }
        SendQueued();
    }

    private void SendQueued()
    {
        // Sending and setting the timer share one lock with enqueuing, so the timer can't be
        // switched off while a new message is being added.
        lock (_queue)
        {
            // Peeks first, so that a message stays at the front when the rate is used up. Evicted
            // ones are checked before the limiter, as a refusal shouldn't cost any of the rate.
            while (_queue.TryPeek(out var message) && (message.IsEvicted || _sendRate.TryTake()))
            {
                _queue.Dequeue();
                // Read again because Evict doesn't take this lock and may have run since the loop
                // condition.
                if (message.IsEvicted)
                {
                    SendRefusal(message);
                    continue;
                }
                foreach (var (connection, chatClient) in _chatClients)
                {
                    if (chatClient.Uuid != 0 && (message.Receivers is null || message.Receivers.Contains(chatClient.Uuid)))
                    {
                        connection.Send(message.Text);
                    }
                }
            }
            // Without messages the processor should sleep.
            _timer.Change(_queue.Count > 0 ? s_sendInterval : Timeout.InfiniteTimeSpan, s_sendInterval);
        }
    }

    /// <summary>A queued message. If its share of the chat quota goes to another player before it is sent, it is refused.</summary>
    private sealed class QueuedMessage(FramedSocket sender) : IQuotaHolder
    {
        public FramedSocket Sender => sender;

        /// <summary>The same for all messages, so that the address with most of them loses one first.</summary>
        public Priority Priority => Priority.Unidentified;

        public byte[] Text { get; set; } = [];

        /// <summary>The receivers; null for all.</summary>
        public IReadOnlyList<long>? Receivers { get; set; }

        public bool IsEvicted { get; private set; }

        /// <summary>
        /// Called by the quota on the thread of whoever got the share. It only sets the flag;
        /// SendQueued tells the sender later, and once the message has been sent the flag has no
        /// effect.
        /// </summary>
        public void Evict() => IsEvicted = true;
    }

    private sealed class ChatClient(IPAddress address)
    {
        public long Uuid { get; set; }

        public IPAddress Address => address;

        public ITimer? LoginTimer { get; set; }
    }

    /// <param name="T">The kind of the message: "hi" logs in, "say" is a chat message.</param>
    /// <param name="To">"room" for the players of the sender's room; otherwise everybody.</param>
    private sealed record ChatRequest(string? T, long Uuid, string? Token, string? To, string? Text);
}
