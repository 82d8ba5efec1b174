using System.Net;
using System.Net.Sockets;

namespace Wire;

/// <summary>
/// A stream connection that carries whole payloads, for both ends and all doors. Everything slow happens on threads of the pool: sending only
/// copies, and what arrives is told there, one after the other.
/// </summary>
public sealed class FramedSocket : IDisposable
{
    private const int FirstBuffer = 4096;

    private readonly Socket _socket;
    private readonly FrameFormat _format;
    private readonly int _mostWaiting;
    private readonly Lock _gate = new();
    private readonly SemaphoreSlim _hasWork = new(0, 1);
    private readonly DelayLine? _delay;

    /// <summary>Behind the gate: frames that the sender has not taken yet.</summary>
    private byte[] _waiting = new byte[FirstBuffer];
    private byte[] _sending = new byte[FirstBuffer];
    private int _waitingLength;
    private int _isClosed;

    /// <param name="mostWaiting">A peer that lets more bytes than this wait is gone.</param>
    public FramedSocket(Socket socket, FrameFormat format, int mostWaiting = 256 * 1024, NetworkConditions? conditions = null)
    {
        (_socket, _format, _mostWaiting) = (socket, format, mostWaiting);
        socket.NoDelay = true;
        _delay = conditions is { IsPerfect: false } ? new DelayLine(conditions.Value, isOrdered: true) : null;
    }

    /// <summary>A payload has come; its bytes are the receiver's now.</summary>
    public event Action<FramedSocket, Payload>? Received;

    /// <summary>Once, however it ended. The text says why, for the log.</summary>
    public event Action<FramedSocket, string>? Closed;

    public bool IsConnected => Volatile.Read(ref _isClosed) == 0;

    public IPEndPoint? Remote => IsConnected ? _socket.RemoteEndPoint as IPEndPoint : null;

    public IPEndPoint? Local => IsConnected ? _socket.LocalEndPoint as IPEndPoint : null;

    /// <summary>Never on the game's own thread. Throws when nobody answers.</summary>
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

    /// <summary>Begins to work, once the events have their listeners.</summary>
    public void Start()
    {
        _ = Task.Run(SendAll);
        _ = Task.Run(ReceiveAll);
    }

    /// <summary>False when it can't be sent. A payload that is too long ends the connection, as does a peer that takes nothing any more.</summary>
    public bool Send(ReadOnlySpan<byte> payload)
    {
        if (!IsConnected)
        {
            return false;
        }
        var most = _format.MostBytes(payload.Length);
        if (most < 0)
        {
            Close($"a payload of {payload.Length} bytes can't be sent");
            return false;
        }
        if (_delay is not null)
        {
            var frame = new byte[most];
            var length = _format.Write(payload, frame);
            _delay.Add(() => Enqueue(length, frame));
            return true;
        }
        return Enqueue(most, null, payload);
    }

    public void Close(string why)
    {
        if (Interlocked.Exchange(ref _isClosed, 1) != 0)
        {
            return;
        }
        _delay?.Dispose();
        _socket.Dispose();
        Wake();
        Closed?.Invoke(this, why);
    }

    public void Dispose() => Close("closed here");

    private bool Enqueue(int most, byte[]? frame, ReadOnlySpan<byte> payload = default)
    {
        bool isTooMuch;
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
                if (frame is null)
                {
                    _waitingLength += _format.Write(payload, target);
                }
                else
                {
                    frame.AsSpan(0, most).CopyTo(target);
                    _waitingLength += most;
                }
            }
        }
        if (isTooMuch)
        {
            Close("the peer takes nothing any more");
            return false;
        }
        Wake();
        return true;
    }

    private void Wake()
    {
        lock (_hasWork)
        {
            if (_hasWork.CurrentCount == 0)
            {
                _hasWork.Release();
            }
        }
    }

    private async Task SendAll()
    {
        try
        {
            while (IsConnected)
            {
                await _hasWork.WaitAsync().ConfigureAwait(false);
                int length;
                lock (_gate)
                {
                    (_waiting, _sending, length) = (_sending, _waiting, _waitingLength);
                    _waitingLength = 0;
                }
                for (var sent = 0; sent < length && IsConnected;)
                {
                    sent += await _socket.SendAsync(_sending.AsMemory(sent, length - sent), SocketFlags.None).ConfigureAwait(false);
                }
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            Close(e.Message);
        }
    }

    private async Task ReceiveAll()
    {
        var header = new byte[_format.HeaderSize];
        try
        {
            while (await Fill(header, header.Length).ConfigureAwait(false))
            {
                var length = _format.BodyLength(header);
                if (length < 0)
                {
                    Close("a frame lies about its length");
                    return;
                }
                if (length == 0)
                {
                    continue;
                }
                var body = new Payload(MemoryPool.Alloc(length)!, length);
                if (!await Fill(body.Bytes, length).ConfigureAwait(false))
                {
                    return;
                }
                if (!_format.TryOpen(header, ref body))
                {
                    Close("a frame can't be read");
                    return;
                }
                Received?.Invoke(this, body);
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            Close(e.Message);
        }
        catch (Exception e)
        {
            WireLog.Error(e.ToString());
            Close("a payload was too much for its receiver");
        }
    }

    private async ValueTask<bool> Fill(byte[] buffer, int length)
    {
        for (var have = 0; have < length;)
        {
            var count = await _socket.ReceiveAsync(buffer.AsMemory(have, length - have), SocketFlags.None).ConfigureAwait(false);
            if (count == 0)
            {
                Close("the peer has hung up");
                return false;
            }
            have += count;
        }
        return true;
    }
}
