using System.Collections.Concurrent;
using System.Diagnostics;
using Wire.Battle;

namespace Client.Net;

/// <summary>A connection to a battle room. Another room needs a new one.</summary>
public abstract class SocketClient
{
    /// <summary>Enough for all that arrives at once after an interruption. If a player floods this client, the rest is dropped.</summary>
    private const int MaxQueuedMessages = 16 * 1024;

    private readonly ConcurrentQueue<MsgStream> _received = new();
    private readonly StateCoalescer _coalescer = new();
    private long _pingSentAt;
    private int _roundTrip;
    private int _unansweredPings;
    private int _pingsSinceLastMessage;

    /// <summary>Simulates a bad connection, for trying the game on it; set on the command line.</summary>
    public static NetworkConditions SimulatedConditions { get; set; }

    /// <summary>Also true while it is still connecting.</summary>
    public abstract bool IsConnected { get; }

    /// <summary>The last measured round trip in milliseconds, or the time since the first unanswered ping if that is longer.</summary>
    public int Ping => Math.Max(_roundTrip, UnansweredPings > 0 ? MillisecondsSincePing : 0);

    /// <summary>Pings since the last echo.</summary>
    public int UnansweredPings => Volatile.Read(ref _unansweredPings);

    /// <summary>Pings since the last message arrived. On a slow connection an echo may wait long behind other players' messages.</summary>
    public int PingsSinceLastMessage => Volatile.Read(ref _pingsSinceLastMessage);

    private int MillisecondsSincePing => (int)Stopwatch.GetElapsedTime(Interlocked.Read(ref _pingSentAt)).TotalMilliseconds;

    /// <summary>Sends a message and takes ownership of it, whether it can be sent or not.</summary>
    public abstract void AddSendMsg(MsgStream msg);

    /// <summary>Closes the connection.</summary>
    public abstract void Terminal();

    /// <summary>Called once a frame.</summary>
    public virtual void Run() { }

    /// <summary>The oldest received message, or null. The caller returns it to the pool.</summary>
    public virtual MsgStream? PickOneMsg()
    {
        while (_received.TryDequeue(out var message))
        {
            if (_coalescer.TakeIfNewest(message))
            {
                return message;
            }
            MsgStreamPool.DeAlloc(message);
        }
        return null;
    }

    public virtual void SendPingMsg()
    {
        if (UnansweredPings == 0)
        {
            Interlocked.Exchange(ref _pingSentAt, Stopwatch.GetTimestamp());
        }
        Interlocked.Increment(ref _unansweredPings);
        Interlocked.Increment(ref _pingsSinceLastMessage);
        AddSendMsg(BattleMessage.Pack(new Ping(Ping)));
    }

    /// <summary>Called on a thread-pool thread. Echoes are handled there at once, so that a slow frame doesn't count as a slow connection.</summary>
    protected void Receive(Payload payload)
    {
        var message = MsgStream.Create(payload.Bytes, payload.Length, ownsBuffer: true);
        Volatile.Write(ref _pingsSinceLastMessage, 0);
        if (message.CustomType == CustomMsgType.ping)
        {
            _roundTrip = MillisecondsSincePing;
            Volatile.Write(ref _unansweredPings, 0);
            OnPingReturned(message);
        }
        else if (_received.Count < MaxQueuedMessages)
        {
            _coalescer.Add(message);
            _received.Enqueue(message);
            return;
        }
        MsgStreamPool.DeAlloc(message);
    }

    /// <summary>A ping has come back. Called on a thread-pool thread.</summary>
    protected virtual void OnPingReturned(MsgStream ping) { }

    protected void DropReceived()
    {
        while (PickOneMsg() is { } message)
        {
            MsgStreamPool.DeAlloc(message);
        }
    }
}
