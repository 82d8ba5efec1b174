using System.Collections.Concurrent;
using System.Diagnostics;
using Wire.Battle;

namespace Client.Net;

/// <summary>A connection to a battle room. Another room needs a new one.</summary>
public abstract class SocketClient
{
    /// <summary>More messages than a server relays from all other players at once. If one floods this machine, the rest is dropped.</summary>
    private const int MostWaiting = 16 * 1024;

    private readonly ConcurrentQueue<MsgStream> _received = new();
    private readonly StateCoalescer _coalescer = new();
    private long _pingSent;
    private int _roundTrip;
    private int _unanswered;
    private int _unheard;

    /// <summary>Simulates a bad connection, for trying the game on it; set on the command line.</summary>
    public static NetworkConditions Conditions { get; set; }

    /// <summary>Also while it is still connecting.</summary>
    public abstract bool IsConnected { get; }

    /// <summary>The last measured round trip in milliseconds, or how long an answer has been missing by now.</summary>
    public int Ping => Math.Max(_roundTrip, Unanswered > 0 ? SincePing : 0);

    /// <summary>Pings that have no echo yet.</summary>
    public int Unanswered => Volatile.Read(ref _unanswered);

    /// <summary>Pings since the last message arrived. On a slow connection an echo may wait long behind the messages of others.</summary>
    public int Unheard => Volatile.Read(ref _unheard);

    private int SincePing => (int)Stopwatch.GetElapsedTime(Interlocked.Read(ref _pingSent)).TotalMilliseconds;

    /// <summary>Takes ownership of the message, whether it can be sent or not.</summary>
    public abstract void AddSendMsg(MsgStream msg);

    public abstract void Terminal();

    /// <summary>Called once a frame.</summary>
    public virtual void Run() { }

    /// <summary>The oldest received message, or null. The caller returns it to the pool.</summary>
    public virtual MsgStream? PickOneMsg()
    {
        while (_received.TryDequeue(out var message))
        {
            if (_coalescer.Take(message))
            {
                return message;
            }
            MsgStreamPool.DeAlloc(message);
        }
        return null;
    }

    public virtual void SendPingMsg()
    {
        if (Unanswered == 0)
        {
            Interlocked.Exchange(ref _pingSent, Stopwatch.GetTimestamp());
        }
        Interlocked.Increment(ref _unanswered);
        Interlocked.Increment(ref _unheard);
        AddSendMsg(BattleMessage.Pack(new Ping(Ping)));
    }

    /// <summary>Called on a thread of the pool. It handles echoes itself, so that a slow frame doesn't count as a slow connection.</summary>
    protected void Receive(Payload payload)
    {
        var message = MsgStream.Create(payload.Bytes, payload.Length, ownsBuffer: true);
        Volatile.Write(ref _unheard, 0);
        if (message.CustomType == CustomMsgType.ping)
        {
            _roundTrip = SincePing;
            Volatile.Write(ref _unanswered, 0);
            Answered(message);
        }
        else if (_received.Count < MostWaiting)
        {
            _coalescer.Add(message);
            _received.Enqueue(message);
            return;
        }
        MsgStreamPool.DeAlloc(message);
    }

    /// <summary>A ping has come back. Called on a thread of the pool.</summary>
    protected virtual void Answered(MsgStream ping) { }

    protected void DropReceived()
    {
        while (PickOneMsg() is { } message)
        {
            MsgStreamPool.DeAlloc(message);
        }
    }
}
