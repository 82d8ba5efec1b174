using System.Net;
using System.Net.Sockets;

namespace Wire;

/// <summary>
/// A TCP connection that carries whole payloads, for clients and the server. Threads of the pool send and receive:
/// <see cref="Send"/> only encodes and queues the payload, and <see cref="Received"/> is raised there, for one payload after the other.
/// </summary>
public sealed class FramedSocket : IDisposable, IThreadPoolWorkItem
{
    /// <summary>The reason when the peer has closed the connection.</summary>
    public const string ClosedByPeer = "connection closed by peer";

    private const int InitialBufferSize = 4096;

    /// <summary>
    /// The size of the system's send buffer. It is small, so that a slow peer's progress can be measured: by default the system accepts megabytes at once, and
    /// then nothing for half a minute.
    /// </summary>
    private const int SendBufferSize = 64 * 1024;

    private readonly Socket _socket;
    private readonly FrameFormat _format;
    private readonly int _maxPendingBytes;
    private readonly Lock _gate = new();
    private readonly LatencySimulator? _latencySimulator;

    /// <summary>Frames that are not being sent yet. Guarded by <see cref="_gate"/>.</summary>
    private byte[] _pending = new byte[InitialBufferSize];
    private byte[] _sending = new byte[InitialBufferSize];
    private int _pendingLength;
    private long _queuedBytes;
    private long _sentBytes;
    private bool _isSending;
    private int _isClosed;

    /// <param name="maxPendingBytes">If more bytes than this are queued behind those that are being sent, the connection is closed.</param>
    public FramedSocket(Socket socket, FrameFormat format, int maxPendingBytes = 256 * 1024, NetworkConditions? conditions = null)
    {
        (_socket, _format, _maxPendingBytes) = (socket, format, maxPendingBytes);
        (socket.NoDelay, socket.SendBufferSize) = (true, SendBufferSize);
        _latencySimulator = conditions is { IsPerfect: false } ? new LatencySimulator(conditions.Value, isOrdered: true) : null;
    }

    /// <summary>A payload was received; its bytes belong to the subscriber now.</summary>
    public event Action<FramedSocket, Payload>? Received;

    /// <summary>Raised once, whatever the reason. The text is for the log.</summary>
    public event Action<FramedSocket, string>? Closed;

    public bool IsConnected => Volatile.Read(ref _isClosed) == 0;

    /// <summary>The number of bytes queued so far, with their headers.</summary>
    public long TotalQueuedBytes => Volatile.Read(ref _queuedBytes);

    /// <summary>The number of bytes handed to the operating system so far. The rest is waiting.</summary>
    public long SentBytes => Volatile.Read(ref _sentBytes);

    public IPEndPoint? Remote => IsConnected ? _socket.RemoteEndPoint as IPEndPoint : null;

    public IPEndPoint? Local => IsConnected ? _socket.LocalEndPoint as IPEndPoint : null;

    /// <summary>Throws if the server doesn't respond. Don't wait for it on the game's main thread.</summary>
    public static async Task<Socket> Connect(IPEndPoint server, TimeSpan timeout)
    {
        var socket = new Socket(server.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        try
        {
            using var limit = new CancellationTokenSource(timeout);
            await socket.ConnectAsync(server, limit.Token).ConfigureAwait(false);
            return socket;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    /// <summary>Starts receiving. Call it when the events have their subscribers.</summary>
    public void Start() => _ = Task.Run(ReceiveAll);

    /// <summary>
    /// False if the payload can't be sent. One that is too long is just dropped, since the peer isn't to blame. A peer that falls too far behind is
    /// disconnected.
    /// </summary>
    public bool Send(ReadOnlySpan<byte> payload)
    {
        if (!IsConnected)
        {
            return false;
        }
        var maxLength = _format.GetMaxFrameLength(payload.Length);
        if (maxLength < 0)
        {
            WireLog.InfoThrottled($"Payload dropped: {payload.Length} bytes are too long.");
            return false;
        }
        if (_latencySimulator is null)
        {
            return Enqueue(maxLength, null, payload);
        }
        var frame = new byte[maxLength];
        return SendFrame(frame, _format.Write(payload, frame));
    }

    /// <summary>Sends a payload that is already in its frame.</summary>
    public bool SendFrame(byte[] frame, int length)
    {
        if (_latencySimulator is null)
        {
            return IsConnected && Enqueue(length, frame);
        }
        _latencySimulator.Add(() => Enqueue(length, frame));
        return true;
    }

    public void Close(string reason)
    {
        if (Interlocked.Exchange(ref _isClosed, 1) != 0)
        {
            return;
        }
        _latencySimulator?.Dispose();
        _socket.Dispose();
        Closed?.Invoke(this, reason);
    }

    public void Dispose() => Close("closed locally");

    void IThreadPoolWorkItem.Execute() => _ = SendAll();

    private bool Enqueue(int reservedLength, byte[]? frame, ReadOnlySpan<byte> payload = default)
    {
        bool isOverLimit, isIdle;
        lock (_gate)
        {
            isOverLimit = _pendingLength + reservedLength > _maxPendingBytes;
            if (!isOverLimit)
            {
                if (_pendingLength + reservedLength > _pending.Length)
                {
                    Array.Resize(ref _pending, Math.Max(_pending.Length * 2, _pendingLength + reservedLength));
                }
                var target = _pending.AsSpan(_pendingLength);
                var length = reservedLength;
                if (frame is null)
                {
                    length = _format.Write(payload, target);
                }
                else
                {
                    frame.AsSpan(0, reservedLength).CopyTo(target);
                }
                _pendingLength += length;
                Volatile.Write(ref _queuedBytes, _queuedBytes + length);
            }
            isIdle = !_isSending;
            _isSending = true;
        }
        if (isOverLimit)
        {
            Close("send buffer full: the peer is too slow");
            return false;
        }
        if (isIdle)
        {
            ThreadPool.UnsafeQueueUserWorkItem(this, preferLocal: false);
        }
        return true;
    }

    /// <summary>If the peer disconnects while data is on its way to it, the system reports a reset.</summary>
    private static string GetCloseReason(Exception e) =>
        e is SocketException { SocketErrorCode: SocketError.ConnectionReset or SocketError.Shutdown } ? ClosedByPeer : e.Message;

    private async Task SendAll()
    {
        try
        {
            while (IsConnected)
            {
                int length;
                lock (_gate)
                {
                    (_pending, _sending, length) = (_sending, _pending, _pendingLength);
                    _pendingLength = 0;
                    _isSending = length > 0;
                }
                if (length == 0)
                {
                    return;
                }
                for (var sent = 0; sent < length && IsConnected;)
                {
                    var count = await _socket.SendAsync(_sending.AsMemory(sent, Math.Min(length - sent, SendBufferSize)), SocketFlags.None)
                        .ConfigureAwait(false);
                    sent += count;
                    Volatile.Write(ref _sentBytes, _sentBytes + count);
                }
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            Close(GetCloseReason(e));
        }
    }

    private async Task ReceiveAll()
    {
        var buffer = new byte[InitialBufferSize];
        var received = 0;
        try
        {
            while (await _socket.ReceiveAsync(buffer.AsMemory(received), SocketFlags.None).ConfigureAwait(false) is > 0 and var count)
            {
                received += count;
                var (consumed, frameLength) = (0, 0);
                while (IsConnected && TryReadFrame(buffer.AsSpan(consumed, received - consumed), out frameLength))
                {
                    consumed += frameLength;
                }
                buffer.AsSpan(consumed, received - consumed).CopyTo(buffer);
                received -= consumed;
                if (frameLength > buffer.Length)
                {
                    Array.Resize(ref buffer, frameLength);
                }
            }
            Close(ClosedByPeer);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            Close(GetCloseReason(e));
        }
        catch (Exception e)
        {
            WireLog.LogException(e, "connection");
            Close("error while handling a payload");
        }
    }

    /// <summary>Delivers the first frame; false while it is incomplete. Until the whole header is there, the length is only that of the header.</summary>
    private bool TryReadFrame(ReadOnlySpan<byte> bytes, out int length)
    {
        length = _format.HeaderSize;
        if (bytes.Length < length)
        {
            return false;
        }
        var header = bytes[..length];
        var bodyLength = _format.GetBodyLength(header);
        if (bodyLength < 0)
        {
            Close("invalid frame length");
            return false;
        }
        length += bodyLength;
        if (bytes.Length < length)
        {
            return false;
        }
        if (bodyLength == 0 && !_format.DeliversEmpty)
        {
            return true;
        }
        // The format limits the length of a body; the pool has no arrays for the longest ones.
        var body = new Payload(MemoryPool.Alloc(bodyLength) ?? new byte[bodyLength], bodyLength);
        bytes[header.Length..length].CopyTo(body.Span);
        if (!_format.TryDecode(header, ref body))
        {
            Close("frame can't be decoded");
            return false;
        }
        Received?.Invoke(this, body);
        return true;
    }
}
