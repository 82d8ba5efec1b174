using System.Net;
using System.Net.Sockets;
using System.Text;
using Client.Core;

namespace Client.Net;

/// <summary>
/// The connection to the chat server that the scripts choose. They get the received texts as events, one per frame, and another event when the
/// connection fails or is lost. Each new IP address replaces the last one; to connect to the same one again, the scripts pass an empty address first.
/// </summary>
public sealed class ChatServerMgr : SceneSingleton<ChatServerMgr>
{
    private const int MaxQueuedTexts = 11;

    private readonly Queue<string> _received = [];
    private readonly List<string> _unsent = [];
    private readonly Connector _connector = new("chat");
    private string _connectIp = "";
    private FramedSocket? _connection;

    public void Connect(string ip, int port)
    {
        if (ip == _connectIp)
        {
            return;
        }
        _connectIp = ip;
        Disconnect();
        if (port != 0 && IPAddress.TryParse(ip, out var address))
        {
            _connector.Start(address, port, OnConnected);
        }
    }

    /// <summary>While connecting, texts are kept for later; without a connection they are dropped. A text that is too long ends the connection.</summary>
    public void Send(string msg)
    {
        if (string.IsNullOrEmpty(msg))
        {
            return;
        }
        if (_connection is not null)
        {
            if (!_connection.Send(Encoding.UTF8.GetBytes(msg)))
            {
                _connection.Close("text too long");
            }
        }
        else if (_connector.IsConnecting && _unsent.Count < MaxQueuedTexts)
        {
            _unsent.Add(msg);
        }
    }

    protected override void Update()
    {
        string? text;
        lock (_received)
        {
            if (!_received.TryDequeue(out text))
            {
                return;
            }
        }
        Base.Events.ins.FireLua("datab", "DataChatMgr_ChatServerMgr", text);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Disconnect();
    }

    private void OnConnected(Socket? socket)
    {
        if (socket is null)
        {
            NotifyConnectionLost();
            return;
        }
        _connection = new FramedSocket(socket, ChatFrameFormat.Instance);
        _connection.Received += Receive;
        _connection.Closed += OnClosed;
        _connection.Start();
        _unsent.ForEach(Send);
        _unsent.Clear();
    }

    private void Disconnect()
    {
        _connector.Cancel();
        _unsent.Clear();
        var connection = _connection;
        _connection = null;
        connection?.Close("closed by this client");
    }

    private void Receive(FramedSocket connection, Payload payload)
    {
        lock (_received)
        {
            // If somebody floods the chat, texts are dropped, not delayed.
            if (_received.Count < MaxQueuedTexts)
            {
                _received.Enqueue(Encoding.UTF8.GetString(payload.Span));
            }
        }
    }

    private void OnClosed(FramedSocket connection, string reason)
    {
        lock (_received)
        {
            _received.Clear();
        }
        MainThread.ins?.Post(() =>
        {
            if (ReferenceEquals(connection, _connection))
            {
                Debug.Log($"Chat connection closed: {reason}");
                _connection = null;
                NotifyConnectionLost();
            }
        });
    }

    private static void NotifyConnectionLost() => Base.Events.ins.FireLua("Chat", "LOST");
}
