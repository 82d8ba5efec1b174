using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Client.Community;

/// <summary>
/// A plug-in's own connection to a server, which carries texts both ways. Its events are raised on the main thread: each calls its callback
/// first, then its Lua function.
/// </summary>
public sealed class NimbraSocket : ScriptBehaviour
{
    private const int MaxConnections = 8;

    /// <summary>The maximum number of received characters that wait for <see cref="Update"/>; beyond that, the connection is closed.</summary>
    private const int MaxQueuedCharacters = 16 << 20;

    /// <summary>The maximum number of events per frame; the rest follows in the next frame.</summary>
    private const int MaxEventsPerFrame = 100;

    /// <summary>Seconds for an attempt. If the server can't be reached, this is reported only after that time, since many plug-ins try again at once.</summary>
    private const float ConnectTimeout = 3;

    public enum State
    {
        UnConnect = 0,
        Connectting = 1,
        Connected = 2,
        Failed = 3,
    }

    /// <summary>Received texts, and the reasons why connections have ended.</summary>
    private readonly ConcurrentQueue<(FramedSocket Connection, string? Text, string? End)> _events = new();
    private int _queuedCharacters;
    private readonly Queue<string> _unsent = [];
    private FramedSocket? _connection;
    private Task<Socket>? _attempt;
    private double _attemptTimeoutAt;
    private State _state;

    private static PluginFrameFormat Format { get; } = new(PluginFrameFormat.DefaultKey);

    /// <summary>Whether texts are sent compressed. Applies to all sockets, from the next text on.</summary>
    public static bool IsSendCompress
    {
        get => Format.SendsCompressed;
        set => Format.SendsCompressed = value;
    }

    /// <summary>Whether texts are sent encrypted.</summary>
    public static bool IsSendEncryption
    {
        get => Format.SendsEncrypted;
        set => Format.SendsEncrypted = value;
    }

    public Action? OnConnectedSuccCallback { private get; set; }

    public Action? OnConnectFailedCallback { private get; set; }

    public Action<string>? OnReceivedCallback { private get; set; }

    public Action? OnClosedCallback { private get; set; }

    public LuaCallback? OnConnectedLuaCallback { get; set; } = new();

    public LuaCallback? OnConnectFailedLuaCallback { get; set; } = new();

    public LuaCallback? OnReceivedLuaCallback { get; set; } = new();

    public LuaCallback? OnClosedLuaCallback { get; set; } = new();

    public string? ConnectIp { get; set; } = "";

    public int ConnectPort { get; set; }

    public static NimbraSocket CreateSocket()
    {
        var holder = new GameObject(nameof(NimbraSocket));
        holder.transform.SetParent(NimbraManager.Instance.RootObject.Alive()?.transform, false);
        return holder.AddComponent<NimbraSocket>();
    }

    /// <param name="ip">A numeric address.</param>
    public void Connect(string? ip, int port)
    {
        Drop();
        // "Connecting."
        Loger.Log($"开始连接: ip={ip}, port={port}", LogType.Log);
        (ConnectIp, ConnectPort, _state) = (ip, port, State.Connectting);
        if (!IPAddress.TryParse(ip, out var address) || port is < 1 or > ushort.MaxValue)
        {
            Fail($"{ip}:{port} isn't a valid address");
            return;
        }
        if (!PluginNetwork.IsAllowed(address, port))
        {
            Fail("this address is closed to plug-ins");
            return;
        }
        if (FindObjectsOfType<NimbraSocket>(true).Count(static other => other._connection is not null || other._attempt is not null) >= MaxConnections)
        {
            Fail("too many connections");
            return;
        }
        _attemptTimeoutAt = Time.unscaledTime + ConnectTimeout;
        _attempt = Task.Run(() => FramedSocket.Connect(new IPEndPoint(address, port), TimeSpan.FromSeconds(ConnectTimeout)));
    }

    public void Reconnect() => Connect(ConnectIp, ConnectPort);

    public void Close() => End("closed by this client");

    private void End(string? reason)
    {
        Drop();
        if (_state != State.UnConnect)
        {
            Loger.Log($"Connect Close: {reason}", LogType.Log);
            _state = State.UnConnect;
            OnClosedCallback?.Invoke();
            OnClosedLuaCallback?.Call();
        }
    }

    /// <summary>False while there is no connection.</summary>
    public bool Send(string? text)
    {
        if (_state != State.Connected)
        {
            // "Not connected yet."
            Loger.Log("还没有完成连接", LogType.Log);
            return false;
        }
        _unsent.Enqueue(text ?? "");
        return true;
    }

    public State GetCurrentState() => _state;

    protected override void Update()
    {
        if (_attempt is { IsCompleted: true } attempt && (attempt.IsCompletedSuccessfully || Time.unscaledTime >= _attemptTimeoutAt))
        {
            _attempt = null;
            if (attempt.IsCompletedSuccessfully)
            {
                OnConnected(attempt.Result);
            }
            else
            {
                Fail(attempt.Exception?.InnerException?.Message ?? "connect timeout");
            }
        }
        for (var i = 0; i < MaxEventsPerFrame && _events.TryDequeue(out var next); i++)
        {
            Interlocked.Add(ref _queuedCharacters, -next.Text?.Length ?? 0);
            if (!ReferenceEquals(next.Connection, _connection))
            {
                continue;
            }
            if (next.Text is null)
            {
                End(next.End);
                continue;
            }
            OnReceivedCallback?.Invoke(next.Text);
            OnReceivedLuaCallback?.Call(next.Text);
        }
        while (_state == State.Connected && _unsent.TryDequeue(out var text))
        {
            var frame = Format.Encode(Encoding.UTF8.GetBytes(text));
            if (frame.Length - Format.HeaderSize is > PluginFrameFormat.MaxBodyLength and var length)
            {
                // "The message is too large."
                Loger.LogError($"消息包尺寸超过限制：Max={PluginFrameFormat.MaxBodyLength}，Current={length}");
                continue;
            }
            _connection!.SendFrame(frame, frame.Length);
        }
    }

    protected override void OnDestroy() => Drop();

    private void OnConnected(Socket socket)
    {
        var connection = _connection = new FramedSocket(socket, Format, maxPendingBytes: 2 * PluginFrameFormat.MaxBodyLength);
        connection.Received += OnReceived;
        connection.Closed += (from, reason) => _events.Enqueue((from, null, reason));
        connection.Start();
        // "Connected."
        Loger.Log($"连接成功: ip={ConnectIp}, port={ConnectPort}", LogType.Log);
        _state = State.Connected;
        OnConnectedSuccCallback?.Invoke();
        OnConnectedLuaCallback?.Call();
    }

    /// <summary>Called on a thread-pool thread.</summary>
    private void OnReceived(FramedSocket from, Payload bytes)
    {
        var text = Encoding.UTF8.GetString(bytes.Span);
        if (Interlocked.Add(ref _queuedCharacters, text.Length) > MaxQueuedCharacters)
        {
            from.Close("receive queue full");
            return;
        }
        _events.Enqueue((from, text, null));
    }

    private void Fail(string? reason)
    {
        // "The connection failed."
        Loger.Log($"连接失败: ip={ConnectIp}, port={ConnectPort}, {reason}", LogType.Log);
        _state = State.Failed;
        OnConnectFailedCallback?.Invoke();
        OnConnectFailedLuaCallback?.Call();
    }

    private void Drop()
    {
        // If the attempt still succeeds, its connection is closed.
        _attempt?.ContinueWith(static lateAttempt =>
        {
            if (lateAttempt.Exception is null)
            {
                lateAttempt.Result.Dispose();
            }
        }, TaskContinuationOptions.NotOnCanceled);
        _attempt = null;
        var connection = _connection;
        _connection = null;
        connection?.Dispose();
        _unsent.Clear();
    }
}
