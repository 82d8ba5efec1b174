using System.Net;
using System.Net.Sockets;
using System.Text;
using Client.Core;

namespace Client.Net;

/// <summary>
/// The connection to the chat server that the scripts choose. They get each received text as an event, one per frame, and another event when the
/// connection is lost. Each new address replaces the last one; to connect to the same one again, the scripts pass an empty address first.
/// </summary>
public sealed class ChatServerMgr : SceneSingleton<ChatServerMgr>
{
    private const int MostWaiting = 11;

    private readonly Queue<string> _texts = [];
    private readonly List<string> _unsent = [];
    private readonly ServerCall _call = new("chat");
    private string _connectIp = "";
    private FramedSocket? _link;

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
            _call.Begin(address, port, Begin);
        }
    }

    /// <summary>While connecting, texts are kept for later; without a connection they are lost. One that is too long ends the connection.</summary>
    public void Send(string msg)
    {
        if (string.IsNullOrEmpty(msg))
        {
            return;
        }
        if (_link is not null)
        {
            if (!_link.Send(Encoding.UTF8.GetBytes(msg)))
            {
                _link.Close("text too long");
            }
        }
        else if (_call.IsUnderWay && _unsent.Count < MostWaiting)
        {
            _unsent.Add(msg);
        }
    }

    protected override void Update()
    {
        string? text;
        lock (_texts)
        {
            if (!_texts.TryDequeue(out text))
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

    private void Begin(Socket? socket)
    {
        if (socket is null)
        {
            TellLoss();
            return;
        }
        _link = new FramedSocket(socket, TextFrames.Instance);
        _link.Received += Receive;
        _link.Closed += Forget;
        _link.Start();
        _unsent.ForEach(Send);
        _unsent.Clear();
    }

    private void Disconnect()
    {
        _call.GiveUp();
        _unsent.Clear();
        var link = _link;
        _link = null;
        link?.Close("replaced by a new connection");
    }

    private void Receive(FramedSocket link, Payload payload)
    {
        lock (_texts)
        {
            // If somebody floods the chat, texts are dropped, not delayed.
            if (_texts.Count < MostWaiting)
            {
                _texts.Enqueue(Encoding.UTF8.GetString(payload.Span));
            }
        }
    }

    private void Forget(FramedSocket link, string why)
    {
        lock (_texts)
        {
            _texts.Clear();
        }
        MainThread.ins?.Post(() =>
        {
            if (ReferenceEquals(link, _link))
            {
                Debug.Log($"Chat connection closed: {why}");
                _link = null;
                TellLoss();
            }
        });
    }

    private static void TellLoss() => Base.Events.ins.FireLua("Chat", "LOST");
}
