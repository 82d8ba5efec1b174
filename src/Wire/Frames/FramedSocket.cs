using System.Net;
using System.Net.Sockets;

namespace Wire;

/// <summary>
/// A TCP connection that carries whole payloads, for clients and all the server's listeners. Slow work happens on threads of the pool: sending only
/// copies, and received payloads are handed over there, one after the other.
/// </summary>
public sealed class FramedSocket : IDisposable, IThreadPoolWorkItem
{
    private const int FirstBuffer = 4096;

    /// <summary>
    /// The size of the system's send buffer. It is small, so that a slow peer's progress can be measured: by default the system accepts megabytes at once, and
    /// then nothing for half a minute.
    /// </summary>
    private const int MostAtOnce = 64 * 1024;
    private const string HungUp = "connection closed by peer";

    private readonly Socket _socket;
    private readonly FrameFormat _format;
    private readonly int _mostWaiting;
    private readonly Lock _gate = new();
    private readonly LatencySimulator? _delay;

    /// <summary>Frames that are not being sent yet. Guarded by the lock.</summary>
    private byte[] _waiting = new byte[FirstBuffer];
    private byte[] _sending = new byte[FirstBuffer];
    private int _waitingLength;
    private long _given;
    private long _taken;
    private bool _isSending;
    private int _isClosed;

    /// <param name="mostWaiting">If more bytes than this are waiting for the peer, the connection is closed.</param>
    public FramedSocket(Socket socket, FrameFormat format, int mostWaiting = 256 * 1024, NetworkConditions? conditions = null)
    {
        (_socket, _format, _mostWaiting) = (socket, format, mostWaiting);
        (socket.NoDelay, socket.SendBufferSize) = (true, MostAtOnce);
        _delay = conditions is { IsPerfect: false } ? new LatencySimulator(conditions.Value, isOrdered: true) : null;
    }

    /// <summary>A payload was received; its bytes belong to the subscriber now.</summary>
    public event Action<FramedSocket, Payload>? Received;

    /// <summary>Raised once, whatever the reason. The text is for the log.</summary>
    public event Action<FramedSocket, string>? Closed;

    public bool IsConnected => Volatile.Read(ref _isClosed) == 0;

    /// <summary>How many bytes were given to <see cref="Send"/> since the beginning...</summary>
    public long Given => Volatile.Read(ref _given);

    /// <summary>...and how many of them were handed to the system. The rest is waiting.</summary>
    public long Taken => Volatile.Read(ref _taken);

    public IPEndPoint? Remote => IsConnected ? _socket.RemoteEndPoint as IPEndPoint : null;

    public IPEndPoint? Local => IsConnected ? _socket.LocalEndPoint as IPEndPoint : null;

    /// <summary>Throws if the server doesn't answer. Don't wait for it on the game's main thread.</summary>
    public static async Task<Socket> Connect(IPEndPoint server, TimeSpan timeOut)
    {
        var socket = new Socket(server.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        try
        {
            using var limit = new CancellationTokenSource(timeOut);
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
    /// False if it can't be sent. A payload that is too long is just dropped, since the peer isn't to blame. A peer that receives nothing any more is
    /// disconnected.
    /// </summary>
    public bool Send(ReadOnlySpan<byte> payload)
    {
        if (!IsConnected)
        {
            return false;
        }
        var most = _format.MostBytes(payload.Length);
        if (most < 0)
        {
            WireLog.Note($"Payload dropped: {payload.Length} bytes are too long.");
            return false;
        }
        if (_delay is null)
        {
            return Enqueue(most, null, payload);
        }
        var frame = new byte[most];
        return SendFrame(frame, _format.Write(payload, frame));
    }

    /// <summary>The same for what is in its frame already.</summary>
    public bool SendFrame(byte[] frame, int length)
    {
        if (_delay is null)
        {
            return IsConnected && Enqueue(length, frame);
        }
        _delay.Add(() => Enqueue(length, frame));
        return true;
    }

    public void Close(string why)
    {
        if (Interlocked.Exchange(ref _isClosed, 1) != 0)
        {
            return;
        }
        _delay?.Dispose();
        _socket.Dispose();
        Closed?.Invoke(this, why);
    }

    public void Dispose() => Close("closed locally");

    void IThreadPoolWorkItem.Execute() => _ = SendAll();

    private bool Enqueue(int most, byte[]? frame, ReadOnlySpan<byte> payload = default)
    {
        bool isTooMuch, isIdle;
        lock (_gate)
        {
            isTooMuch = _waitingLength + most > _mostWaiting;
            if (!isTooMuch)
            {
                if (_waitingLength + most > _waiting.Length)
                {
                    Array.Resize(ref _waiting, Math.Max(_waiting.Length * 2, _waitingLength + most));
                }
                var target = _waiting.AsSpan(_waitingLength);
                var length = most;
                if (frame is null)
                {
                    length = _format.Write(payload, target);
                }
                else
                {
                    frame.AsSpan(0, most).CopyTo(target);
                }
                _waitingLength += length;
                Volatile.Write(ref _given, _given + length);
            }
            isIdle = !_isSending;
            _isSending = true;
        }
        if (isTooMuch)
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
    private static string ReasonOf(Exception e) =>
        e is SocketException { SocketErrorCode: SocketError.ConnectionReset or SocketError.Shutdown } ? HungUp : e.Message;

    private async Task SendAll()
    {
        try
        {
            while (IsConnected)
            {
                int length;
                lock (_gate)
                {
                    (_waiting, _sending, length) = (_sending, _waiting, _waitingLength);
                    _waitingLength = 0;
                    _isSending = length > 0;
                }
                if (length == 0)
                {
                    return;
                }
                for (var sent = 0; sent < length && IsConnected;)
                {
                    var count = await _socket.SendAsync(_sending.AsMemory(sent, Math.Min(length - sent, MostAtOnce)), SocketFlags.None).ConfigureAwait(false);
                    sent += count;
                    Volatile.Write(ref _taken, _taken + count);
                }
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            Close(ReasonOf(e));
        }
    }

    private async Task ReceiveAll()
    {
        var buffer = new byte[FirstBuffer];
        var have = 0;
        try
        {
            while (await _socket.ReceiveAsync(buffer.AsMemory(have), SocketFlags.None).ConfigureAwait(false) is > 0 and var count)
            {
                have += count;
                var (taken, next) = (0, 0);
                while (IsConnected && TryTake(buffer.AsSpan(taken, have - taken), out next))
                {
                    taken += next;
                }
                buffer.AsSpan(taken, have - taken).CopyTo(buffer);
                have -= taken;
                if (next > buffer.Length)
                {
                    Array.Resize(ref buffer, next);
                }
            }
            Close(HungUp);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            Close(ReasonOf(e));
        }
        catch (Exception e)
        {
            WireLog.Fault(e, "connection");
            Close("error while handling a payload");
        }
    }

    /// <summary>Delivers the first frame; false while it is incomplete. Its length is known as soon as the header is there.</summary>
    private bool TryTake(ReadOnlySpan<byte> bytes, out int length)
    {
        length = _format.HeaderSize;
        if (bytes.Length < length)
        {
            return false;
        }
        var header = bytes[..length];
        var bodyLength = _format.BodyLength(header);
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
        if (!_format.TryOpen(header, ref body))
        {
            Close("frame can't be decoded");
            return false;
        }
        Received?.Invoke(this, body);
        return true;
    }
}
